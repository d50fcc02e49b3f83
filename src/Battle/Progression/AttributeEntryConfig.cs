namespace Vornhald.Battle.Progression;

/// <summary>What a blessing does for the hero.</summary>
public sealed class AttributeEntryConfig : LocSerializedConfig
{
    /// <summary>A note for designers, and for the log.</summary>
    public string Comment = "";
    [Needed] public LocalizedString Desc;
    /// <summary>The picture on its card. Without one it shows who gives it.</summary>
    public AssetRef IconReference;
    /// <summary>How often the hero may have it; -1 is as often as he likes.</summary>
    public int MaxLimit = -1;
    /// <summary>Blessings that he must have before it comes up.</summary>
    public List<ConfigRef<AttributeEntryConfig>> PrependAttributeEntryConfigs = [];
    public List<StatEntry> StatEntries = [];

    public void EnableAttributeEntry(BattleContext battle, Entity hero)
    {
        foreach (StatEntry entry in StatEntries)
            entry.Invoke(battle, hero);
        battle.Night?.Creatures.Change();
    }
}

/// <summary>The blessings of one colour, and who gives them. There is one for each <see cref="PartType"/>.</summary>
public sealed class AttributeEntryDatabase : SerializedDatabase<AttributeEntryConfig>
{
    [Needed] public AssetRef GodSprite;
    /// <summary>The voice that is heard when their weapon grows.</summary>
    public string? VoiceEventReference;
    public LocalizedString Title, Name, Desc;
}
