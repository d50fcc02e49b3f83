namespace Vornhald.Battle.Buffs;

/// <summary>Kills give hit points for a while.</summary>
public struct KillToGetTempHp : IBuffData
{
    /// <summary>Seconds for which they stay after the last kill.</summary>
    [Sum] public float Duration;
    [Sum] public float MaxTmpHp;
    [Sum] public float PerKillTmpHp;

    // These change while it lasts.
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
        if (BattleContext.Current?.Hero is not { } hero || !world.Exists(hero)
            || !world.Random.Chance(Probability))
            return;
        if (!world.Has<KillToGetTempHp>(hero))
            world.Put(hero, Value);
        world.Add<NeedTempHpBar>(hero);
    }
}

/// <summary>Shows the hit points that the hero has for a while.</summary>
public struct NeedTempHpBar;

/// <summary>The part of a bar that shows borrowed hit points.</summary>
public record struct TempHpBar(Entity Unit);

sealed class KillToGetTempHpBuffSystem : BuffSystem<KillToGetTempHp>
{
    const float InFront = -0.03f;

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
        if ((buff.Timer += Dt) > buff.Duration)
            hp.CurTmpHp = 0;
        if (kills == 0)
            return;
        buff.Timer = 0;
        hp.CurTmpHp = Math.Min(hp.CurTmpHp + buff.PerKillTmpHp * kills, buff.MaxTmpHp);
    }

    [All<NeedTempHpBar>, None<LinkTempHpBar, Dead, Destroy>]
    void Show(Job j, in LinkHpBar bar)
    {
        SpriteUvScaleData picture = Battle.Pictures.TempHpFill;
        Entity fill = j.Spawn();
        j.Put(fill, new TempHpBar(j.Self));
        j.Put(fill, new Translation(picture.Scale.X / -2, 0, InFront));
        j.Put(fill, new NonUniformScale(0, 1));
        j.Put(fill, new LocalToWorld());
        j.Put(fill, new Parent(bar.Entity));
        j.Put(fill, new SpriteUv(picture));
        j.Put(fill, SpriteColor.White);
        j.Put(fill, new SpriteMatrix());
        j.Put(fill, new SpritePivot(0, 0.5f));
        j.Put(j.Self, new LinkTempHpBar { Entity = fill });
    }

    void Fill(Job j, in TempHpBar fill, in Parent bar, ref NonUniformScale scale)
    {
        if (j.TryGet(fill.Unit, out HPData hp))
            scale.X = Math.Clamp(hp.CurTmpHp / hp.Hp.MaxValue.Value, 0, 1);
        if (j.TryGet(fill.Unit, out LinkHpBar present) && present.Entity == bar.Value)
            return;
        j.Remove<LinkTempHpBar>(fill.Unit); // the unit has a new bar
        j.Add<Destroy>(j.Self);
    }
}
