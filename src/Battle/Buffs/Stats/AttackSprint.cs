namespace Vornhald.Battle.Buffs;

/// <summary>Attacks make the hero faster for a moment.</summary>
public struct AttackSprint : IBuffData
{
    [Sum] public float FixValue;
    [Sum] public float Duration;

    // These change while it lasts.
    public bool CanSpeedUp;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>An attack makes the hero faster.</summary>
public struct AttackSpiritUpdateStatus { public bool IsFast; public float Value; public float Duration; }

sealed class AttackSprintBuffSystem : BuffSystem<AttackSprint>
{
    const float BeforeAttack = 0.15f;

    void Start(Job j, ref AttackSprint buff, in EquipmentData weapon)
    {
        if (j.Has<AttackSpiritUpdateStatus>(Hero))
            return;
        if (buff.CanSpeedUp)
            j.Put(Hero, new AttackSpiritUpdateStatus { Value = buff.FixValue, Duration = buff.Duration });
        buff.CanSpeedUp = !buff.CanSpeedUp && weapon.Timer <= BeforeAttack;
    }

    void Run(Job j, ref AttackSpiritUpdateStatus status, ref SpeedData speed)
    {
        if (!status.IsFast)
        {
            status.IsFast = true;
            speed.FixValue.Ratio += status.Value;
        }
        if ((status.Duration -= Dt) > 0)
            return;
        speed.FixValue.Ratio -= status.Value;
        j.Remove<AttackSpiritUpdateStatus>(j.Self);
    }
}
