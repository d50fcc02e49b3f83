namespace Vornhald.PlayerData;

/// <summary>The mails that have paid their reward. The mails themselves are kept apart.</summary>
[SavedAs("Vornhald.PlayerData.MailData")]
public sealed class MailData : IMailUpdate
{
    readonly List<long> m_GotRewardIds = [];
#pragma warning disable CS0414 // always empty; older saves have it
    readonly List<long> m_RemoveMailIds = [];
#pragma warning restore
    [NotSaved] ClientMailData? m_ClientMailData;

    public List<long> GotRewardIds => m_GotRewardIds;
    /// <summary>The mailbox as the last poll found it.</summary>
    public ClientMailData? ClientMailData => m_ClientMailData;

    public void OnMailUpdateSuccess(ClientMailData mailData) => m_ClientMailData = mailData;

    public void OnMailUpdateFailed(ClientMailData mailData, string errorMsg)
    {
        m_ClientMailData = mailData;
        Log.Warning($"New mail can't be asked for: {errorMsg}");
    }

    public void GotMailReward(long id)
    {
        m_ClientMailData?.GotReward(id);
        if (!m_GotRewardIds.Contains(id))
            m_GotRewardIds.Add(id);
    }
}
