namespace Vornhald.Services.Local;

/// <summary>What a player has sent to a board.</summary>
public sealed record WatchEntry(float Score, string? Detail, DateTime Time);

/// <summary>Somebody who takes part in the watches from this computer.</summary>
public sealed class WatchPlayer
{
    public string Name { get; set; } = "";
    public string Card { get; set; } = "";
    public bool IsVisible { get; set; } = true;
    public Dictionary<string, WatchEntry> Entries { get; init; } = [];
    /// <summary>The names of boards and players that he has liked.</summary>
    public HashSet<string> Liked { get; init; } = [];
    /// <summary>Boards whose prizes are in the post.</summary>
    public HashSet<string> Rewarded { get; init; } = [];
    public List<MailInfo> Mails { get; init; } = [];
}

/// <summary>Keeps the players of the built-in game server between starts.</summary>
public sealed class WatchState
{
    readonly string? file;

    /// <summary>Reads the state from a file; without one, everything is forgotten when the game ends.</summary>
    public WatchState(string? file = null)
    {
        this.file = file;
        Players = file == null ? [] : SafeFile.Read<Dictionary<string, WatchPlayer>>(file, App.Current.Log, "the boards start anew") ?? [];
    }

    public Dictionary<string, WatchPlayer> Players { get; }

    public WatchPlayer Of(string userId) => Players.TryGetValue(userId, out WatchPlayer? known) ? known : Players[userId] = new WatchPlayer();

    /// <summary>False when it will be gone after the next start.</summary>
    public bool Save() => file == null || SafeFile.Keep(file, Players, App.Current.Log);
}
