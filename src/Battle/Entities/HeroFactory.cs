namespace Vornhald.Battle.Entities;

/// <summary>Makes the hero of a battle. He rests until his entrance is over.</summary>
public static class HeroFactory
{
    const float WalkSpeed = 5; // the walk is drawn for it
    const float Radius = 0.3f, TimeHorizon = 1, HpBarScale = 2;

    /// <summary>The long watch leaves them out, and so does a run. What a hero wears and has learnt counts everywhere.</summary>
    public static bool HasHouseRules(MapConfig map, MapMode mode) => mode != MapMode.Standard && map is not ParkourMapConfig;

    /// <summary>The hero with his weapon and all that the player has made of him, on a map that may be harder or easier.</summary>
    public static Entity Build(
        BattleContext battle, HeroConfig hero, HeroSkinConfig skin, MapConfig map, MapMode mode, BattleSnapshot? snapshot = null)
    {
        Loadout own = battle.Loadout;
        bool isEnhanced = HasHouseRules(map, mode);
        Entity entity = Build(battle, hero, skin, 1 + (mode == MapMode.Standard ? 0 : own.ExtraLives),
            Content.Heroes.GetOverseasHeroProperty(hero.Guid, own.Breakthroughs, own.HeroLevel));
        HeroFeatures features = battle.Get<HeroFeatures>();
        features.HasEnhancements = isEnhanced;
        features.Learn(hero, own.Breakthroughs, own.Skills, Content.Ornaments.Find(own.Ornament));
        if (map is ParkourMapConfig run)
            battle.World.Put(entity, new ParkourState
            {
                LeadDistance = run.StartDistance + (mode == MapMode.Easy ? run.EasyDistance : 0), VictoryTime = run.VictoryTime,
            });
        battle.Night?.Drinks.Strengthen(battle, entity); // may take his weapon
        if (map is ParkourMapConfig || !battle.Services.EnemySpawn.LiquorData.ReplaceDefaultWeapon)
            TakeWeapon(battle, hero, mayEvolve: snapshot == null);
        if (isEnhanced)
            Enhance(battle, entity, GlobalEnhancementOverSeaDatabase.Player, except: default);
        features.AddToHero(battle, entity);
        if (isEnhanced)
            Enhance(battle, entity, GlobalEnhancementOverSeaDatabase.Function,
                battle.Night is { Diary.Snapshot.m_DisableDifficult: true } ? GlobalEnhancementConfig.Difficulty : default);
        map.GetEnemyGroupConfigAsset(mode)?.GameLevelMechanicsEntry?.Invoke(battle, entity);
        map.HeroBuffs.ForEach(buff => buff.AddBuff(battle.World, entity));
        if (snapshot != null) // the ground comes to where he was while nobody sees it yet
            PutAt(battle, entity, snapshot.m_HeroPos);
        return entity;
    }

    /// <summary>Puts the hero somewhere at once, or he would pick up what lies where battles begin.</summary>
    public static void PutAt(BattleContext battle, Entity hero, Vector2 place)
    {
        battle.World.Get<Translation>(hero).XY = battle.Services.CenterControlComponent.PlayerPosProp = place;
        battle.World.Get<LocalToWorld>(hero) = LocalToWorld.At(place, 1);
    }

    /// <summary>
    /// Gives him his own weapon, as drinks would have it. On a run everybody has the same one. In an interrupted battle it evolves with
    /// the rest.
    /// </summary>
    static void TakeWeapon(BattleContext battle, HeroConfig hero, bool mayEvolve)
    {
        WeaponDatabase weapons = Content.Weapons;
        LiquorData drinks = battle.Services.EnemySpawn.LiquorData;
        bool isRunner = battle.Services.Resources.isParkour;
        WeaponConfig config = (isRunner ? weapons.Values.Find(static weapon => weapon.WeaponLogicVariable is WildfireThreeLogicVariable)
            : weapons.Find(hero.WeaponParam.Guid))
            ?? throw new InvalidOperationException($"The weapon {hero.WeaponParam.Guid} of {hero.Name} doesn't exist.");
        var gains = battle.Gains;
        WeaponDetail weapon = gains.GetWeapon(config, isDefault: true);
        WeaponEvoType color = isRunner ? WeaponEvoType.Blue : drinks.InitEvoRandomSuperWeapon ? drinks.WeaponEvoType : WeaponEvoType.Basic;
        if (mayEvolve)
            gains.EvoWeapon(weapon, color);
    }

