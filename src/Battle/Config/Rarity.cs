namespace Vornhald.Config;

public enum Rarity
{
    Normal,
    Rare,
    Epic,
}

static class RarityDraw
{
    /// <summary>Draws a rarity, each as likely as its weight.</summary>
    public static Rarity NextRarity(this ref Rng random, int normal, int rare, int epic)
    {
        int drawn = random.NextInt(normal + rare + epic);
        return drawn < normal ? Rarity.Normal : drawn < normal + rare ? Rarity.Rare : Rarity.Epic;
    }
}
