namespace Vornhald.Config;

/// <summary>What a creature may leave behind: one of its list, each as likely as its weight.</summary>
public abstract class DropConfig
{
    [AtLeast(0)] public int Weight;
    public abstract void SetDropData(World world, Entity entity, float ratio);
}

public sealed class NoneDropConfig : DropConfig
{
    public override void SetDropData(World world, Entity entity, float ratio) { }
}

public sealed class ExpDropConfig : DropConfig
{
    [AtLeast(1)] public int Count;
    public override void SetDropData(World world, Entity entity, float ratio) =>
        world.Put(entity, new ExpDrop { Count = Count * ratio });
}

public sealed class CoinDropConfig : DropConfig
{
    /// <summary>The worth of one coin, and how many there are, from the least to the most.</summary>
    public Vector2 WorthRange, CountRange;
    public float SpawnRange;
    public override void SetDropData(World world, Entity entity, float ratio) =>
        world.Put(entity, new CoinDrop { WorthRange = WorthRange, CountRange = CountRange, SpawnRange = SpawnRange });
}

/// <summary>A chest whose worth grows with the hero's luck.</summary>
public sealed class TreasureChestDropConfig : DropConfig
{
    const int NormalWeight = 70, RareWeight = 20, EpicWeight = 10, MostLuck = 30;

    public override void SetDropData(World world, Entity entity, float ratio)
    {
        float luck = world.TryGet(BattleContext.Current?.Hero ?? Entity.Null, out Player hero)
            ? Math.Clamp(hero.Lucky.Value, 0, MostLuck) : 0;
        world.Put(entity, new TreasureChestDrop { Rarity = world.Random.NextRarity(NormalWeight - (int)luck, RareWeight, EpicWeight), Count = 1 });
    }
}

public sealed class CustomTreasureChestDropConfig : DropConfig
{
    public Rarity Rarity;
    public int Count;
    public override void SetDropData(World world, Entity entity, float ratio) =>
        world.Put(entity, new TreasureChestDrop { Rarity = Rarity, Count = Count });
}

/// <summary>Ordinary coins, and some of the festival, while one is on.</summary>
public sealed class ActivityCoinInGameDropConfig : DropConfig
{
    public Vector2 WorthRange, CountRange, CoinWorthRange, CoinCountRange;
    public float SpawnRange, CoinSpawnRange;
    public SpriteSheetParticleValue ParticleId;

    public override void SetDropData(World world, Entity entity, float ratio)
    {
        world.Put(entity, new CoinDrop { WorthRange = CoinWorthRange, CountRange = CoinCountRange, SpawnRange = CoinSpawnRange });
        if (BattleContext.Current?.Loadout.TakesFestivalCoins == true)
            world.Put(entity, new ActivityCoinDrop { WorthRange = WorthRange, CountRange = CountRange, SpawnRange = SpawnRange, ParticleId = (int)ParticleId });
    }
}

/// <summary>An ingredient for drinks, chosen beside the other drops.</summary>
public abstract class MaterialDropBaseConfig
{
    [AtLeast(0)] public int Weight;
    public abstract void SetDropData(World world, Entity entity, float ratio);
}

public sealed class NoneMaterialDropConfig : MaterialDropBaseConfig
{
    public override void SetDropData(World world, Entity entity, float ratio) { }
}

/// <summary>An ingredient for drinks.</summary>
public sealed class NormalMaterialDropConfig : MaterialDropBaseConfig
{
    /// <summary>The Guid of the ingredient.</summary>
    public Guid Guid;

    public override void SetDropData(World world, Entity entity, float ratio)
    {
        if (Content.Materials.Find(Guid) is BartendingRawMaterial material)
            world.Put(entity, new EnemyMaterialDrop { Guid = Guid, ParticleId = (int)material.ParticleId });
    }
}
