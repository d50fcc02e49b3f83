namespace Vornhald.Battle.Movement;

/// <summary>Lets the hero draw all enemies to him in pulses, the harder the further off they are.</summary>
sealed class MonsterAttraction : BattleSystem
{
    MonsterForce attraction;
    Vector2 heroPos;

    protected override bool Begin()
    {
        heroPos = Services.CenterControlComponent.PlayerPosProp;
        return World.TryGet(Services.CenterControlComponent.GetPlayerEntity, out attraction);
    }

    protected override void Update()
    {
        Run(nameof(MonsterAttractTimer));
        if (attraction.IsActive)
            Run(nameof(MonsterAttract));
    }

    [All<Player>, None<Dead, Destroy>]
    void MonsterAttractTimer(ref MonsterForce force)
    {
        force.Timer += Clock.Delta;
        force.IsActive = force.Timer >= force.Interval;
        if (force.IsActive)
            force.Timer = 0;
    }

    [All<Enemy>, None<Dead, Destroy>]
    void MonsterAttract(ref Buf<ForceEvent> forces, in LocalToWorld place)
    {
        Vector2 toHero = heroPos - place.Position;
        forces.Add(new ForceEvent(Math.Abs(attraction.Force), attraction.Force < 0 ? -toHero : toHero));
    }
}
