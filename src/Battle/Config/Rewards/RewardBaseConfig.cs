namespace Vornhald.Config;

public enum PropRarity { White, Blue, Purple, Gold, None }

/// <summary>The colour of the light in which a drawn reward appears.</summary>
public enum GachaRewardLevel { Gray, Silver, Gold, Rainbow }

/// <summary>Something the player gets. It gives itself to the account and tells how it looks.</summary>
public abstract class RewardBaseConfig
{
    public abstract void GetReward();
    public virtual PropRarity GetRarity() => PropRarity.None;
    public virtual LocalizedString GetItemTypeName() => default;
    public virtual int GetCount() => 0;
    public virtual void AddCount(int count) { }
    /// <summary>Doubles the reward, where the kind allows it.</summary>
    public virtual void Double() { }
    protected virtual ItemLook Look => default;
    public AssetRef GetItemIcon() => Look.Icon;
    public LocalizedString GetItemName() => Look.Name;
    public LocalizedString GetItemDesc() => Look.Desc;
    /// <summary>The name with everything that is needed to know the thing among others.</summary>
    public virtual string GetFullName(TextTables texts) => GetItemName().Of(texts);
    public virtual bool CanGetByBlindBox() => true;
    /// <summary>Rewards with the same key are the same thing.</summary>
    public virtual string GetRewardKey() => GetType().Name;
    /// <summary>Whether the counts of the same thing add up to one entry.</summary>
    public virtual bool CanAccumulate() => false;
    public virtual GachaRewardLevel GetGachaRewardLevel() => GachaRewardLevel.Gray;
}
