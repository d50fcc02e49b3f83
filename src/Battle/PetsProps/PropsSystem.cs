namespace Vornhald.Battle.PetsProps;

/// <summary>Brings pickups to the hero: in range they hop, fly to him and are claimed.</summary>
[None<ClaimPropsState, Destroy>]
sealed class PropsSystem : CombatSystem
{
    const float HopTime = 0.3f, HopLength = 1.5f, FlySpeed = 30, ClaimDistance = 1;
    const float DefaultRange = 2, ChestRange = 1.5f, HoleRange = 2.5f, WordBladeRangeSquared = 1.5f;
    const float LostDistance = 100, FarDistance = 50, FarTime = 120;

    Query blades = null!;
    bool heroPicks, feedsBlade;
    float pickRange, chestRange;

    /// <summary>Whether coins go to the purse; if not, to the word blade.</summary>
    public bool CoinDropJudge { get; set; } = true;

    /// <summary>The magnet: whatever lies about flies to the hero, but neither chests nor props.</summary>
    public void CollectAllExp()
    {
        Services.AudioEvent.StartEvent("event:/Props/Props-Magnet");
        var lying = World.Query([typeof(Props)], [typeof(ClaimPropsState), typeof(Destroy)],
            [typeof(Exp), typeof(Coin), typeof(EnemyMaterial), typeof(Cd)]);
        foreach (var pickup in lying.ToList())
            World.Get<Props>(pickup).Pick = true;
    }

    /// <summary>
    /// Takes all materials that lie about, so that none is lost at the end of a battle. They count at once, whatever becomes of the
    /// next tick.
    /// </summary>
    public void ForceClaimAllMat()
    {
        foreach (Entity lying in World.Query<EnemyMaterial>(typeof(ClaimPropsState)).ToList())
        {
            ref EnemyMaterial material = ref World.Get<EnemyMaterial>(lying);
            Services.EnemySpawn.MaterialDictionary.Append(material.Guid, material.Count);
            material.Count = 0;
            World.Add<ClaimPropsState>(lying);
        }
    }

    protected override void OnCreate() => blades = World.Query<WordBladeEquipment, Gold>();

    protected override bool Begin()
    {
        base.Begin();
        feedsBlade = !CoinDropJudge && !blades.IsEmpty; // one that rests wants none
        heroPicks = World.TryGet(Hero, out Player player) && World.Has<LocalToWorld>(Hero);
        pickRange = player.PickRange.Value;
        chestRange = Services.EnemySpawn.LiquorData.AutoPickUpTreasureChestEnable ? pickRange : ChestRange;
        return !Hero.IsNull;
    }

    /// <summary>Removes coins that nobody will come back for.</summary>
    [All<Coin>]
    void Lose(Job j, ref Props props, in Translation place)
    {
        float distance = Vector2.Distance(place.XY, HeroPos);
        if (distance > LostDistance || distance > FarDistance && (props.ExistTimer += Dt) >= FarTime)
            j.Add<Destroy>(j.Self);
    }

    [None<StartCoinDestructSession>]
    void Fly(Job j, ref Props props, ref Translation place)
    {
        if (!heroPicks)
            return;
        if (!props.Pick)
        {
            if (!Reaches(place, props.UsePlayerPickRange ? pickRange : DefaultRange))
                return;
            if (props.SkipPickAnim)
                j.Add<ClaimPropsState>(j.Self);
            else
                props.Pick = true;
            return;
        }
        if (props.ClaimAnimTimer == 0) // also for what a magnet draws from afar
        {
            (props.PickPos, props.Dir) = (new(place.XY, place.Z), new((place.XY - HeroPos).Direction(), 0));
            if (j.Has<Parabola>(j.Self)) // caught in the air, or its arc would tear it away again
            {
                j.Remove<Parabola>(j.Self);
                j.Set(j.Self, new SpeedData());
            }
        }
        props.ClaimAnimTimer += Dt;
        if (props.ClaimAnimTimer < HopTime)
        {
            float left = 1 - props.ClaimAnimTimer / HopTime;
            var hop = props.PickPos + props.Dir * (HopLength * (1 - left * left * left));
            place = new(hop.X, hop.Y, hop.Z);
        }
        else
        {
            var way = HeroPos - place.XY;
            place.XY += way.Direction() * Math.Min(FlySpeed * Dt, way.Length());
        }
    }

    [None<Coin>]
    void Claim(Job j, in Props props, in Translation place)
    {
        if (props.Pick && Reaches(place, ClaimDistance))
            j.Add<ClaimPropsState>(j.Self);
    }

    [All<Coin>]
    void ClaimCoin(Job j, in Props props, in Translation place)
    {
        if (!props.Pick)
            return;
        if (feedsBlade && Vector2.DistanceSquared(place.XY, HeroPos) < WordBladeRangeSquared)
            FeedWordBlade(j);
        else if (Reaches(place, ClaimDistance))
            j.Add<ClaimPropsState>(j.Self);
    }

    /// <summary>The coin is gone; the blade strikes to alternating sides.</summary>
    void FeedWordBlade(Job j)
    {
        j.Add<Destroy>(j.Self);
        bool flip = j.TryGet(Hero, out SpriteUv picture) && picture.FlipX;
        if (!j.TryGet(Hero, out WordBladeCoinTrigger trigger))
            j.Put(Hero, new WordBladeCoinTrigger { Timer = 0.5f, LastflipX = flip, LastEffectState = 1 });
        else if (trigger.Timer > 0)
            j.Put(Hero, trigger with
            {
                LastflipX = flip,
                Generated = false,
                LastEffectState = flip != trigger.LastflipX || trigger.LastEffectState != 1 ? 1 : 2,
            });
    }

    [None<TreasureChestCreated>]
    void Announce(Job j, in TreasureChest chest)
    {
        Events.Raise(j, new OnCreateTreasureChestEvent(j.Self, chest.Rarity, chest.HideItemIndicator));
        j.Add<TreasureChestCreated>(j.Self);
    }

    /// <summary>The ground may have given way below it: then he reaches it from the edge.</summary>
    [All<TreasureChest>]
    void ClaimChest(Job j, in Translation place)
    {
        if (heroPicks && (Reaches(place, chestRange) || Reaches(place, HoleRange) && !Map.PlayerMayStand(place.XY)))
            j.Add<ClaimPropsState>(j.Self);
    }

    void ClaimStory(Job j, in StoryItem item, in ClaimPropsState claimed)
    {
        Events.Raise(j, new OnClaimStoryItemEvent(item.CollectionGuid));
        j.Add<Destroy>(j.Self);
    }

    void ClaimStoryEnemies(Job j, in StoryEnemyItem item, in ClaimPropsState claimed)
    {
        Events.Raise(j, new OnClaimStoryEnemyItemEvent(item.StoryGuid, item.EnemySpawnStageIndex));
        j.Add<Destroy>(j.Self);
    }

    bool Reaches(in Translation place, float distance) =>
        Vector2.DistanceSquared(place.XY, HeroPos) < distance * distance;
}
