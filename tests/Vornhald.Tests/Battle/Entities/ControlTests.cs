using Engine;
using Vornhald.PlayerData;

namespace Tests.Battle;

public sealed class ControlTests : IDisposable
{
    readonly Driver driver = new();
    readonly ControlComponent control;

    public ControlTests()
    {
        control = new ControlComponent(driver.App.Input);
        control.SwitchController(JoyStickMode.Dynamic);
        driver.Frames();
    }

    public void Dispose() => driver.Dispose();

    Vector2 Direction()
    {
        control.Tick();
        return control.JoyStickValue;
    }

    [Fact]
    public void Keys_come_before_the_stick_and_cancel_each_other()
    {
        Assert.Equal((Vector2.Zero, Vector2.UnitY), (Direction(), control.LastJoyStickValue));
        control.Joystick!.Value = new(0, -0.01f);
        Assert.Equal(-Vector2.UnitY, Direction()); // however small, it is a direction
        driver.Hold(Key.W);
        Assert.Equal(Vector2.UnitY, Direction());
        driver.Hold(Key.Right);
        Assert.Equal((new Vector2(MathF.Sqrt(0.5f)), Vector2.One), (Direction(), control.AxisValue));
        driver.Hold(Key.W, down: false);
        driver.Hold(Key.A);
        Assert.Equal(-Vector2.UnitY, Direction());
    }

    [Fact]
    public void The_last_direction_stays_after_the_stick_is_let_go()
    {
        control.Joystick!.Value = new(-1, 0);
        control.Tick();
        control.Joystick.Value = Vector2.Zero;
        Assert.Equal((Vector2.Zero, -Vector2.UnitX, -Vector2.UnitX), (Direction(), control.LastDeltaJoyStickValue, control.LastJoyStickValue));
        Assert.Equal((Vector2.Zero, Vector2.Zero, -Vector2.UnitX), (Direction(), control.LastDeltaJoyStickValue, control.LastJoyStickValue));
    }

    [Theory]
    [InlineData(JoyStickMode.Dynamic, 800, 1500, 0, -1)]
    [InlineData(JoyStickMode.Static, 540, 930, 0, 1)] // from its place at the bottom, wherever the finger goes down
    public void A_finger_anywhere_moves_the_stick(JoyStickMode mode, float x, float y, float directionX, float directionY)
    {
        control.SwitchController(mode);
        driver.Frames();
        driver.Pointer(PointerPhase.Down, new(x, y));
        driver.Pointer(PointerPhase.Moved, new(x, y - 300));
        Assert.Equal(new Vector2(directionX, directionY), Direction());
        driver.Pointer(PointerPhase.Moved, new(x, y - 290)); // the stick came along, so turning back counts at once
        control.Tick();
        Assert.Equal(mode == JoyStickMode.Static ? 1 : 110 / 120f, control.AxisValue.Length(), 1e-3);
        driver.Pointer(PointerPhase.Up, new(x, y - 290));
        Assert.Equal(Vector2.Zero, Direction());
        control.IsPlayerControl = false;
        driver.Drag(new(x, y), new(x + 200, y));
        Assert.Equal(Vector2.Zero, Direction());
    }
}
