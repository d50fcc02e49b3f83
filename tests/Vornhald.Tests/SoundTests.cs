using System.Text.RegularExpressions;

namespace Tests;

public partial class SoundTests
{
    /// <summary>Sounds are named in code and content; one that doesn't exist is silent.</summary>
    [Fact]
    public void Every_sound_that_is_asked_for_exists()
    {
        string root = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(root, "Vornhald.slnx")))
            root = Path.GetDirectoryName(root)!;
        string[] Names(string folder, string pattern) => [.. Directory.EnumerateFiles(Path.Combine(root, folder), pattern, SearchOption.AllDirectories)
            .Where(static file => !file.Contains("/obj/") && !file.Contains("/bin/"))
            .SelectMany(static file => Event().Matches(File.ReadAllText(file))).Select(static found => found.Groups[1].Value).Distinct()];
        string[] known = Names("content/sound", "*.json");
        string[] asked = [.. Names("src/Vornhald", "*.cs"), .. Names("content/config", "*.json")];
        Assert.Empty(asked.Except(known));
    }

    [GeneratedRegex("\"(event:/[^\"{]+)\"")]
    private static partial Regex Event();
}
