namespace Vornhald.Services;

/// <summary>Hears when the player's mail changes.</summary>
public interface IMailUpdate
{
    void OnMailUpdateSuccess(ClientMailData mailData);
    void OnMailUpdateFailed(ClientMailData mailData, string errorMsg);
}

/// <summary>The player's mail: asked for again and again while he plays, and kept on this device.</summary>
public sealed class Mailbox(FenmarlMailRuntime services, Signs signs, string gameVersion)
{
    const double CheckSeconds = 300;

    Lifetime? poll;
    IMailUpdate? listener;
    string clientId = "", channel = "";

    /// <summary>The mails of every player of this device.</summary>
    public MailCache? Cache { get; set; }

    /// <summary>Asks for new mail now and every five minutes, in place of any poll before.</summary>
    public void CheckMails(string client, string channelName, IMailUpdate update, IReadOnlyCollection<long> gotRewardIds)
    {
        (clientId, channel, listener) = (client, channelName, update);
        ClientMailData mails = Mails(client);
        mails.RestoreRewardMailState(gotRewardIds);
        Save(mails);
        update.OnMailUpdateSuccess(mails);
        CheckMailsImmediately();
    }

    public void CheckMailsImmediately()
    {
        if (clientId == "")
            return;
        DisableMailCheck();
        poll = new Lifetime();
        Poll(clientId, poll.Token).Forget();
    }

    public void DisableMailCheck() => poll?.End();

    public ClientMailData Mails(string client) => Cache?.Of(client) ?? new ClientMailData();

    public void Save(ClientMailData mails)
    {
        mails.CheckMailState(TrustedClock.UtcNow, Version.Parse(gameVersion));
        Cache?.Save();
    }

    async Task Poll(string client, CancellationToken cancellation)
    {
        while (!cancellation.IsCancellationRequested)
        {
            try
            {
                await CheckNewMails(client);
            }
            catch (Exception error) when (error is not OperationCanceledException)
            {
                Log.Warning($"The mail couldn't be taken in; it is asked for again later: {error.Message}");
            }
            await Wait.RealSeconds(CheckSeconds, cancellation);
        }
    }

    public async Task CheckNewMails(string client)
    {
        ClientMailData mails = Mails(client);
        var request = new ValidMailRequest(mails.LastReceivedId, client, channel, null);
        request = request with { Sign = signs.MailRequest(request) };
        var answer = await services.Ask<ValidMailRequest, ValidMailResponse>("/mails", request, signs.MailReply);
        bool isCurrent = client == clientId; // a late reply of another account tells nobody
        if (answer?.Record is not { } reply)
        {
            if (isCurrent)
                listener?.OnMailUpdateFailed(mails, "网络异常");
        }
        else if (reply.ErrorCode == 1)
        {
            if (isCurrent)
                listener?.OnMailUpdateFailed(mails, "服务器响应失败");
        }
        else if (reply is { ErrorCode: 0, Mails: { } fresh } && mails.UpdateReceiveMails(fresh))
        {
            Save(mails);
            if (isCurrent)
                listener?.OnMailUpdateSuccess(mails);
        }
    }
}
