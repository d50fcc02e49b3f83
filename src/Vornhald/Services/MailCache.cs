using System.Text.Json;

namespace Vornhald.Services;

/// <summary>Keeps the mails of this device's players in one file, replaced as a whole after each change.</summary>
public sealed class MailCache(string file)
{
    readonly Dictionary<string, ClientMailData> clients = Read(file);

    public ClientMailData Of(string client)
    {
        if (!clients.TryGetValue(client, out ClientMailData? mails))
            clients[client] = mails = new ClientMailData();
        return mails;
    }

    public void Save() => SafeFile.Write(file, JsonSerializer.Serialize(clients));

    static Dictionary<string, ClientMailData> Read(string file)
    {
        if (!File.Exists(file))
            return [];
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, ClientMailData>>(File.ReadAllText(file)) ?? [];
        }
        catch (JsonException error)
        {
            Log.Warning($"{file} is damaged and starts anew; the server sends the mails again: {error.Message}");
            return [];
        }
    }
}
