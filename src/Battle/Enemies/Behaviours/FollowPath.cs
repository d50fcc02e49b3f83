namespace Vornhald.Battle.Enemies;

/// <summary>A point of a path.</summary>
public struct PathPos
{
    public Vector2 Value;
    /// <summary>Seconds on the way to the point; 0 jumps there.</summary>
    public float Time;
}

/// <summary>Walks along points, again and again. As a skill, once.</summary>
public struct FollowPath : IUnitLogic
{
    /// <summary>The points are measured from where it stands at the beginning, not from the middle of the map.</summary>
    public bool WorldPosition;
    /// <summary>The points. All creatures of a kind share them, so nobody may change them.</summary>
    public List<PathPos> Path;
    public float Duration { get; set; }
}

/// <summary>How far a creature has come on its path.</summary>
public struct FollowPathLogic
{
    public Vector2 StartPos;
    /// <summary>The last point that it reached.</summary>
    public Vector2 CurrentStartPos;
    public int PathIndex;
    public float PathTimer;
}

public sealed class FollowPathLogicVariable : UnitLogicVariable<FollowPath>
{
    public List<PathPos> PathPosList = [];

    public override void AddUnitLogic(World world, Entity entity)
    {
        base.AddUnitLogic(world, entity);
        world.Get<FollowPath>(entity).Path = PathPosList;
    }
}

[None<Dead, Destroy>]
sealed class FollowPathLogicSystem : UnitLogicSystem<FollowPath>
{
    [None<FollowPathLogic>]
    void Start(Job j, in FollowPath path, in Translation place)
    {
        var from = path.WorldPosition ? place.XY : Map.Nearest(Vector2.Zero, place.XY); // the map repeats, and so does its middle
        j.Put(j.Self, new FollowPathLogic { StartPos = from, CurrentStartPos = from });
    }

    [None<Imprison>]
    void Walk(Job j, in FollowPath path, ref FollowPathLogic way, ref Translation place)
    {
        if (way.PathIndex >= path.Path.Count)
        {
            j.Remove<FollowPathLogic>(j.Self);
            if (j.Has<DisableWhenComplete>(j.Self))
                j.Add<Disabled>(j.Self);
            return;
        }
        var point = path.Path[way.PathIndex];
        var target = way.StartPos + point.Value;
        float share = point.Time > 0 ? way.PathTimer / point.Time : 1;
        place.XY = Vector2.Lerp(way.CurrentStartPos, target, share);
        if ((way.PathTimer += Dt) >= point.Time)
            (way.PathIndex, way.PathTimer, way.CurrentStartPos) = (way.PathIndex + 1, 0, target);
    }

    /// <summary>Lets a creature that was left behind begin anew where it comes back.</summary>
    [All<Disabled>, None<SkillData>]
    void StartOver(Job j, in FollowPathLogic _) => j.Remove<FollowPathLogic>(j.Self);

    /// <summary>Whoever is thrown or pushed while he is held goes on from where he comes free, and doesn't leap back.</summary>
    [EvenAtRest]
    void Rest(Job j, in FollowPathLogic _)
    {
        if (j.IsResting(j.Self) || j.Has<Imprison>(j.Self))
            j.Remove<FollowPathLogic>(j.Self);
    }

    /// <summary>The next time it begins anew, where it stands then.</summary>
    [None<FollowPath>]
    void Stop(Job j, in FollowPathLogic _) => j.Remove<FollowPathLogic>(j.Self);
}
