namespace Vornhald.Battle.Combat;

// What a unit leaves behind when it dies. Ranges are (minimum, maximum).

public struct TreasureChestDrop
{
    public Rarity Rarity;
    public int Count;
}

/// <summary>One piece of a material.</summary>
public struct EnemyMaterialDrop
{
    public Guid Guid;
    public int ParticleId;
}

public struct ExpDrop { public float Count; }

public struct CoinDrop
{
    public Vector2 WorthRange;
    public Vector2 CountRange;
    public float SpawnRange;
}

/// <summary>Coins whose total value grows with the round.</summary>
public struct RegularCoinDrop
{
    public float SingleCoinValue;
    public float TotalCoinRate;
    public float BaseCoinNum;
    /// <summary>Radius in which they scatter.</summary>
    public float SpawnRange;
}

public struct ActivityCoinDrop
{
    public Vector2 WorthRange;
    public Vector2 CountRange;
    public float SpawnRange;
    public int ParticleId;
}

public struct NoActivityCoinDrop;

/// <summary>The drops of this death are paid.</summary>
public struct DropComplete;
