namespace Vornhald.Battle.PetsProps;

/// <summary>What lies about on the map, for the director and the result.</summary>
[SavedAs("Vornhald.GroundLoot")]
public sealed class GroundLoot : BattleSystem, IBattleSnapshotReceive
{
    const int TooManyGems = 2000, FewGems = 10;
    const float FarAway = 30;

    static readonly IEnemySpawnShape outOfView = new OutOfScreenRectangularRingShape { Width = FarAway };

    /// <summary>The ring for what lay in view. It leaves out the ground at his feet, or he would have it at once.</summary>
    static readonly IEnemySpawnShape aroundHero = new EllipseEnemySpawnShape { a = 20, b = 20, x = 0.6f };

    Query gems = null!, chests = null!, materials = null!, coins = null!, festivalCoins = null!;

    protected override void OnCreate()
    {
        gems = World.Query<Exp, LocalToWorld>(typeof(Destroy));
        chests = World.Query<TreasureChest, Translation>(typeof(Destroy));
        materials = World.Query<EnemyMaterial>(typeof(Destroy));
        coins = World.Query<Coin, LocalToWorld>(typeof(Destroy), typeof(StartCoinDestructSession));
        festivalCoins = World.Query<ActivityCoin, LocalToWorld>(typeof(Destroy));
    }

    /// <summary>Things of stories that were found in this battle, each once.</summary>
    public List<Guid> CollectionList { get; set; } = [];

    /// <summary>Chests that nobody has opened yet.</summary>
    public List<BattleTreasureChestDetail> GetAllTreasureChest() => chests.ToList().ConvertAll(chest =>
    {
        Translation place = World.Get<Translation>(chest);
        return new BattleTreasureChestDetail { m_Pos = new(place.X, place.Y, place.Z), m_Rarity = World.Get<TreasureChest>(chest).Rarity };
    });

    /// <summary>Where pickups of a kind lie.</summary>
    public List<Vector2> Places<T>() where T : struct =>
        World.Query<T, Props>(typeof(Destroy)).ToList().ConvertAll(thing => World.Get<Translation>(thing).XY);

    /// <summary>Adds the materials that nobody has gathered yet: at the end of the battle they are his, too.</summary>
    public Dictionary<Guid, int> WithMaterials(Dictionary<Guid, int> taken)
    {
        var all = new Dictionary<Guid, int>(taken);
        foreach (Entity lying in materials.ToList())
        {
            EnemyMaterial material = World.Get<EnemyMaterial>(lying);
            all.Append(material.Guid, material.Count);
        }
        return all;
    }

    /// <summary>
    /// Thins out the gems once too many lie about. Those far from the hero become a few, which are worth as much together. What a magnet
    /// draws to him is his already.
    /// </summary>
    public void ResetAllFarExp()
    {
        List<Entity> lying = gems.ToList().FindAll(gem => !IsDrawn(gem));
        if (lying.Count <= TooManyGems)
            return;
        var field = SpawnField.Of(Battle) with { View = Services.CameraControl.Field };
        float sum = 0;
        foreach (Entity gem in lying)
        {
            Vector2 away = Vector2.Abs(World.Get<LocalToWorld>(gem).Position - field.PlayerPos) - field.View / 2;
            if (away.X <= FarAway && away.Y <= FarAway)
                continue;
            sum += World.Get<Exp>(gem).Count;
            World.Add<Destroy>(gem);
        }
        if (sum > 0)
            Scatter(sum / FewGems, outOfView, field with { View = field.View / 2 + new Vector2(FarAway) }); // its hole is wider than the view
    }

    public void RecordBattleSnapshot(BattleSnapshot snapshot)
    {
        SpawnField field = SpawnField.Of(Battle);
        Record(isInView: false);
        Record(isInView: true);

        void Record(bool isInView)
        {
            snapshot.Record(this, Lying(gems).Sum(gem => World.Get<Exp>(gem).Count));
            snapshot.Record(this, Lying(coins).Sum(coin => World.Get<Coin>(coin).Count));
            snapshot.Record(this, Lying(festivalCoins).Sum(coin => World.Get<ActivityCoin>(coin).Count));

            List<Entity> Lying(Query things) =>
                things.ToList().FindAll(thing => (IsDrawn(thing) || field.IsInView(World.Get<Translation>(thing).XY)) == isInView);
        }
    }

    bool IsDrawn(Entity thing) => World.TryGet(thing, out Props way) && way.Pick;

    /// <summary>
    /// Fewer gems and coins lie there then, but they are worth as much together, and the hero sees again what he saw and what was on its
    /// way to him.
    /// </summary>
    public void ReceiveBattleSnapshot(BattleSnapshot snapshot)
    {
        SpawnField field = SpawnField.Of(Battle) with { PlayerPos = snapshot.m_HeroPos };
        PutBack(outOfView);
        PutBack(aroundHero);

        void PutBack(IEnemySpawnShape shape)
        {
            if (snapshot.Receive(this, 0f) is > 0 and var worth)
                Scatter(worth / FewGems, shape, field);
            if (snapshot.Receive(this, 0) is > 0 and var lying)
            {
                Entity coin = Particles.CreatePickup(
                    World, SpriteSheetParticleValue.Coin, Places(shape, field, 1)[0], new Coin { Count = lying }, Pickup.CoinScale);
                World.Add<CoinDestructSession>(coin); // a curse on coins has doubled them already
            }
            if (snapshot.Receive(this, 0) is > 0 and var ofFestival)
                Particles.CreatePickup(
                    World, SpriteSheetParticleValue.FestivalCoin, Places(shape, field, 1)[0], new ActivityCoin { Count = ofFestival });
        }
    }

    void Scatter(float worth, IEnemySpawnShape shape, SpawnField field)
    {
        foreach (Vector2 place in Places(shape, field, FewGems))
            Particles.CreatePickup(World, Pickup.Gem(worth), place, new Exp { Count = worth });
    }

    Vector2[] Places(IEnemySpawnShape shape, SpawnField field, int count)
    {
        var places = new Vector2[count];
        shape.Scatter(ref World.Random, field, field.PlayerPos, places);
        return places;
    }
}
