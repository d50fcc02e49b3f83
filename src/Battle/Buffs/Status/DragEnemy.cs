namespace Vornhald.Battle.Buffs;

/// <summary>Pulled along by whoever caused it, and towards it.</summary>
[Keep]
public struct DragEnemy : IBuffData
{
    /// <summary>The pull grows with the speed of the shot.</summary>
    public bool IsMulBulletSpeed;
    /// <summary>The pull grows with the root of the distance.</summary>
    public bool IsMulDisSqrt;
    public bool IsAddExtraOffset;
    /// <summary>How strongly it pulls along its own way.</summary>
    [Sum] public float DragRatio;
    /// <summary>How strongly it pulls towards itself.</summary>
    [Sum] public float AttractRatio;
    /// <summary>How near the hero it doesn't pull towards him any more.</summary>
    public float HoldBackDragPlayerDis;
    /// <summary>Changes the attack, too.</summary>
    [Sum] public bool AddAttackChangeBuff;
    public AttackChange AttackChange;
    /// <summary>Leaves the attack alone all the same.</summary>
    [Reset] public bool AddBuff;

    // These change while it lasts.
    [Reset] public float SpeedBackUp;
    [Reset] public Vector3 PosBackUp;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class DragEnemyBuffSystem : BuffSystem<DragEnemy>
{
    [All<Enemy>, None<Dead, Destroy>]
    void Drag(Job j, in DragEnemy drag, in LocalToWorld place)
    {
        if (drag is { AddAttackChangeBuff: true, AddBuff: false })
            j.Put(j.Self, drag.AttackChange);
        if (!j.TryGet(drag.Creator, out LocalToWorld source))
            return;
        bool moves = j.TryGet(drag.Creator, out SpeedData speed);
        if (drag.PosBackUp != Vector3.Zero)
        {
            // The shot that pulled has exploded: its last place goes on pulling.
            if (!moves && drag.SpeedBackUp > 0)
                Pull(j, place, new Vector2(drag.PosBackUp.X, drag.PosBackUp.Y), drag, drag.SpeedBackUp, holdsBack: false);
            return;
        }
        bool hasWay = j.TryGet(drag.Creator, out DirectionData way);
        if (drag.DragRatio > 0 && hasWay && moves)
        {
            float strength = drag.DragRatio * Strength(drag, Vector2.Distance(place.Position, source.Position), speed.Value);
            PushSteadily(j, j.Self, strength, way.Value);
        }
        if (drag.AttractRatio <= 0)
            return;
        Vector2 target = source.Position;
        if (drag.IsAddExtraOffset && hasWay && j.TryGet(drag.Creator, out EquipmentData weapon)
            && j.TryGet(drag.Creator, out ColliderShape2D body))
            target += body.Center.Rotate(way.Value.Angle()) * weapon.BulletSize.Value;
        Pull(j, place, target, drag, moves ? speed.Value : 1, holdsBack: true);
    }

    static float Strength(in DragEnemy drag, float distance, float speed) =>
        (drag.IsMulDisSqrt ? MathF.Sqrt(distance) : 1) * (drag.IsMulBulletSpeed ? speed : 1);

    void Pull(Job j, LocalToWorld place, Vector2 target, DragEnemy drag, float speed, bool holdsBack)
    {
        Vector2 offset = target - place.Position, toHero = HeroPos - place.Position;
        Vector2 pull = offset.Direction() * (drag.AttractRatio * Strength(drag, offset.Length(), speed));
        Vector2 hero = toHero.Direction();
        if (holdsBack && toHero.Length() <= drag.HoldBackDragPlayerDis && Vector2.Dot(pull, hero) > 0)
            pull -= hero * Vector2.Dot(pull, hero);
        PushSteadily(j, j.Self, pull.Length(), pull.Direction());
    }

    [All<Player>, None<Dead, Destroy>]
    void DragHero(Job j, in DragEnemy drag, in LocalToWorld place)
    {
        if (!j.TryGet(drag.Creator, out DirectionData way) || !j.TryGet(drag.Creator, out SpeedData speed)
            || !j.TryGet(drag.Creator, out LocalToWorld source))
            return;
        PushSteadily(j, j.Self, drag.DragRatio * speed.Value, way.Value);
        PushSteadily(j, j.Self, drag.AttractRatio * speed.Value, (source.Position - place.Position).Direction());
    }
}
