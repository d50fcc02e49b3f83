namespace Vornhald.UI;

/// <summary>What lies ready at home and would help whoever has just fallen.</summary>
static class Advice
{
    const string Key = "LastAdvice", NightKey = "LastAdviceNight";
    /// <summary>Whoever fetches chests has more weapons after so many seconds, unless a drink closes his hands, or he has to pay for them.</summary>
    const int Few = 2, HandsFull = 180;

    /// <summary>
    /// Each with the page where it is followed, if at home, and what makes it true and of use on the next night like that one. What helps
    /// most, and for good, comes first; after the last comes the first again.
    /// </summary>
    static readonly (string Name, Type? Page, Func<BattleSettlement, bool> IsDue)[] all =
    [
        ("Chests", null, static night => night is { Weapons.Count: <= Few, Seconds: > HandsFull, HasDrunk: false, IsEndless: false }
            && Account.Instance.WeaponData.EnableWeaponCount > Few),
        ("Hero", typeof(OverseasHeroManageUIForm), static night => Fallen(night)?.IsReady == true),
        ("Rules", typeof(GlobalEnhancementOverSeaUIForm), static night => HeroFactory.HasHouseRules(night.Map!, night.Mode)
            && GlobalEnhancementData.Affordable.Any(static rule => !IsForPurseAndFame(rule))),
        ("Ornament", typeof(OverseasHeroManageUIForm), static night => Fallen(night) is { } hero
            && Account.Instance.OrnamentData.HasOneFor(hero.Guid)),
        ("Drink", typeof(BartendingUIForm), static night => Bartender.CanMix
            && night is { HasDrunk: false, Mode: MapMode.Easy or MapMode.Normal or MapMode.Nightmare }),
        ("Books", typeof(OverseasHeroManageUIForm), static night => Fallen(night)?.CanReadOn == true),
        ("Supplies", typeof(AirDropUIForm), static _ => Account.Instance.PropData.HasMoreToPack),
        ("Pet", typeof(PetUIForm), static _ => Account.Instance.PetData.PetItemList.Any(static pet =>
            pet.CanGrow && Account.Instance.PetData.IsCarryPet(pet.Guid))),
    ];

    /// <summary>
    /// Never what he heard the last time he fell: where nothing else is due, none, and so a joke. On a run only his own feet help.
    /// </summary>
    public static string? After(BattleSettlement night)
    {
        string last = GameHost.Current.Preferences.Get(Key, "");
        int next = Array.FindIndex(all, one => one.Name == last) + 1;
        string? name = night.Map is null or ParkourMapConfig ? null
            : all[next..].Concat(all[..next])
                .FirstOrDefault(one => one.Name != last && (one.Page == null || Openings.IsOpen(one.Page.Name)) && one.IsDue(night)).Name;
        GameHost.Current.Preferences.Set(Key, name ?? "");
        GameHost.Current.Preferences.Set(NightKey, HallScene.Nights);
        return name == null ? null : "Result.Advice." + name;
    }

    /// <summary>Where the evening after that night begins. Null once he has been out again.</summary>
    public static Type? Page => GameHost.Current.Preferences.Get(NightKey, 0) != HallScene.Nights ? null
        : Array.Find(all, static one => one.Name == GameHost.Current.Preferences.Get(Key, "")).Page;

    /// <summary>None for a guest, who is gone.</summary>
    static HeroItemData? Fallen(BattleSettlement night) => night.Hero is { } hero ? Account.Instance.HeroData.GetHeroItemData(hero.Guid) : null;

    static bool IsForPurseAndFame(GlobalEnhancementConfig rule) =>
        rule is StatEntryGlobalEnhancementConfig { LevelConfigList: [{ Value: CoinAdditionStatEntry or PrestigeAdditionStatEntry }, ..] };
}
