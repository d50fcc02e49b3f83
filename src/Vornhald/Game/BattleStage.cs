namespace Vornhald.Game;

/// <summary>
/// Where battles are fought: it gives the director a loaded map with the hero on it, moves the battle on with the frames,
/// and shows it.
/// </summary>
public sealed partial class BattleStage : IBattleLoader, IResourcesComponent, IAudioEvent, IDisposable
{
    readonly GameHost game;
    readonly CenterControlComponent center = new() { CountOpenForms = static () => UIComponent.IsRunning ? UIComponent.Current.GetOpeningFormCount() : 0 };
    readonly ControlComponent control;
    readonly BattleCamera camera;
    BattleView? view;
    bool hadFocus = true;
    HeroConfig? hero;

    public BattleStage(GameHost game)
    {
        this.game = game;
        control = new ControlComponent(game.App.Input);
        camera = new BattleCamera(center);
        Director = new EnemySpawnComponent(this, new BattleScreens(), camera);
        game.App.Updating += Update;
    }

    public EnemySpawnComponent Director { get; }
    public ControlComponent Control => control;
    public BattleCamera Camera => camera;
    public MapConfig? MapConfig { get; internal set; }
    /// <summary>The setting for the size of the atlas, which counts from the next battle on.</summary>
    internal const string TextureSizeKey = "BattleTextureSize";
    public int MaxTextureSize { get; set; } = SpriteLoader.LargestTexture;

    /// <summary>Each battle takes one. Whoever wants the same nights again puts his own here.</summary>
    public Random Seeds { private get; set; } = Luck.Dice;
    public (Guid Hero, Guid Skin) CurrentHero => (Account.Instance.CurrentHeroGuid, Account.Instance.CurrentHeroSkinGuid);

    DateTime IBattleLoader.Now => TrustedClock.Now;
    Loadout IBattleLoader.Pack(Guid hero, MapConfig map) => Account.Instance.Pack(hero, map);

    /// <summary>Sets up a battle that nobody fights: the first time, that takes a second.</summary>
    public void Rehearse()
    {
        using var battle = new BattleContext(Services, game.App.Log);
        battle.Frame.Create();
    }

    BattleServices Services => new(center, control, Director, this,
        Account.HasInstance ? Account.Instance.SettingData : new SettingData(), this, camera);

    /// <param name="ranked">The night counts for the boards.</param>
    public Task Enter(MapConfig map, MapMode mode, RankedNight? ranked = null)
    {
        // From a result the player may go out again without seeing the hall.
        Account.Instance.SeeGuestOff();
        Account.Instance.StoryData.CheckStoryProgress(EffectScene.Game, invokeEffect: false);
        Director.Ranked = ranked;
        return Enter(() => map.IsBeginnerMap
            ? Director.EnterBattle<BeginnerTutorialLoadingUIForm>(map, mode, null) : Director.EnterBattle<LoadingMapUIForm>(map, mode, null));
    }

    /// <summary>Goes on with an interrupted battle.</summary>
    public Task Resume(BattleSnapshot snapshot)
    {
        Account.Instance.CurrentHeroGuid = snapshot.m_HeroGuid; // screens show who fights
        Account.Instance.ReturnTickets(snapshot);
        return Enter(() => Director.EnterBattle<LoadingMapUIForm>(snapshot), snapshot);
    }

    /// <summary>
    /// Loads a battle and goes there. If that fails, the player comes back to the hall with all that he had earned in it.
    /// </summary>
    async Task Enter(Func<Task> load, BattleSnapshot? interrupted = null)
    {
        await game.SaveBeforeNight();
        control.SwitchController(Account.Instance.SettingData.JoyStickMode);
        if (Account.Instance.StatisticsData.Nights > 0)
            Account.Instance.StoryData.InvokeStoryStageEffect(EffectScene.Game);
        try
        {
            await load();
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            Log.Error("The battle can't begin", error);
            BattleSettlement? earned = interrupted == null ? null : BattleSettlement.Book(interrupted);
            await game.LeaveBattle();
            await Dialogs.Tell(Ls("Tip"), Ls("Battle.CannotBegin", Faults.InWords(error)));
            Payout.Show(earned?.Rewards ?? []);
        }
    }

