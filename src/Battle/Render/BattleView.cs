using System.Runtime.InteropServices;

namespace Vornhald.Battle.Render;

/// <summary>
/// Shows a battle: the ground, then everything on it from back to front. It lasts as long as the battle.
/// </summary>
public sealed class BattleView : IDrawable, IDisposable
{
    /// <summary>Drawing units of the ground in one unit of the world.</summary>
    const float GroundUnits = 40;
    /// <summary>How much more than the view is drawn, so that nothing appears at the edge while it shakes.</summary>
    const float Margin = 2;
    static readonly Vector4 night = new(0.54f, 0.61f, 0.84f, 1);

    readonly App app;
    readonly BattleContext battle;
    readonly BattleCamera camera;
    readonly RenderList list;
    readonly AssetHandle<Sprite> ground;
    readonly SpriteInstance[] floor = new SpriteInstance[1];
    long shown;
    int drawn; // how it looked then, as long as time stands still

    /// <summary>The ground is a drawing that fits to itself on all sides, such as "ground/quay".</summary>
    public BattleView(App app, BattleContext battle, BattleCamera camera, string groundAddress)
    {
        (this.app, this.battle, this.camera) = (app, battle, camera);
        list = battle.Get<RenderList>();
        ground = app.Assets.Load<Sprite>($"{groundAddress}@1.5");
        camera.Rig.Force(camera.Rig.Target);
        shown = battle.Clock.Ticks;
        app.LateUpdating += Follow;
        app.Draw(this);
    }

    public int Order => 0;
    public bool HasChanged => battle.IsDisposed || !battle.Clock.IsPaused || Look() != drawn;
    bool IsNight => battle.Services.Resources.DefaultNight != battle.Services.EnemySpawn.LiquorData.DayAlternatesWithNight;
    Vector4 GroundTint => battle.World.TryGet(battle.Hero, out InnerWorldLight dark)
        ? new Vector4(new Vector3(dark.LightIntensity), 1)
        : IsNight ? Vector4.Lerp(night, Vector4.One, Moonlight) : Vector4.One;
    float Moonlight => battle.Frame.Find<ColorChangeSystem>()?.Moonlight ?? 0;

    /// <summary>Moves the view in step with what it shows, which would else tremble where frames and ticks don't fall together.</summary>
    void Follow()
    {
        long ticks = battle.Clock.Ticks - shown;
        if (ticks == 0)
            return;
        shown += ticks;
        Vector2 before = camera.Rig.View.Center;
        camera.Advance(ticks * BattleClock.Tick);
        SpriteView view = camera.Rig.View;
        list.View = new SpriteView(2 * view.Center - before, view.HalfHeight + Margin); // as it will be when the next tick is drawn
        list.Fit = app.Display.Fit;
    }

    int Look()
    {
        var look = new HashCode();
        look.Add(camera.Rig.View);
        look.Add(GroundTint);
        look.Add(ground.IsDone);
        look.AddBytes(MemoryMarshal.AsBytes(list.Sprites));
        return look.ToHashCode();
    }

    public void Draw(IDisplay display)
    {
        drawn = battle.Clock.IsPaused ? Look() : 0;
        SpriteView view = camera.Rig.View;
        if (ground.Result is { } tile)
            DrawGround(display, tile, view);
        Dusk.Draw(display.Canvas, display.Fit.Shown);
        if (battle.Pictures.Atlas is { } atlas && !battle.IsDisposed)
            display.DrawSprites(atlas, list.Sprites, view);
    }

    void DrawGround(IDisplay display, Sprite tile, in SpriteView view)
    {
        Vector2 size = 2 * display.Fit.Reach(view);
        Vector2 tiles = size * GroundUnits / tile.Size, first = (view.Center - size / 2) * GroundUnits / tile.Size;
        first -= new Vector2(MathF.Floor(first.X), MathF.Floor(first.Y)); // stays exact far out
        floor[0] = new SpriteInstance
        {
            Matrix = new Vector4(size.X, 0, 0, size.Y), Position = view.Center,
            Source = new Vector4(first.X, -first.Y - tiles.Y, first.X + tiles.X, -first.Y), // y of pictures points down
            Tint = RenderList.Tint(GroundTint),
        };
        display.DrawSprites(tile.Atlas, floor, view);
    }

    public void Dispose()
    {
        app.LateUpdating -= Follow;
        app.StopDrawing(this);
        ground.Dispose();
        list.View = null;
    }
}
