namespace Vornhald.Game;

/// <summary>What can be said on the command line.</summary>
public sealed record StartOptions
{
    public const string Help = """
        --private FOLDER   keeps saves, settings and the log there
        --drive FOLDER     tells there what is on the screen, for programs that play the game
        """;

    /// <summary>Whoever opens it makes it, or says why not.</summary>
    public string PrivateFolder { get; init; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
        "Vornhald");

    public string? DriveFolder { get; init; }

    /// <summary>Null when the arguments make no sense.</summary>
    public static StartOptions? Read(IReadOnlyList<string> arguments)
    {
        var options = new StartOptions();
        for (int i = 0; i < arguments.Count; i += 2)
        {
            if (i + 1 == arguments.Count || arguments[i + 1] == "")
                return null;
            switch (arguments[i])
            {
                case "--private":
                    options = options with { PrivateFolder = Path.GetFullPath(arguments[i + 1]) };
                    break;
                case "--drive":
                    options = options with { DriveFolder = Path.GetFullPath(arguments[i + 1]) };
                    break;
                default:
                    return null;
            }
        }
        return options;
    }
}
