namespace Vornhald.Battle.Buffs;

/// <summary>The shot breaks at its first hit.</summary>
[Keep]
public struct Broken : IBuffData
{
    /// <summary>Pieces.</summary>
    [Sum] public int Count;
    /// <summary>The pieces look where they fly.</summary>
    public bool IsChangeRotation;
    /// <summary>Whether the settings below count. Without it the pieces fan out over 60 degrees.</summary>
    public bool CustomBrokenProperty;
    public BulletFlyType BulletFlyType;
    /// <summary>Degrees between two in a fan.</summary>
    public float BulletFlyValue;
    /// <summary>Distance of two side by side.</summary>
    public float BulletFlyValue_A;
    /// <summary>Degrees between two that turn away from each other.</summary>
    public float BulletFlyValue_B;
    public float MinScaleParam;
    public float MinAtkParam;
    /// <summary>The pieces live as long as a new shot, times the duration.</summary>
    public bool CustomDuration;
    public float Duration;

    public Entity Creator { get; set; }
    [EndlessSum] public float Time { get; set; }

    public readonly bool CanRemove() => MathUtility.IsUsedUp(Count);
}

sealed class BrokenBuffSystem : BuffSystem<Broken>
{
    protected override bool CanRemove(in Broken buff) => buff.CanRemove();

    [None<Destroy>]
    void Break(Job j, in Broken broken, ref EquipmentData data, in EquipmentLogicData bullet, ref NonUniformScale scale,
        in Translation place, in Buf<CollisionEvent> contacts)
    {
        if (contacts.Count == 0 || j.TryGet(j.Self, out Rebound rebound) && rebound.Count > 0)
            return;
        j.Remove<Broken>(j.Self);
        var pieces = new ShotPieces
        {
            Count = broken.Count, IsCustom = broken.CustomBrokenProperty, FlyType = broken.BulletFlyType,
            TurnsPicture = broken.IsChangeRotation,
            FanAngle = broken.BulletFlyValue, Distance = broken.BulletFlyValue_A, TurnAngle = broken.BulletFlyValue_B,
            LeastScale = broken.MinScaleParam, LeastAttack = broken.MinAtkParam,
            Duration = broken is { CustomBrokenProperty: true, CustomDuration: true } ? broken.Duration : null,
        };
        pieces.Weaken(ref scale, ref data);
        for (int i = 0; i < broken.Count; i++)
            pieces.Create(j, i, data, bullet, place);
        if (!j.TryGet(j.Self, out Penetrate penetrate) || penetrate.Count == -1)
            j.Add<Destroy>(j.Self);
    }
}
