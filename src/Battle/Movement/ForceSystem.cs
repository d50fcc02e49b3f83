namespace Vornhald.Battle.Movement;

/// <summary>Adds up all that pushes a unit, and moves it by that.</summary>
sealed class ForceSystem : BattleSystem
{
    const float MaxSpeed = 30;

    float dt;

    protected override bool Begin()
    {
        dt = Clock.Delta;
        return Map.Valid;
    }

    void ForceJob(Job j, ref Buf<ForceEvent> forces, ref Translation place)
    {
        if (forces.Count == 0)
            return;
        Vector2 sum = Vector2.Zero;
        for (int i = forces.Count - 1; i >= 0; i--)
        {
            ref ForceEvent force = ref forces[i];
            sum += force.Value * force.Dir;
            force.Value -= ForceEvent.Braking * dt;
            if (force.Value <= 0)
                forces.RemoveSwap(i);
        }
        place.XY = Map.Push(place.XY, sum.Direction() * (Math.Min(sum.Length(), MaxSpeed) * dt), j.Has<Player>(j.Self));
    }
}
