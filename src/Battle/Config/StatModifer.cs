namespace Vornhald.Config;

/// <summary>The numbers of a weapon.</summary>
public enum StatType
{
    Atk, DamageColdDown, RepulseForce, BulletCount, BulletSpeed, BulletSize, BulletDuration, BulletRange, GenerateInterval,
    ColdDown, LeechLife,
}

public enum ModiferType
{
    /// <summary>The value is added to the basic value.</summary>
    Basic,
    /// <summary>The value is added to the ratio that all of these share.</summary>
    Scale,
    /// <summary>The value multiplies what is there.</summary>
    BasicScale,
}

/// <summary>Where a weapon aims.</summary>
public enum DirType
{
    Horizontal, JoyStick, NearestEnemy, RandomEnemy, Random, Constant, None, WeaponDir, SecondNearestEnemy,
}

/// <summary>Changes one number of a weapon, and if wanted where it aims.</summary>
public struct StatModifer
{
    public StatType StatType;
    public ModiferType ModiferType;
    public float Value;
    public bool ModifyDir;
    public DirType DirType;

    /// <summary>The change that takes this one back.</summary>
    public readonly StatModifer Opposite => this with { Value = ModiferType == ModiferType.BasicScale ? 1 / Value : -Value, ModifyDir = false };
}
