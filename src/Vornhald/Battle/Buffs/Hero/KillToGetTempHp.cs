/*
 * Turns weapon kills into temporary hit points on the hero. The variable puts the buff and a
 * marker for the bar on him, even when a weapon is what carries it. Each tick Begin adds up the
 * kills of the weapons it finds into kills, and Gain then uses that sum to raise CurTmpHp, or
 * clears it when the timer has run out.
 */
namespace Vornhald.Battle.Buffs;

/// <summary>Kills give hit points for a while.</summary>
public struct KillToGetTempHp : IBuffData
{
    /// <summary>Seconds they stay after the last kill.</summary>
    [Sum] public float Duration;
    [Sum] public float MaxTmpHp;
    [Sum] public float PerKillTmpHp;

    // While it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class KillToGetTempHpBuffVariable : BuffVariable<KillToGetTempHp>
{
    protected override KillToGetTempHp Add(KillToGetTempHp present, KillToGetTempHp added)
    {
        KillToGetTempHp sum = base.Add(present, added);
        return sum with { Timer = sum.Duration };
    }

    /// <summary>Weapons may carry it, but the hit points are the hero's.</summary>
    public override void AddBuff(World world, Entity entity)
    {
        base.AddBuff(world, entity);
        if (BattleContext.Current?.Services.CenterControlComponent.GetPlayerEntity is not { } hero || !world.Exists(hero)
            || !world.Random.Chance(Probability))
            return;
        // Put only when it is missing, so a buff he already has keeps its timer and its merged
        // values.
        if (!world.Has<KillToGetTempHp>(hero))
            world.Put(hero, Value);
        world.Add<NeedTempHpBar>(hero);
    }
}

/// <summary>Shows the hit points that the hero has for a while.</summary>
public struct NeedTempHpBar;

sealed class KillToGetTempHpBuffSystem : BuffSystem<KillToGetTempHp>
{
    Query weapons = null!;
    readonly List<Entity> found = [];
    int kills;

    protected override void OnCreate() => weapons = World.Query<KillData, EmissionPointData>();

    protected override bool Begin()
    {
        found.Clear();
        weapons.Collect(found);
        kills = 0;
        foreach (Entity weapon in found)
            kills += World.Get<KillData>(weapon).KillPerFrame;
        return base.Begin();
    }

    [All<Player>]
    void Gain(ref KillToGetTempHp buff, ref HPData hp)
    {
        // Running out is checked before the gain, so a kill on that same tick starts again from 0.
        if ((buff.Timer += Dt) > buff.Duration)
            hp.CurTmpHp = 0;
        if (kills == 0)
            return;
        buff.Timer = 0;
        // With 20 held, 5 for each kill, 3 kills and a limit of 30, the sum of 35 is cut to 30.
        hp.CurTmpHp = Math.Min(hp.CurTmpHp + buff.PerKillTmpHp * kills, buff.MaxTmpHp);
    }
}
