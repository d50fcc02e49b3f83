namespace Vornhald.UI;

/// <summary>What all screens of festivals share.</summary>
static class Festivals
{
    public static string TimeLeft(DateTime end)
    {
        TimeSpan left = TrustedClock.Until(end);
        return left <= TimeSpan.Zero ? Ls("Festival.Over") : left.Days > 0 ? left.AsTimeLeft() : Ls("Festival.Hours", left.Hours + 1);
    }

    /// <summary>The screen of a festival; null when it has none.</summary>
    public static Type? Screen(BaseActivityItemData festival) => UIForms.Find(festival.GetActivityConfig()?.UIFormClassName ?? "");

    /// <summary>The player sees what is new.</summary>
    public static void Open(BaseActivityItemData festival)
    {
        if (Screen(festival) is not { } screen || festival.EndTime <= TrustedClock.Now)
            return;
        festival.ShowRedPoint = false;
        GameHost.Current.SaveAccount();
        UIComponent.Current.Open(screen, userData: festival);
    }
}
