namespace Vornhald.Battle.Weapons;

/// <summary>
/// One step in laying out the shots of an attack. The steps of a weapon follow each other, each from where the one before
/// left the shot. Angles are degrees, against the clock; of a vector, x is ahead and y to the left.
/// </summary>
public struct EmissionData
{
    public EmissionDataType EmissionDataType;

    public SpawnAngleRangeType SpawnAngleRangeType;
    public float BulletAngleInterval;
    /// <summary>The angles from which to which they are spread.</summary>
    public Vector2 BulletAngleSectorRange;
    /// <summary>How far ahead all shots meet.</summary>
    public float BulletConvergeRadius;
    public bool ConvergeRadiusMulByBulletRange;
    public float BulletAngleOffsetParam;

    /// <summary>Whether later shots stray more.</summary>
    public bool MulWithIndex;
    /// <summary>How far a shot is turned by chance, from and to.</summary>
    public Vector2 RandomRotationOffset;

    public TranslationOffsetType TranslationOffsetType;
    /// <summary>The line lies across the weapon's aim, not across the shot's own way.</summary>
    public bool TranslationOffSetriation;
    /// <summary>Mirrors the line when the weapon aims to the other side.</summary>
    public bool TranslationOffSetMirror;
    public bool TranslationOffsetParamMulByBulletSize;
    public bool TranslationOffsetParamMulByBulletRange;
    /// <summary>Whether the range ends at whoever is aimed at. Without that somebody who has come near would never be hit.</summary>
    public bool StopsAtTarget;
    public Vector2 TranslationOffsetParam;
}

public enum EmissionDataType { Rotation, Translation, RandomRotation }

public enum SpawnAngleRangeType
{
    ZeroAngle,
    /// <summary>They are spread all around.</summary>
    AllRound,
    /// <summary>A fan with the same angle between any two.</summary>
    IntervalSectorDistribution,
    /// <summary>A fan that fills the same sector with any number.</summary>
    AngularRangeSectorDistribution,
    AngularStaggeredDistribution,
    Converge,
}

public enum TranslationOffsetType { Interval, UniformDistribution, CrossDistribution, Random, Constant }
