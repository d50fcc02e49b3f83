namespace Vornhald.Battle.Core;

// What the battle needs of the rest of the game. Tests give it simple ones of their own.

/// <summary>The hero as everybody outside the battle's systems sees him.</summary>
public interface ICenterControlComponent
{
    Vector2 PlayerPosProp { get; set; }
    Entity GetPlayerEntity { get; set; }
    /// <summary>Where the decoy stands that enemies go for instead.</summary>
    Vector2 SubstitutePositionProp { get; set; }
    bool IsSubstituteProp { get; set; }
    float Coin { get; }
    int GetOpeningFormCount();
    /// <summary>Off while the view is led elsewhere.</summary>
    bool FollowPlayer { get; set; }
    /// <summary>What the camera looks at.</summary>
    Vector2 Position { get; set; }
}

/// <summary>What the player steers with.</summary>
public interface IControlComponent
{
    Vector2 JoyStickValue { get; }
    /// <summary>The last direction that wasn't zero.</summary>
    Vector2 LastJoyStickValue { get; }
    Vector2 AxisValue { get; }
    /// <summary>The direction of the tick before.</summary>
    Vector2 LastDeltaJoyStickValue { get; }
}

/// <summary>The battle director.</summary>
public interface IEnemySpawnComponent
{
    LiquorData LiquorData { get; set; }
    CancellationTokenSource CancellationTokenSource { get; }
    int Round { get; }
    MapMode MapMode => MapMode.Normal;
    bool IsEndless { get; }
    /// <summary>How much of the usual strength creatures gain with each loop.</summary>
    float EndlessGrowth => 1;
    bool Start { get; }
    bool MapModeIsStandardOrWildOrEndless { get; }
    /// <summary>The creatures are as strong for everybody, even for players who asked for stronger ones.</summary>
    bool DisableDifficult => false;
    int EndlessLoopRound { get; }
    void GainExp(float count);
    /// <summary>Gems that he picked up, which may be worth more than they were.</summary>
    void GatherExp(float count) => GainExp(count);
    void FindCoins(int count);
    Action<bool>? OnDayAlternatesWithNight { get; set; }
    /// <summary>Materials found in this battle.</summary>
    Dictionary<Guid, int> MaterialDictionary { get; }

    /// <summary>Learns what the hero takes. None while he only gets back what he had.</summary>
    BattleSnapshot? Recording => null;

    /// <summary>None for a creature that this battle doesn't know.</summary>
    EntityTemplate FindTemplate(Guid variant) => default;
    /// <summary>Whoever comes from now on may be different.</summary>
    void ChangeEnemies() { }
    /// <summary>The battle is won: nothing is hurt any more.</summary>
    void CloseBattle();
    /// <summary>Comes before all that is shown of it. False when the night has been counted already.</summary>
    bool WriteEnd(BattleResult result) => true;

    // The shows of the battle. Where nobody watches there are none.
    void ShowDirection(bool visible) { }
    void PlayPlayerDeadEffect() { }
    Task PlayCharacterDeadAnim() => Task.CompletedTask;
    void ShowFullLevelUpRewardTip(FullLevelItemConfig fullLevelItemConfig) { }
    Task PlayBossDeadAnim(int rateOverTime) => Task.CompletedTask;
    void PlayLevelUpEffect(float radiusAddition = 0, float damageAddition = 0, float repelDistanceAddition = 0, bool isSupper = false) { }
    void PlayVulnerableEffect() { }
    /// <summary>Ends when the player has seen the curiosity that the hero found.</summary>
    Task ShowCollection(Guid item) => Task.CompletedTask;
    Task OnKillEndlessBoss(Entity boss) => Task.CompletedTask;
    // What the hero drank before.
    void ExecuteHeroLiquorEffect(BattleContext battle, Entity hero) { }
    void ExecuteWeaponLiquorEffect(World world, Entity weapon) { }
    /// <summary>A chest that the hero has picked up is his until it has been opened, even if the game ends meanwhile.</summary>
    /// <param name="turn">Ends when no other choice is left before it.</param>
    async Task Unpack(Rarity rarity, Task turn, Func<Task> open)
    {
        await turn;
        await open();
    }
    /// <summary>Lets the player choose from a chest, and ends when he has.</summary>
    Task OpenTreasureChest(Rarity rarity) => Task.CompletedTask;
    /// <summary>Introduces a pet of the player that has just come.</summary>
    Task ShowPet(Guid pet) => Task.CompletedTask;
}

/// <summary>The hero and the map of this battle.</summary>
public interface IResourcesComponent
{
    ColliderShape2D HeroColliderShape2D { get; }
    bool DefaultNight { get; }
    bool isParkour { get; }
    bool IsPlayerLimit { get; }
    bool IsLimitBuff { get; }
    float LimitMaxValue { get; }
    float LimitAddPerSceond { get; }
    ParticleParam TreasureChestParticleParam { get; }
    float NightLightIntensity { get; }
}

public interface IAudioEvent
{
    SoundInstance StartEvent(string path, bool autoRelease = true);
    /// <summary>Songs rise with it.</summary>
    void SetStage(float stage) { }
}

/// <summary>The part of the world that can be seen.</summary>
public interface ICameraControlComponent
{
    float CameraRectWidth { get; }
    float CameraRectHeight { get; }
    /// <summary>Around the hero, and in every window: there weapons and creatures find their aims.</summary>
    Vector2 View => new(CameraRectWidth, CameraRectHeight);
    /// <summary>
    /// Beyond it creatures come and go. It is what a window of 16:9 shows, or soon will, and the same in every other window: all
    /// fight the same battle.
    /// </summary>
    Vector2 Field => FieldOf(CameraRectHeight);
    static Vector2 FieldOf(float height) => new(height * 16 / 9, height);
    void ShakeCamera(float intensity, float seconds) { }
}

public interface IPlayerControlSystem
{
    float Coin { get; }
    Entity DefaultWeaponEntity { get; }
}

/// <summary>All of them, as a battle is given them.</summary>
public sealed record BattleServices(
    ICenterControlComponent CenterControlComponent,
    IControlComponent Control,
    IEnemySpawnComponent EnemySpawn,
    IResourcesComponent Resources,
    SettingData Settings,
    IAudioEvent AudioEvent,
    ICameraControlComponent CameraControl);
