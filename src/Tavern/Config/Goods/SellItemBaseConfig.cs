using System.Text.Json.Serialization;

namespace Vornhald.Config;

public enum ItemType { Cd, Props, Material, Card, Other, PetExpItem }
public enum TypeDesc { Consumables, Collection, None }

/// <summary>Something the bar sells for coins. It knows how to show itself and how to hand over what it sells.</summary>
public abstract class SellItemBaseConfig : BaseSerializedConfig, IJsonOnDeserialized
{
    /// <summary>What is sold. Goods that are no thing of their own are counted under their own Guid.</summary>
    public Guid Itemguid;
    public ItemType ItemType;
    public PropRarity ItemRarity;
    public TypeDesc ItemTypeDesc;
    [AtLeast(0)] public int Price;
    /// <summary>How many of it can be bought.</summary>
    public int PurchasesNum;
    /// <summary>Costs bound diamonds instead of coins.</summary>
    public bool IsBindDiamondPurchase;

    /// <summary>Hands over so many.</summary>
    public abstract void RewardItem(int count);
    protected abstract ItemLook Look { get; }
    public LocalizedString GetItemName() => Look.Name;
    public LocalizedString GetItemDesc() => Look.Desc;
    public AssetRef GetItemIcon() => Look.Icon;
    public virtual PropRarity GetRarity() => ItemRarity;
    /// <summary>How many come with one purchase.</summary>
    public virtual int Lot => 1;
    /// <summary>How many the player has.</summary>
    public virtual int GetItemNum() => 0;
    /// <summary>The player has it, and a second one would be of no use to him.</summary>
    public virtual bool IsOwned => false;
    /// <summary>The purchase as a reward that can be shown.</summary>
    public virtual RewardBaseConfig? ConvertRewardItem(int count) => null;

    protected static Account Account => Account.Instance;

    /// <summary>Goods that are no thing of their own are known by themselves.</summary>
    public virtual void OnDeserialized()
    {
        if (ItemType == ItemType.Other && Itemguid == Guid.Empty)
            Itemguid = Guid;
    }

    /// <summary>Gives what the purchase shows, and shows it.</summary>
    protected void GiveAndShow(int count)
    {
        if (ConvertRewardItem(count) is not { } reward)
            return;
        reward.GetReward();
        Payout.Show([reward]);
    }
}

/// <summary>Common, special and limited offers, and the props of endless runs: four assets, found by their names.</summary>
public sealed class SellItemDatabase : SerializedDatabase<SellItemBaseConfig>
{
    public const string Common = "CommonItemsDatabase", Special = "SpecialItemsDatabase", Limited = "LimitItemsDatabase",
        Props = "SellPropDatabase";
}
