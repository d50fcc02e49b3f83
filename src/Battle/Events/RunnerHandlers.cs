namespace Vornhald.Battle.Events;

// What happens on a run up the lane.

/// <summary>The sign runs along in the column that the blow will hit.</summary>
sealed class WarningAreaEventDispatcher : BaseEcsEventDispatcher<WarningAreaEvent>
{
    const float Ahead = 10, Size = 3;

    protected override void Invoke(WarningAreaEvent arg)
    {
        var sign = Battle.Particles.Create(new(SpriteSheetParticleValue.MonsterWarning)
        {
            Position = new(arg.AttackCenter, Battle.Services.CenterControlComponent.PlayerPosProp.Y + Ahead, 0),
            Scale = new(Size), LifeTime = arg.DestroyTime,
        });
        Battle.World.Put(sign, new ParkourFollowPlayer { Yoffset = Ahead });
    }
}

sealed class AttackAreaEventDispatcher : BaseEcsEventDispatcher<AttackAreaEvent>
{
    protected override void Invoke(AttackAreaEvent arg) => Battle.Frame.Find<ParkourSystem>()!.Hit(arg.BackDistance);
}

/// <summary>A row of barrels across the lane, with one gap. A second later the boss can throw the next.</summary>
sealed class ParkourShockEventDispatcher : BaseEcsEventDispatcher<ParkourShockEvent>
{
    const float Lane = 16, Ahead = 30, SignAhead = 10, SignSize = 2.4f, Warning = 1;

    protected override void Invoke(ParkourShockEvent arg)
    {
        float y = Battle.Services.CenterControlComponent.PlayerPosProp.Y + Ahead;
        int places = (int)MathF.Ceiling(Lane / arg.ObstacleLength), gap = Battle.World.Random.NextInt(places);
        for (int i = 0; i < places; i++)
        {
            if (i == gap)
                continue;
            ParkourSystem.Put(Battle, SpriteSheetParticleValue.ParkourObstacles, new((i + 0.5f) * arg.ObstacleLength - Lane / 2, y),
                MathUtility.Infinity, isBossSkill: true);
            var sign = Battle.Particles.Create(new(SpriteSheetParticleValue.MonsterWarning)
            {
                Position = new((i + 0.5f) * arg.ObstacleLength - Lane / 2, y - Ahead + SignAhead, 0), Scale = new(SignSize), LifeTime = Warning,
            });
            Battle.World.Put(sign, new ParkourFollowPlayer { Yoffset = SignAhead });
        }
        Battle.Start(left => Rest(arg.SkillEntity, left));
    }

    async Task Rest(Entity skill, CancellationToken left)
    {
        await Wait.Seconds(1, left);
        if (!Battle.World.Exists(skill))
            return;
        Battle.World.Remove<ParkourShockComplete>(skill);
        Battle.World.Add<Disabled>(skill);
    }
}

sealed class Parkour_ShakeCameraEventDispatcher : BaseEcsEventDispatcher<ParkourShakeCameraEvent>
{
    protected override void Invoke(ParkourShakeCameraEvent arg)
    {
        Battle.Night?.Screens.ShowHurt();
        Battle.Services.CameraControl.ShakeCamera(3, 2);
    }
}

/// <summary>The hero keeps the weapon that he came with.</summary>
sealed class ParkourPropTimeOutEventDispatcher : BaseEcsEventDispatcher<ParkourPropTimeOut>
{
    protected override void Invoke(ParkourPropTimeOut arg)
    {
        var weapons = Battle.Gains.WeaponDictionary;
        int spent = weapons.FindIndex(1, weapon => weapon.WeaponEntity == arg.WeaponEntity);
        if (spent <= 0)
            return;
        Battle.Night?.Diary.Recording?.RemoveWeapon(weapons[spent].Index);
        weapons.RemoveAt(spent);
    }
}

/// <summary>Whoever is caught drops his weapons and sinks down to the chaser.</summary>
sealed class OnParkourBattleFinishEventDispatcher : BaseEcsEventDispatcher<OnParkourBattleFinish>
{
    const double LastLook = 1;
    const float Sinks = 30; // units a second

    protected override void Invoke(OnParkourBattleFinish arg) => Battle.Start(left => End(arg, left));

    async Task End(OnParkourBattleFinish arg, CancellationToken left)
    {
        if (arg.BattleResult == BattleResult.Defeat && Battle.Frame.Find<NightLedger>() is { } ledger)
            ledger.DeadCount++;
        Battle.Services.EnemySpawn.WriteEnd(arg.BattleResult);
        if (arg.BattleResult == BattleResult.Defeat)
            await Catch(arg.EnemyEntity, left);
        var damage = Battle.Frame.Find<DamageSystem>()!;
        await Wait.Until(() => damage.Enabled, left);
        damage.Enabled = false;
        Battle.Services.EnemySpawn.CloseBattle();
        if (Battle.Services.EnemySpawn.WriteEnd(arg.BattleResult))
            Battle.News.Ended?.Invoke(arg.BattleResult);
    }

    async Task Catch(Entity chaser, CancellationToken left)
    {
        var (world, hero) = (Battle.World, Battle.Hero);
        world.Get<ParkourEnemy>(chaser).PlayKillAnim = true;
        foreach (var weapon in Battle.Gains.WeaponDictionary)
        {
            if (world.Exists(weapon.WeaponEntity))
                world.Add<Destroy>(weapon.WeaponEntity);
        }
        world.Get<Buf<ForceEvent>>(hero).Clear();
        world.Get<Translation>(hero).X = world.Get<Translation>(chaser).X = 0;
        await Wait.Seconds(LastLook, left);
        float end = world.Exists(chaser) ? world.Get<Translation>(chaser).Y : float.MaxValue;
        await Wait.Until(() => (world.Get<Translation>(hero).Y -= Sinks * BattleClock.Tick) <= end, left);
        await Wait.Seconds(LastLook, left);
    }
}
