namespace Vornhald.Battle.Buffs;

/// <summary>Changes how hard the unit hits by touch.</summary>
public struct AttackChange : IBuffData
{
    /// <summary>Ratio; -1 takes it all.</summary>
    [Sum] public float FixValue;
    public bool NoColorChange;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>The attack as it was.</summary>
public struct AttackChangeState { public float BasicValue; }

sealed class AttackChangeBuffSystem : StatusSystem<AttackChange, AttackChangeState>
{
    protected override AttackChangeState? Start(Job j, ref AttackChange change)
    {
        if (!j.Has<AttackData>(j.Self))
            return null;
        ref AttackData attack = ref j.Own<AttackData>();
        var state = new AttackChangeState { BasicValue = attack.Atk };
        attack.Atk = Math.Max(attack.Atk * (1 + change.FixValue), 0);
        if (!change.NoColorChange && change.FixValue != 0)
            StatusLook.Tint(j);
        return state;
    }

    protected override void End(Job j, in AttackChangeState state)
    {
        j.Own<AttackData>().Atk = state.BasicValue;
        StatusLook.Tint(j);
    }
}
