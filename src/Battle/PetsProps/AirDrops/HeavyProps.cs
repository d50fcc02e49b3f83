namespace Vornhald.Battle.PetsProps;

// Props that strike whole stretches of the map.

/// <summary>Stones fall around the hero, each on a mark, and hurt him, too.</summary>
public sealed class MeteoritePropConfig : LastingPropConfig
{
    const float Falls = 2.2f, LongestPause = 1.4f;
    const int MostRefusals = 6;

    public float DurationTime;
    /// <summary>Seconds between two showers.</summary>
    public float WaitTime;
    /// <summary>How many stones a shower has; the second number is never reached.</summary>
    public Int2 Num;
    /// <summary>Damage to creatures and to the hero. The first grows by as much again with each round.</summary>
    public float EnemyDamage, PlayerDamage, Repluse;
    public Vector2 RadiusRange;
    /// <summary>How much of the view it reaches.</summary>
    public float AreaHeightRatio = 0.4f, AreaWidthRatio = 0.5f;

    public override float Seconds => DurationTime;

    public override void Invoke(BattleContext battle, Vector2 place, float seconds) => battle.Start(async left =>
    {
        for (float time = seconds; time > 0; time -= WaitTime)
        {
            foreach (var (center, radius) in Aim(battle))
            {
                battle.Start(left => Fall(battle, center, radius, left));
                float pause = battle.World.Random.NextFloat(LongestPause);
                time -= pause;
                await CustomTask.Delay(TimeSpan.FromSeconds(pause), left);
            }
            await CustomTask.Delay(TimeSpan.FromSeconds(WaitTime), left);
        }
    });

    /// <summary>Chooses the places that are hit. They don't overlap.</summary>
    List<(Vector2 Center, float Radius)> Aim(BattleContext battle)
    {
        ref var random = ref battle.World.Random;
        Vector2 reach = battle.Services.CameraControl.View * new Vector2(AreaWidthRatio, AreaHeightRatio);
        var marks = new List<(Vector2 Center, float Radius)>();
        for (int left = random.NextInt(Num.X, Num.Y), refused = 0; left > 0 && refused <= MostRefusals;)
        {
            float radius = random.NextFloat(RadiusRange.X, RadiusRange.Y);
            var center = battle.Services.CenterControlComponent.PlayerPosProp + reach * new Vector2(random.NextFloat(-1, 1), random.NextFloat(-1, 1));
            if (marks.Exists(mark => Vector2.Distance(mark.Center, center) < radius))
            {
                refused++;
                continue;
            }
            marks.Add((center, radius));
            (left, refused) = (left - 1, 0);
        }
        return marks;
    }

    async Task Fall(BattleContext battle, Vector2 center, float radius, CancellationToken left)
    {
        battle.Events.Raise(new CreateWarningEvent(WarningAreaType.Custom, new(center, 0), radius, Falls));
        await CustomTask.Delay(TimeSpan.FromSeconds(Falls), left);
        battle.Particles.Create(new(SpriteSheetParticleValue.Explode0) { Position = new(center, 0), Scale = new(radius) });
        Blast.Strike(battle, center, radius, EnemyDamage * (battle.Services.EnemySpawn.Round + 1), PlayerDamage, Repluse);
    }
}

/// <summary>A ball rolls off where the hero last went, and leaves a burning lane.</summary>
public sealed class CannonPropConfig : LastingPropConfig
{
    const float BallRadius = 2, LaneRadius = 1.5f, LaneStep = 1.5f, LaneBurns = 0.25f;

    /// <summary>Seconds until the fuse has burnt.</summary>
    public float WaitTime;
    public float BulletTime, BulletSpeed, BulletDamage, BulletRepluse;
    /// <summary>Seconds for which the lane burns, and its damage.</summary>
    public float DurationTime, Damage;

    public override float Seconds => WaitTime + DurationTime;
    public override float LeastLeft => DurationTime; // else it has been fired, and its lane is gone

