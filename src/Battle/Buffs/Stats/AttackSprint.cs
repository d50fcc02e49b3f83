namespace Vornhald.Battle.Buffs;

/// <summary>Attacks make the hero faster for a moment. If the next one comes before that is over, he runs on.</summary>
public struct AttackSprint : IBuffData
{
    [Sum] public float FixValue;
    [Sum] public float Duration;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>An attack makes the hero faster.</summary>
public struct AttackSpiritUpdateStatus { public bool IsFast; public float Value; public float Duration; }

sealed class AttackSprintBuffSystem : BuffSystem<AttackSprint>
{
    const float BeforeAttack = 0.15f;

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

    void Start(Job j, in AttackSprint buff, in EquipmentData weapon)
    {
        if (weapon.Timer > BeforeAttack)
            return;
        j.TryGet(Hero, out AttackSpiritUpdateStatus sprint);
        if (sprint.Duration <= 0)
            j.Put(Hero, new AttackSpiritUpdateStatus { Value = buff.FixValue, Duration = buff.Duration });
        else if (sprint.Duration < buff.Duration - 2 * BeforeAttack) // else it has begun for this very attack
            j.Set(Hero, sprint with { Duration = buff.Duration });
    }
}
