namespace Vornhald.Battle.Events;

// What systems tell the rest of the game. Each has one handler, which runs on the main thread in the next tick.

// The end of a battle.
public record struct OnBattleFinish(BattleResult BattleResult);
public record struct OnParkourBattleFinish(BattleResult BattleResult, Entity EnemyEntity);
public record struct OnEndlessBossKilled(Entity BossEntity);
public record struct OnStoryEnemyEscape(int StoryStageIndex);

// Pickups.
public record struct OnClaimActivityCoinEvent(int Count);
public record struct OnClaimAirDropPropsEvent(AirDropData AirDropData, Vector3 Pos);
public record struct OnClaimCdEvent;
public record struct OnClaimMagnetEvent;
public record struct OnClaimMaterialEvent(int Count, Guid MaterialGuid);
public record struct OnClaimStoryEnemyItemEvent(Guid StoryGuid, int EnemySpawnStageIndex);
public record struct OnClaimStoryItemEvent(Guid CollectionGuid);
public record struct OnClaimTreasureChestEvent(Rarity Rarity);
public record struct OnCreateTreasureChestEvent(Entity Entity, Rarity Rarity, bool HideItemIndicator);
public record struct OnModifyCoinEvent(int Coin);

// Crates from the sky.
public record struct OnCreateAirDropEvent(Entity Entity);
public record struct OnOpenAirDropEvent(AirDropData AirDropData, Vector3 Pos, bool LiquorSource, bool ExtraEnemyTrigger);
public record struct OverloadChipColdDownEvent;
public record struct OverloadChipCooledEvent;

// Bosses, warnings, the camera.
public record struct OnBossCreate(Entity BossEntity, Vector3 Pos);
/// <summary>A blow from above has hit the hero on a run, or will hit a column of the lane.</summary>
public record struct AttackAreaEvent(float BackDistance);
public record struct WarningAreaEvent(float DestroyTime, float AttackCenter);
public record struct CreateWarningEvent(
    WarningAreaType WarningAreaType, Vector3 Position, float Radius, float DestroyTime)
{
    /// <summary>The creature that rushes there, if one does: a lane leads from it to the place, and lasts until it has arrived.</summary>
    public Entity Runner;
    /// <summary>The skill that will strike there, if it is one: the red waits when it does.</summary>
    public Entity Skill;
    /// <summary>A strip from the place on instead of a circle, as wide as that would be.</summary>
    public Vector2 Strip;
}
public record struct EscapeEvent(Vector3 EnemyPos, Entity Entity);
public record struct ShakeCameraEvent(float ShakeTime, float ShakeIntensity);

/// <summary>A circle at a place, or a band along an edge of the view.</summary>
public enum WarningAreaType
{
    None,
    Top,
    Bottom,
    Left,
    Right,
    Custom,
}

// Modes and weapons.
public record struct FanaticismAction(bool Enable);
public record struct OnFlameOut;
public record struct OnFlameOutRecover(FlameOutInit FlameOutInit);
public record struct OnPetUseSkillEvent(Guid PetGuid, Entity Entity);
public record struct OnCreateColdCarEvent(Entity Entity, Vector2 StartPos, Vector2 EndPos);
public record struct OnColdCarSuccessEvent;
public record struct OnColdCarFailedEvent;
public record struct ParkourShockEvent(float ObstacleLength, Entity SkillEntity);
public record struct ParkourPropTimeOut(Entity WeaponEntity);
public record struct ParkourShakeCameraEvent;

// Effects that need more than an entity.
public record struct OnCreatePointLightEvent(
    Entity Entity, Vector2 Offset, Vector4 Color, float Intensity, float LightRadius, float FalloffIntensity);
public record struct CreateCoinMachineEvent(CreateCoinMachine data);
public record struct OnCreateBlackHoleEvent(float Radius, float ForceValue, float Duration);
public record struct OnCreateLightning(Vector2 Position, RecoilLightning RecoilLightning);
public record struct OnCreateShockWaveEvent(ShockWave shockWave, float scale);
public record struct OnCreateSubstituteEvent(float Time, Vector2 Position, Vector3 Offset);
/// <param name="Found">How many of his parts the hero has already.</param>
public record struct OnCreateAssemblyPartEvent(int Found, float Distance, float WaveRadius, float DizzinessTime)
{
    public const int Parts = 5;
}

public record struct OnRebornEvent;

// Ways and places.
public record struct OnOxygenTerrainDestroy(Vector3 Pos);
public record struct OnPlayerTransport(Vector3 Pos);
/// <summary>The hero came out of a gate; its way back is so long.</summary>
public record struct OnTeleportCompleteEvent(Vector2 Pos, Vector2 Dir, float Dis);

/// <summary>Locks or frees the cells around a place, half extents in cells.</summary>
public record struct ChangeGrid(bool IsAddCollision, (int X, int Y) Range, Vector2 Pos)
{
    public ChangeGrid(bool isAddCollision, float range, Vector2 pos)
        : this(isAddCollision, ((int)range, (int)range < 4 ? 1 : (int)range / 2), pos) { }
}
