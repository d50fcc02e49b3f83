namespace Vornhald.Battle.Enemies;

/// <summary>
/// Makes the creature that all of a variant are copied from. What drinks and upgrades change about creatures is in it
/// from the start.
/// </summary>
public static class EnemyFactory
{
    const float TimeHorizon = 2;

    public static Entity Build(BattleContext battle, EnemyConfig kind, EnemyDataConfig variant)
    {
        World world = battle.World;
        IEnemySpawnComponent director = battle.Services.EnemySpawn;
        LiquorData drinks = director.LiquorData;
        world.TryGet(battle.Hero, out MechanicsData rules);
        EliteEnemyBUff boost = variant.IsElite && drinks.EliteEnemyBUff.CanBuff ? drinks.EliteEnemyBUff : default;
        float scale = variant.IgnoreScaleAdd ? variant.Scale : variant.Scale * (1 + drinks.EnemySizeRatio);
        float firstSpeed = variant.SpeedStages[0].Speed;
        var speed = new SpeedData(variant.IgnoreSpeedAdd ? firstSpeed : firstSpeed * (1 + rules.EnemySpeedAddRatio), firstSpeed)
        {
            FixValue = new(boost.SpeedRate, 0),
        };
        var hp = new HPData(variant.Hp);
        hp.Hp.MaxValue.Ratio = Percent.More(rules.EnemyHpAddRatio, boost.HpRate);
        hp.Hp.Reset();

        Entity enemy = world.Create(
            new Enemy
            {
                Index = Content.Enemies.Values.IndexOf(kind), Elite = variant.IsElite, Variant = (byte)kind.Variants.IndexOf(variant),
                Announced = variant.UnitLogicVariables.Exists(static behaviour => behaviour is UnitLogicVariable<Dash> { Value.WarningAreaRadius: > 0 }),
            },
            new Translation(), new Rotation(), new NonUniformScale(scale), new LocalToWorld(),
            hp, new LifeData(variant.Life), new Buf<DamageEvent>(), new Buf<ForceEvent>(),
            new AttackData
            {
                Atk = variant.Atk * (1 + rules.EnemyAtkAddRatio) * (1 + boost.AtkRate),
                AttackRange = variant.AttackRange, InitAtk = variant.Atk,
            },
            new DefenseData { AntiRepulseForce = variant.AntiRepulseForce * (1 + rules.EnemyAntiRepulseForceAddRatio) },
            new DirectionData(), speed,
            new SpeedControl { SpeedStages = SpeedStage.Scale(variant.SpeedStages, rules.EnemySpeedAddRatio) },
            new ORCAAgent { Radius = scale * kind.Radius, TimeHorizon = TimeHorizon, IgnoreQuadrant = variant.IgnoreQuadrant },
            new SpriteColor(Vector4.One) { MaxWhiteProgress = kind.MaxWhiteProgress }, new SpriteLightColor(),
            new SpriteUv { LayerOrder = kind.LayerOrder }, new SpritePivot { Value = kind.Pivot }, new SpriteMatrix(),
            new SpriteTransform { Scale = scale }, new BoneData { HeadPos = new(0, kind.Height, 0) });
        battle.AddAnimator(enemy, kind.SpriteReference.Address, speed.AnimationSpeed, scale);

        AddBody(world, enemy, kind, variant, scale);
        AddRecycling(world, enemy, variant, director.Round, drinks);
        AddDrinks(world, enemy, variant, drinks);
        if (director.IsEndless)
            PrepareForLoops(world, enemy, variant);
        return enemy;
    }

    static void PrepareForLoops(World world, Entity enemy, EnemyDataConfig variant)
    {
        world.Put(enemy, new EndlessEnemy { IgnoreSpeedAdd = variant.IgnoreSpeedAdd });
        var immunities = new Buf<ImmuneBuffData>();
        IEnumerable<BuffKind> own = variant.UnitLogicVariables.OfType<AddImmuneLogicVariable>().FirstOrDefault()?.Immunities
            .Select(static immunity => immunity.IgnoreBuff) ?? [];
        foreach (BuffKind kind in Content.Enemies.AllIgnoreBuffList.Except(own))
            immunities.Add(new ImmuneBuffData(kind.Type, 0));
        world.Put(enemy, immunities);
    }

    static void AddBody(World world, Entity enemy, EnemyConfig kind, EnemyDataConfig variant, float scale)
    {
        if (!variant.RemoveCollider)
        {
            world.Put(enemy, TriggerBody.Enemy);
            world.Put(enemy, kind.ColliderShape2D);
        }
        if (kind.HasAttackOffset)
        {
            world.Put(enemy, new AttackOffset
            {
                Offset = scale * kind.AttackOffset, RotateWithEntity = kind.AttackOffsetRotateWithEntity,
                ZOffset = kind.AttackZOffset ? scale * kind.AttackOffset.Y * Constant.YRatio : 0,
            });
        }
        if (variant.IgnoreObstacle)
            world.Add<IgnoreObstacles>(enemy);
        if (variant.PlayIdleAnimWhenStop)
            world.Add<PlayIdleAnimWhenStop>(enemy);
        if (variant.NoStatistics)
            world.Add<NoStatistics>(enemy);
    }

    static void AddRecycling(World world, Entity enemy, EnemyDataConfig variant, int round, in LiquorData drinks)
    {
        switch (variant.UnitRecycleType)
        {
            case UnitRecycleType.AlwaysRecycle:
                world.Put(enemy, new Recycle());
                break;
            case UnitRecycleType.GroupRecycle:
                world.Put(enemy, new Recycle { RecycleType = UnitRecycleType.GroupRecycle, GroupID = round });
                break;
            case UnitRecycleType.NotRecycle:
                world.Add<NoRecycleTag>(enemy);
                break;
        }
        if (drinks.ElimeRecycleEffect_1 && variant.IsElite)
            world.Add<SpecialRecycle>(enemy);
    }

    static void AddDrinks(World world, Entity enemy, EnemyDataConfig variant, in LiquorData drinks)
    {
        if (drinks.SelfDestroyTime > 0 && !variant.IsElite)
            world.Put(enemy, new SelfDestroy(drinks.SelfDestroyTime, deadState: true));
        if (drinks.EnemyDropCoin is { CanDrop: true } coins && !variant.NoStatistics)
        {
            world.Put(enemy, new CoinDrop
            {
                WorthRange = coins.WorthRange, CountRange = coins.CountRange / (1 + Math.Max(drinks.EnemySpawnAddRatio, 0)),
                SpawnRange = coins.SpawnRange,
            });
        }
        if (drinks.EliteDropCoin is { CanDrop: true } eliteCoins && variant.IsElite)
        {
            world.Put(enemy, new RegularCoinDrop
            {
                SingleCoinValue = eliteCoins.SingleCoinValue, TotalCoinRate = eliteCoins.TotalCoinRate,
                BaseCoinNum = eliteCoins.BaseCoinNum, SpawnRange = eliteCoins.CountRange,
            });
        }
    }
}
