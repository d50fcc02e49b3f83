namespace Vornhald.UI;

/// <summary>
/// Other offers than those on the table. What the rules of the house give comes first and is counted by whoever asks; beyond
/// that it takes a ticket, or a video where there are any.
/// </summary>
static class RefreshTicket
{
    static LongVariable Tickets => Account.Instance.RefreshTicket;

    /// <summary>Somebody who has none can only be told so.</summary>
    static bool CanPay => Tickets.Value > 0 || Videos.AreShown;

    /// <summary>Nobody reads that he lacks a ticket before he has heard of tickets.</summary>
    public static bool IsOffered(int free, int paid) => free > 0 || paid > 0 && (CanPay || Openings.IsOpen<StoreOverSeaUIForm>());

    public static async Task<bool> Pay(AdPlaceId place, AssetGet what)
    {
        if (!CanPay)
            RightTips.ShowTips(Ls("Refresh.NoTicket"));
        if (!Account.Instance.SpendTicket(GameHost.Current.Stage.Director.Snapshot, isReborn: false))
            return CanPay && await Videos.Watch(place, what);
        GameHost.Current.SaveAccount();
        return true;
    }

    /// <summary>What it costs, and how often it can still be done.</summary>
    public static string Label(string key, int left, int total, bool isFree = false) =>
        isFree ? Ls("Refresh.Free", Ls(key), left)
        : Tickets.Value > 0 ? Ls("Refresh.Ticket", Ls(key), Math.Min(left, Tickets.Value))
        : CanPay ? $"{Videos.Sign}{Ls(key)} {left}/{total}" : Ls("Refresh.None", Ls(key));
}
