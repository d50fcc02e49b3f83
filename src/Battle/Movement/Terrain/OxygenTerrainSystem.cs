namespace Vornhald.Battle.Movement;

/// <summary>What helps a hero who is short of air: bubbles, his own supply, and towers that fetch him back.</summary>
sealed class OxygenTerrainSystem : CombatSystem
{
    const float MarkTime = 0.2f, SlowWalk = 0.5f;
    const float BubbleGain = 300, BubbleMost = 120, Short = 40, FillsUnseen = 60;

    bool hasTransport;
    ShortDistanceTransport transport;
    Vector2 view;

    protected override bool Begin()
    {
        base.Begin();
        hasTransport = World.TryGet(Hero, out transport);
        view = Services.CameraControl.View;
        return World.Has<Player>(Hero);
    }

    [All<Player>, None<Dead, Destroy, LimitBuff>]
    void Mark(Job j, in LimitData air)
    {
        if (!air.LimitTerrain.IsNull)
            j.Put(j.Self, new LimitBuff { Timer = MarkTime });
    }

    [All<Player>, None<Dead, Destroy>]
    void Unmark(Job j, ref LimitBuff mark, ref SpriteSheetAnimationData animation, in SpriteSheetAnimatorData animator, in LimitData air)
    {
        animation.Speed = animator.AnimationIndex == Animations.Walk ? SlowWalk : 1;
        if (air.LimitTerrain.IsNull && (mark.Timer -= Dt) < 0)
            j.Remove<LimitBuff>(j.Self);
    }

    // Bubbles last as long as he has been in them.

    void Breathe(Job j, ref OxygenTerrain bubble, in LocalToWorld place)
    {
        if (Vector2.Distance(place.Position, HeroPos) >= bubble.Radius)
            return;
        bubble.Timer -= Dt;
        if (!j.Has<InBubble>(Hero))
            j.Put(Hero, new InBubble { BubbleTerrain = j.Self });
        if (j.TryGet(Hero, out LimitData air) && air.Value < BubbleMost)
            j.Set(Hero, air with { Value = Math.Min(air.Value + BubbleGain * Dt, BubbleMost) });
        if (bubble.Timer < 0)
            Burst(j, bubble, place.Position);
    }

    void Burst(Job j, in OxygenTerrain bubble, Vector2 place)
    {
        Events.Raise(j, new OnOxygenTerrainDestroy(new Vector3(place, 0)));
        foreach (ref readonly QuadrantData unit in Units.Near(place, bubble.Radius))
        {
            bool isHero = unit.Entity == Hero;
            j.Append(unit.Entity, new DamageEvent
            {
                Attacker = isHero ? Entity.Null : Hero, Damage = isHero ? bubble.PlayerDamage : bubble.EnemyDamage,
            });
        }
        j.Remove<OxygenTerrain>(j.Self);
        j.Put(j.Self, new BurstBubble { Full = bubble with { Timer = bubble.Lasts }, Place = place });
        if (j.Has<SpriteColor>(j.Self))
            j.Set(j.Self, new SpriteColor(Vector4.Zero));
    }

    /// <summary>Fills a bubble that lies before him anew, as the map has gone round, or that he hasn't seen for long.</summary>
    void Fill(Job j, ref BurstBubble burst, in LocalToWorld place)
    {
        burst.Unseen = EcsMath.IsInView(place.Position, HeroPos, view.X, view.Y) ? 0 : burst.Unseen + Dt;
        if (burst.Place == place.Position && burst.Unseen < FillsUnseen)
            return;
        j.Remove<BurstBubble>(j.Self);
        j.Put(j.Self, burst.Full);
    }

    /// <summary>Lets it grow clear slowly: in a wide window one sees it come back.</summary>
    [All<OxygenTerrain>]
    void Swell(ref SpriteColor color) => color.BasicColor = Vector4.Min(Vector4.One, color.BasicColor + new Vector4(Dt));

    [None<Dead, Destroy>]
    void Leave(Job j, in InBubble inside)
    {
        if (!j.TryGet(inside.BubbleTerrain, out OxygenTerrain bubble) || !j.TryGet(inside.BubbleTerrain, out LocalToWorld place)
            || Vector2.Distance(place.Position, HeroPos) >= bubble.Radius)
            j.Remove<InBubble>(j.Self);
    }

