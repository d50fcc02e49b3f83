using System.Diagnostics;
using Engine;
using Engine.Audio;
using Engine.Services;
using Microsoft.Extensions.Logging;
using Vornhald.PlayerData;

namespace Tests.Battle.Director;

/// <summary>
/// Whole battles without screens, pictures and sounds: the real director, systems and content, with a scripted player.
/// The application must run on the calling thread.
/// </summary>
sealed class HeadlessBattle : IBattleLoader, IBattleScreens, IBattleCamera, IControlComponent, IResourcesComponent,
    IAudioEvent, ICameraControlComponent
{
    const float Aspect = 9 / 16f;

    readonly App app;
    readonly uint seed;
    readonly Random dice;
    readonly CenterControlComponent center = new();

    public HeadlessBattle(App app, MapConfig map, uint seed = 7)
    {
        this.app = app;
        this.seed = seed;
        dice = new Random((int)seed);
        MapConfig = map;
        Director = new EnemySpawnComponent(this, this, this);
    }

    public EnemySpawnComponent Director { get; }
    public CenterControlComponent Center => center;
    public BattleContext Battle => BattleContext.Current!;
    public World World => Battle.World;
    public Entity Hero => center.PlayerEntity;
    public HeroGains Gains => Battle.Gains;
    /// <summary>The first one by default.</summary>
    public HeroConfig HeroConfig { get => field ?? Database.Get<HeroDatabase>().Values[0]; init; }
    /// <summary>The pictures, for those who want to look.</summary>
    public SpriteData Pictures { get; init; } = SpriteData.Empty;
    /// <summary>Systems to run; all by default.</summary>
    public IReadOnlyCollection<Type>? Systems { get; init; }
    /// <summary>Where the player steers, asked before each tick: a direction of length 1, or none.</summary>
    public Func<HeadlessBattle, Vector2> Steer { get; set; } = static _ => Vector2.Zero;
    /// <summary>Whether he gets up when he has fallen. By default the first fall ends the battle.</summary>
    public Func<MechanicsData, bool> GetsUp { get; set; } = static _ => false;
    /// <summary>How many creatures a window of 16:9 would show.</summary>
    public int CreaturesInView => Director.Night.Creatures.Fighting.ToList().Count(creature =>
    {
        Vector2 away = Vector2.Abs(World.Get<Translation>(creature).XY - center.Position), half = ((ICameraControlComponent)this).Field / 2;
        return away.X < half.X && away.Y < half.Y;
    });
    /// <summary>Null while it goes on.</summary>
    public BattleResult? Result =>
        !hasBegun || Battle.Frame.Find<DamageSystem>() is not { Enabled: false } ? null
        : World.TryGet(Hero, out ParkourState run) ? run.Timer > run.VictoryTime ? BattleResult.Victory : BattleResult.Defeat
        : Director.Start ? BattleResult.Defeat : BattleResult.Victory;
    bool hasBegun;

    public void Enter(MapMode mode)
    {
        Choices.Clear();
        TakenAt.Clear();
        Purses.Clear();
        Finish(Director.EnterBattle<object>(MapConfig, mode, null));
        hasBegun = true;
    }

    /// <summary>The night as it was last written down.</summary>
    public BattleSnapshot? Saved { get; private set; }
    void IBattleLoader.SaveSnapshot(BattleSnapshot snapshot, bool isRoutine) => Saved = snapshot;
    public IAnalytics? Analytics { get; init; }

    public void Resume(BattleSnapshot snapshot)
    {
        Finish(Director.EnterBattle<object>(snapshot));
        hasBegun = true;
    }

    public void Leave()
    {
        hasBegun = false;
        Finish(Director.ExitBattle());
    }

    /// <summary>Ends earlier when the battle does.</summary>
    public void Play(float seconds)
    {
        for (int ticks = (int)(seconds / BattleClock.Tick); ticks > 0 && Result == null; ticks--)
        {
            Frame();
            if (Result == BattleResult.Defeat && World.Has<Dead>(Hero) && GetsUp(World.Get<MechanicsData>(Hero)))
                GetUp();
        }
    }

    void GetUp()
    {
        HeroRevival.GetUp(Battle, Hero, HeroConfig);
        Director.ResumeBattle();
    }

    void Frame()
    {
        BattleContext.Current?.Advance(BattleClock.Tick);
        app.Frame(BattleClock.Tick);
    }

    void BeforeTick()
    {
        LastDeltaJoyStickValue = JoyStickValue;
        JoyStickValue = Steer(this);
        if (JoyStickValue != Vector2.Zero)
            LastJoyStickValue = JoyStickValue;
        Director.Tick();
        center.Tick();
    }

    void Finish(Task work)
    {
        var clock = Stopwatch.StartNew(); // pictures are made in the background
        while (!work.IsCompleted)
        {
            if (clock.Elapsed.TotalSeconds > 120)
                throw new TimeoutException("The battle is stuck on its way in or out.");
            Frame();
            Thread.Yield();
        }
        work.GetAwaiter().GetResult();
    }

    public MapConfig MapConfig { get; }
    public (Guid Hero, Guid Skin) CurrentHero => (HeroConfig.Guid, HeroConfig.HeroSkinConfigs[0].Guid);

    public Loadout Pack(Guid hero, MapConfig map) => Account.Instance.Pack(hero, map);

    public async Task LoadMap(Guid hero, Guid heroSkin, Guid map, MapMode mode, BattleSnapshot? snapshot, Action<float>? onProgress)
    {
        var services = new BattleServices(center, this, Director, this, new SettingData { GraphicLevel = GraphicLevel.High }, this, this);
        // Nobody looks, but how long things last depends on their pictures.
        SpriteData pictures = Systems == null ? await SpriteData.Load(app) : SpriteData.Empty;
        var battle = new BattleContext(services, app.Log, seed: seed) { Pictures = pictures, BeforeTick = BeforeTick, Loadout = Director.Snapshot!.m_Loadout! };
        center.Enter(battle.World);
        battle.Frame.Create(Systems);
        battle.Frame.SetGroup(BattleFrame.Weapons, enabled: false);
        if (MapConfig.Scene == "")
            battle.Get<PathFindingGrid>().SetGrid(100, 100, 1, new Vector2(-50), [.. Enumerable.Repeat(true, 10000)]);
        else
            BattleMap.Read(app.Options.ContentFolder, MapConfig.Scene).Build(battle, mode);
        HeroSkinConfig skin = HeroConfig.HeroSkinConfigs[0];
        if (Systems != null)
            HeroFactory.Build(battle, HeroConfig, skin, reviveCount: 0);
        else
        {
            HeroFactory.Build(battle, HeroConfig, skin, MapConfig, mode, snapshot);
            Gains.ChooseLevelUp = (_, _) => ChooseLevelUp();
        }
        if (!isParkour && snapshot == null) // whoever goes on is where he was
            StartFarOut(battle);
        await Director.BattlePrepare();
    }

    /// <summary>The map repeats, so the ground is the same there. What is wrong away from the middle of the world isn't.</summary>
    void StartFarOut(BattleContext battle)
    {
        var map = battle.Get<PathFindingGrid>();
        Vector2 start = battle.World.Get<Translation>(Hero).XY + new Vector2(3 * map.Width, -2 * map.Height) * map.CellSize;
        battle.World.Get<Translation>(Hero).XY = start;
        battle.World.Get<LocalToWorld>(Hero) = LocalToWorld.At(start, 1);
        battle.World.Get<MoveData>(Hero).LastPos = new Vector3(start, 0);
        (center.PlayerPos, center.Position) = (start, start);
    }

    /// <summary>When there was something to choose, in seconds of the battle.</summary>
    public List<float> Choices { get; } = [];

    /// <summary>When weapons came out of chests; the first one he always had.</summary>
    public Dictionary<WeaponDetail, float> TakenAt { get; } = [];

    /// <summary>What he was told to do, in order.</summary>
    public List<NightTask> Taught { get; } = [];
    void IBattleScreens.Teach(NightTask? task)
    {
        if (task != null)
            Taught.Add(task);
    }

    /// <summary>Something for one of his weapons, by lot.</summary>
    Task ChooseLevelUp()
    {
        Choices.Add(Director.Time); // where all is full, there is help of another kind
        if (Gains.WeaponDictionary.FindAll(Gains.CanAddPart) is { Count: > 0 } weapons)
        {
            // The one on which most is built has the better chance to be offered.
            weapons.Add(weapons.MaxBy(static weapon => weapon.WeaponParts.Count + weapon.BlessParts.Count)!);
            WeaponDetail weapon = FirstNight.IsOn ? weapons[0] : weapons[dice.Next(weapons.Count)]; // beginners build on one
            if (Gains.GetWeaponPartSelectList(weapon, 4) is { Count: > 0 } offers)
                Gains.AddPartItem(weapon, offers[dice.Next(offers.Count)]);
        }
        Director.PlayLevelUpEffect();
        return Task.CompletedTask;
    }

    /// <summary>A new weapon while there is room, else an evolution or parts for old ones, and coins.</summary>
    public Task OpenTreasureChest(Rarity rarity)
    {
        Choices.Add(Director.Time);
        if (Gains.CanAddNewWeapon && Gains.GetNewWeaponList(1) is [WeaponConfig weapon])
        {
            TakenAt[Take(weapon)] = Director.Time;
            return Task.CompletedTask;
        }
        if (Gains.GetCanEvoWeaponList() is [WeaponDetail ready, ..])
            Gains.EvoWeapon(ready);
        else
            AddParts(HeroGains.PartsInChest(rarity));
        Gains.UnpackCoins(rarity);
        return Task.CompletedTask;
    }

    void AddParts(int count)
    {
        for (; count > 0 && Gains.GetCanAddWeaponPartWeaponList() is { Count: > 0 } weapons; count--)
        {
            WeaponDetail weapon = weapons[dice.Next(weapons.Count)];
            if (Gains.GetWeaponParts(weapon, 1) is [PartConfig part, ..])
                Gains.AddPartItem(weapon, new WeaponPart(part));
        }
    }

    /// <summary>Evolved, where a drink wants it so.</summary>
    WeaponDetail Take(WeaponConfig weapon)
    {
        WeaponDetail held = Gains.GetWeapon(weapon);
        EvolvedWeapon[] valid = [.. Director.LiquorReferenceData.ValidSuperEquipmentConfigs.Where(evolved => evolved.Weapon == weapon.Guid)];
        if (Director.LiquorData.GainRandomSuperWeapon && valid.Length > 0)
            Gains.EvoWeapon(held, valid[dice.Next(valid.Length)].Evolution);
        return held;
    }

    /// <summary>The hero's coins at each store of an endless night.</summary>
    public List<float> Purses { get; } = [];
    /// <summary>When he comes to one.</summary>
    public Action StoreOpens { get; set; } = static () => { };

    Task IBattleScreens.OpenEndlessStore(bool isSmall, AssetRef boss)
    {
        Shop(isSmall);
        return Task.CompletedTask;
    }

    /// <summary>
    /// Fate's first hand; a bet now and then, if he has the coins for it; else room for weapons, and then whatever he can pay, in
    /// any order.
    /// </summary>
    void Shop(bool isSmall)
    {
        StoreOpens();
        EndlessDeals deals = Battle.Get<EndlessDeals>();
        if (isSmall)
            Battle.Get<EndlessFate>().TakeCards(Battle, Database.Get<FateCardDatabase>().DrawHand(ref World.Random, Director.EndlessLoopRound));
        Purses.Add(Gains.Coin);
        if (!isSmall && deals.CanSign(Gains.Coin) && dice.Next(2) == 0)
        {
            deals.Sign(Gains);
            return;
        }
        EndlessSellItemDatabase goods = Database.Get<EndlessSellItemDatabase>();
        AttributeImprovementPropConfig[] help = [.. Database.Get<AttributeImprovementPropDatabase>().Values];
        dice.Shuffle(help);
        Int2 some = (isSmall ? goods.SmallBoss : goods.BigBoss).attributeProp;
        SellEndlessBaseConfig[] shelf = [.. help.Take(dice.Next(some.X, some.Y)), .. goods.Values];
        dice.Shuffle(shelf);
        foreach (SellEndlessBaseConfig item in shelf.OrderByDescending(static item => item is EndlessSellWeaponConfig))
        {
            bool isOfUse = item switch { EndlessSellWeaponConfig => Gains.MaxWeaponCount < 4, EndLessProtectiveTalisman => !isSmall, _ => true };
            if (!isOfUse || Gains.Coin < item.GetPrice(Gains))
                continue;
            Gains.ModifyCoinWithOutAddition(-item.GetPrice(Gains));
            item.RewardItem(Battle, Gains);
        }
    }

    public Task UnloadHall() => Task.CompletedTask;
    public Task ShowLoading<T>(MapConfig map, HeroConfig hero) where T : class => Task.CompletedTask;
    public Task SetProgress(int percent) => Task.CompletedTask;
    public void HideLoading() { }
    public void LoadHud() { }
    public Task OpenHud() => Task.CompletedTask;
    public void ShowDirection(bool visible) { }
    public void OpenPause() { }

    public Vector2 JoyStickValue { get; private set; }
    public Vector2 AxisValue => JoyStickValue;
    public Vector2 LastJoyStickValue { get; private set; } = Vector2.UnitY;
    public Vector2 LastDeltaJoyStickValue { get; private set; }

    public float Size { get; set; } = 24;
    public float MoveUp { get; set; }
    public void Zoom(float size, float seconds) => Size = size;
    public void FinishZoom() { }
    public void FindHero() { }
    public float CameraRectHeight => 2 * Size;
    public float CameraRectWidth => CameraRectHeight * Aspect;

    public ColliderShape2D HeroColliderShape2D => HeroConfig.ColliderShape2D;
    public bool DefaultNight => MapConfig.DefaultNight;
    public bool isParkour => MapConfig is ParkourMapConfig;
    public bool IsPlayerLimit => MapConfig.IsPlayerLimit;
    public bool IsLimitBuff => MapConfig.IsLimitBuff;
    public float LimitMaxValue => MapConfig.LimitMaxValue;
    public float LimitAddPerSceond => MapConfig.LimitAddPerSceond;
    public ParticleParam TreasureChestParticleParam => MapConfig.TreasureChestParticleParam;
    public float NightLightIntensity => MapConfig.NightLightIntensity;

    /// <summary>The sound, for those who want to listen.</summary>
    public AudioSystem? Audio { get; init; }
    public SoundInstance StartEvent(string path, bool autoRelease = true) => Audio?.Start(path) ?? SoundInstance.Silent;
    public void SetStage(float stage) => Audio?.Mixer.Stage = stage;
}
