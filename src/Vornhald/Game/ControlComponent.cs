namespace Vornhald.Game;

/// <summary>
/// Turns keys and the joystick into one direction. How far the stick is pushed doesn't matter to those who walk, only
/// where to. <see cref="Tick"/> is called once before each tick of a battle, in the hall once a frame.
/// </summary>
public sealed class ControlComponent(InputState input) : IControlComponent
{
    /// <summary>Where the stick rests: above the button of the hall, below the hero of a battle.</summary>
    static readonly Vector2 staticHome = new(540, 500);

    /// <summary>None until the player has entered the game; keys work all the same.</summary>
    public Joystick? Joystick { get; private set; }

    /// <summary>Keys or stick as they are.</summary>
    public Vector2 AxisValue { get; private set; }
    /// <summary>The direction of the stick, of length 1 or zero.</summary>
    public Vector2 JoyStickValue { get; private set; }
    public Vector2 LastJoyStickValue { get; private set; } = Vector2.UnitY;
    public Vector2 LastDeltaJoyStickValue { get; private set; }

    /// <summary>The player, not a lesson, moves the hero.</summary>
    public bool IsPlayerControl
    {
        get => Joystick is { Activated: true };
        set
        {
            if (Joystick != null)
                Joystick.Activated = value;
        }
    }

    public void SwitchController(JoyStickMode mode)
    {
        Joystick?.Object.Destroy();
        Joystick = Joystick.Create(mode == JoyStickMode.Static ? staticHome : null);
    }

    /// <summary>Shows or hides the joystick, and with it takes the player's finger off the hero.</summary>
    public void SetControlEnable(bool enable)
    {
        if (Joystick == null)
            return;
        Joystick.Value = Vector2.Zero;
        Joystick.Object.Active = enable;
    }

    public void Tick()
    {
        LastDeltaJoyStickValue = JoyStickValue;
        Vector2 keys = new(Axis(Key.A, Key.Left, Key.D, Key.Right), Axis(Key.S, Key.Down, Key.W, Key.Up));
        AxisValue = keys == Vector2.Zero ? Joystick?.Value ?? Vector2.Zero : keys;
        JoyStickValue = AxisValue.Direction();
        if (JoyStickValue != Vector2.Zero)
            LastJoyStickValue = JoyStickValue;
    }

    int Axis(Key less, Key lessToo, Key more, Key moreToo) => IsHeld(more, moreToo) - IsHeld(less, lessToo);
    int IsHeld(Key key, Key other) => input.IsHeld(key) || input.IsHeld(other) ? 1 : 0;
}
