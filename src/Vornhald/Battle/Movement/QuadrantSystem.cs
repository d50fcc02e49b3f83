namespace Vornhald.Battle.Movement;

/// <summary>Notes where everybody and everything stands, for all who look around in this tick.</summary>
[None<Dead, Destroy>]
sealed class QuadrantSystem : BattleSystem
{
    SpatialHash props = null!, staticItems = null!, bullets = null!;
    Query unitQuery = null!, propsQuery = null!, staticItemQuery = null!, bulletQuery = null!;

    protected override void OnCreate()
    {
        Quadrants quadrants = Battle.Get<Quadrants>();
        (props, staticItems, bullets) = (quadrants.Props, quadrants.StaticItems, quadrants.Bullets);
        Type[] gone = [typeof(Dead), typeof(Destroy)];
        unitQuery = World.Query<Translation, ORCAAgent>(gone);
        propsQuery = World.Query<Translation, Props>(gone);
        staticItemQuery = World.Query<Translation, MapItem>(gone);
        bulletQuery = World.Query<Translation, EquipmentLogicData>(gone);
    }

    /// <summary>Nobody is left: the last entries go, too.</summary>
    protected override void OnStop() => Update();

    protected override void Update()
    {
        Units.Begin(unitQuery.Count);
        props.Begin(propsQuery.Count);
        staticItems.Begin(staticItemQuery.Count);
        bullets.Begin(bulletQuery.Count);
        base.Update();
        Units.End();
        props.End();
        staticItems.End();
        bullets.End();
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

    [All<EquipmentLogicData>]
    void Bullet(Job j, in Translation place) => bullets.Set(j.Index, j.Self, place.XY);
}
