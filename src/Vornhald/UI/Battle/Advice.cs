namespace Vornhald.UI;

/// <summary>What lies ready at home and would help whoever has just fallen.</summary>
static class Advice
{
    /// <summary>Another one each night, and now and then none, as when he has thought of everything. Up the lane and on watch none of it counts.</summary>
    public static string? After(BattleSettlement night)
    {
        bool isUsual = night.Mode is MapMode.Easy or MapMode.Normal or MapMode.Nightmare && night.Map is not ParkourMapConfig;
        string[] ready = isUsual ? [.. Ready(night.HasDrunk)] : [];
        return ready.ElementAtOrDefault((HallScene.Nights - 1) % (ready.Length + 1));
    }

    static IEnumerable<string> Ready(bool hasDrunk)
    {
        Account account = Account.Instance;
        Guid hero = account.CurrentHeroGuidWithUnlock;
        if (!hasDrunk && Openings.IsOpen<BartendingUIForm>() && Bartender.CanMix)
            yield return "Result.Advice.Drink";
        if (Openings.IsOpen<AirDropUIForm>() && account.PropData.HasMoreToPack)
            yield return "Result.Advice.Supplies";
        if (Openings.IsOpen<OverseasHeroManageUIForm>())
        {
            if (account.OrnamentData.HasOneFor(hero))
                yield return "Result.Advice.Ornament";
            if (account.HeroData.GetHeroItemData(hero)?.IsReady == true)
                yield return "Result.Advice.Hero";
        }
        if (Openings.IsOpen<GlobalEnhancementOverSeaUIForm>() && GlobalEnhancementData.Affordable.Any())
            yield return "Result.Advice.Rules";
    }
}
