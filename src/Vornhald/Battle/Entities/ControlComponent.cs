namespace Vornhald.Battle.Entities;

/// <summary>
/// Turns keys and the joystick into one direction. How far the stick is pushed doesn't matter to those who walk, only
/// where to. <see cref="Tick"/> is called once before each tick of a battle, in the hall once a frame.
/// </summary>
public sealed class ControlComponent(InputState? input = null) : IControlComponent
{
    /// <summary>The axes of the joystick, each from -1 to 1. The player's finger writes them, and so do lessons.</summary>
    public Vector2 Stick { get; set; }

    /// <summary>Keys or stick as they are.</summary>
    public Vector2 AxisValue { get; private set; }
    /// <summary>Of length 1, or zero.</summary>
    public Vector2 JoyStickValue { get; private set; }
    /// <summary>The last direction that wasn't zero.</summary>
    public Vector2 LastJoyStickValue { get; private set; } = Vector2.UnitY;
    /// <summary>The direction of the tick before.</summary>
    public Vector2 LastDeltaJoyStickValue { get; private set; }

    public void Tick()
    {
        LastDeltaJoyStickValue = JoyStickValue;
        Vector2 keys = new(Axis(Key.A, Key.Left, Key.D, Key.Right), Axis(Key.S, Key.Down, Key.W, Key.Up));
        AxisValue = keys == Vector2.Zero ? Stick : keys;
        JoyStickValue = AxisValue.Direction();
        if (JoyStickValue != Vector2.Zero)
            LastJoyStickValue = JoyStickValue;
    }

    int Axis(Key less, Key lessToo, Key more, Key moreToo) => IsHeld(more, moreToo) - IsHeld(less, lessToo);
    int IsHeld(Key key, Key other) => input != null && (input.IsHeld(key) || input.IsHeld(other)) ? 1 : 0;
}