    public async Task Leave()
    {
        view?.Dispose();
        view = null;
        control.SetControlEnable(false);
        if (BattleContext.Current != null)
            await Director.ExitBattle();
        center.Leave();
    }

    /// <summary>Nobody fights while the player looks at something else.</summary>
    void Update()
    {
        if (BattleContext.Current is not { } battle)
            return;
        if (game.App.Input.IsMinimised || hadFocus && !game.App.Input.HasFocus)
            Director.OnApplicationPause();
        // While a night loads, a choice is made or the last pause goes there is nothing to stop yet: then it stops as soon as it goes on.
        hadFocus = game.App.Input.HasFocus || hadFocus && UIComponent.Current.Get<PauseUIForm>() is not { IsLeaving: false };
        Record(battle);
        battle.Advance(Time.UnscaledDelta, catchesUp: game.App.Clock.Haste > 1);
    }

    void BeforeTick()
    {
        control.Tick();
        Director.Tick();
        center.Tick();
    }

    IAnalytics IBattleLoader.Analytics => game.Analytics;

    Task IBattleLoader.UnloadHall()
    {
        game.UnloadHall();
        return Task.CompletedTask;
    }

    async Task IBattleLoader.LoadMap(
        Guid heroGuid, Guid heroSkin, Guid map, MapMode mode, BattleSnapshot? snapshot, Action<float>? onProgress)
    {
        MapConfig = Content.Maps.Find(map)!;
        hero = Content.Heroes.Find(heroGuid)!;
        int size = Math.Min(MaxTextureSize, SettingData.GetMaxTextureSize(Account.Instance.SettingData.GraphicLevel));
        game.App.Sprites.MaxTextureSize = size;
        if (game.Preferences.Get(TextureSizeKey, 0) != size)
            game.Preferences.Set(TextureSizeKey, size);
        SpriteData pictures = await SpriteData.Load(game.App);
        onProgress?.Invoke(0.5f);
        var battle = new BattleContext(Services, game.App.Log, seed: (uint)Seeds.Next(1, int.MaxValue))
        {
            Pictures = pictures, BeforeTick = BeforeTick,
            Loadout = Director.Snapshot!.m_Loadout!, News = BattleScreens.News
        };
        center.Enter(battle.World);
        battle.Frame.Create();
        battle.Frame.SetGroup(BattleFrame.Weapons, enabled: false);
        BattleMap place = BattleMap.Read(game.App.Options.ContentFolder, MapConfig.Scene);
        place.Build(battle, mode);
        HeroFactory.Build(battle, hero, hero.FindSkin(heroSkin) ?? hero.HeroSkinConfigs[0], MapConfig, mode, snapshot);
        battle.Gains.ChooseLevelUp = BattleScreens.ChooseLevelUp;
        await Director.BattlePrepare();
        view = new BattleView(game.App, battle, camera, place.Ground.Address);
        onProgress?.Invoke(1);
    }

    ColliderShape2D IResourcesComponent.HeroColliderShape2D => hero?.ColliderShape2D ?? default;
    bool IResourcesComponent.DefaultNight => MapConfig?.DefaultNight ?? false;
    bool IResourcesComponent.isParkour => MapConfig is ParkourMapConfig;
    bool IResourcesComponent.IsPlayerLimit => MapConfig?.IsPlayerLimit ?? false;
    bool IResourcesComponent.IsLimitBuff => MapConfig?.IsLimitBuff ?? false;
    float IResourcesComponent.LimitMaxValue => MapConfig?.LimitMaxValue ?? 0;
    float IResourcesComponent.LimitAddPerSceond => MapConfig?.LimitAddPerSceond ?? 0;
    ParticleParam IResourcesComponent.TreasureChestParticleParam => MapConfig?.TreasureChestParticleParam ?? default;
    float IResourcesComponent.NightLightIntensity => MapConfig?.NightLightIntensity ?? 0;

    SoundInstance IAudioEvent.StartEvent(string path, bool autoRelease) => path == MapConfig?.BgmEventReference ? game.PlayNight(path) : game.Audio.Start(path);
    void IAudioEvent.SetStage(float stage) => game.Audio.Mixer.Stage = stage;

    public void Dispose()
    {
        game.App.Updating -= Update;
        view?.Dispose();
        BattleContext.Current?.Dispose();
    }
}