    [All<Player>, None<Dead>]
    void Supply(Job j, ref EmergencyOxygen supply, ref LimitData air)
    {
        bool isUnderWay = supply.Count > 0 && supply.Count < supply.TotalCount;
        if (!supply.IsReady || !isUnderWay && air.Value >= supply.StartValue || (supply.Timer -= Dt) >= 0)
            return;
        supply.Timer = 1;
        air.Value += supply.AddValuePerSecond;
        if (air.Value > Short && j.Has<Hypoxia>(j.Self))
            j.Remove<Hypoxia>(j.Self);
        supply.IsReady = --supply.Count > 0;
    }

    // Towers. Their animations, if they have any, are idle, charging and charged; charging, the picture shows how far it is.

    [None<Destroy>]
    void Charge(Job j, ref TransportTower tower, ref SpriteColor color, in LocalToWorld place)
    {
        const int Idle = 0, Charging = 1, Charged = 2;
        if (!hasTransport)
            return;
        Vector2 center = place.Position + tower.Offset;
        switch (tower.State)
        {
            case TransportTowerState.Idle when Vector2.Distance(center, HeroPos) < tower.Radius:
                tower.Timer += Dt;
                Show(j, ref color, Charging, yellow, tower.Timer / tower.PrepareTime);
                if (tower.Timer <= tower.PrepareTime)
                    return;
                tower.State = TransportTowerState.Charged;
                j.Set(Hero, transport with { IsReady = true, TargetPos = center });
                break;
            case TransportTowerState.Idle when tower.Timer > 0:
                tower.Timer -= Dt;
                Show(j, ref color, Charging, yellow, tower.Timer / tower.PrepareTime);
                break;
            case TransportTowerState.Idle:
                Show(j, ref color, Idle, Vector4.One);
                break;
            case TransportTowerState.Charged:
                Show(j, ref color, Charged, yellow);
                if (!transport.IsReady)
                    (tower.State, tower.Timer) = (TransportTowerState.Cooling, tower.ColdTime);
                break;
            case TransportTowerState.Cooling:
                tower.Timer -= Dt;
                Show(j, ref color, Charging, red, tower.Timer / tower.ColdTime);
                if (tower.Timer < 0)
                    (tower.State, tower.Timer) = (TransportTowerState.Idle, 0);
                break;
        }
    }

    static readonly Vector4 yellow = new(1, 1, 0, 1), red = new(1, 0, 0, 1);

    /// <summary>A still picture shows it by its colour alone.</summary>
    static void Show(Job j, ref SpriteColor color, int animation, Vector4 tint, float share = 1)
    {
        if (!j.TryGet(j.Self, out SpriteSheetAnimatorData animator))
            color.BasicColor = Vector4.Lerp(Vector4.One, tint, share);
        else if (animator.AnimationIndex != animation)
        {
            color.BasicColor = tint;
            j.Set(j.Self, new PlayAnim(animation, 0));
        }
        else if (animation == 1 && j.TryGet(j.Self, out SpriteIndex index))
            j.Set(j.Self, index with { Value = Math.Clamp((int)(share * index.MaxValue), 0, Math.Max(index.MaxValue - 1, 0)) });
    }

    /// <summary>Fetches him back to the copy of the tower that is nearest now, or all that lies around him would be far away.</summary>
    [All<ShortDistanceTransporting, Player>, None<Dead, Destroy>]
    void FetchBack(Job j, ref ShortDistanceTransport way, ref Translation place, in SpeedData speed)
    {
        j.Put(j.Self, TransportTag.After(speed));
        place = new Translation(Map.Nearest(way.TargetPos, place.XY));
        Events.Raise(j, new OnPlayerTransport(new Vector3(place.XY, 0)));
        j.Remove<Imprison>(j.Self); // whoever held him is far away
        way.IsReady = false;
        j.Remove<ShortDistanceTransporting>(j.Self);
        j.Append(j.Self, new RestoreHpEvent(way.RestoreHp));
    }
}
