namespace Vornhald.Battle.Enemies;

/// <summary>Has another pace while the hero is near.</summary>
public struct SwitchSpeedInRange : IUnitLogic
{
    public float EnterDistance;
    public float LeaveDistance;
    public SpeedStage[] SpeedStages;
    public float Duration { get; set; }
}

/// <summary>The pace the creature goes back to.</summary>
public struct SwitchingSpeedInRangeState { public SpeedStage[] SpeedStages; }

public sealed class SwitchSpeedInRangeLogicVariable : UnitLogicVariable<SwitchSpeedInRange>
{
    /// <summary>The stages of its speed count like those of the creature itself.</summary>
    public override void AddUnitLogic(World world, Entity entity)
    {
        float faster = world.TryGet(BattleContext.Running.Services.CenterControlComponent.GetPlayerEntity, out MechanicsData rules)
            ? rules.EnemySpeedAddRatio : 0;
        world.Put(entity, Value with { SpeedStages = SpeedStage.Scale(Value.SpeedStages, faster) });
    }
}

sealed class SwitchSpeedInRangeLogicSystem : UnitLogicSystem<SwitchSpeedInRange>
{
    [None<Dead, Destroy, SwitchingSpeedInRangeState>]
    void Enter(Job j, in SwitchSpeedInRange range, in LocalToWorld place, ref SpeedControl control)
    {
        if (Vector2.Distance(place.Position, HeroPos) > range.EnterDistance)
            return;
        j.Put(j.Self, new SwitchingSpeedInRangeState { SpeedStages = control.SpeedStages });
        (control.StageIndex, control.SpeedStages) = (0, range.SpeedStages);
    }

    [None<Dead, Destroy>]
    void Leave(
        Job j, in SwitchSpeedInRange range, in SwitchingSpeedInRangeState before, in LocalToWorld place,
        ref SpeedControl control)
    {
        if (Vector2.Distance(place.Position, HeroPos) >= range.LeaveDistance)
            GoBack(j, before, ref control);
    }

    [None<SwitchSpeedInRange>]
    void Lose(Job j, in SwitchingSpeedInRangeState before, ref SpeedControl control) => GoBack(j, before, ref control);

    static void GoBack(Job j, in SwitchingSpeedInRangeState before, ref SpeedControl control)
    {
        (control.StageIndex, control.SpeedStages) = (0, before.SpeedStages);
        j.Remove<SwitchingSpeedInRangeState>(j.Self);
    }
}
