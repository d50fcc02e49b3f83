namespace Vornhald.Config;

/// <summary>What the stores of endless runs sell for battle coins, besides props. It works at once.</summary>
public abstract class SellEndlessBaseConfig : LocSerializedConfig
{
    [Needed] public AssetRef IconReference;
    [Needed] public LocalizedString Desc;
    public PropRarity PropRarity;
    [AtLeast(0)] public int Price;

    public virtual int GetPrice(OuterSystem.PlayerControllerSystem gains) => Price;
    public abstract void RewardItem(BattleContext battle, OuterSystem.PlayerControllerSystem gains);
}

/// <summary>Room for one more weapon. It gets dearer.</summary>
public sealed class EndlessSellWeaponConfig : SellEndlessBaseConfig
{
    /// <summary>For the second weapon, the third and so on.</summary>
    public List<int> PriceList = [];

    public override int GetPrice(OuterSystem.PlayerControllerSystem gains) => PriceList[gains.MaxWeaponCount - 1];
    public override void RewardItem(BattleContext battle, OuterSystem.PlayerControllerSystem gains) => gains.MaxWeaponCount++;
}

/// <summary>A choice as for a new level, once the battle goes on.</summary>
public sealed class EndlessLevelupConfig : SellEndlessBaseConfig
{
    public override void RewardItem(BattleContext battle, OuterSystem.PlayerControllerSystem gains) => battle.Start(async left =>
    {
        await TimeSystem.WaitResume(left);
        if (gains.ChooseLevelUp is { } choose)
            await TimeSystem.PauseFor(() => choose(OuterSystem.LevelUpType.EndlessProp, left));
    });
}

/// <summary>Makes the hero better in something until the run ends.</summary>
public sealed class AttributeImprovementPropConfig : SellEndlessBaseConfig
{
    /// <summary>Blessings that he must have before it is of use.</summary>
    public List<ConfigRef<AttributeEntryConfig>> PrependAttributeEntryConfigs = [];
    public List<StatEntry> StatEntries = [];

    public override void RewardItem(BattleContext battle, OuterSystem.PlayerControllerSystem gains) =>
        StatEntries.ForEach(entry => entry.Invoke(battle.World, battle.Hero));
}

public sealed class AttributeImprovementPropDatabase : SerializedDatabase<AttributeImprovementPropConfig>;

/// <summary>The goods of both stores, and how many of a kind lie on a shelf.</summary>
public sealed class EndlessSellItemDatabase : SerializedDatabase<SellEndlessBaseConfig>
{
    /// <summary>How many of a kind: at least the first, always fewer than the second.</summary>
    public sealed class PropRefreshRangeTimes
    {
        public Int2 prop = new(1, 4), attributeProp = new(0, 3);
    }

    /// <summary>On the usual prices of props.</summary>
    public float EndlessPropPriceRatio = 1;
    /// <summary>Of a drink, and how many stand beside the things of the great store.</summary>
    public Int2 DrinkPrice = new(300, 601), Drinks = new(1, 3);
    public PropRefreshRangeTimes SmallBoss = new(), BigBoss = new();
}