    /// <summary>Adds what the player has bought for all his battles.</summary>
    static void Enhance(BattleContext battle, Entity hero, string database, Guid except)
    {
        foreach (GlobalEnhancementConfig enhancement in Database.Get<GlobalEnhancementOverSeaDatabase>(database)?.Values ?? [])
        {
            int level = battle.Loadout.LevelOf(enhancement);
            if (level != 0 && enhancement.Guid != except)
                enhancement.InvokeLevelValue(level, battle, hero, Entity.Null);
        }
    }

    /// <summary>The hero by himself.</summary>
    public static Entity Build(BattleContext battle, HeroConfig hero, HeroSkinConfig skin, int reviveCount, OverseasHeroProperty? stats = null)
    {
        var (attack, hp, speed, defense) = stats ?? new(hero.Attack, hero.Hp, hero.Speed, hero.Defense);
        bool isRunner = battle.Services.Resources.isParkour;
        Entity entity = battle.Services.CenterControlComponent.GetPlayerEntity = battle.World.Create(
            new Translation(), new Rotation(), new NonUniformScale(1), new LocalToWorld(),
            new Player
            {
                AtkAddition = 1, Atk = attack, PickRange = hero.PickUpDis, Lucky = hero.Luck, ExpAddition = hero.ExpAddition,
                CoinAddition = hero.CoinAddition, PrestigeAddition = hero.PrestigeAddition,
            },
            new HPData(hp) { HpRecovery = hero.HpRecovery }, new DefenseData { DamageReduction = defense, MissTipTimer = 0.5f },
            new MechanicsData(freshCount: 1, reviveCount),
            new FanaticismData
            {
                MaxComboTimer = 3, PerSecondDecreaseValue = 0.3f, PerKillIncreaseValue = 0.002f, PerDamageFrameDecreaseValue = 0.05f,
                MaxColdDownTime = 120, FanaticismStatusDuration = 30,
            },
            new Buf<DamageEvent>(), new Buf<RestoreHpEvent>(), new Buf<ForceEvent>(),
            new DirectionData(), new MoveData(), new SpeedData(isRunner ? 0 : speed, WalkSpeed),
            new ORCAAgent { Radius = Radius, TimeHorizon = TimeHorizon },
            TriggerBody.Player, hero.ColliderShape2D,
            SpriteColor.White, new SpriteUv(), new SpritePivot { Value = skin.Pivot }, new SpriteMatrix(),
            new SpriteTransform { Scale = 1 }, new Disabled());
        battle.AddAnimator(entity, skin.SpriteReference.Address);
        DirectionIndicator.Create(battle, entity);
        if (battle.Get<HeroFeatures>().Light is { Radius: > 0 } light)
            battle.World.Put(entity, light);
        ShowHpBar(battle, entity, hero);
        return entity;
    }

    /// <summary>Shows the bar above his head, from the start and again when he gets up. Who runs has none.</summary>
    public static void ShowHpBar(BattleContext battle, Entity entity, HeroConfig hero)
    {
        if (battle.Services.Resources.isParkour)
            return;
        battle.World.Put(entity, new NeedHpBar
        {
            HeadPos = new(0, hero.Height, 0), Scale = HpBarScale, AlwaysExist = true,
            HpBarSpriteUvScaleData = battle.Pictures.HpBar, HpBarFillSpriteUvScaleData = battle.Pictures.HpBarFill,
        });
    }
}
