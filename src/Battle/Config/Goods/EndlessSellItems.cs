namespace Vornhald.Config;

/// <summary>What the stores of endless runs sell for battle coins, besides props. It works at once.</summary>
public abstract class SellEndlessBaseConfig : LocSerializedConfig
{
    [Needed] public AssetRef IconReference;
    [Needed] public LocalizedString Desc;
    public PropRarity PropRarity;
    [AtLeast(0)] public int Price;

    public virtual int GetPrice(HeroGains gains) => Price;
    public abstract void RewardItem(BattleContext battle, HeroGains gains);
}

/// <summary>Room for one more weapon. It gets dearer.</summary>
public sealed class EndlessSellWeaponConfig : SellEndlessBaseConfig
{
    /// <summary>What it costs for the second weapon, the third and so on.</summary>
    [Needed] public List<int> PriceList = [];

    public override int GetPrice(HeroGains gains) => PriceList[Math.Clamp(gains.MaxWeaponCount, 1, PriceList.Count) - 1]; // drinks may have closed all places
    public override void RewardItem(BattleContext battle, HeroGains gains) => gains.MaxWeaponCount++;
}

/// <summary>Lets one of the player's pets come along.</summary>
public sealed class EndlessPetTransportConfig : SellEndlessBaseConfig
{
    public override void RewardItem(BattleContext battle, HeroGains gains) =>
        battle.Night?.Pickups.GeneratePetTransportProps();
}

/// <summary>A choice as for a new level, once the battle goes on.</summary>
public sealed class EndlessLevelupConfig : SellEndlessBaseConfig
{
    public override void RewardItem(BattleContext battle, HeroGains gains) => gains.AddBoughtChoice();
}

/// <summary>Makes the hero better in something until the run ends.</summary>
public class AttributeImprovementPropConfig : SellEndlessBaseConfig
{
    /// <summary>Blessings that he must have before it is of use.</summary>
    public List<ConfigRef<AttributeEntryConfig>> PrependAttributeEntryConfigs = [];
    public List<StatEntry> StatEntries = [];

    public override void RewardItem(BattleContext battle, HeroGains gains)
    {
        battle.Get<EndlessDeals>().Improvements.Add(Guid);
        Improve(battle);
    }

    /// <summary>Improves the hero, when it is bought and again when an interrupted run goes on.</summary>
    internal void Improve(BattleContext battle) => StatEntries.ForEach(entry => entry.Invoke(battle, battle.Hero));
}

/// <summary>Drunk on the spot: what a hero gets for a level when his weapons have no room left.</summary>
public abstract class EndlessCoffeeConfig : AttributeImprovementPropConfig
{
    public ConfigRef<FullLevelItemConfig> Reward;

    public sealed override void RewardItem(BattleContext battle, HeroGains gains) =>
        Reward.Value!.InvokeUpgrade(battle, battle.Hero, level: 0);
}

public sealed class EndlessCoffeeDrinkConfig : EndlessCoffeeConfig;
public sealed class EndlessCoffeePowderConfig : EndlessCoffeeConfig;

public sealed class AttributeImprovementPropDatabase : SerializedDatabase<AttributeImprovementPropConfig>;

/// <summary>The goods of both stores, and how many of a kind lie on a shelf.</summary>
public sealed class EndlessSellItemDatabase : SerializedDatabase<SellEndlessBaseConfig>
{
    /// <summary>How many of a kind: at least the first, always fewer than the second.</summary>
    public sealed class PropRefreshRangeTimes
    {
        public Int2 prop = new(1, 4), attributeProp = new(0, 3), protective = new(0, 4);
    }

    /// <summary>The fewest coins with which somebody can bet on the next loop.</summary>
    [AtLeast(1)] public int LeastStake = 800;
    /// <summary>Multiplies the usual prices of props.</summary>
    public float EndlessPropPriceRatio = 1;
    /// <summary>The price of each hand of fate after the first.</summary>
    public int FateCardPrice = 200;
    /// <summary>The price of an ingredient, by its rarity: a drink by the recipe costs what is in it.</summary>
    public Dictionary<PropRarity, int> IngredientPrice = [];
    /// <summary>The price of any other drink, and how many stand beside the things of the great store.</summary>
    public Int2 DrinkPrice = new(300, 601), Drinks = new(1, 3);
    public PropRefreshRangeTimes SmallBoss = new(), BigBoss = new();
}
