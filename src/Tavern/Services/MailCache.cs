namespace Vornhald.Services;

/// <summary>Keeps the mails of this device's players in one file, replaced as a whole after each change.</summary>
public sealed class MailCache(string file)
{
    readonly Dictionary<string, ClientMailData> clients =
        SafeFile.Read<Dictionary<string, ClientMailData>>(file, App.Current.Log, "the server is asked for all mails again") ?? [];

    public ClientMailData Of(string client)
    {
        if (!clients.TryGetValue(client, out ClientMailData? mails))
            clients[client] = mails = new ClientMailData();
        return mails;
    }

    public void Save() => SafeFile.Keep(file, clients, App.Current.Log);
}