    public override void Invoke(BattleContext battle, Vector2 place, float seconds) => battle.Start(async left =>
    {
        battle.Services.AudioEvent.StartEvent("event:/Props/Props-Cannon-Fuze");
        await CustomTask.Delay(TimeSpan.FromSeconds(seconds - DurationTime), left);
        battle.Services.AudioEvent.StartEvent("event:/Props/Props-Cannon-Fire");
        var (way, at) = (battle.Services.Control.LastJoyStickValue, battle.Services.CenterControlComponent.PlayerPosProp);
        var ball = battle.Particles.Create(new(SpriteSheetParticleValue.Grenade) { Position = new(at, 0), Scale = new(3), LifeTime = BulletTime });
        battle.World.Put(ball, new DirectionData { Value = way });
        battle.World.Put(ball, new SpeedData(BulletSpeed));
        for (float flown = 0; flown < BulletTime * BulletSpeed; flown += LaneStep)
        {
            var here = at + way * flown;
            Blast.Strike(battle, here, BallRadius, BulletDamage, null, BulletRepluse);
            battle.Start(left => Burn(battle, here, left));
            await CustomTask.Delay(TimeSpan.FromSeconds(LaneStep / BulletSpeed), left);
        }
    });

    async Task Burn(BattleContext battle, Vector2 here, CancellationToken left)
    {
        battle.Particles.Create(new(SpriteSheetParticleValue.FirePath) { Position = new(here, 0), Scale = new(LaneRadius), LifeTime = DurationTime });
        for (float time = DurationTime; time > 0; time -= LaneBurns)
        {
            await CustomTask.Delay(TimeSpan.FromSeconds(LaneBurns), left);
            Blast.Strike(battle, here, LaneRadius, Damage * LaneBurns, null, 0);
        }
    }
}

/// <summary>Draws creatures to the hero, with more experience the later it is.</summary>
public sealed class EnemySpawnPropConfig : LastingPropConfig
{
    const int Block = 5;

    public float DurationTime;
    /// <summary>Hit points in the first round; each further one adds half as much.</summary>
    public float BaseHp;
    /// <summary>How many creatures come for each round so far.</summary>
    public int BaseCount;
    /// <summary>Experience of all together, for each five rounds; the last one goes on.</summary>
    public List<float> TotalExp = [];
    /// <summary>Who comes. Its creatures are marked as dynamic.</summary>
    public EnemyGroupConfig EnemyGroupConfig = new();

    public override float Seconds => DurationTime;
    public override IEnumerable<EnemyParam> EnemyParams => EnemyGroupConfig.EnemyParams;

    public override void Invoke(BattleContext battle, Vector2 place, float seconds)
    {
        float share = seconds / DurationTime;
        int kinds = EnemyGroupConfig.EnemySubGroupConfigs.Count, rounds = battle.Services.EnemySpawn.Round + 1;
        int count = kinds == 0 ? 0 : (int)(share * BaseCount) * rounds / kinds;
        if (count == 0 || battle.Night is not { } night)
            return;
        battle.Services.AudioEvent.StartEvent("event:/Props/Props-DevilBait");
        float hp = (rounds * 0.5f + 1) * BaseHp, exp = share * TotalExp[Math.Min(rounds / Block, TotalExp.Count - 1)] / count;
        Query drawn = battle.World.Query<Enemy, DynamicEnemy>(typeof(Dead), typeof(Destroy));
        battle.Start(async left =>
        {
            Task all = Task.WhenAll(EnemyGroupConfig.EnemySubGroupConfigs.ConvertAll(
                kind => night.Groups.StartSpawnGroup(EnemyGroupConfig, kind.With(count, seconds / kinds), left)));
            for (bool isOver = false; !isOver; await Wait.Frame(left))
            {
                isOver = all.IsCompleted;
                drawn.ToList().ForEach(creature => SetDynamicEnemy(battle.World, creature, hp, exp));
            }
            await all;
        });
    }

    static void SetDynamicEnemy(World world, Entity creature, float hp, float exp)
    {
        world.Get<HPData>(creature).Hp = new(hp);
        world.Put(creature, new ExpDrop { Count = exp });
        world.Remove<DynamicEnemy>(creature);
    }
}
