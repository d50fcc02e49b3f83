using System.Runtime.InteropServices;

namespace Vornhald.Battle.Movement;

/// <summary>
/// Keeps the crowd from walking through itself and the hero: everybody takes the velocity nearest to the wanted one that
/// leads to no collision with the nearest others.
/// </summary>
sealed class ORCASystem : BattleSystem
{
    const int MostNeighbours = 4;
    const float Attention = 0.2f; // to what lies between the edges of two bodies
    const float UsualRadius = 1.2f;

    readonly SpatialHash cells = new(cellSize: 1);
    ORCAAgent[] agents = new ORCAAgent[SpatialHash.UsualCrowd];
    /// <summary>The few for whose sake everybody else would have to look far around.</summary>
    readonly List<QuadrantData> large = [];
    float dt, largestRadius;
    Entity hero;

    protected override bool Begin()
    {
        dt = Clock.Delta;
        hero = Services.CenterControlComponent.GetPlayerEntity;
        return dt > 0;
    }

    protected override void Update()
    {
        Run(nameof(Lead));
        int count = Count(nameof(Enter));
        if (agents.Length < count)
            agents = new ORCAAgent[Math.Max(count, agents.Length * 2)];
        cells.Begin(count);
        Run(nameof(Enter));
        cells.End();
        largestRadius = 0;
        foreach (ref readonly ORCAAgent agent in agents.AsSpan(0, count))
            largestRadius = Math.Max(largestRadius, agent.Radius);
        large.Clear();
        if (largestRadius > UsualRadius)
        {
            foreach (ref readonly QuadrantData other in cells.All)
            {
                if (agents[other.Index].Radius > UsualRadius)
                    large.Add(other);
            }
        }
        Run(nameof(Avoid));
    }

    /// <summary>A boss comes through his own crowd.</summary>
    [Any<Boss, SmallBoss>]
    void Lead(ref ORCAAgent agent) => agent.IsGreat = true;

    /// <summary>Notes where everybody is and goes: all decide by what everybody did in the tick before.</summary>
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
        if (agent.IgnoreQuadrant)
        {
            agent.Velocity = agent.PrefVelocity;
            return;
        }
        Span<ORCALine> lines = stackalloc ORCALine[MostNeighbours];
        Span<(float Gap, int Index)> nearest = stackalloc (float, int)[MostNeighbours];
        float reach = agent.Radius + Attention, farthest = agent.Radius + largestRadius + Attention;
        int count = 0;
        foreach (ref readonly QuadrantData other in cells.Near(agent.Position, Math.Min(reach + UsualRadius, farthest)))
        {
            if (agents[other.Index].Radius <= UsualRadius)
                Insert(other, j.Self, agent, nearest, ref count);
        }
        foreach (ref readonly QuadrantData other in CollectionsMarshal.AsSpan(large))
        {
            if (Vector2.DistanceSquared(other.Pos, agent.Position) <= farthest * farthest)
                Insert(other, j.Self, agent, nearest, ref count);
        }
        if (largestRadius > UsualRadius && (count < nearest.Length || nearest[^1].Gap > reach)) // somebody farther off may be among them
        {
            count = 0;
            foreach (ref readonly QuadrantData other in cells.Near(agent.Position, farthest))
                Insert(other, j.Self, agent, nearest, ref count);
        }
        for (int i = 0; i < count; i++)
        {
            ORCAAgent other = agents[nearest[i].Index];
            if (other.Position == agent.Position) // each steps aside another way, or they would go on as one
                other.Position += EcsMath.ToVector(j.Rng().NextFloat(MathF.Tau)) * Attention;
            lines[i] = ORCALine.Between(agent, other, dt);
        }
        agent.Velocity = ORCALine.Solve(lines[..count], agent.MaxSpeed, agent.PrefVelocity);
    }

    void Insert(in QuadrantData neighbour, Entity self, in ORCAAgent agent, Span<(float Gap, int Index)> nearest, ref int count)
    {
        if (neighbour.Entity == self || agent.IsGreat && !agents[neighbour.Index].IsGreat && neighbour.Entity != hero)
            return;
        (float Gap, int Index) other = (Vector2.Distance(neighbour.Pos, agent.Position) - agents[neighbour.Index].Radius, neighbour.Index);
        if (count < nearest.Length)
            count++;
        else if (!IsBefore(other, nearest[^1]))
            return;
        int place = count - 1;
        for (; place > 0 && IsBefore(other, nearest[place - 1]); place--)
            nearest[place] = nearest[place - 1];
        nearest[place] = other;
    }

    /// <summary>
    /// Whether one neighbour comes before another. Those who are equally near come in the order of the cells, whichever way they were
    /// found.
    /// </summary>
    bool IsBefore((float Gap, int Index) one, (float Gap, int Index) other)
    {
        if (one.Gap != other.Gap)
            return one.Gap < other.Gap;
        Vector2 a = agents[one.Index].Position, b = agents[other.Index].Position;
        return (MathF.Floor(a.Y), MathF.Floor(a.X), one.Index).CompareTo((MathF.Floor(b.Y), MathF.Floor(b.X), other.Index)) < 0;
    }
}
