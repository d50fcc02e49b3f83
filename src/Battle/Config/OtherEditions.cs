namespace Vornhald.Config;

// Content is shared with other editions of the game: phones, which place people and pictures elsewhere, and the first
// edition, which had waves, parts and improvements of its own. What only those look at stands here, so that their files can
// be loaded too. Nothing in this edition reads it.

public sealed partial class CreateEnemyItemOnMap
{
    public Vector2 CreatePosPC;
}

public sealed partial class CreateItemOnMap
{
    public Vector2 CreatePosPC;
}
