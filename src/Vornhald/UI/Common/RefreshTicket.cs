namespace Vornhald.UI;

/// <summary>Other offers than those on the table: paid with a ticket while there are any, else with a video.</summary>
static class RefreshTicket
{
    static LongVariable Tickets => Account.Instance.RefreshTicket;

    public static async Task<bool> Pay(AdPlaceId place, AssetGet what)
    {
        if (Tickets.Value <= 0)
            return await Videos.Watch(place, what);
        Tickets.Modify(-1);
        GameHost.Current.SaveAccount();
        return true;
    }

    /// <summary>What it costs, and how often it can still be done.</summary>
    public static string Label(string key, int left, int total, bool isFree = false) =>
        (isFree || Tickets.Value > 0 ? "" : Videos.Sign) + $"{Ls(key)} {left}/{total}"
        + (isFree || Tickets.Value == 0 ? "" : $"  <sprite name=ticket>{Tickets.Value}");
}
