namespace Vornhald.Services.Local;

/// <summary>What the built-in servers remember between starts: user data by id.</summary>
public sealed class LocalServerState
{
    readonly string? file;
    readonly Dictionary<string, FenmarlUser> users;

    /// <summary>Reads the state from a file; without one, everything is forgotten when the game ends.</summary>
    public LocalServerState(string? file = null)
    {
        this.file = file;
        users = file == null ? [] : SafeFile.Read<Dictionary<string, FenmarlUser>>(file, App.Current.Log, "the built-in servers start anew") ?? [];
    }

    /// <summary>The boards of the game server.</summary>
    public WatchServer Watch { get; init; } = new(new WatchState(), static () => TrustedClock.Now);

    /// <summary>Copies of the player's save. Without them none can be made.</summary>
    public SaveCopies? Copies { get; init; }

    /// <summary>Shows what would be sent to the player's phone.</summary>
    public Action<string>? Ring { get; init; }
    /// <summary>The code that was sent to each number last.</summary>
    internal Dictionary<string, string> PhoneCodes { get; } = [];

    public FenmarlUser? User(string? id) => id != null ? users.GetValueOrDefault(id) : null;

    public void Keep(FenmarlUser user)
    {
        users[user.UserId ?? ""] = user with { Sign = null };
        if (file != null)
            SafeFile.Keep(file, users, App.Current.Log);
    }
}
