namespace Vornhald.PlayerData;

/// <summary>The pages of the tavern that are open to the player, by their screens' names. What has opened stays open.</summary>
[SavedAs("Vornhald.PlayerData.OpeningData")]
public sealed class OpeningData
{
    readonly HashSet<string> m_Open = [], m_New = [];
    int m_Nights;

    public IReadOnlySet<string> Open => m_Open;
    /// <summary>The pages that have opened since the player's last night out, and that he hasn't seen yet.</summary>
    public IReadOnlySet<string> New => m_New;
    /// <summary>How many of the player's nights out have brought what they had to open.</summary>
    public int Nights => m_Nights;

    public void Add(string screen, bool isNew = true)
    {
        if (m_Open.Add(screen) && isNew)
            m_New.Add(screen);
    }

    public void See(string screen) => m_New.Remove(screen);

    /// <summary>The next of those nights is over. What opened before it is nothing new any more.</summary>
    public void ComeHome()
    {
        m_Nights++;
        m_New.Clear();
    }
}
