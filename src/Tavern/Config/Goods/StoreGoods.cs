namespace Vornhald.Config;

/// <summary>All that the store sells, and what is in it.</summary>
public static class StoreGoods
{
    /// <summary>Where nobody takes real money, coins pay.</summary>
    public const int CoinsForOne = 1000;

    /// <summary>Eyes and baskets: what may cost real money.</summary>
    public static IEnumerable<StoreItemOverSeaBaseConfig> Products =>
        [.. Database.Get<StoreItemOverSeaCurrencyDataBase>().Values, .. Database.Get<StoreItemOverSeaGiftPackDataBase>().Values];

    /// <summary>All goods of the shop, whatever money they cost.</summary>
    public static IEnumerable<StoreItemOverSeaBaseConfig> Everything
    {
        get
        {
            StoreItemOverSeaCommonPropDataBase things = Database.Get<StoreItemOverSeaCommonPropDataBase>();
            return [.. Products, .. things.Values, .. things.PropExchangeLists.SelectMany(static list => list.PropList),
                .. Database.Get<StoreItemOverSeaSkinDataBase>().Values];
        }
    }

    /// <summary>Everything that comes with the goods, extras included.</summary>
    public static List<RewardBaseConfig> ContentsOf(StoreItemOverSeaBaseConfig goods) => goods switch
    {
        StoreItemOverSeaCurrencyConfig { ExtraReward: { } extra } eyes => [extra, eyes.Reward],
        StoreItemOverSeaCurrencyConfig eyes => [eyes.Reward],
        StoreItemOverSeaGiftPackConfig pack => pack.PropList,
        StoreItemOverSeaCommonPropConfig prop => [prop.Prop],
        StoreItemOverSeaSkinConfig skin => [skin.Reward()],
        _ => [],
    };
}
