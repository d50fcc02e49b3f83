namespace Vornhald.Config;

/// <summary>A prop.</summary>
public sealed class SellPropConfig : SellItemBaseConfig
{
    /// <summary>How many can be bought in one endless run; -1 is without end.</summary>
    public int EndLessMaxLimitCnt = -1;

    public SellPropConfig() => ItemType = ItemType.Props;

    PropBaseConfig? Prop => Content.Props.Find(Itemguid);
    protected override ItemLook Look => Prop is { } prop ? new(prop.IconReference, prop.Name, prop.Desc) : default;
    public override PropRarity GetRarity() => Prop?.PropRarity ?? ItemRarity;
    public override int GetItemNum() => Account.PropData.PropDic.GetValueOrDefault(Itemguid);
    public override RewardBaseConfig ConvertRewardItem(int count) => new PropRewardConfig(Itemguid, count);

    public override void RewardItem(int count) => GiveAndShow(count);
}

public sealed class SellMaterialConfig : SellItemBaseConfig
{
    public SellMaterialConfig() => ItemType = ItemType.Material;

    MaterialBase? Material => Content.Materials.Find(Itemguid);
    protected override ItemLook Look => Material?.Look ?? default;
    public override PropRarity GetRarity() => Material?.PropRarity ?? ItemRarity;
    public override int GetItemNum() => Account.MaterialPackData.GetMaterialCount(Itemguid);
    public override RewardBaseConfig ConvertRewardItem(int count) => new MaterialRewardConfig(Itemguid, count);
    public override void RewardItem(int count) => GiveAndShow(count);
}

public sealed class SellPetConfig : SellItemBaseConfig
{
    PetBaseConfig? Pet => Content.Pets.Find(Itemguid);
    protected override ItemLook Look => Pet is { } pet ? new(pet.IconReference, pet.Name, pet.Desc) : default;
    public override int GetItemNum() => IsOwned ? 1 : 0;
    public override bool IsOwned => Account.PetData.GetPetItemData(Itemguid) != null;
    public override RewardBaseConfig ConvertRewardItem(int count) => new PetRewardConfig { PetGuid = Itemguid };
    public override void RewardItem(int count) => GiveAndShow(count);
}

/// <summary>Goes to the storeroom without a word.</summary>
public sealed class SellPetExpItemConfig : SellItemBaseConfig
{
    MaterialBase? Material => Content.Materials.Find(Itemguid);
    protected override ItemLook Look => Material?.Look ?? default;
    public override PropRarity GetRarity() => Material?.PropRarity ?? ItemRarity;
    public override RewardBaseConfig ConvertRewardItem(int count) => new MaterialRewardConfig(Itemguid, count);
    public override void RewardItem(int count) => Account.MaterialPackData.AddMaterial(Itemguid, count);
}

public sealed class SellCdConfig : SellItemBaseConfig
{
    public LocalizedString Desc;

    public SellCdConfig() => ItemType = ItemType.Cd;

    CdBaseConfig? Record => Database.Get<CDDatabase>().Find(Itemguid);
    protected override ItemLook Look => new(Record?.IconReference ?? default, Record?.Name ?? default, Desc);
    public override int GetItemNum() => IsOwned ? 1 : 0;
    public override bool IsOwned => Account.CdData.OwnedList.Contains(Itemguid);
    public override RewardBaseConfig ConvertRewardItem(int count) => new PickUpRewardConfig { CDGuid = Itemguid };
    public override void RewardItem(int count) => GiveAndShow(count);
}

public sealed class SellPlayCardConfig : SellItemBaseConfig
{
    public LocalizedString Desc;

    PlayerCardConfig? Card => Database.Get<PlayerCardDatabase>().Find(Itemguid);
    protected override ItemLook Look => new(Card?.PlayerCardIcon ?? default, Card?.Name ?? default, Desc);
    public override bool IsOwned => Account.LeaderBoardData.PlayerCardDataList.Exists(card => card.Guid == Itemguid);
    public override RewardBaseConfig ConvertRewardItem(int count) => new PlayerCardRewardConfig { CardGuid = Itemguid, Rarity = ItemRarity };
    public override void RewardItem(int count) => GiveAndShow(count);
}

public sealed partial class SellHeroSkinConfig : SellItemBaseConfig
{
    public Guid HeroGuid, SkinGuid;
    public bool IsNew;

    public SellHeroSkinConfig() => ItemType = ItemType.Other;

