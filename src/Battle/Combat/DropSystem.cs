namespace Vornhald.Battle.Combat;

/// <summary>Pays what a unit leaves behind, in the first tick that sees it dead.</summary>
[All<Dead>, None<DropComplete, SelfDestruct, SpawnUnit>]
sealed class DropSystem : DamageStep
{
    const int ChestSearchRadius = 5, ChestGap = 3;

    SharedSum experience;
    /// <summary>The experience of all gems of this battle, as it was worth when they fell.</summary>
    public float FallenExp => experience.Value;

    bool endless;
    int round;

    protected override bool Begin()
    {
        (endless, round) = (Services.EnemySpawn.IsEndless, Services.EnemySpawn.Round);
        return base.Begin();
    }

    /// <summary>The first one looks for open ground near the body; the others stand beside it if there is room.</summary>
    void DeadDropTreasureChestLogic(Job j, in TreasureChestDrop drop, in LocalToWorld place)
    {
        j.Add<DropComplete>(j.Self);
        var (x, y) = Map.GetRealXY(place.Position);
        if (drop.Count < 1 || !FindOpenCell(ref x, ref y))
            return;
        PutChest(j, x, y, drop.Rarity);
        for (int i = 1; i < drop.Count; i++)
        {
            var (chestX, chestY) = i % 2 == 1 ? (x + ChestGap * i, y) : (x, y + ChestGap * (i - 1));
            if (IsOpen(chestX, chestY))
                PutChest(j, chestX, chestY, drop.Rarity);
        }
    }

    bool FindOpenCell(ref int x, ref int y)
    {
        for (int radius = 0; radius <= ChestSearchRadius; radius++)
        {
            for (int dx = -radius; dx <= radius; dx++)
            {
                int step = Math.Abs(dx) == radius || radius == 0 ? 1 : 2 * radius;
                for (int dy = -radius; dy <= radius; dy += step)
                {
                    if (!IsOpen(x + dx, y + dy))
                        continue;
                    (x, y) = (x + dx, y + dy);
                    return true;
                }
            }
        }
        return false;
    }

    bool IsOpen(int x, int y) => Map.PlayerMayStand(Map.GetWorldPosition(x, y) + new Vector2(Map.CellSize / 2));

    void PutChest(Job j, int x, int y, Rarity rarity) =>
        Particles.CreateTreasureChest(j, Services.Resources.TreasureChestParticleParam, Map.GetWorldPosition(x, y), rarity);

    void DeadMaterialDropLogic(Job j, in EnemyMaterialDrop drop, in LocalToWorld place)
    {
        j.Add<DropComplete>(j.Self);
        var random = j.Rng();
        Particles.CreatePickup(j, drop.ParticleId, Beside(place.Position, ref random),
            new EnemyMaterial { Count = 1, Guid = drop.Guid }, IsPicked(j));
    }

    [None<Destroy>]
    void DeadDropExpLogic(Job j, in ExpDrop drop, in Dead dead, in LocalToWorld place)
    {
        j.Add<DropComplete>(j.Self);
        if (drop.Count <= 0 || j.Has<NoExpDrop>(Hero))
            return;
        bool picked = IsPicked(j) || PicksUp(j, dead.Killer);
        if (j.TryGet(dead.Killer, out ExpConvertCoin convert))
        {
            var one = new CoinHarvest { Probability = drop.Count * convert.dropRate, DropCount = 1, Worth = 1 };
            Particles.Harvest(j, one, DropLuck, place.Position, picked);
            return;
        }
        var random = j.Rng();
        var gem = new Exp { Count = drop.Count };
        experience.Add(gem.Count);
        Particles.CreatePickup(j, (int)Pickup.Gem(drop.Count, endless), Beside(place.Position, ref random), gem, picked);
    }

    void DeadDropCoinLogic(Job j, in CoinDrop drop, in LocalToWorld place) => Scatter(j, (int)SpriteSheetParticleValue.Coin, place.Position,
        drop.SpawnRange, drop.CountRange, drop.WorthRange, static worth => new Coin { Count = worth });

    [None<NoActivityCoinDrop>]
    void DeadDropActivityCoinLogic(Job j, in ActivityCoinDrop drop, in LocalToWorld place) => Scatter(j, drop.ParticleId, place.Position,
        drop.SpawnRange, drop.CountRange, drop.WorthRange, static worth => new ActivityCoin { Count = worth });

    void Scatter<T>(Job j, int particle, Vector2 place, float range, Vector2 counts, Vector2 worths, Func<int, T> coin) where T : struct
    {
        j.Add<DropComplete>(j.Self);
        var random = j.Rng();
        bool picked = IsPicked(j);
        for (float left = Draw(ref random, counts); left > 0; left--)
        {
            var spot = Around(place, range, ref random);
            Particles.CreatePickup(j, particle, spot, coin((int)Draw(ref random, worths)), picked, Pickup.CoinScale);
        }
    }

    void DeadDropRegularCoinLogic(Job j, in RegularCoinDrop drop, in LocalToWorld place)
    {
        j.Add<DropComplete>(j.Self);
        if (drop.SingleCoinValue <= 0)
            return;
        var random = j.Rng();
        bool picked = IsPicked(j);
        var coin = new Coin { Count = (int)drop.SingleCoinValue };
        for (float left = (drop.BaseCoinNum + drop.TotalCoinRate * round) / drop.SingleCoinValue; left > 0; left--)
            Particles.CreatePickup(j, (int)SpriteSheetParticleValue.Coin, Around(place.Position, drop.SpawnRange, ref random),
                coin, picked, Pickup.CoinScale);
    }

    static float Draw(ref Rng random, Vector2 range) => random.NextFloat(range.X, range.Y);

    static Vector2 Beside(Vector2 place, ref Rng random) => place + new Vector2(random.NextFloat(), random.NextFloat());

    static Vector2 Around(Vector2 place, float range, ref Rng random)
    {
        var (sin, cos) = MathF.SinCos(random.NextFloat(MathF.Tau));
        return place + new Vector2(cos, sin) * random.NextFloat(range);
    }

    /// <summary>The death, or the weapon that caused it, sends its drops straight to the hero.</summary>
    static bool IsPicked(Job j) => j.Has<PickUp>(j.Self);

    static bool PicksUp(Job j, Entity killer)
    {
        if (!j.TryGet(killer, out Buf<AttackBuffCreatorData> buffs))
            return false;
        foreach (var buff in buffs)
        {
            if (j.Has<PickUp>(buff.Value))
                return true;
        }
        return false;
    }
}
