namespace Vornhald.Battle.Combat;

/// <summary>Creatures that the hero left behind come back at the edge of the field, or go.</summary>
sealed class RecycleSystem : CombatSystem
{
    const float FarAway = 20, Inside = 5;
    /// <summary>
    /// How far beyond the edge creatures come back, so that nobody sees it; and how far they scatter, so that many don't come in one
    /// line.
    /// </summary>
    const float BeyondEdge = Places.Unseen, Scattered = 6;
    /// <summary>Bosses are seen from afar: to the sides of the widest window, and they are as high as this.</summary>
    const float WidestView = 60, Greatest = 10;
    /// <summary>How far before they go they begin to fade: a window wider than the field shows that, too.</summary>
    const float Fades = 5;
    const int Attempts = 100;

    /// <summary>The way from the hero to the edges of the field, and of what every window shows.</summary>
    Vector2 field, view;

    protected override bool Begin()
    {
        (field, view) = (Services.CameraControl.Field / 2, Services.CameraControl.View / 2);
        return base.Begin() && Services.CenterControlComponent.FollowPlayer; // else one sees them who are far from him
    }

    /// <summary>Brings back ordinary creatures. Who is carried goes where his carrier goes, and who flies is high up only for a while.</summary>
    [All<Enemy, Recycle>, None(typeof(SpecialRecycle), typeof(Boss), typeof(SmallBoss), typeof(Escaping), typeof(BeCarriedEnemy), typeof(Parabola),
        typeof(Fall))]
    void CheckRecycle(Job j, in Translation place)
    {
        if (IsFar(place))
            j.Add<Disabled>(j.Self);
    }

    /// <summary>Creatures that don't come after the hero fade and go at the sides already, or they would stand beside a wide field for minutes.</summary>
    [All<Enemy, Recycle>, Any<StopMove, FollowPath>, None(typeof(SpecialRecycle), typeof(Boss), typeof(SmallBoss), typeof(Escaping),
        typeof(BeCarriedEnemy), typeof(Dead))]
    void CheckWaiting(Job j, in Translation place, ref SpriteColor color)
    {
        float left = field.X + BeyondEdge + Scattered - Math.Abs(place.X - HeroPos.X);
        if (left < 0)
            j.Add<Disabled>(j.Self);
        else
            Fade(ref color, left);
    }

    static void Fade(ref SpriteColor color, float left) => color.Value.W *= Math.Min(left / Fades, 1);

    /// <summary>
    /// Brings back bosses: whoever runs from one meets him again, or he could never win. A night may be written down in any tick, so he
    /// is never away. Red lies where his skills began.
    /// </summary>
    [All<Enemy, Recycle>, Any<Boss, SmallBoss>, None(typeof(SpecialRecycle), typeof(UseSkill), typeof(StopMove), typeof(FollowPath), typeof(Dashing),
        typeof(Dead))]
    void BringBack(Job j, ref Translation place, ref SpriteColor color)
    {
        var away = Vector2.Abs(place.XY - HeroPos);
        if (away.X <= WidestView && away.Y <= field.Y + FarAway)
        {
            Fade(ref color, WidestView - away.X);
            return;
        }
        Rng random = j.Rng();
        place = new(HeroPos + new Vector2(random.NextFloat(-field.Y, field.Y), random.Chance(0.5f) ? field.Y + Greatest : -field.Y - Greatest));
    }

    /// <summary>A boss stays, or nobody could win any more.</summary>
    [All<Enemy, NoRecycleTag>, None<Recycle, SpecialRecycle, Boss>]
    void DestroyNotRecycle(Job j, in Translation place)
    {
        if (IsFar(place))
            j.Add<Destroy>(j.Self);
    }

    [All<Enemy>]
    void DestroyAfterEscapeLogic(Job j, in Escaping escape, in Translation place)
    {
        if (escape.DestroyAfterEscape && IsFar(place))
            j.Add<Destroy>(j.Self);
    }

    [All<Disabled>, None<SpecialRecycle>]
    void ReSpawn(Job j, in Recycle recycle, ref Translation place)
    {
        if (recycle.RecycleType == UnitRecycleType.GroupRecycle && recycle.GroupID != Services.EnemySpawn.Round)
            j.Add<Destroy>(j.Self);
        else
            place = new(Before(place.XY, j.Rng(), j.Has<StopMove>(j.Self) || j.Has<FollowPath>(j.Self), runsOn: !j.Has<UpdateDir>(j.Self)));
        j.Remove<Disabled>(j.Self);
    }

    /// <summary>
    /// Finds a place on the other side of the hero, who has left the creature behind; or wherever there is room. Who waits there stands
    /// in his way, and who runs straight on doesn't pass him out of sight again and again.
    /// </summary>
    Vector2 Before(Vector2 place, Rng random, bool waits, bool runsOn)
    {
        Vector2 edge = field + new Vector2(BeyondEdge), way = HeroPos - place;
        bool isAside = Math.Abs(way.X) * edge.Y > Math.Abs(way.Y) * edge.X;
        Vector2 spread = waits ? new Vector2(field.Y / 2) : edge;
        Vector2 ahead = Vector2.Clamp(way, -spread, spread);
        float far = random.NextFloat(Scattered);
        if (runsOn && !waits && Math.Abs(isAside ? way.Y : way.X) > field.Y)
            ahead = new(random.NextFloat(-field.Y, field.Y));
        if (isAside)
            ahead.X = Math.Sign(way.X) * (edge.X + far);
        else
            ahead.Y = Math.Sign(way.Y) * (edge.Y + far);
        return !Map.Valid || Map.IsWalkable(HeroPos + ahead) ? HeroPos + ahead : FindEdge(random);
    }

    Vector2 FindEdge(Rng random)
    {
        Vector2 edge;
        int attempts = 0;
        do
        {
            var along = new Vector2(random.NextFloat(-1, 1), random.Chance(0.5f) ? 1 : -1);
            edge = HeroPos + (field + new Vector2(BeyondEdge)) * (random.Chance(0.5f) ? along : new(along.Y, along.X));
        }
        while (++attempts < Attempts && Map.Valid && !Map.IsWalkable(edge));
        return edge;
    }

    /// <summary>An elite comes into view through everything, and then stays where he can be seen in every window.</summary>
    [None<Dead, Destroy>]
    void SpecialEnemyRecycleMoveJob(Job j, ref SpecialRecycle held, in Enemy enemy, in SpeedData speed, ref Translation place)
    {
        if (!enemy.Elite)
            return;
        var beyond = Vector2.Abs(place.XY - HeroPos) - view;
        float distance = Math.Max(beyond.X, beyond.Y);
        held.IsSeen |= distance <= 0;
        if (distance > 0 && (held.IsSeen || speed.Value <= 0))
            place.XY = Vector2.Clamp(place.XY, HeroPos - view, HeroPos + view);
        else if (IsFar(place))
            place = new(FindEdge(j.Rng()));
        if (distance > 0 && speed.Value > 0 && !j.Has<IgnoreObstacles>(j.Self))
        {
            held.IsReturning = true;
            j.Add<IgnoreObstacles>(j.Self);
        }
        else if (distance <= -Inside && speed.Value > 0 && held.IsReturning)
        {
            held.IsReturning = false;
            j.Remove<IgnoreObstacles>(j.Self);
        }
    }

    bool IsFar(in Translation place)
    {
        var beyond = Vector2.Abs(place.XY - HeroPos) - field;
        return Math.Max(beyond.X, beyond.Y) > FarAway;
    }
}
