namespace Vornhald.Battle.PetsProps;

// Props that change the field.

/// <summary>Everything that lies about flies to the hero.</summary>
public sealed class MagnetPropConfig : PropBaseConfig
{
    public override void Invoke(BattleContext battle, Vector2 place) => battle.Frame.Find<PropsSystem>()!.CollectAllExp();
}

/// <summary>Sends out shock waves from the hero that push everybody away.</summary>
public sealed class ShockWavePropConfig : LastingPropConfig
{
    /// <summary>How many waves a series has.</summary>
    public int Count;
    /// <summary>Seconds between two series.</summary>
    public float Interval;
    public float Radius;
    /// <summary>How far they push.</summary>
    public float Distance;
    public float DurationTime;

    public override float Seconds => DurationTime;

    public override void Invoke(BattleContext battle, Vector2 place, float seconds) => battle.World.Create(
        new Translation(battle.Services.CenterControlComponent.PlayerPosProp), new LocalToWorld(), new SelfDestroy(seconds),
        new ShockWave { Count = new(Count), Interval = Interval, Radius = Radius, Distance = Distance, Time = seconds });
}

/// <summary>Freezes every creature, and whoever comes while it lasts.</summary>
public sealed class MagicIcePropConfig : LastingPropConfig
{
    public float FreezeTime;

    public override float Seconds => FreezeTime;

    public override void Invoke(BattleContext battle, Vector2 place, float seconds)
    {
        battle.Services.AudioEvent.StartEvent("event:/Props/Props-MagicIce");
        battle.Particles.Create(new(SpriteSheetParticleValue.IcyBurst)
        {
            Position = new(battle.Services.CenterControlComponent.PlayerPosProp, 0),
            Scale = new(6)
        });
        var warm = battle.World.Query<Enemy>(typeof(Dead), typeof(Destroy), typeof(Freeze));
        var spared = new HashSet<Entity>(); // for all the time
        battle.Repeat(seconds, () =>
        {
            foreach (var creature in warm.ToList().Where(creature => !spared.Contains(creature)))
            {
                if (!battle.World.Give(creature, new Freeze { Creator = battle.Hero, Time = MathUtility.Infinity }))
                    spared.Add(creature);
            }
        }, atEnd: () => Thaw(battle.World));
    }

    /// <summary>Whoever comes back in this very tick, as the hero has left him behind, thaws, too.</summary>
    static void Thaw(World world)
    {
        var frozen = world.Query([typeof(Enemy), typeof(Freeze)], [typeof(Dead), typeof(Destroy)], [typeof(Disabled), typeof(Translation)]);
        foreach (var creature in frozen.ToList())
        {
            if (MathUtility.IsInfinity(world.Get<Freeze>(creature).Time))
                world.Remove<Freeze>(creature);
        }
    }
}

/// <summary>A strike at all around the hero.</summary>
public sealed class BombingBeaconPropConfig : PropBaseConfig
{
    const int Shells = 14;
    const float ShellSize = 1.6f;

    public float Damage;
    public float Repluse;
    public float Radius;

    public override void Invoke(BattleContext battle, Vector2 place) => battle.Start(async left =>
    {
        battle.Services.AudioEvent.StartEvent("event:/Props/Props-Bombardment");
        await CustomTask.Delay(300, left);
        var center = battle.Services.CenterControlComponent.PlayerPosProp;
        for (int i = 0; i < Shells; i++)
        {
            Vector2 place = center + EcsMath.ToVector(MathF.Tau * i / Shells) * battle.World.Random.NextFloat(Radius / 4, Radius);
            battle.Particles.Create(new(SpriteSheetParticleValue.Explode0) { Position = new(place, 0), Scale = new(ShellSize) });
        }
        Blast.Strike(battle, center, Radius, Damage, null, Repluse);
    });
}

/// <summary>Crackers go off around the place where it was taken, for a while.</summary>
public sealed class FirecrackersPropConfig : LastingPropConfig
{
    public float AreaRadius;
    public Vector2 BombRadiusRange;
    /// <summary>How many crackers go off in a tick; the second number is never reached.</summary>
    public Int2 BombNumPerFrame;
    public float DurationTime;
    public float EnemyDamage;
    public float PlayerDamage;
    public float Repluse;
    /// <summary>A kind of creature that can't stand the noise: one cracker is enough.</summary>
    public Guid Scares;

    public override float Seconds => DurationTime;

    public override void Invoke(BattleContext battle, Vector2 place, float seconds)
    {
        int scared = Content.Enemies.Values.FindIndex(kind => kind.Guid == Scares);
        float due = 0; // where time runs faster, more go off in a tick, or a frenzy would cost him a third of them
        battle.Repeat(seconds, () =>
        {
            for (due += battle.Clock.GameTimeScale; due >= 1; due--)
            {
                for (int i = battle.World.Random.NextInt(BombNumPerFrame.X, BombNumPerFrame.Y); i > 0; i--)
                    Explode(battle, place, scared);
            }
        });
    }

    void Explode(BattleContext battle, Vector2 place, int scared)
    {
        ref var random = ref battle.World.Random;
        var center = place + EcsMath.ToVector(random.NextFloat(MathF.Tau)) * random.NextFloat(AreaRadius);
        float radius = random.NextFloat(BombRadiusRange.X, BombRadiusRange.Y);
        battle.Particles.Create(new(SpriteSheetParticleValue.Explode0) { Position = new(center, 0), Scale = new(radius) });
        Blast.Strike(battle, center, radius, EnemyDamage, PlayerDamage, Repluse);
        foreach (ref readonly var unit in battle.Get<Quadrants>().Units.Near(center, radius))
        {
            if (battle.World.TryGet(unit.Entity, out Enemy creature) && creature.Index == scared && !battle.World.Has<Dead>(unit.Entity))
                battle.World.Put(unit.Entity, new Dead { Killer = battle.Hero }); // of fright, which is no damage
        }
    }
}

/// <summary>Strikes that come from no weapon.</summary>
static class Blast
{
    public static void Strike(
        BattleContext battle, Vector2 center, float radius, float damage, float? heroDamage, float repulse)
    {
        var hero = battle.Hero;
        foreach (ref readonly var unit in battle.Get<Quadrants>().Units.Near(center, radius))
        {
            bool isHero = unit.Entity == hero;
            if (isHero && heroDamage == null || !battle.World.Has<Buf<DamageEvent>>(unit.Entity))
                continue;
            battle.World.Get<Buf<DamageEvent>>(unit.Entity).Add(new()
            {
                Attacker = hero, Damage = isHero ? heroDamage.GetValueOrDefault() : damage,
                RepulseVector = unit.Pos - center, RepulseForce = repulse,
            });
        }
    }
}
