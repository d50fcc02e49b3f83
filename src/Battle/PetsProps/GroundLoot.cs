namespace Vornhald.Battle.PetsProps;

/// <summary>What lies about on the map, for the director and the result.</summary>
[SavedAs("Vornhald.GroundLoot")]
public sealed class GroundLoot : BattleSystem, IBattleSnapshotReceive
{
    const int TooManyGems = 2000, FewGems = 10;
    const float FarAway = 30;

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

    /// <summary>With those that nobody has gathered yet: at the end of the battle they are his, too.</summary>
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

    /// <summary>Once too many gems lie about, those far from the hero become a few, which are worth as much together.</summary>
    public void ResetAllFarExp()
    {
        if (gems.Count <= TooManyGems)
            return;
        var field = SpawnField.Of(Battle) with { View = Services.CameraControl.Field };
        float sum = 0;
        foreach (Entity gem in gems.ToList())
        {
            Vector2 away = Vector2.Abs(World.Get<LocalToWorld>(gem).Position - field.PlayerPos) - field.View / 2;
            if (away.X <= FarAway && away.Y <= FarAway)
                continue;
            sum += World.Get<Exp>(gem).Count;
            World.Add<Destroy>(gem);
        }
        if (sum > 0)
            Scatter(sum / FewGems, field with { View = field.View / 2 + new Vector2(FarAway) }); // the hole of the ring is wider than the view
    }

    public void RecordBattleSnapshot(BattleSnapshot snapshot)
    {
        snapshot.Record(this, gems.ToList().Sum(gem => World.Get<Exp>(gem).Count));
        snapshot.Record(this, coins.ToList().Sum(coin => World.Get<Coin>(coin).Count));
        snapshot.Record(this, festivalCoins.ToList().Sum(coin => World.Get<ActivityCoin>(coin).Count));
    }

    /// <summary>Fewer gems and coins lie there then, and elsewhere, but they are worth as much together.</summary>
    public void ReceiveBattleSnapshot(BattleSnapshot snapshot)
    {
        SpawnField field = SpawnField.Of(Battle) with { PlayerPos = snapshot.m_HeroPos };
        if (snapshot.Receive(this, 0f) is > 0 and var worth)
            Scatter(worth / FewGems, field);
        if (snapshot.Receive(this, 0) is > 0 and var lying)
        {
            Entity coin = Particles.CreatePickup(
                World, SpriteSheetParticleValue.Coin, OutOfView(field, 1)[0], new Coin { Count = lying }, Pickup.CoinScale);
            World.Add<CoinDestructSession>(coin); // a curse on coins has doubled them already
        }
        if (snapshot.Receive(this, 0) is > 0 and var ofFestival)
            Particles.CreatePickup(World, SpriteSheetParticleValue.FestivalCoin, OutOfView(field, 1)[0], new ActivityCoin { Count = ofFestival });
    }

    void Scatter(float worth, SpawnField field)
    {
        foreach (Vector2 place in OutOfView(field, FewGems))
            Particles.CreatePickup(World, Pickup.Gem(worth), place, new Exp { Count = worth });
    }

    Vector2[] OutOfView(SpawnField field, int count)
    {
        var places = new Vector2[count];
        new OutOfScreenRectangularRingShape { Width = FarAway }.Scatter(ref World.Random, field, field.PlayerPos, places);
        return places;
    }
}
