namespace Vornhald.Config;

/// <summary>A reward that is drawn at the moment it is given. Undrawn it gives nothing.</summary>
public abstract class RandomRewardBaseConfig : AccountRewardConfig
{
    /// <summary>None when nothing can be drawn.</summary>
    public abstract RewardBaseConfig? GetRandomReward();

    public sealed override void GetReward() { }

    protected T? Draw<T>(IEnumerable<T> candidates) where T : class
    {
        T[] all = [.. candidates];
        if (all.Length == 0)
            Log.Warning($"{GetType().Name} finds nothing to draw from.");
        return all.Length == 0 ? null : all.PickOne();
    }
}

/// <summary>Several pieces of one thing, drawn among those of a rarity.</summary>
public abstract class RandomCountedRewardConfig : RandomRewardBaseConfig
{
    public PropRarity RandomRarity;
    public int Count;

    protected abstract string Kind { get; }
    protected abstract AssetRef Icon { get; }

    public override int GetCount() => Count;
    public override void AddCount(int count) => Count += count;
    public override void Double() => Count *= 2;
    public override bool CanAccumulate() => true;
    public override PropRarity GetRarity() => RandomRarity;
    public override LocalizedString GetItemTypeName() => "Script/Type." + Kind;
    LocalizedString Name => RandomRarity == PropRarity.None ? default(LocalizedString) : $"Script/{RandomRarity}Random{Kind}";
    protected sealed override ItemLook Look => new(Icon, Name, Name);
}

/// <summary>An ingredient for drinks.</summary>
public sealed class RandomMaterialRewardConfig : RandomCountedRewardConfig
{
    protected override string Kind => "Material";
    protected override AssetRef Icon => Sprites?.RandomMaterialIconSprite ?? default;
    public override RewardBaseConfig? GetRandomReward() =>
        Draw(Content.Materials.GetMaterials<BartendingRawMaterial>()
            .Where(material => material.PropRarity == RandomRarity && !material.NoRandomGet)) is { } drawn
            ? new MaterialRewardConfig(drawn.Guid, Count) : null;
}

public sealed class RandomPropRewardConfig : RandomCountedRewardConfig
{
    protected override string Kind => "Prop";
    protected override AssetRef Icon => Sprites?.RandomPropIconSprite ?? default;
    public override RewardBaseConfig? GetRandomReward() =>
        Draw(Content.Props.Values.Where(prop => prop.PropRarity == RandomRarity && !prop.NoRandomGet)) is { } drawn
            ? new PropRewardConfig(drawn.Guid, Count) : null;
}

public sealed class RandomOrnamentRewardConfig : RandomRewardBaseConfig
{
    public OrnamentConfig.OrnamentRarity OrnamentRarity;
    /// <summary>One of those made for few heroes, of whatever rarity.</summary>
    public bool OnlyExclusive;

    public override PropRarity GetRarity() => Enum.IsDefined(OrnamentRarity) ? (PropRarity)OrnamentRarity : PropRarity.None;
    protected override ItemLook Look => new(Sprites?.RandomOrnamentIconSprite ?? default, OnlyExclusive ? "Script/RandomExclusiveOrnamentReward"
        : Enum.IsDefined(OrnamentRarity) ? $"Script/Random{OrnamentRarity}OrnamentReward" : default(LocalizedString));
    public override RewardBaseConfig? GetRandomReward() =>
        Draw(Content.Ornaments.Values.Where(ornament => !ornament.IsPass && ornament.Exclusive == OnlyExclusive
            && (OnlyExclusive || ornament.Rarity == OrnamentRarity))) is { } drawn ? new OrnamentRewardConfig(drawn.Guid) : null;
}

/// <summary>A part of one of some weapons, of those that the player has.</summary>
public sealed class RandomOverseasPartRewardConfig : RandomRewardBaseConfig
{
    public List<Guid> WeaponGuids = [];
    public List<PartRarity> PartRarities = [];
    /// <summary>The count that is shown. What is drawn is always one part.</summary>
    public int Count;

    public override int GetCount() => Count;
    public override void AddCount(int count) => Count += count;
    public override PropRarity GetRarity() => PartRarities.Count == 0 ? PropRarity.None : (PropRarity)PartRarities.Max();
    protected override ItemLook Look => new("ui/icons/part", PartRarities.Contains(PartRarity.Epic) ? "Script/RandomEpicPartReward" : "Script/Type.WeaponPart");
    IEnumerable<OverseasPartRewardConfig> All =>
        from weapon in WeaponGuids
        from part in Content.Weapons.Find(weapon)?.OverseasPartConfigs ?? []
        where PartRarities.Contains(part.PartRarity)
        select new OverseasPartRewardConfig(weapon, part.Guid);
    internal bool Exist => All.Any();

    public override RewardBaseConfig? GetRandomReward() => Draw(All.Where(static part => part.CanGetByBlindBox()));
}
