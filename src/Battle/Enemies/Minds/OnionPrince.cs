namespace Vornhald.Battle.Enemies;

/// <summary>The mind of a boss who withdraws into its shell when it is badly hurt, and mends.</summary>
public struct OnionPrince : IBossMind
{
    public Vector2 SkillColdDownRange { get; set; }
    /// <summary>How much it mends in a second in its shell, as a part of all its hit points.</summary>
    public float HpRecoveryPerSecond;
    /// <summary>The part of its hit points up to which it mends.</summary>
    public float MaxHpRatio;
    [GoesOn] public bool HasBreakShell;
    /// <summary>Whether it has withdrawn once.</summary>
    [GoesOn] public bool HalfHpSkill;
    public float Timer { get; set; }
}

sealed class OnionPrinceLogicSystem : BossMindSystem<OnionPrince>
{
    const float StandsUpIn = 0.5f;

    protected override ComponentType? LastResort(ref OnionPrince mind)
    {
        if (mind.HalfHpSkill)
            return null;
        mind.HalfHpSkill = true;
        return ComponentTypes.Of(typeof(Shell));
    }

    [All<Shell>, None<RemoveShell>]
    void Mend(Job j, in OnionPrince prince, ref HPData hp)
    {
        if (!j.Has<StopMove>(j.Self))
            j.Add<StopMove>(j.Self);
        float most = hp.Hp.MaxValue.Value * prince.MaxHpRatio;
        if (hp.Hp.CurrentValue < most)
            hp.Hp.CurrentValue = Math.Min(hp.Hp.CurrentValue + hp.Hp.MaxValue.Value * prince.HpRecoveryPerSecond * Dt, most);
    }

    void StandUp(Job j, ref OnionPrince prince, ref RemoveShell leaving)
    {
        prince.HasBreakShell |= leaving.IsBreak;
        if ((leaving.Timer += Dt) < StandsUpIn)
            return;
        j.Remove<RemoveShell>(j.Self);
        j.Remove<StopMove>(j.Self);
    }
}
