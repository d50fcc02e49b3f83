namespace Vornhald.Battle.PetsProps;

/// <summary>Whatever lies on the ground until the hero comes near, hops, flies to him and is claimed.</summary>
public struct Props
{
    /// <summary>Whether it is on its way to the hero.</summary>
    public bool Pick;
    /// <summary>Seconds that a coin has spent far from the hero.</summary>
    public float ExistTimer;
    public float ClaimAnimTimer;
    public Vector3 PickPos;
    /// <summary>The way from the hero to the pickup when it was picked.</summary>
    public Vector3 Dir;
    /// <summary>Whether it comes from as far as the hero reaches. Without it he has to be near.</summary>
    public bool UsePlayerPickRange;
    /// <summary>Whether it is claimed in range at once, without the flight.</summary>
    public bool SkipPickAnim;
}

/// <summary>Reached the hero: what it holds is paid in the next frame.</summary>
public struct ClaimPropsState;

public struct Exp { public float Count; }
public struct Coin { public int Count; }
public struct ActivityCoin { public int Count; }

public struct EnemyMaterial
{
    public int Count;
    public Guid Guid;
}

/// <summary>Draws all experience to the hero.</summary>
public struct Magnet;

/// <summary>A record for the player in the hall.</summary>
public struct Cd;

public struct TreasureChest
{
    public Rarity Rarity;
    /// <summary>Whether no arrow leads to it at the edge of the screen.</summary>
    public bool HideItemIndicator;
}

public struct TreasureChestCreated;

public struct StoryItem { public Guid CollectionGuid; }

public struct StoryEnemyItem
{
    public Guid StoryGuid;
    public int EnemySpawnStageIndex;
}

/// <summary>A coin about to explode: it can't be picked any more.</summary>
public struct StartCoinDestructSession;

/// <summary>A coin feeds the hero's word blade.</summary>
public struct WordBladeCoinTrigger
{
    public float Timer;
    public bool LastflipX;
    public int LastEffectState;
    public bool Generated;
}
