using System.Diagnostics.CodeAnalysis;
using System.Text.Json.Serialization;

namespace Vornhald.Battle.Weapons;

/// <summary>
/// Everything that makes a weapon what it is: its looks, its aim and its numbers. Each of its shots flies with a copy of
/// the weapon's numbers of that moment. -1 is without end.
/// </summary>
public struct EquipmentData
{
    public ParticleParam ParticleParam;
    /// <summary>A second picture of the shot, for weapons that need one.</summary>
    public ParticleParam SubstituteParticleParam;
    public ParticleParam HitParticleParam;
    /// <summary>Seconds in which a shot fades at the end of its life.</summary>
    public float FadeOutTime;
    public ColliderShape2D ColliderShape2D;

    public DirType DirType;
    /// <summary>The direction in degrees, for <see cref="DirType.Constant"/>.</summary>
    public float ConstantDirAngle;
    /// <summary>Where shots begin, beside the hero.</summary>
    public Vector2 EmissionPosOffset;
    /// <summary>How far each aim is off, in degrees: something between these two.</summary>
    public Vector2 SpawnRange;
    /// <summary>The weapon stays where it was put.</summary>
    public bool IsNotFollowPlayer;
    /// <summary>Whether each volley is a pattern of its own, instead of a piece of the whole attack's.</summary>
    public bool ApplyToEachSpawnIndividually;
    /// <summary>Aims anew before each volley.</summary>
    public bool ReCalcTR;
    /// <summary>Shots go along with the hero.</summary>
    public bool FollowPlayerMove;
    /// <summary>Shots swing round with the stick.</summary>
    public bool FollowPlayerRotation;
    public bool SyncRotation;

    public FloatNumeric Atk;
    /// <summary>Seconds until the same shot may hurt the same creature again.</summary>
    public FloatNumeric DamageColdDown;
    public RepulseType RepulseType;
    public FloatNumeric RepulseForce;
    public IntNumeric BulletCount;
    public FloatNumeric BulletSpeed;
    public FloatNumeric BulletSize;
    /// <summary>Seconds for which a shot lasts.</summary>
    public FloatNumeric BulletDuration;
    public FloatNumeric BulletRange;
    /// <summary>Seconds between the volleys of an attack; 0 fires all at once.</summary>
    public FloatNumeric GenerateInterval;
    public IntNumeric PerMaxSpawnBulletCount;
    /// <summary>Seconds from the start of one attack to that of the next. What counts is <see cref="Pause"/>.</summary>
    public FloatNumeric ColdDown;
    /// <summary>Part of the damage that heals the hero.</summary>
    public FloatNumeric LeechLife;

    // The attack that is going on.
    /// <summary>Seconds until the next attack.</summary>
    [JsonIgnore] public float Timer;
    [JsonIgnore] public bool Shooting;
    /// <summary>Seconds until the next volley.</summary>
    [JsonIgnore] public float OneShotTimer;
    [JsonIgnore] public int CurrentIndex;
    [JsonIgnore] public Vector2 StandardPos;
    /// <summary>Where the weapon aims.</summary>
    [JsonIgnore] public float StandardAngle;
    /// <summary>How far away whoever it aims at is; 0 where it aims at nobody.</summary>
    [JsonIgnore] public float TargetDistance;

    /// <summary>
    /// Parts that shorten it take a share of the full pause each, and together would leave none, or less: a fifth stays. Only a
    /// weapon that was made so never attacks again.
    /// </summary>
    public readonly float Pause
    {
        get
        {
            const float Least = 0.2f;
            return MathUtility.IsInfinity(ColdDown.BasicValue) ? MathUtility.Infinity
                : Math.Max(ColdDown.Value, ColdDown.BasicValue * (1 + ColdDown.BasicScale) * Least);
        }
    }

    /// <summary>A number as the weapon goes by it.</summary>
    public float GetValue(StatType stat) => stat switch
    {
        StatType.BulletCount => BulletCount.Value,
        StatType.ColdDown => Pause,
        _ => Measured(stat).Value,
    };

    /// <summary>Changes one of the numbers. What has no end, or happens only once, stays so.</summary>
    public void Modify(in StatModifer change)
    {
        if (change.StatType is StatType.BulletDuration or StatType.ColdDown && MathUtility.IsInfinity(Measured(change.StatType).BasicValue))
            return;
        if (change.StatType == StatType.BulletCount)
            Modify(ref BulletCount, change);
        else
            Modify(ref Measured(change.StatType), change);
        if (change.ModifyDir)
            DirType = change.DirType;
    }

    static void Modify<T>(ref T stat, in StatModifer change) where T : struct, INumeric
    {
        switch (change.ModiferType)
        {
            case ModiferType.Basic:
                stat.ModifyBasicValue(change.Value);
                break;
            case ModiferType.Scale:
                stat.ModifyRatio(change.Value);
                break;
            case ModiferType.BasicScale:
                stat.ModifyBasicScale(change.Value);
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(change), change.ModiferType, "A number can't be changed like this.");
        }
    }

    [UnscopedRef]
    ref FloatNumeric Measured(StatType stat)
    {
        switch (stat)
        {
            case StatType.Atk: return ref Atk;
            case StatType.DamageColdDown: return ref DamageColdDown;
            case StatType.RepulseForce: return ref RepulseForce;
            case StatType.BulletSpeed: return ref BulletSpeed;
            case StatType.BulletSize: return ref BulletSize;
            case StatType.BulletDuration: return ref BulletDuration;
            case StatType.BulletRange: return ref BulletRange;
            case StatType.GenerateInterval: return ref GenerateInterval;
            case StatType.ColdDown: return ref ColdDown;
            case StatType.LeechLife: return ref LeechLife;
            default: throw new ArgumentOutOfRangeException(nameof(stat), stat, "Weapons have no such number.");
        }
    }
}

/// <summary>The direction in which a hit pushes.</summary>
public enum RepulseType
{
    /// <summary>It pushes away from the shot.</summary>
    BulletPos,
    /// <summary>It pushes away from the hero.</summary>
    PlayerPos,
    /// <summary>The way the shot flies.</summary>
    BulletDir,
}
