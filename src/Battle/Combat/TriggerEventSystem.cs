namespace Vornhald.Battle.Combat;

/// <summary>Fills the contacts of this tick before anybody reads them.</summary>
sealed class TriggerEventSystem : BattleSystem
{
    readonly ContactGrid grid = new();
    uint wanted;

    protected override void Update()
    {
        wanted = 0;
        Run(nameof(Want));
        grid.Clear(Count(nameof(Place)));
        Run(nameof(Place));
        grid.Build(wanted);
        Run(nameof(Touch));
    }

    [All<Buf<CollisionEvent>>, None<Destroy>]
    void Want(in TriggerBody body)
    {
        if ((body.CollidesWith & ~wanted) != 0)
            Interlocked.Or(ref wanted, body.CollidesWith);
    }

    [None<Dead>]
    void Place(Job j, in TriggerBody body, in ColliderShape2D shape, in LocalToWorld place) =>
        grid.Put(j.Index, new(j.Self, body, shape, place.Value));

    [None<Destroy>]
    void Touch(
        Job j, in TriggerBody body, in ColliderShape2D shape, in LocalToWorld place, ref Buf<CollisionEvent> contacts) =>
        grid.Find(new(j.Self, body, shape, place.Value), ref contacts);

}
