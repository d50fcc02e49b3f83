namespace Vornhald.UI;

/// <summary>What is still locked, and what opens it: coins, a deed, or something that has to be found.</summary>
public static class Unlocking
{
    /// <summary>Shows the thing with the way to it. What can't be bought yet says what it takes.</summary>
    public static UniversalDialogData Offer(string title, DialogThing thing, LockStateConfig? rule, Action<Price> unlock)
    {
        UniversalDialogData dialog = UniversalDialogData.Create(title, thing);
        string get = Ls("Unlock.Do");
        return (rule switch
        {
            CoinUnlockStateConfig { UnlockCoin: int coins } =>
                dialog.AddBtn($"{get} {new Price(coins).Text}", () => unlock(new Price(coins)), Account.Instance.CanAfford(coins)),
            AchievementUnlockStateConfig { Guid: Guid deed } =>
                dialog.AddBtn(get, () => unlock(default), Condition(rule),
                Account.Instance.AchievementData.GetAchievementProgress(deed) != AchievementStatus.UnComplete),
            OtherUnlockConfig => dialog.AddBtn(get, null, Condition(rule), interactable: false),
            _ => dialog.AddBtn(get, () => unlock(default)),
        }).AddCancelBtn();
    }

    /// <summary>What the player has to do for it; null when it has a price.</summary>
    public static string? Condition(LockStateConfig? rule) => rule switch
    {
        AchievementUnlockStateConfig { Guid: Guid deed } => (Database.Get<AchievementDatabase>().Find(deed)?.AchievementDesc
            ?? default).Of(UIComponent.Current.Texts),
        OtherUnlockConfig other => other.UnlockString.Of(UIComponent.Current.Texts),
        _ => null,
    };
}
