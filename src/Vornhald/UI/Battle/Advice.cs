namespace Vornhald.UI;

/// <summary>What lies ready at home and would help whoever has just fallen.</summary>
static class Advice
{
    const string Key = "LastAdvice";

    /// <summary>Each with what makes it true and of use on the next night like that one. After the last comes the first again.</summary>
    static readonly (string Name, Func<BattleSettlement, bool> IsDue)[] all =
    [
        ("Drink", static night => night is { HasDrunk: false, Mode: MapMode.Easy or MapMode.Normal or MapMode.Nightmare }
            && Openings.IsOpen<BartendingUIForm>() && Bartender.CanMix),
        ("Ornament", static night => Openings.IsOpen<OverseasHeroManageUIForm>() && Fallen(night) is { } hero
            && Account.Instance.OrnamentData.HasOneFor(hero.Guid)),
        ("Rules", static night => HeroFactory.HasHouseRules(night.Map!, night.Mode) && Openings.IsOpen<GlobalEnhancementOverSeaUIForm>()
            && GlobalEnhancementData.Affordable.Any(static rule => !IsForPurseAndFame(rule))),
        ("Books", static night => Openings.IsOpen<OverseasHeroManageUIForm>() && Fallen(night)?.CanReadOn == true),
        ("Supplies", static _ => Openings.IsOpen<AirDropUIForm>() && Account.Instance.PropData.HasMoreToPack),
        ("Hero", static night => Openings.IsOpen<OverseasHeroManageUIForm>() && Fallen(night)?.IsReady == true),
        ("Pet", static _ => Openings.IsOpen<PetUIForm>()
            && Account.Instance.PetData.PetItemList.Any(static pet => pet.CanGrow && Account.Instance.PetData.IsCarryPet(pet.Guid))),
    ];

    /// <summary>
    /// Never what he heard the last time he fell: where nothing else is due, none, and so a joke. On a run only his own feet help.
    /// </summary>
    public static string? After(BattleSettlement night)
    {
        string last = GameHost.Current.Preferences.Get(Key, "");
        int next = Array.FindIndex(all, one => one.Name == last) + 1;
        string? name = night.Map is null or ParkourMapConfig ? null
            : all[next..].Concat(all[..next]).FirstOrDefault(one => one.Name != last && one.IsDue(night)).Name;
        GameHost.Current.Preferences.Set(Key, name ?? "");
        return name == null ? null : "Result.Advice." + name;
    }

    /// <summary>None for a guest, who is gone.</summary>
    static HeroItemData? Fallen(BattleSettlement night) => night.Hero is { } hero ? Account.Instance.HeroData.GetHeroItemData(hero.Guid) : null;

    static bool IsForPurseAndFame(GlobalEnhancementConfig rule) =>
        rule is StatEntryGlobalEnhancementConfig { LevelConfigList: [{ Value: CoinAdditionStatEntry or PrestigeAdditionStatEntry }, ..] };
}
