namespace Vornhald.UI;

/// <summary>What a shelf shows, whoever stocks it: the shop for the game's own money, the platform's store, or the bar.</summary>
public sealed class ShopOffer
{
    public required AssetRef Picture { get; init; }
    public required string Name { get; init; }
    public required Price Price { get; init; }
    /// <summary>What one of it is. Surprises are drawn anew each time.</summary>
    public required Func<IReadOnlyList<RewardBaseConfig>> Contents { get; init; }
    /// <summary>How many can still be bought; null is without end.</summary>
    public required Func<int?> Left { get; init; }
    public required Action<int> Count { get; init; }
    /// <summary>What share of its price he lacks, from 0 to 1.</summary>
    public Func<float> Lacking { get; init; } = static () => 0;
    /// <summary>Whether he could pay for one.</summary>
    public bool IsAffordable => StoreId == "" ? Deal.IsAffordable(Price) : Purchases.CanAfford(StoreId);
    /// <summary>When there is more of what isn't there anew each day.</summary>
    public DateTime? Again { get; init; }
    /// <summary>None is left because the player has it.</summary>
    public Func<bool> IsOwned { get; init; } = static () => false;
    public string Desc { get; init; } = "";
    /// <summary>What else he wants to know before he pays.</summary>
    public string Details { get; init; } = "";
    public string PriceText { get; init; } = "";
    /// <summary>How many pieces one pays for, where there are several. Baskets list what is in them.</summary>
    public string CountText => !IsBasket && !IsSurprise && Contents().LastOrDefault() is { } thing && thing.CanAccumulate() && thing.GetCount() > 1
        ? $"x{thing.GetCount().InDigits()}" : "";
    public bool IsDouble { get; init; }
    public bool IsBasket { get; init; }
    public bool IsSurprise { get; init; }
    public AdPlaceId? Video { get; init; }
    /// <summary>The id of a product in the platform's store, which asks for the money by itself.</summary>
    public string StoreId { get; init; } = "";

    /// <summary>A window tells more about it, and asks before anything is paid.</summary>
    public bool IsExplained => StoreId == "" && Price.Amount > 0 && Contents().Count > 0;

    static Account Account => Account.Instance;
    static TextTables Texts => UIComponent.Current.Texts;

    public static ShopOffer Of(StoreItemOverSeaBaseConfig goods)
    {
        StoreOverSeaData bought = Account.StoreOverSeaData;
        List<RewardBaseConfig> contents = Purchases.Contents(goods);
        var video = goods as StoreItemOverSeaCommonPropConfig is { IsAdPay: true } shown ? shown : null;
        bool IsOwned() => goods is StoreItemOverSeaSkinConfig skin ? Account.HeroData.HasSkin(skin.HeroGuid, skin.SkinGuid)
            : contents is [HeroRewardConfig hero] && Account.HeroData.GetHeroItemData(hero.HeroGuid) != null; // came by himself, or by another door
        Price price = video != null && Videos.AreShown ? default : new(goods.Price, goods.CurrencyType);
        return new ShopOffer
        {
            Picture = goods switch
            {
                StoreItemOverSeaGiftPackConfig pack => pack.PackImage,
                StoreItemOverSeaCurrencyConfig eyes => eyes.Icon,
                StoreItemOverSeaSkinConfig skin => SkinOf(skin)?.Figure ?? default,
                _ => contents.FirstOrDefault()?.GetItemIcon() ?? default,
            },
            Name = goods.PropName.Of(Texts),
            Desc = goods is StoreItemOverSeaGiftPackConfig && contents.Count > 0
                ? List(contents) : (goods.Desc.IsEmpty ? contents.FirstOrDefault()?.GetItemDesc() ?? default : goods.Desc).Of(Texts),
            Details = contents is [HeroRewardConfig { HeroGuid: var guest }] && Content.Heroes.Find(guest) is { } hero ? Introduce(hero) : "",
            Price = price,
            PriceText = video != null && Videos.AreShown ? FreeText
                : goods.CurrencyType == CurrencyType.Cash ? GameHost.Current.Purchases?.PriceOf(goods.StoreId) ?? ""
                : goods.Price == 0 ? Ls("Store.Free") : price.Text,
            Contents = () => contents,
            Lacking = () => GameHost.Current.Purchases?.Lacking(goods) ?? 0,
            IsOwned = IsOwned,
            Left = () => IsOwned() ? 0
                : goods is StoreItemOverSeaSkinConfig ? 1
                : goods.MaxBuyTimes == -1 ? null : Math.Min(bought.MaxBuyTimes(goods, int.MaxValue), OfUse(contents)),
            Count = count => bought.BuyProp(goods.Guid, count),
            Again = goods.PropRefreshCycle switch
            {
                RefreshCycle.Week => Account.NextWeekResetTime,
                RefreshCycle.Month => Account.NextResetMonthTime,
                _ => null,
            },
            IsDouble = goods is StoreItemOverSeaCurrencyConfig && contents.Count > 1,
            IsBasket = goods is StoreItemOverSeaGiftPackConfig,
            Video = Videos.AreShown ? video?.AdPlaceId : null,
            StoreId = goods.CurrencyType == CurrencyType.Cash ? goods.StoreId : "",
        };
    }

    /// <summary>The hero's gift, and the weapon that comes along.</summary>
    static string Introduce(HeroConfig hero) => Content.Weapons.Find(hero.WeaponParam.Guid) is not { } weapon ? hero.AttributeText.Of(Texts)
        : $"{hero.AttributeText.Of(Texts)}\n{Ls("Store.Brings", weapon.Name.Of(Texts), TextMarks.Effect(weapon.Desc.Of(Texts)))}";

