namespace Vornhald.Battle.Director;

/// <summary>
/// The battle director: enters a battle, starts it, and ends it. There is one for the whole run of the game; all that
/// belongs to a single battle is in its <see cref="NightCourse"/>. Here the rest of the game finds what it asks of that.
/// </summary>
public sealed class EnemySpawnComponent : IEnemySpawnComponent
{
    readonly IBattleLoader loader;
    readonly IBattleScreens screens;
    readonly IBattleCamera camera;
    /// <summary>The one that is coming, until it is entered: who stays at home may already choose for it.</summary>
    NightCourse night;

    public EnemySpawnComponent(IBattleLoader loader, IBattleScreens screens, IBattleCamera camera)
    {
        (this.loader, this.screens, this.camera) = (loader, screens, camera);
        night = NextNight();
    }

    NightCourse NextNight() => new(this, loader, screens, camera);

    /// <summary>Set before a night that boards count, which takes it along.</summary>
    public RankedNight? Ranked { get; set; }

    /// <summary>A record for the player has been put somewhere. There is one at most while the game runs, so that whoever wants them all comes back.</summary>
    internal bool HasPutRecord { get; set; }

    /// <summary>Goes on with an interrupted battle.</summary>
    public Task EnterBattle<T>(BattleSnapshot snapshot) where T : class
    {
        MapConfig map = Content.Maps.Find(snapshot.m_MapGuid)
            ?? throw new InvalidOperationException($"The map {snapshot.m_MapGuid} of the interrupted battle doesn't exist any more.");
        return EnterBattle<T>(map, snapshot.m_MapMode, snapshot);
    }

    /// <summary>From wherever the player is to a battle on the map, behind a loading form of the type.</summary>
    public async Task EnterBattle<T>(MapConfig map, MapMode mode, BattleSnapshot? snapshot) where T : class
    {
        if (Snapshot != null) // a night that couldn't be loaded leaves nothing to the next but the help that he has chosen
        {
            TimeLimitedReinforcementConfig? help = SelectTimeLimitedReinforcementConfig;
            night = NextNight();
            SelectTimeLimitedReinforcementConfig = help;
        }
        night.Mode = mode;
        Guid hero = snapshot?.m_HeroGuid ?? loader.CurrentHero.Hero;
        Guid skin = snapshot?.m_HeroSkinGuid ?? loader.CurrentHero.Skin;
        if (snapshot == null)
            night.Diary.Begin(hero, skin, map, mode, Ranked);
        else
            night.Diary.GoOn(snapshot);
        Snapshot!.m_Loadout ??= loader.Pack(hero, map);
        night.Drinks.Take(snapshot, Ranked);
        night.Drinks.PreInvokeStartEntries(hero);

        await screens.ShowLoading<T>(map, Content.Heroes.Find(hero)!);
        await screens.SetProgress(5);
        await loader.UnloadHall();
        screens.SetProgress(10).Forget();
        await loader.LoadMap(hero, skin, map.Guid, mode, snapshot, share => screens.SetProgress((int)(share * 100)).Forget());
        screens.LoadHud();
        await screens.SetProgress(100);
        screens.HideLoading();
        if (snapshot == null)
            BeginAfterEntrance().Forget();
        else
            await Begin(snapshot);
        night.Stories.PutItems();
    }

    async Task BeginAfterEntrance()
    {
        await night.Scenes.PlayEnterBattleAnimation();
        await Begin(null);
    }

    async Task Begin(BattleSnapshot? snapshot)
    {
        screens.ShowDirection(true);
        await BattleStart(snapshot);
        await screens.OpenHud();
    }

    /// <summary>Awaited while the map is loaded, when the world and the hero are there.</summary>
    public Task BattlePrepare()
    {
        night.Dice = new Random((int)night.Battle.World.Random.NextUInt());
        night.Creatures.LoadEnemy();
        return Task.CompletedTask;
    }

    /// <summary>From a loaded battle to a running one.</summary>
    async Task BattleStart(BattleSnapshot? snapshot)
    {
        const float DoubleSpeed = 1.5f;
        BattleContext battle = night.Battle;
        if (snapshot != null)
            night.Diary.Restore(snapshot);
        else
        {
            if (IsEndless)
                battle.Gains.MaxWeaponCount = 1; // the stores sell more room
            night.Drinks.ExecuteExtraTreasureChestSpawnEffect();
            night.Drinks.ExecuteExtraRandomPetCreateEffect();
            night.Help.Begin(); // before it is written down what he can stand
            SaveBattleSnapshot();
        }
        battle.Clock.GameSpeed = Snapshot?.m_MapSpeedMode == MapSpeedMode.Speed2X ? DoubleSpeed : 1;
        battle.Frame.SetGroup(BattleFrame.Weapons, enabled: true);
        night.IsRunning = true;
        await night.Rounds.SpawnEnemy(snapshot);
    }

