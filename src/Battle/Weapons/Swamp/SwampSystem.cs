using static Vornhald.Battle.Render.SpriteSheetParticleValue;

namespace Vornhald.Battle.Weapons;

public struct SwampEquipment : IEquipment;

public struct SwampLogic : IEquipmentLogic
{
    /// <summary>What has happened so far of all that a pool of its colour does.</summary>
    public int CurrentEffectState;
    /// <summary>Shots that became this one pool: it bites as much longer.</summary>
    public int AttackCount;
}

/// <summary>The pool below a creature.</summary>
public struct SwampBand { public Entity Pool; }

/// <summary>
/// Red: A is how much larger pools get with the root of the weapon's kills. Green: A is how far the hero gets ahead before
/// his ring follows, B how fast it does, and C from where on it jumps.
/// </summary>
public sealed class SwampLogicVariable : WeaponLogicVariable<SwampEquipment>;

/// <summary>Opens pools below creatures, or at the hero's feet, and something in them bites.</summary>
sealed partial class SwampSystem : WeaponSystem<SwampEquipment, SwampLogic>
{
    /// <summary>Amber: red belongs to what hurts the hero.</summary>
    static readonly Vector4 glowing = new(1, 0.86f, 0.5f, 1);

    protected override string[] PassOrder =>
    [
        nameof(Ambush), nameof(Flood), nameof(Bite), nameof(Release), nameof(Surround), nameof(TakeTurns),
        nameof(BiteInTurn),
    ];

    /// <summary>What happens in a pool that has got so old; a bite can delay it.</summary>
    readonly record struct Step(float Age, SpriteSheetParticleValue Look = None, ColliderShape2D? Shape = null, bool Bites = false,
        float Delay = 0, bool Ends = false);

    static readonly ColliderShape2D closed = new();
    static readonly ColliderShape2D tall = ColliderShape2D.Box(new(5.25f, 7), new(2.625f, 3.5f));

    static readonly Step[] basic =
    [
        new(0.32f, SwampBasicAttack, Bites: true), new(0.64f, Shape: closed),
        new(0.88f, Shape: ColliderShape2D.Box(new(3.5f), new(1.75f))), new(1.12f, Shape: closed),
        new(1.4f, SwampBasicDisappear), new(1.72f, Ends: true),
    ];
    static readonly Step[] mixed =
    [
        new(0.24f, SwampDemonAttack, Bites: true), new(0.64f, Shape: closed), new(0.88f, Shape: tall), new(1.04f, Shape: closed),
        new(1.32f, SwampDemonDisappear), new(1.56f, Ends: true),
    ];
    static readonly Step[] gold =
    [
        new(0.24f, SwampReaperAttack, Bites: true), new(0.48f, Shape: closed), new(0.64f, Shape: tall), new(0.84f, Shape: closed),
        new(0.96f, SwampReaperDisappear), new(1.2f, Ends: true),
    ];
    static readonly Step[] purple =
    [
        new(0.24f, SwampDoomsdayApostlesAttackTurn, Bites: true),
        new(0.24f, SwampDoomsdayApostlesAttackSlap, ColliderShape2D.Box(new(6, 4.5f), new(3, 2.25f)), Delay: 0.48f),
        new(0.72f, Shape: closed, Delay: 0.48f), new(1.36f, SwampDoomsdayApostlesDisappear, Delay: 0.48f), new(1.6f, Delay: 0.48f, Ends: true),
    ];
    static readonly Step[] blue =
    [
        new(0.24f, SwampDesperateAttack, Bites: true), new(0.24f, SwampDesperateRelease, closed, Delay: 0.48f),
        new(0.34f, SwampDesperateDisappear, Delay: 0.48f), new(0.58f, Delay: 0.48f, Ends: true),
    ];
    static readonly Step[] red =
    [
        new(0.24f, SwampRageAttackStart), new(0.44f, SwampRageAttackContinue, Bites: true), new(0.44f, SwampRageAttackEnd, closed, Delay: 0.72f),
        new(1, SwampRageDisappear, Delay: 0.72f), new(1.24f, Delay: 0.72f, Ends: true),
    ];

    static Step[] StepsOf(WeaponEvoType color) => color switch
    {
        WeaponEvoType.Mixed => mixed,
        WeaponEvoType.Gold => gold,
        WeaponEvoType.Purple => purple,
        WeaponEvoType.Blue => blue,
        WeaponEvoType.Red => red,
        _ => basic,
    };

    /// <summary>Puts pools below creatures, each shot below one of its own.</summary>
    [All<SwampEquipment>, Any(typeof(BasicEquipment), typeof(Mixed), typeof(Gold))]
    void Ambush(Job j, in EquipmentData weapon, in Buf<GenerateJob> shots, in LocalToWorld place)
    {
        if (shots.Count == 0)
            return;
        int next = 0;
        foreach (ref readonly QuadrantData unit in Units.Around(place.Position, weapon.BulletRange.Value))
        {
            if (unit.Entity == Hero || j.Has<SwampBand>(unit.Entity))
                continue;
            Entity pool = Open(j, weapon, shots[next], unit.Pos - shots[next].CurrentPos, new SwampLogic());
            j.Put(unit.Entity, new SwampBand { Pool = pool });
            if (++next == shots.Count)
                return;
        }
    }

    /// <summary>Makes one pool of all shots.</summary>
    [All<SwampEquipment>, Any(typeof(Purple), typeof(Blue), typeof(Red))]
    void Flood(Job j, in EquipmentData weapon, in KillData kills, in Buf<GenerateJob> shots, in LocalToWorld place)
    {
        if (shots.Count == 0 || shots[0].CurrentCount > 0)
            return;
        float rage = j.TryGet(j.Self, out Red red) ? red.A * MathF.Sqrt(kills.KillCount) : 0;
        Entity pool = Open(j, weapon, shots[0], place.Position, new SwampLogic { AttackCount = shots.Count });
        j.Set(pool, new NonUniformScale(weapon.BulletSize.Value * (1 + rage)));
        if (rage > 0)
            j.Put(pool, new SpriteColor(Vector4.Lerp(Vector4.One, glowing, Math.Min(1, rage))));
    }

    Entity Open(Job j, in EquipmentData weapon, in GenerateJob shot, Vector2 place, in SwampLogic logic)
    {
        Entity pool = SpawnBullet(j, weapon, shot, place, logic);
        j.Set(pool, closed);
        Announce(j, pool, shot);
        return pool;
    }

    [None<Green, DisableLogic>]
    void Bite(Job j, ref SwampLogic pool, ref SpriteSheetParticleData look, ref ColliderShape2D shape, in EquipmentLogicData bullet, in EquipmentData data)
    {
        Step[] steps = StepsOf(ColorOf(j));
        for (; pool.CurrentEffectState < steps.Length; pool.CurrentEffectState++)
        {
            Step step = steps[pool.CurrentEffectState];
            if (bullet.Timer <= step.Age + step.Delay * pool.AttackCount)
                return;
            if (step.Look != None)
                look = Lasting(step.Look);
            if (step.Bites || step.Shape != null)
                shape = step.Shape ?? data.ColliderShape2D;
            if (step.Ends)
                j.Add<Destroy>(j.Self);
        }
    }

    /// <summary>Lets another pool open below the creature once this one has closed, for whatever reason.</summary>
    void Release(Job j, in SwampBand band)
    {
        if (!j.Has<LocalToWorld>(band.Pool))
            j.Remove<SwampBand>(j.Self);
    }
}
