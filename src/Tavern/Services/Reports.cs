using System.Collections.Frozen;
using System.Text.Json.Serialization;

namespace Vornhald.Services;

/// <summary>What a video or a purchase gives, for the analytics.</summary>
public readonly record struct AssetGet(
    [property: JsonPropertyName("asset_type")] string Type,
    [property: JsonPropertyName("asset_id")] string Id,
    [property: JsonPropertyName("asset_num")] int Number);

/// <summary>What players do, told to the analytics. Times are the seconds of a watch, 0 to 59: that is what reports are made for.</summary>
public static class Reports
{
    /// <summary>The offers whose showing counts, not only their taking.</summary>
    static readonly FrozenSet<AdPlaceId> countedOffers = FrozenSet.ToFrozenSet(
    [
        AdPlaceId.Reborn, AdPlaceId.RefreshWeaponPart, AdPlaceId.ResultDoubleCoin, AdPlaceId.ExtraLottery,
        AdPlaceId.TimeLimitedReinforcement, AdPlaceId.Magnet, AdPlaceId.ExtraBartend, AdPlaceId.FreeBartend,
        AdPlaceId.FormulaExtraBartend, AdPlaceId.StoreBindDiamond, AdPlaceId.ActivityStore, AdPlaceId.SummerDrink,
        AdPlaceId.RightAdTips_Coin, AdPlaceId.RightAdTips_CubicCrystal, AdPlaceId.RightAdTips_Stamp,
        AdPlaceId.RightAdTips_HeroExp, AdPlaceId.RightAdTips_PetExp, AdPlaceId.RightAdTips_AirDropBox,
        AdPlaceId.RightAdTips_BindDiamond,
    ]);

    [ThreadStatic] static DateTime lastGuideComplete;

    /// <summary>The lesson's step that was done last.</summary>
    public static int CurGuideId { get => curGuideId; private set => curGuideId = value; }
    [ThreadStatic] static int curGuideId;

    static void Track(string name, params (string Key, object? Value)[] properties) => Host.Current.Analytics.Track(name, properties);

    public static void TrackOffer(string name, AdPlaceId place, params ReadOnlySpan<(string Key, object? Value)> properties) =>
        Track(name, [("ads_id", $"{place}"), ("ads_scene", AdPlaceIdConvertToScene(place)), .. properties]);

    /// <summary>Gives the seconds after the last full minute, from 0 to 59: whoever reads the reports has always had them so.</summary>
    public static int SecondsSince(DateTime start) => (DateTime.Now - start).Seconds;

    /// <summary>The button of an offer can be seen now.</summary>
    public static void AdExposed(AdPlaceId placeId)
    {
        if (countedOffers.Contains(placeId))
            TrackOffer("ads_button_show", placeId);
    }

    /// <summary>A step of a lesson is done, or was skipped.</summary>
    public static void CompleteGuide(string groupId, int id, bool ifSkip)
    {
        Track("guide_complete", ("guide_group_id", groupId), ("guide_id", $"{id}"), ("if_skip", ifSkip),
            ("cost_time", SecondsSince(lastGuideComplete)));
        (lastGuideComplete, CurGuideId) = (DateTime.Now, id);
        Log.Info($"group:{groupId} id:{id}");
    }

    public static void OpenUI(string uiName) => Track("on_ui_open", ("ui_name", uiName));

    /// <summary>Reports how many boxes were opened with one kind of payment.</summary>
    public static void OpenSupplyBox(SupplyBoxBaseConfig box, string costType, int openCount)
    {
        if (openCount != 0)
            Track("open_supply_box", ("supply_box_name", box.Name.Key), ("supply_box_cost", costType), ("open_supply_box_count", openCount));
    }

    public static void BuySkin(StoreItemOverSeaSkinConfig skin) => Track("buy_skin", ("skin_name", skin.PropName.Key),
        ("hero_name", Content.Heroes.Find(skin.HeroGuid)?.Name.Key), ("pay_cost", skin.Price));

    /// <summary>What becomes of a purchase at the platform's store.</summary>
    public static void TrackPurchase(string name, StoreProduct product, params ReadOnlySpan<(string Key, object? Value)> properties) => Track(name,
        [("iap_id", product.Id), ("iap_name", product.Title), ("currency_code", product.Currency), ("localized_Price", product.Price), .. properties]);

    /// <summary>The part of the game in which an offer is made, as reports call it.</summary>
    public static string AdPlaceIdConvertToScene(AdPlaceId place) => place switch
    {
        AdPlaceId.Reborn or AdPlaceId.RefreshWeaponPart or AdPlaceId.SwitchWeapon or AdPlaceId.Magnet
            or AdPlaceId.BossStoreRefreshTimes or AdPlaceId.ContractReturn => "battle",
        AdPlaceId.ResultDoubleCoin => "battle_end",
        AdPlaceId.TimeLimitedReinforcement => "battle_start",
        _ => "hall",
    };
}
