namespace Vornhald.PlayerData;

/// <summary>A ticket that was spent in a night, after the save of that number.</summary>
[SavedAs("Vornhald.PlayerData.NightTicket")]
public sealed class NightTicket
{
    public DateTime Night;
    public int Save;
    /// <summary>How many choices of that night were behind him.</summary>
    public int Choices;
    /// <summary>It was spent on getting up again, not on another offer.</summary>
    public bool IsReborn;
}

// Each night counts once, and whoever goes on from before something pays for it once.
public sealed partial class Account
{
    /// <summary>Whether a night has been paid, which its snapshot may not know yet.</summary>
    public bool HasSettled(DateTime battle) => battle != default && (m_SettledBattle == battle || m_SettledBefore.Contains(battle));

    /// <summary>The file may keep a night for longer than one, where something holds it.</summary>
    public void Settle(BattleSnapshot night)
    {
        const int Remembered = 10;
        m_SettledBefore.Add(m_SettledBattle);
        m_SettledBefore.RemoveRange(0, Math.Max(0, m_SettledBefore.Count - Remembered));
        m_SettledBattle = night.m_StartDateTime;
        m_NightTickets.Clear();
    }

    /// <summary>False without any.</summary>
    public bool SpendTicket(BattleSnapshot? night, bool isReborn)
    {
        LongVariable purse = isReborn ? RebornTicket : RefreshTicket;
        if (purse.Value <= 0)
            return false;
        purse.Modify(-1);
        if (night != null)
            m_NightTickets.Add(new() { Night = night.m_StartDateTime, Save = night.m_Number, Choices = night.m_Choices, IsReborn = isReborn });
        return true;
    }

    /// <summary>
    /// The night ends or goes on as it was last saved: what was spent later was spent for nothing. So was what he gave for other
    /// offers and took none of, as the first ones lie there again; and all of it if the night is gone, such as one on another computer.
    /// </summary>
    public void ReturnTickets(BattleSnapshot? night)
    {
        foreach (NightTicket spent in m_NightTickets.Where(spent => night == null || spent.Night == night.m_StartDateTime && IsLost(spent, night)))
            (spent.IsReborn ? RebornTicket : RefreshTicket).Modify(1);
        m_NightTickets.Clear();

        static bool IsLost(NightTicket spent, BattleSnapshot night) => spent.Save >= night.m_Number
            || !spent.IsReborn && night.m_IsChoosing && spent.Choices == night.m_Choices;
    }
}
