namespace Vornhald.Battle.Movement;

/// <summary>Notes where everybody and everything stands, for all who look around in this tick.</summary>
[None<Dead, Destroy>]
sealed class QuadrantSystem : BattleSystem
{
    SpatialHash props = null!, staticItems = null!;
    Query unitQuery = null!, propsQuery = null!, staticItemQuery = null!;

    protected override void OnCreate()
    {
        Quadrants quadrants = Battle.Get<Quadrants>();
        (props, staticItems) = (quadrants.Props, quadrants.StaticItems);
        Type[] gone = [typeof(Dead), typeof(Destroy)];
        unitQuery = World.Query<Translation, ORCAAgent>(gone);
        propsQuery = World.Query<Translation, Props>(gone);
        staticItemQuery = World.Query<Translation, MapItem>(gone);
    }

    protected override void Update()
    {
        Units.Begin(unitQuery.Count);
        props.Begin(propsQuery.Count);
        staticItems.Begin(staticItemQuery.Count);
        base.Update();
        Units.End();
        props.End();
        staticItems.End();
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

    [All<MapItem>]
    void StaticItem(Job j, in Translation place) => staticItems.Set(j.Index, j.Self, place.XY);
}