    /// <summary>The director's part of a tick.</summary>
    public void Tick()
    {
        if (!Start)
            return;
        night.Creatures.RenewIfChanged();
        night.Groups.Tick();
        if (!night.Battle.Clock.IsPaused)
            Time += night.Battle.Clock.FrameDelta;
        night.Rounds.Tick();
        night.Choices.Tick();
        night.Undertow.Tick();
        night.Diary.Tick();
        night.Help.Tick();
        night.Battle.Gains.Rise(night.Left).Forget();
        night.Scenes.ShowWounds();
    }

    /// <summary>The window was left: the battle waits, unless something else already lies over it.</summary>
    public void OnApplicationPause()
    {
        if (Start && night.Battle.Services.CenterControlComponent.GetOpeningFormCount() <= 1)
            screens.OpenPause();
    }

    /// <summary>The battle is won: nothing is hurt any more, but the world goes on.</summary>
    public void CloseBattle()
    {
        BattleFinish();
        Damage.Enabled = false;
    }

    /// <summary>The hero came back to life.</summary>
    public void ResumeBattle()
    {
        night.Diary.TakeEndBack();
        Damage.Enabled = true;
        ShowDirection(true);
    }

    /// <summary>The result is shown.</summary>
    public void BattleFinish()
    {
        night.IsRunning = false;
        night.Scenes.StopMusic();
    }

    /// <summary>Ends everything that belongs to the battle, and its world.</summary>
    public async Task ExitBattle()
    {
        CancellationTokenSource.Cancel();
        BattleFinish(); // a battle may be left without a result
        await Wait.Frames(2); // what was cancelled ends while its world still stands
        night.Battle.Dispose();
        night = NextNight();
        screens.ShowDirection(false);
    }

    // The course of the night.
    public CancellationTokenSource CancellationTokenSource => night.Leaving;
    public bool Start => night.IsRunning;
    public MapMode MapMode => night.Mode;
    public float Time { get => night.Time; internal set => night.Time = value; }
    public int Round => night.Rounds.Round;
    public bool IsEndless => night.IsEndless;
    public int EndlessLoopRound => night.Loops.Loop;
    public int TotalEndlessRound => night.Loops.TotalRounds;
    public float EndlessGrowth => night.Loops.Growth;
    public bool MapModeIsStandardOrWildOrEndless => night.IsForBoards;
    public Task OnKillEndlessBoss(Entity boss) => night.Loops.OnKillEndlessBoss(boss);

    // What is written down of it.
    public BattleSnapshot? Snapshot => night.Diary.Snapshot;
    public BattleSnapshot? Recording => night.Diary.Recording;
    public bool DisableDifficult => Snapshot is { m_DisableDifficult: true };
    public void SaveMoment() => night.Diary.SaveMoment();
    public void SaveBattleSnapshot(bool first = false) => night.Diary.SaveBattleSnapshot(first);
    public bool WriteEnd(BattleResult result) => night.Diary.WriteEnd(result);
    public Task Unpack(Rarity rarity, Task turn, Func<Task> open) => night.Diary.Unpack(rarity, turn, open);
    public void LeaveInChest(Rarity? rest) => night.Diary.LeaveInChest(rest);

    // Creatures.
    public Dictionary<Guid, EntityTemplateHandle> EnemyDataDic => night.Creatures.Templates;
    public Query EnemyEntityQuery => night.Creatures.Fighting;
    public int EnemyCount => EnemyEntityQuery.Count;
    public void LoadEnemy() => night.Creatures.LoadEnemy();
    public void ChangeEnemies() => night.Creatures.Change();
    public EntityTemplate FindTemplate(Guid variant) => night.Creatures.FindTemplate(variant);
    public Entity GenerateEnemy(
        Guid variant, Vector2 place, IEnemySpawnDir direction, Vector2 offset = default, bool mulProbability = false, float ratio = 0) =>
        night.Creatures.GenerateEnemy(variant, place, direction, offset, mulProbability, ratio);
    public Task StartSpawnGroups(BaseEnemyGroupConfig group, CancellationToken left) => night.Groups.StartSpawnGroups(group, left);
    public Task StartSpawnGroup(BaseEnemyGroupConfig group, EnemySubGroupConfig subGroup, CancellationToken left) =>
        night.Groups.StartSpawnGroup(group, subGroup, left);
    public Task ClaimStoryItem(Guid story, int stage, CancellationToken left) => night.Stories.ClaimStoryItem(story, stage, left);

