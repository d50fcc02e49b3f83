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
    /// <summary>Whether the camera follows the hero; off while the view is led elsewhere.</summary>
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
    bool Start { get; }
    bool MapModeIsStandardOrWildOrEndless { get; }
    int EndlessLoopRound { get; }
    /// <summary>Gems that he picked up, which may be worth more than they were.</summary>
    void GatherExp(float count);
    void FindCoins(int count);
    /// <summary>Materials found in this battle.</summary>
    Dictionary<Guid, int> MaterialDictionary { get; }

    /// <summary>Finds the template of a creature; none if this battle doesn't know it.</summary>
    EntityTemplate FindTemplate(Guid variant) => default;
    /// <summary>The battle is won: nothing is hurt any more.</summary>
    void CloseBattle();
    /// <summary>Comes before all that is shown of it. False when the night has been counted already.</summary>
    bool WriteEnd(BattleResult result) => true;

    /// <summary>The wave that drives all creatures off. Where nobody watches there is none.</summary>
    void PlayLevelUpEffect(float radiusAddition = 0, float damageAddition = 0, float repelDistanceAddition = 0, bool isSupper = false) { }
    /// <summary>A chest that the hero has picked up is his until it has been opened, even if the game ends meanwhile.</summary>
    /// <param name="turn">Ends when no other choice is left before it.</param>
    async Task Unpack(Rarity rarity, Task turn, Func<Task> open)
    {
        await turn;
        await open();
    }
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
    /// <summary>Sets the stage of the night, with which its song rises.</summary>
    void SetStage(float stage) { }
}

/// <summary>The part of the world that can be seen.</summary>
public interface ICameraControlComponent
{
    float CameraRectWidth { get; }
    float CameraRectHeight { get; }
    /// <summary>What every window shows around the hero: there weapons and creatures find their aims.</summary>
    Vector2 View => new(CameraRectWidth, CameraRectHeight);
    /// <summary>
    /// The part of the world beyond which creatures come and go. It is what a window of 16:9 shows, or soon will, and the same in every
    /// other window: all fight the same battle.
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

/// <summary>All services together, as a battle is given them.</summary>
public sealed record BattleServices(
    ICenterControlComponent CenterControlComponent,
    IControlComponent Control,
    IEnemySpawnComponent EnemySpawn,
    IResourcesComponent Resources,
    SettingData Settings,
    IAudioEvent AudioEvent,
    ICameraControlComponent CameraControl)
{
    /// <summary>Starts a sound that is heard from where it happens.</summary>
    public SoundInstance StartEvent(string path, Vector2 place)
    {
        SoundInstance sound = AudioEvent.StartEvent(path);
        Vector2 seen = (place - CenterControlComponent.Position) * 2 / CameraControl.Field.X;
        sound.ComeFrom(seen.X, seen.Y);
        return sound;
    }
}
