namespace Vornhald.Battle.Director;

/// <summary>What the drinks of this battle change; all zero without any.</summary>
[SavedAs("Vornhald.LiquorData")]
public struct LiquorData
{
    /// <summary>The hero's size.</summary>
    public float ScaleRatio;
    public float CoinEnemyCountAddRatio;
    /// <summary>More creatures in every group, with less to drop each.</summary>
    public float EnemySpawnAddRatio;
    public float EnemyAttackRangeAddRatio;
    /// <summary>Seconds after which ordinary creatures fall by themselves; 0 for never.</summary>
    public float SelfDestroyTime;
    public float EnemySizeRatio;
    /// <summary>Elites stay within the view.</summary>
    public bool ElimeRecycleEffect_1;
    public EnemyDropCoin EnemyDropCoin;
    public EliteDropCoin EliteDropCoin;
    public EliteEnemyBUff EliteEnemyBUff;
    public bool FanaticismForever;
    /// <summary>Level-ups and chests choose by themselves.</summary>
    public bool IsRandomSelect;
    public float CoinAwardRatio;
    public float DeadLostCoinRatio;
    public int EmptyTreasureChestCount;
    public int IgnoreEmptyTreasureCount;
    /// <summary>Chests at the start, anywhere.</summary>
    public int ChestCount;
    /// <summary>Chests at the start, near the hero.</summary>
    public int ChestAroundCount;
    public int MuteWeaponCount;
    public bool ReplaceDefaultWeapon;
    public bool GetSameWeapon;
    public float MaterialPropRatio;
    public bool GainRandomSuperWeapon;
    public bool InitEvoRandomSuperWeapon;
    public WeaponEvoType WeaponEvoType;
    public float ExtraTreasureChestCoinAdjustRatio;
    public int RandomSpawnPetCount;
    public bool DayAlternatesWithNight;
    /// <summary>The view is this much higher, in half heights.</summary>
    public float AddCameraRigVirtualCameraLen;
    public bool AutoPickUpTreasureChestEnable;
}

[SavedAs("Vornhald.EnemyDropCoin")]
public struct EnemyDropCoin
{
    public bool CanDrop;
    public Vector2 WorthRange;
    public Vector2 CountRange;
    public float SpawnRange;
}

[SavedAs("Vornhald.EliteDropCoin")]
public struct EliteDropCoin
{
    public bool CanDrop;
    public float SingleCoinValue;
    public float TotalCoinRate;
    public float BaseCoinNum;
    public float CountRange;
}

[SavedAs("Vornhald.EliteEnemyBUff")]
public struct EliteEnemyBUff
{
    public bool CanBuff;
    public float AtkRate;
    public float HpRate;
    public float SpeedRate;
}

/// <summary>Lists and hooks that drinks set for this battle.</summary>
public sealed class LiquorReferenceData
{
    /// <summary>Crates hold only these props; empty for any.</summary>
    public List<Guid> SpecificAirPropConfigs = [];
    public Action<OnOpenAirDropEvent>? OnOpenAirDrop;
    public Action? OnOpenTreasureChest;
    /// <summary>Evolved weapons that a drink may grant.</summary>
    public List<EvolvedWeapon> ValidSuperEquipmentConfigs = [];
}

public record struct EvolvedWeapon
{
    public Guid Weapon;
    public WeaponEvoType Evolution;
}