    /// <summary>Nobody pays for more lessons than a hero has talents left to learn.</summary>
    static int OfUse(List<RewardBaseConfig> contents) => PupilOf(contents) is { } pupil ? Payout.LessonsOfUse(pupil) : int.MaxValue;

    static HeroConfig? PupilOf(IReadOnlyList<RewardBaseConfig> contents) => contents is [MaterialRewardConfig lesson]
        ? Content.Heroes.Values.Find(hero => hero.HeroProficiencyUpgradeMaterial == lesson.MaterialGuid) : null;

    /// <summary>A lesson for somebody whom the player doesn't have yet.</summary>
    public bool IsForStranger => !IsSurprise && PupilOf(Contents()) is { } pupil && Account.HeroData.GetHeroItemData(pupil.Guid) == null;

    /// <summary>What the bar sells across the counter.</summary>
    public static ShopOffer Of(SellItemBaseConfig goods)
    {
        var price = new Price(goods.Price, goods.IsBindDiamondPurchase ? CurrencyType.BindDiamond : CurrencyType.Coin);
        return new ShopOffer
        {
            Picture = goods.GetItemIcon(), Name = goods.GetItemName().Of(Texts), Desc = goods.GetItemDesc().Of(Texts), Price = price, PriceText = price.Text,
            Details = goods.ConvertRewardItem(1) is PickUpRewardConfig ? Ls("Store.Record") : "",
            Contents = () => goods.ConvertRewardItem(1) is { } reward ? [reward] : [],
            IsOwned = () => goods.IsOwned,
            Left = () => goods.IsOwned ? 0 : Account.StoreData.GetPurchaseNum(goods.Itemguid),
            Count = count => Account.StoreData.PurchaseItem(goods.Itemguid, count),
        };
    }

    /// <summary>Nobody knows what is in it, so many a day. Those for a video are luckier with some boxes than with others.</summary>
    public static ShopOffer Of(UnknownBoxDatabase surprises, bool isForVideo = false)
    {
        Price price = isForVideo ? default : new(surprises.UnknownBoxPrice);
        return new ShopOffer
        {
            Picture = surprises.UnknownBoxIconReference, Name = surprises.UnknownBoxName.Of(Texts),
            Desc = string.Join('\n', surprises.UnknownBoxDesc.Of(Texts), surprises.UnknownBoxContent1.Of(Texts), surprises.UnknownBoxContent2.Of(Texts)),
            Price = price, PriceText = isForVideo ? FreeText : price.Text, Video = isForVideo ? AdPlaceId.UnknownBox : null, IsSurprise = true,
            Contents = () => Weighted.Pick(surprises.Values, box => isForVideo ? box.AdWeight : box.CoinWeight) is { } box ? [box.RewardList.PickOne()] : [],
            Left = static () => Account.StoreData.UnknownBoxesLeft,
            Count = static count => Account.StoreData.PurchaseBox(count),
        };
    }

    /// <summary>The offer to have other specials at the bar than today's, a few times a day.</summary>
    public static ShopOffer OtherSpecials => new()
    {
        Picture = "ui/icons/reroll", Name = Ls("Store.Others"), Price = Videos.AreShown ? default : Videos.PriceOf(AdPlaceId.StoreRefresh),
        PriceText = Videos.AreShown ? FreeText : Videos.PriceOf(AdPlaceId.StoreRefresh).Text, Video = Videos.AreShown ? AdPlaceId.StoreRefresh : null,
        Contents = static () => [],
        Left = static () => Account.StoreData.RefreshNum,
        Count = static _ =>
        {
            Account.StoreData.RefreshItems();
            Account.StoreData.RefreshSpecialItems();
        },
    };

    static string FreeText => Videos.Sign + Ls("Store.Free");

    public static HeroSkinConfig? SkinOf(StoreItemOverSeaSkinConfig look) => Content.Heroes.Find(look.HeroGuid)?.FindSkin(look.SkinGuid);

    /// <summary>Money as its sign, all else by its name, which stays in one line with its number.</summary>
    public static string List(IEnumerable<RewardBaseConfig> rewards) => string.Join("  ", rewards.Select(static reward => reward switch
    {
        DiamondRewardConfig => Currencies.GetCurrencyText(reward.GetCount(), CurrencyType.Diamond),
        BindDiamondRewardConfig => Currencies.GetCurrencyText(reward.GetCount(), CurrencyType.BindDiamond),
        CoinRewardConfig => Currencies.GetCurrencyText(reward.GetCount(), CurrencyType.Coin),
        _ => $"{reward.GetFullName(Texts)} x{reward.GetCount().InDigits()}".Replace(' ', '\u00A0'),
    }));

    /// <summary>Nobody pays for what he can't hold, nor watches a video for it. He is told.</summary>
    public bool CanBeHeld()
    {
        if (IsSurprise || Contents() is not { Count: > 0 } contents || contents.Any(Payout.HasRoom))
            return true;
        RightTips.ShowTips(Ls("Store.PurseFull"));
        return false;
    }

    /// <summary>False when there isn't enough of it, of the money, or of room.</summary>
    public bool Buy(int count = 1) => (Left() is not { } left || count <= left) && CanBeHeld()
        && Deal.Run(Price with { Amount = Price.Amount * count }, Enumerable.Range(0, count).SelectMany(_ => Contents()), () => Count(count));
}
