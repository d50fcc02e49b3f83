namespace Vornhald.Framework;

/// <summary>What all code of the game may say to the player and to whoever listens, without naming where it lies.</summary>
public static class Words
{
    /// <summary>A text of the table "Script" in the player's language.</summary>
    public static string Ls(string key, params ReadOnlySpan<object?> arguments) => Host.Current.Texts.Get("Script", key, arguments);

    /// <summary>
    /// All who listen now are told, in the order in which they registered, before this returns. Nobody is while no game runs, as in
    /// a battle that a test drives alone.
    /// </summary>
    public static void SendUIMessage(UIMessage message)
    {
        if (Host.IsRunning)
            Host.Current.Messages.Send(message);
    }

    public static void SendUIMessage<T>(UIMessage<T> message, T about)
    {
        if (Host.IsRunning)
            Host.Current.Messages.Send(message, about);
    }
}
