namespace Vornhald.Battle.Progression;

/// <summary>Something the hero puts on a weapon.</summary>
public abstract class PartBase
{
    public abstract LocalizedString Name { get; }
    public abstract LocalizedString Desc { get; }
    public abstract AssetRef IconReference { get; }
    internal abstract void Enable(BattleContext battle, WeaponDetail weapon, Entity hero);
}

/// <summary>Changes the weapon. A weapon may carry the same part several times.</summary>
public sealed class WeaponPart(PartConfig partConfig) : PartBase
{
    public PartConfig PartConfig { get; } = partConfig;
    /// <summary>Whether it resonates, as one of a pair or as what makes them.</summary>
    public bool IsResonator { get; internal set; }

    public override LocalizedString Name => PartConfig.Name;
    public override LocalizedString Desc => PartConfig.Desc;
    public override AssetRef IconReference => PartConfig.IconReference;
    internal override void Enable(BattleContext battle, WeaponDetail weapon, Entity hero) => PartConfig.Enable(battle.World, weapon.WeaponEntity);
}

/// <summary>A blessing: it helps the hero, and its colour decides what the weapon can become.</summary>
public sealed class BlessPart(PartType type, AttributeEntryConfig attributeEntryConfig) : PartBase
{
    public PartType Type { get; } = type;
    public AttributeEntryConfig AttributeEntryConfig { get; } = attributeEntryConfig;

    public override LocalizedString Name => AttributeEntryConfig.Name;
    public override LocalizedString Desc => AttributeEntryConfig.Desc;
    /// <summary>A blessing without a picture of its own shows who gives it.</summary>
    public override AssetRef IconReference => AttributeEntryConfig.IconReference.IsValid ? AttributeEntryConfig.IconReference : Type.Entries()?.GodSprite
        ?? default;
    internal override void Enable(BattleContext battle, WeaponDetail weapon, Entity hero) =>
        AttributeEntryConfig.EnableAttributeEntry(battle, hero);
}
