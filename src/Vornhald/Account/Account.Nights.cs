namespace Vornhald.PlayerData;

/// <summary>A ticket that was spent in a night, after the save of that number.</summary>
[SavedAs("Vornhald.PlayerData.NightTicket")]
public sealed class NightTicket
{
    public DateTime Night;
    public int Save;
    /// <summary>For getting up again; else for other offers.</summary>
    public bool IsReborn;
}

// Each night counts once, and whoever goes on from before something pays for it once.
public sealed partial class Account
{
    /// <summary>It has been paid, though its snapshot may not know yet.</summary>
    public bool HasSettled(DateTime battle) => m_SettledBattle != default && m_SettledBattle == battle;

    public void Settle(BattleSnapshot night)
    {
        m_SettledBattle = night.m_StartDateTime;
        m_NightTickets.Clear();
    }

    /// <summary>False without any.</summary>
    public bool SpendTicket(BattleSnapshot? night, bool isReborn)
    {
        LongVariable purse = isReborn ? m_RebornTicket : m_RefreshTicket;
        if (purse.Value <= 0)
            return false;
        purse.Modify(-1);
        if (night != null)
            m_NightTickets.Add(new() { Night = night.m_StartDateTime, Save = night.m_Number, IsReborn = isReborn });
        return true;
    }

    /// <summary>The night ends or goes on as it was last saved: what was spent later was spent for nothing.</summary>
    public void ReturnTickets(BattleSnapshot night)
    {
        foreach (NightTicket spent in m_NightTickets.Where(spent => spent.Night == night.m_StartDateTime && spent.Save >= night.m_Number))
            (spent.IsReborn ? m_RebornTicket : m_RefreshTicket).Modify(1);
        m_NightTickets.Clear();
    }
}
