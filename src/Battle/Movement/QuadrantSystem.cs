namespace Vornhald.Battle.Movement;

/// <summary>Notes where everybody and everything stands, for all who look around in this tick.</summary>
[None<Dead, Destroy>]
sealed class QuadrantSystem : BattleSystem
{
    SpatialHash props = null!, bullets = null!;
    Query bosses = null!, smallBosses = null!;
    readonly List<Entity> great = [];

    protected override void OnCreate()
    {
        (props, bullets) = (Battle.Get<Quadrants>().Props, Battle.Get<Quadrants>().Bullets);
        bosses = World.Query<Boss, ORCAAgent>(typeof(Dead), typeof(Destroy));
        smallBosses = World.Query<SmallBoss, ORCAAgent>(typeof(Dead), typeof(Destroy));
    }

    /// <summary>Clears the last entries when nobody is left.</summary>
    protected override void OnStop() => Update();

    protected override void Update()
    {
        Units.Begin(Count(nameof(Unit)));
        props.Begin(Count(nameof(Prop)));
        bullets.Begin(Count(nameof(Bullet)));
        base.Update();
        Units.End();
        NoteBosses();
        props.End();
        bullets.End();
    }

    void NoteBosses()
    {
        great.Clear();
        bosses.Collect(great);
        smallBosses.Collect(great);
        Units.Foremost.Clear();
        foreach (Entity boss in great)
        {
            if (!World.Get<ORCAAgent>(boss).IgnoreQuadrant)
                Units.Foremost.Add(World.Get<Translation>(boss).XY);
        }
    }

    void Unit(Job j, in Translation place, in ORCAAgent agent)
    {
        if (agent.IgnoreQuadrant)
            Units.LeaveOut(j.Index);
        else
            Units.Set(j.Index, j.Self, place.XY);
    }

    [All<Props>]
    void Prop(Job j, in Translation place) => props.Set(j.Index, j.Self, place.XY);

    /// <summary>Many go along with the hero: their own place is the one beside him.</summary>
    [All<EquipmentLogicData>]
    void Bullet(Job j, in LocalToWorld place) => bullets.Set(j.Index, j.Self, place.Position);
}
