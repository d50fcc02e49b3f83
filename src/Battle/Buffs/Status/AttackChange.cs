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

/// <summary>The unit hits otherwise than it would.</summary>
public struct AttackChangeState;

/// <summary>The attack itself stays as it is: rushes change it, too, and may begin and end meanwhile.</summary>
sealed class AttackChangeBuffSystem : StatusSystem<AttackChange, AttackChangeState>
{
    protected override AttackChangeState? Start(Job j, ref AttackChange change)
    {
        if (!j.Has<AttackData>(j.Self))
            return null;
        j.Own<AttackData>().Change = change.FixValue;
        if (!change.NoColorChange && change.FixValue != 0)
            StatusLook.Tint(j);
        return new AttackChangeState();
    }

    protected override void End(Job j, in AttackChangeState state)
    {
        if (j.Has<AttackData>(j.Self))
            j.Own<AttackData>().Change = 0;
        StatusLook.Tint(j);
    }
}