    HeroConfig? Hero => Content.Heroes.Find(HeroGuid);
    HeroSkinConfig? Skin => Hero?.FindSkin(SkinGuid);
    protected override ItemLook Look => Skin is { } skin ? new(skin.Portrait, skin.SkinName, skin.Desc) : default;
    public override PropRarity GetRarity() => PropRarity.Gold;
    public override bool IsOwned => Account.HeroData.HasSkin(HeroGuid, SkinGuid);
    public override RewardBaseConfig ConvertRewardItem(int count) => new HeroSkinRewardConfig(HeroGuid, SkinGuid);
    public override void RewardItem(int count) => GiveAndShow(count);
}

public sealed class SellHeroSkinDatabase : SerializedDatabase<SellHeroSkinConfig>;

/// <summary>Goods with words of their own.</summary>
public abstract class SellNamedConfig : SellItemBaseConfig
{
    public LocalizedString Name, Desc;

    protected SellNamedConfig() => ItemType = ItemType.Other;

    public override void RewardItem(int count) => GiveAndShow(count);
}

public sealed class SellRebornTickstConfig : SellNamedConfig
{
    protected override ItemLook Look => new(new RebornTicketRewardConfig().GetItemIcon(), Name, Desc);
    public override int GetItemNum() => (int)Account.RebornTicket.Value;
    public override RewardBaseConfig ConvertRewardItem(int count) => new RebornTicketRewardConfig { Count = count };
}

public sealed class SellRefreshTickConfig : SellNamedConfig
{
    protected override ItemLook Look => new(new RefreshTicketRewardConfig().GetItemIcon(), Name, Desc);
    public override int GetItemNum() => (int)Account.RefreshTicket.Value;
    public override RewardBaseConfig ConvertRewardItem(int count) => new RefreshTicketRewardConfig { Count = count };
}

public sealed class SellBlindTicketConfig : SellItemBaseConfig
{
    public Guid BlindBoxGuid;
    public LocalizedString Desc;

    public SellBlindTicketConfig() => ItemType = ItemType.Other;

    public override void OnDeserialized() => Itemguid = BlindBoxGuid;

    BlindBoxConfig? Box => Database.Get<BlindBoxDataBase>().Find(BlindBoxGuid) as BlindBoxConfig;
    protected override ItemLook Look => new(Box?.TicketIconReference ?? default, Box?.TicketName ?? default, Desc);
    public override RewardBaseConfig ConvertRewardItem(int count) => new BlindBoxTicketRewardConfig { BlindBoxGuid = BlindBoxGuid, Count = count };
    public override void RewardItem(int count) => GiveAndShow(count);
}

/// <summary>A surprise. Whoever sells it draws one of its rewards, and hands over that one.</summary>
public sealed class SellUnknownBoxConfig : SellItemBaseConfig
{
    /// <summary>The name by which whoever writes content knows the entry.</summary>
    public string EditorName = "";
    /// <summary>How likely this box comes for coins, and for watching an advertisement.</summary>
    public int CoinWeight, AdWeight;
    public List<RewardBaseConfig> RewardList = [];

    public SellUnknownBoxConfig() => ItemType = ItemType.Other;

    static UnknownBoxDatabase? All => Database.Get<UnknownBoxDatabase>();
    protected override ItemLook Look => All is { } all ? new(all.UnknownBoxIconReference, all.UnknownBoxName, all.UnknownBoxDesc) : default;
    /// <summary>Gives one reward. The number is its place in the list, not a count.</summary>
    public override void RewardItem(int index) => RewardList[index].GetReward();
}

public sealed class UnknownBoxDatabase : SerializedDatabase<SellUnknownBoxConfig>
{
    public LocalizedString UnknownBoxName, UnknownBoxDesc, UnknownBoxContent1, UnknownBoxContent2;
    public AssetRef UnknownBoxIconReference;
    public int UnknownBoxPrice;
}

/// <summary>Changes one thing for another.</summary>
public class SellExchangeItemConfig : SellNamedConfig
{
    public float ExchangeRatio;
    public AssetRef Icon;

    protected override ItemLook Look => new(Icon, Name, Desc);
    public sealed override void RewardItem(int count) { }
    /// <summary>Gives what the coins of the festival were paid for.</summary>
    public virtual void ExchangeItem(int count, int activityCoin) { }
}

/// <summary>Coins for the coins of a festival.</summary>
public sealed class SellExchangeActivityCoinConfig : SellExchangeItemConfig
{
    public override int Lot => (int)(ExchangeRatio * Price);
    public override RewardBaseConfig ConvertRewardItem(int count) => new CoinRewardConfig(count);
    public override void ExchangeItem(int count, int activityCoin) => GiveAndShow((int)(ExchangeRatio * activityCoin * count));
}
