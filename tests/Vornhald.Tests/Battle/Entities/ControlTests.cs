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

    void InOneFrame(params PointerEvent[] events)
    {
        foreach (PointerEvent next in events)
            driver.Display.Pending.Enqueue(input => input.Add(next));
        driver.Frames();
    }

    /// <summary>A slow machine hears of the press and the pull at once.</summary>
    [Theory]
    [InlineData(JoyStickMode.Dynamic)]
    [InlineData(JoyStickMode.Static)]
    public void A_press_and_a_long_pull_in_one_frame_steer(JoyStickMode mode)
    {
        control.SwitchController(mode);
        driver.Frames();
        PointerEvent down = new(PointerPhase.Down, 0, new(540, 500)), moved = new(PointerPhase.Moved, 0, new(940, 500));
        InOneFrame(down, moved);
        Assert.Equal(Vector2.UnitX, Direction());
        InOneFrame(new PointerEvent(PointerPhase.Up, 0, moved.Position));
        Assert.Equal(Vector2.Zero, Direction());
        InOneFrame(down, moved, new PointerEvent(PointerPhase.Up, 0, moved.Position));
        Assert.Equal(Vector2.Zero, Direction()); // Nobody runs on by himself.
    }

    [Fact]
    public void Whoever_pulls_before_the_curtain_is_up_steers_as_soon_as_it_is()
    {
        SceneObject curtain = driver.Ui.Object.AddChild("Curtain");
        curtain.Add(new Image { RaycastTarget = true }).Rect.SizeDelta = UiRoot.CanvasSize;
        driver.Frames(2);
        InOneFrame(new(PointerPhase.Down, 0, new(540, 500)), new(PointerPhase.Moved, 0, new(140, 500)));
        driver.Frames(2);
        Assert.Equal(Vector2.Zero, Direction());
        curtain.Destroy();
        driver.Frames(2);
        Assert.Equal(-Vector2.UnitX, Direction()); // The hand rests by now.
        driver.Pointer(PointerPhase.Up, new(140, 500));
        Assert.Equal(Vector2.Zero, Direction());
    }
}
