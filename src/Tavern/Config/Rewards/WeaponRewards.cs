namespace Vornhald.Config;

public sealed class WeaponRewardConfig : AccountRewardConfig
{
    public Guid WeaponGuid;

    WeaponConfig? Weapon => Content.Weapons.Find(WeaponGuid);
    public override void GetReward() => Account.WeaponData.AddWeapon(WeaponGuid);
    public override LocalizedString GetItemTypeName() => "Script/Type.weapon";
    public override string GetRewardKey() => WeaponGuid.ToString();
    protected override ItemLook Look => Weapon is not { } weapon ? default
        : new(weapon.IconReference, weapon.Name, weapon.WeaponLogicVariable is { Desc.IsEmpty: false } logic ? logic.Desc : weapon.Desc);
}

/// <summary>A colour of blessings that level-ups may offer from now on.</summary>
public sealed class BlessRewardConfig : AccountRewardConfig
{
    public PartType RewardType;
    public AssetRef BlessTypeIcon;
    public LocalizedString Name;

    public override void GetReward() => Account.WeaponData.AddBless(RewardType);
    public override LocalizedString GetItemTypeName() => "Script/LevelUp.Blessing";
    protected override ItemLook Look => new(BlessTypeIcon, Name, "Script/BlessDesc");
    public override string GetFullName(TextTables texts) => texts.Get("Script", "BlessName", Name.Of(texts)); // nobody comes himself
}

/// <summary>A form into which a weapon of the player can evolve from now on.</summary>
public sealed class SuperWeaponRewardBaseConfig : AccountRewardConfig
{
    public Guid WeaponGuid;
    public PartType BlessType;

    SuperEquipmentConfig? Form => Content.Weapons.Find(WeaponGuid)?.SelectSuperEquipment(BlessType).Config;

    public override void GetReward()
    {
        if (Account.WeaponData.GetWeaponItemData(WeaponGuid) is not { } weapon)
        {
            Log.Warning($"A form of weapon {WeaponGuid} is lost: the player doesn't have the weapon.");
            return;
        }
        weapon.AddBless(BlessType);
        weapon.SetSuperWeaponNew(BlessType);
    }

    public override LocalizedString GetItemTypeName() => "Script/Type.weapon";
    protected override ItemLook Look => Form is { } form ? new(form.IconReference, form.Name, form.Desc) : default;
}

/// <summary>A part for a weapon that the player has.</summary>
public abstract class WeaponPartRewardConfig : AccountRewardConfig
{
    public Guid WeaponGuid, PartGuid;

    protected WeaponConfig? Weapon => Content.Weapons.Find(WeaponGuid);
    protected WeaponItemData? Owned => Account.WeaponData.GetWeaponItemData(WeaponGuid);
    protected virtual PartConfig? Part => Weapon?.FindPart(PartGuid);

    /// <summary>The picture of the weapon that the part belongs to.</summary>
    public AssetRef GetWeaponIcon() => Weapon?.IconReference ?? default;
    public override LocalizedString GetItemTypeName() => "Script/Type.WeaponPart";
    protected override ItemLook Look => Part is not { } part ? default
        : new(part.IconReference.IsValid ? part.IconReference : "ui/icons/part", part.Name, part.Desc);
    public override string GetFullName(TextTables texts) => $"{(Weapon?.Name ?? default).Of(texts)} · {GetItemName().Of(texts)}";
}

public sealed class OverseasPartRewardConfig : WeaponPartRewardConfig
{
    public OverseasPartRewardConfig() { }
    public OverseasPartRewardConfig(Guid weaponGuid, Guid partGuid) => (WeaponGuid, PartGuid) = (weaponGuid, partGuid);

    public override void GetReward() => Owned?.GainPart(PartGuid);
    public override PropRarity GetRarity() => Part == null ? PropRarity.None : (PropRarity)Part.PartRarity;
    public override int GetCount() => 1;
    public override bool CanGetByBlindBox() => Owned != null;
    public override string GetRewardKey() => PartGuid.ToString();
    public override GachaRewardLevel GetGachaRewardLevel() =>
        Part?.PartRarity == PartRarity.Legend ? GachaRewardLevel.Silver : GachaRewardLevel.Gray;
}

public sealed class PartRewardConfig : WeaponPartRewardConfig
{
    /// <summary>The part as the player knows it.</summary>
    public Guid OverseaPartGuid;

    protected override PartConfig? Part => Weapon?.FindPart(OverseaPartGuid);

    public override void GetReward() => Owned?.GainPart(PartGuid);
    public override PropRarity GetRarity() => PropRarity.Gold;
    public override bool CanGetByBlindBox() => Owned is { } weapon && !weapon.PartItemList.Any(part => part.Guid == PartGuid);
    public override string GetRewardKey() => OverseaPartGuid.ToString();
}
