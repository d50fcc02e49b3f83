using System.Text.RegularExpressions;
using Engine.Audio;
using Microsoft.Extensions.Logging.Abstractions;

namespace Tests.Config;

/// <summary>Pictures and sounds are named in code, layouts and content. Here both sides are held against each other.</summary>
public sealed partial class UsedContentTests
{
    static readonly string root = Root();
    /// <summary>All that may name a picture or a sound.</summary>
    static readonly string naming = string.Join('\n', new[] { "src", "content/config", "content/forms", "content/maps", "content/render", "content/text" }
        .SelectMany(static folder => Directory.EnumerateFiles(Path.Combine(root, folder), "*.*", SearchOption.AllDirectories))
        .Where(static file => Path.GetExtension(file) is ".cs" or ".json" or ".ui" && !file.Contains("/obj/") && !file.Contains("/bin/"))
        .Select(File.ReadAllText));

    static string Root()
    {
        string folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Vornhald.slnx")))
            folder = Path.GetDirectoryName(folder)!;
        return folder;
    }

    static void None(string mistake, IEnumerable<string> found)
    {
        string[] names = [.. found];
        Assert.True(names.Length == 0, $"{mistake}: {string.Join(", ", names)}");
    }

    [Fact]
    public void Sounds_that_are_asked_for_exist_are_heard_and_no_others_lie_about()
    {
        using var audio = new AudioSystem(Path.Combine(root, "content"), NullLogger.Instance, withDevice: false);
        string[] asked = [.. Event().Matches(naming).Select(static found => found.Groups[1].Value).Distinct()];
        string[] whole = [.. asked.Where(static path => !path.EndsWith('{'))], begun = [.. asked.Except(whole).Select(static path => path[..^1])];
        None("These sounds are asked for and missing", whole.Except(audio.Events.Keys));
        None("Nobody asks for these sounds", audio.Events.Keys.Except(whole).Where(path => !begun.Any(path.StartsWith)));
        None("These sounds are silent", audio.Events.Keys.Where(path => audio.Events[path].Snapshot == "" && !IsHeard(path)));

        bool IsHeard(string path)
        {
            SoundInstance sound = audio.Start(path);
            float[] samples = new float[Synth.Rate / 2];
            audio.Mixer.Render(samples);
            sound.Stop(0);
            float[] rest = new float[Synth.Rate / 10];
            audio.Mixer.Render(rest);
            return samples.Max(Math.Abs) > 0.02f;
        }
    }

    [Fact]
    public void Every_picture_is_used()
    {
        var words = Word().Matches(naming).Select(static word => word.Value).ToHashSet();
        string art = Path.Combine(root, "content", "art");
        None("Nobody shows these pictures", Directory.EnumerateFiles(art, "*.svg", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(art, file)[..^".svg".Length]).Where(address => !IsUsed(address)).Order());

        // Layouts leave "ui/" out, texts call icons by their name, buttons a family of parts, and numbers are put together.
        bool IsUsed(string address)
        {
            string name = Path.GetFileName(address);
            return words.Contains(address) || words.Contains("/" + address) || address.StartsWith("ui/") && words.Contains(address["ui/".Length..])
                || address.StartsWith("ui/icons/") && Regex.IsMatch(naming, $"(<sprite name|icon)={name}\\b")
                || address.StartsWith("ui/parts/") && naming.Split("look=").Skip(1).Any(look => look.Split(' ')[0].Split(',').Any(name.StartsWith))
                || words.Contains(address[..(address.LastIndexOf('-') + 1)]);
        }
    }

    [GeneratedRegex("\"(event:/[^\"{]+\\{?)")]
    private static partial Regex Event();
    [GeneratedRegex("[\\w/-]+")]
    private static partial Regex Word();
}
