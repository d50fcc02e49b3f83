namespace Vornhald.Battle.Movement;

/// <summary>Takes and gives the hero's air on maps that limit it: some ground takes it, everywhere else it comes back.</summary>
sealed class PlayerLimitSystem : CombatSystem
{
    const float Short = 40, DamageWithoutAir = 100, MarkTime = 0.2f;

    float most, gain;
    bool marks;

    protected override bool Begin()
    {
        IResourcesComponent map = Services.Resources;
        (most, gain, marks) = (map.LimitMaxValue, map.LimitAddPerSceond, map.IsLimitBuff);
        return base.Begin() && map.IsPlayerLimit;
    }

    [All<Player>, None<LimitData>]
    void Fill(Job j) => j.Put(j.Self, new LimitData { Value = most });

    [None<OxygenTerrain>]
    void Take(Job j, in LimitTerrain ground, in TerrainData terrain, in LocalToWorld place)
    {
        if (Vector2.Distance(place.Position, HeroPos) > terrain.Radius || j.Has<InBubble>(Hero)
            || !j.TryGet(Hero, out LimitData air))
            return;
        air.LimitTerrain = j.Self;
        if (marks && j.Has<LimitBuff>(Hero))
            j.Set(Hero, new LimitBuff { Timer = MarkTime });
        if ((air.Timer -= Dt) < 0)
        {
            air.Timer = 1;
            air.Value -= ground.ReduceSpeed;
            if (air.Value < Short)
                j.Add<Hypoxia>(Hero);
        }
        if (air.Value < 0)
            j.Append(Hero, new DamageEvent { Damage = DamageWithoutAir, MulByDeltaTime = true, IgnoreDefense = true });
        j.Set(Hero, air);
    }

    [All<Player>, None<Dead, Destroy>]
    void GiveBack(Job j, ref LimitData air)
    {
        if (!air.LimitTerrain.IsNull && IsLeft(j, air.LimitTerrain))
            (air.LimitTerrain, air.Timer) = (Entity.Null, 1);
        if (air.LimitTerrain.IsNull && air.Value < most && (air.Timer -= Dt) < 0)
            (air.Timer, air.Value) = (1, Math.Min(air.Value + gain, most));
        if (air.Value > Short && j.Has<Hypoxia>(j.Self))
            j.Remove<Hypoxia>(j.Self);
    }

    /// <summary>Ground that is gone has been left, too.</summary>
    bool IsLeft(Job j, Entity ground) => !j.TryGet(ground, out TerrainData terrain)
        || !j.TryGet(ground, out LocalToWorld place) || Vector2.Distance(place.Position, HeroPos) > terrain.Radius;

    [All<Player>, None<Dead>]
    void Reload(ref EmergencyOxygen supply, in LimitData air)
    {
        if (!supply.IsReady && air.Value >= most)
            (supply.IsReady, supply.Timer, supply.Count) = (true, 1, supply.TotalCount);
    }
}
