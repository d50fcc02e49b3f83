namespace Vornhald.Battle.Movement;

/// <summary>
/// Keeps the crowd from walking through itself and the hero: everybody takes the velocity nearest to the wanted one that
/// leads to no collision with the nearest others.
/// </summary>
sealed class ORCASystem : BattleSystem
{
    const int MostNeighbours = 4;
    const float Attention = 0.2f; // to what lies between the edges of two bodies

    readonly SpatialHash cells = new(cellSize: 1);
    ORCAAgent[] agents = new ORCAAgent[SpatialHash.UsualCrowd];
    float dt, largestRadius;

    protected override bool Begin()
    {
        dt = Clock.Delta;
        return dt > 0;
    }

    protected override void Update()
    {
        int count = Count(nameof(Enter));
        if (agents.Length < count)
            agents = new ORCAAgent[Math.Max(count, agents.Length * 2)];
        cells.Begin(count);
        Run(nameof(Enter));
        cells.End();
        largestRadius = 0;
        foreach (ref readonly ORCAAgent agent in agents.AsSpan(0, count))
            largestRadius = Math.Max(largestRadius, agent.Radius);
        Run(nameof(Avoid));
    }

    /// <summary>All decide by what everybody did in the tick before.</summary>
    [None<Dead, Destroy>]
    void Enter(Job j, in ORCAAgent agent)
    {
        agents[j.Index] = agent;
        if (agent.IgnoreQuadrant)
            cells.LeaveOut(j.Index);
        else
            cells.Set(j.Index, j.Self, agent.Position);
    }

    void Avoid(Job j, ref ORCAAgent agent)
    {
        Span<ORCALine> lines = stackalloc ORCALine[MostNeighbours];
        Span<(float Gap, int Index)> nearest = stackalloc (float, int)[MostNeighbours];
        int count = 0;
        foreach (ref readonly QuadrantData other in cells.Near(agent.Position, agent.Radius + largestRadius + Attention))
        {
            if (other.Entity != j.Self)
                Insert(nearest, ref count, (Vector2.Distance(other.Pos, agent.Position) - agents[other.Index].Radius, other.Index));
        }
        for (int i = 0; i < count; i++)
            lines[i] = ORCALine.Between(agent, agents[nearest[i].Index], dt);
        agent.Velocity = ORCALine.Solve(lines[..count], agent.MaxSpeed, agent.PrefVelocity);
    }

    static void Insert(Span<(float Gap, int Index)> nearest, ref int count, (float Gap, int Index) other)
    {
        if (count < nearest.Length)
            count++;
        else if (other.Gap >= nearest[^1].Gap)
            return;
        int place = count - 1;
        for (; place > 0 && nearest[place - 1].Gap > other.Gap; place--)
            nearest[place] = nearest[place - 1];
        nearest[place] = other;
    }
}
