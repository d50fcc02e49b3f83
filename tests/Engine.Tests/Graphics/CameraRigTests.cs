using System.Numerics;
using Engine;

namespace Tests;

public sealed class CameraRigTests
{
    [Fact]
    public void It_follows_softly_at_any_frame_rate()
    {
        CameraRig coarse = new() { Target = new Vector2(10, 0) }, fine = new() { Target = new Vector2(10, 0) };
        coarse.Advance(0.2f);
        for (int i = 0; i < 20; i++)
            fine.Advance(0.01f);
        Assert.InRange(coarse.View.Center.X, 4, 9);
        Assert.Equal(coarse.View.Center.X, fine.View.Center.X, 3);
        coarse.Force(new Vector2(3, 4));
        Assert.Equal(new Vector2(3, 4), coarse.View.Center);
    }

    [Fact]
    public void A_shake_fades_and_a_new_one_replaces_it()
    {
        var rig = new CameraRig();
        rig.Shake(2, 1);
        rig.Advance(0.5f);
        Assert.Equal(1, rig.ShakeAmplitude, 3);
        Assert.NotEqual(Vector2.Zero, rig.View.Center);
        rig.Shake(4, 0.5f);
        Assert.Equal(4, rig.ShakeAmplitude);
        rig.Advance(0.6f);
        rig.Advance(0.01f);
        Assert.Equal((0, Vector2.Zero), (rig.ShakeAmplitude, rig.View.Center));
    }

    [Fact]
    public void A_zoom_takes_its_time_or_is_cut_short()
    {
        var rig = new CameraRig { Size = 10 };
        rig.Zoom(20, 2);
        rig.Advance(1);
        Assert.InRange(rig.View.HalfHeight, 11, 19);
        rig.FinishZoom();
        rig.Advance(0.1f);
        Assert.Equal(20, rig.View.HalfHeight);
        rig.FinishZoom(); // nothing is left to finish
        Assert.Equal(20, rig.Size);
    }
}
