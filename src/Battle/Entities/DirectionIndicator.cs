namespace Vornhald.Battle.Entities;

/// <summary>The arrow at the hero's feet: it points where he last went, and so where some weapons aim.</summary>
public struct DirectionIndicator
{
    public bool IsShown;
    public float Alpha;

    const string Picture = "battle/effects/heading";

    internal static void Create(BattleContext battle, Entity hero) => battle.World.Create(
        new DirectionIndicator(), new Parent(hero), new Translation(), new Rotation(), new NonUniformScale(0.7f), new LocalToWorld(), new IgnoreZ(),
        new SpriteUv(battle.Pictures.Picture(Picture)) { LayerOrder = 1 }, new SpriteColor(Vector4.Zero), SpritePivot.Center, new SpriteMatrix());

    public static void Show(BattleContext battle, bool visible)
    {
        foreach (Entity arrow in battle.World.Query<DirectionIndicator>().ToList())
            battle.World.Get<DirectionIndicator>(arrow).IsShown = visible;
    }
}

sealed class DirectionIndicatorSystem : BattleSystem
{
    const float Distance = 2.2f, FadeTime = 0.3f;

    void Point(ref DirectionIndicator arrow, ref Translation place, ref Rotation rotation, ref SpriteColor color)
    {
        float change = Clock.FrameDelta / FadeTime;
        arrow.Alpha = Math.Clamp(arrow.Alpha + (arrow.IsShown ? change : -change), 0, 1);
        color.BasicColor = color.Value = new Vector4(1, 1, 1, arrow.Alpha);
        Vector2 way = Services.Control.LastJoyStickValue;
        place.XY = way * Distance;
        rotation.Angle = way.Angle();
    }
}
