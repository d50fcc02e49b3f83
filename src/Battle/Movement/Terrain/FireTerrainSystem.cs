namespace Vornhald.Battle.Movement;

/// <summary>Magma sets the hero alight, and bubbles here and there.</summary>
sealed class FireTerrainSystem : CombatSystem
{
    const float Reach = 0.53f, BurnsOn = 1.2f;
    const int OneBubblesOf = 3;
    const float FirstBubble = 60, BubbleInterval = 55, BubbleDelay = 5;

    readonly List<Entity> found = [];
    Query ice = null!;
    bool burns, isProtected, isOnIce;
    OnFire fire;

    protected override void OnCreate() => ice = World.Query<IceRoadSlotEffect>(typeof(Destroy));

    protected override bool Begin()
    {
        base.Begin();
        burns = World.TryGet(Hero, out fire);
        isProtected = World.TryGet(Hero, out MagmaProtection protection) && (protection.CanProtect || !protection.IsInMagma);
        isOnIce = IsOnIce();
        return Map.Valid;
    }

    /// <summary>Ice that a weapon has laid carries him across.</summary>
    bool IsOnIce()
    {
        found.Clear();
        ice.Collect(found);
        var cell = Map.GetRealXY(HeroPos);
        foreach (Entity slot in found)
        {
            if (World.Get<IceRoadSlotEffect>(slot).Cell == cell)
                return true;
        }
        return false;
    }

    void Bubble(Job j, ref FireTerrain magma, in LocalToWorld place)
    {
        if (magma.GenerateBubble == FireBubbles.Undecided && Map.EnemyMayStand(place.Position))
        {
            Rng random = j.Rng();
            magma.GenerateBubble = random.NextInt(OneBubblesOf) == 0 ? FireBubbles.Bubbles : FireBubbles.Never;
            magma.GenerateEffectTimer = random.NextFloat(FirstBubble);
        }
        if (magma.GenerateBubble != FireBubbles.Bubbles || (magma.GenerateEffectTimer -= Dt) > 0)
            return;
        magma.GenerateEffectTimer = BubbleInterval + j.Rng().NextFloat(BubbleDelay);
        Particles.Create(j, SpriteSheetParticleValue.LavaBubble, place.Position);
    }

    void Burn(Job j, in FireTerrain magma, in LocalToWorld place)
    {
        if (isOnIce || Vector2.Distance(place.Position, HeroPos) > Reach)
            return;
        if (burns)
            j.Set(Hero, fire with { Time = BurnsOn * magma.Interval });
        else if (!isProtected)
            j.Give(Hero, new OnFire { Damage = magma.Damage, DamageColdDown = magma.Interval, Creator = j.Self, Time = BurnsOn * magma.Interval });
    }
}
