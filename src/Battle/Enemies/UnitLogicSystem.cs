namespace Vornhald.Battle.Enemies;

/// <summary>
/// Runs one kind of behaviour. Skills of bosses ask for copies of it; who has it loses it when its time is up. The
/// behaviour itself is the passes of the derived class. In a pause it all stands still. Whoever is frozen or stunned goes on where he was
/// when it is over, and so do his skills.
/// </summary>
[Awake]
[RunsIn(BattleFrame.Behaviours)]
abstract class UnitLogicSystem<T> : CombatSystem where T : struct, IUnitLogic
{
    static readonly ComponentType kind = ComponentTypes.Of(typeof(T));

    protected override bool Begin() => base.Begin() && !Clock.IsPaused;

    /// <summary>Copies the behaviour to whoever a skill has chosen. Naming the mark finds skills that rest, too.</summary>
    [Any<Disabled, Translation>]
    void AddUnitLogicJob(Job j, in T logic, ref Buf<ActingOnEntityUnitLogic> asked)
    {
        for (int i = asked.Count - 1; i >= 0; i--)
        {
            var request = asked[i];
            if (request.ComponentType != kind || !j.Has<Translation>(request.Value) || j.Has<Destroy>(request.Value))
                continue;
            j.Put(request.Value, logic);
            asked.RemoveSwap(i);
        }
    }

    [None<SkillData>]
    void UpdateUnitLogicTimeJob(Job j, ref T logic)
    {
        if (MathUtility.IsInfinity(logic.Duration))
            return;
        logic.Duration -= Dt;
        if (logic.Duration <= 0)
            j.Remove<T>(j.Self);
    }

    /// <summary>A skill rests until it is chosen again; a creature loses the behaviour.</summary>
    protected static void Complete(Job j)
    {
        if (j.Has<DisableWhenComplete>(j.Self))
            j.Add<Disabled>(j.Self);
        else
            j.Remove<T>(j.Self);
    }
}