    /// <summary>Stretches the groups that come over time, or hastens them when negative.</summary>
    public float RefreshTimeRatio { get => night.Groups.RefreshTimeRatio; set => night.Groups.RefreshTimeRatio = value; }
    public float EnemyRefreshBlockingTimeRatio => night.Groups.BlockingRatio;
    public float BlockingTime => night.Groups.BlockingTime;
    public int EnemyPerHpThisRound => night.Rounds.HpPerSecond;
    /// <summary>That the hero has dealt.</summary>
    public float TotalDamage => Damage.TotalDamage;
    DamageSystem Damage => night.Battle.Frame.Find<DamageSystem>()!;

    // What helps the hero.
    public LiquorData LiquorData { get => night.Drinks.Rules; set => night.Drinks.Rules = value; }
    public LiquorReferenceData LiquorReferenceData => night.Drinks.Hooks;
    public Action<bool>? OnDayAlternatesWithNight
    {
        get => LiquorReferenceData.OnDayAlternatesWithNight;
        set => LiquorReferenceData.OnDayAlternatesWithNight = value;
    }
    public List<BartendPossessEffectData> BartendPossessEffectDatas => night.Drinks.Taken;
    public static bool WearsOff(BartendPossessEffectData drink) => DrinksOfNight.WearsOff(drink);
    public void Drink(BartendPossessEffectData drink) => night.Drinks.Drink(drink);
    public void ExecuteHeroLiquorEffect(BattleContext battle, Entity hero) => night.Drinks.Strengthen(battle, hero);
    public void ExecuteWeaponLiquorEffect(World world, Entity weapon) => night.Drinks.Sharpen(world, weapon);
    public const float ReinforcementTime = Reinforcement.Duration;
    public TimeLimitedReinforcementConfig? SelectTimeLimitedReinforcementConfig { get => night.Help.Chosen; set => night.Help.Chosen = value; }

    // What lies about, and what he has of it.
    public Dictionary<Guid, int> MaterialDictionary => night.Materials;
    public Vector2 Ahead(float distance) => night.Places.Ahead(distance);
    public Entity GenerateCdProps() => night.Pickups.GenerateCdProps();
    public Entity GeneratePetTransportProps() => night.Pickups.GeneratePetTransportProps();
    public Entity GenerateCoinProps(Vector2 place, int worth) => night.Coins.GenerateCoinProps(place, worth);
    public Entity GenerateTreasureChest(Vector2 place, Rarity rarity) => night.Pickups.GenerateTreasureChest(place, rarity);
    public void GenerateTreasureProp(IEnemySpawnShape shape) => night.Pickups.GenerateTreasureProp(shape);
    public void GenerateExpAroundPlayer(int gems, int level, float radius = 5) => night.Pickups.GenerateExpAroundPlayer(gems, level, radius);

    /// <summary>The level that it brings comes with the next tick in which the battle goes on.</summary>
    public void GainExp(float count) => night.Battle.Gains.GainExp(count);
    public void GatherExp(float count) => GainExp(night.Choices.Gather(count));
    public void FindCoins(int count) => night.Battle.Gains.ModifyCoin(count);

    // What the player sees.
    public void PlayLevelUpEffect(float radiusAddition = 0, float damageAddition = 0, float repelDistanceAddition = 0, bool isSupper = false) =>
        night.Scenes.PlayLevelUpEffect(radiusAddition, damageAddition, repelDistanceAddition, isSupper);
    public void PlayPlayerDeadEffect() => night.Scenes.PlayPlayerDeadEffect();
    public Task PlayCharacterDeadAnim() => night.Scenes.PlayCharacterDeadAnim();
    public Task PlayBossDeadAnim(int rateOverTime) => night.Scenes.PlayBossDeadAnim(rateOverTime);
    public void ShowFullLevelUpRewardTip(FullLevelItemConfig fullLevelItemConfig) => night.Scenes.ShowFullLevelUpRewardTip(fullLevelItemConfig);
    public void ShowDirection(bool visible) => screens.ShowDirection(visible);
    public void PlayVulnerableEffect() => screens.ShowHurt();
    public Task ShowCollection(Guid item) => screens.ShowCollection(item);
    public Task OpenTreasureChest(Rarity rarity) => screens.OpenTreasureChest(rarity);
    public Task ShowPet(Guid pet) => screens.ShowPet(pet);
}
