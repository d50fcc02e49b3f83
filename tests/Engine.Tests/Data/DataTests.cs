using Engine.Data;
using Microsoft.Extensions.Logging.Abstractions;

namespace Tests.Data;

public sealed class DataTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    string Write(string name, string content)
    {
        string file = Path.Combine(folder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, content);
        return file;
    }

    public abstract class Snack { public int Price; }
    public sealed class Herring : Snack { public bool Pickled; }
    public sealed class Menu { public List<Snack> Snacks = []; public Dictionary<string, byte> Prices = []; }

    [Fact]
    public void Kinds_are_named_and_mistakes_have_their_line()
    {
        var reader = new ConfigReader(typeof(Menu).Assembly);
        var menu = (Menu)reader.Read(Write("menu.json", """
            // what the kitchen has
            { "$type": "Menu", "Snacks": [ { "Price": 3, "$type": "Herring", "Pickled": true }, ] }
            """));
        Assert.True(Assert.IsType<Herring>(Assert.Single(menu.Snacks)).Pickled);

        foreach ((string wrong, string told) in new[]
        {
            ("{ \"$type\": \"Menu\",\n\n \"Snaks\": [] }", "bad.json(3): Menu has no \"Snaks\"."),
            ("{ \"$type\": \"Menu\", \"Snacks\": [\n{ \"$type\": \"Hering\" } ] }", "bad.json(2)"),
            ("{ \"$type\": \"Herrings\" }", "Is it Herring?"),
            ("{ \"$type\": \"Herring\",\n \"Price\": null }", "bad.json(2): Here belongs a whole number"),
            ("{ \"$type\": \"Menu\",\n \"Snacks\": {} }", "bad.json(2): Here belongs a list"),
            ("{ \"$type\": \"Herring\", \"Price\": 1,\n \"Price\": 2 }", "bad.json(2): \"Price\" stands here twice"),
            ("{ \"$type\": \"Herring\"\n \"Price\": 1 }", "bad.json(2): '\"' is invalid after a value"),
            ("{}", "Say first what this is"),
            ("{ \"$type\": \"Menu\" },\n \"Snacks\": [] }", "bad.json(1): "), // a brace too many
            ("{ \"$type\": \"Menu\",\n \"Prices\": { \"eel\": 300 } }", "bad.json(2): "),
            ("{ \"$type\": \"Menu\", \"Prices\": { \"eel\": 1,\n \"eel\": 2 } }", "bad.json(2): \"eel\" stands here twice."),
        })
            Assert.Contains(told, Assert.Throws<ConfigException>(() => reader.Read(Write("bad.json", wrong))).Message);
    }

    public interface IFish;
    public struct Eel : IFish { public int Length; }
    [FormerKind("SpratInOil")]
    public struct Sprat : IFish { public int Count; }
    [KindOfEach("Pie", "Tart")]
    public class Pie<T> : Snack where T : struct, IFish { public T Filling; }
    public sealed class GreatEelPie : Pie<Eel> { public int Slices; }

    [Fact]
    public void Generic_kinds_are_named_by_what_is_in_them()
    {
        var reader = new ConfigReader(typeof(Menu).Assembly);
        Snack Read(string kind) => (Snack)reader.Read(Write("snack.json", $$"""{ "$type": "{{kind}}", "Price": 2 }"""));
        Assert.All(["SpratPie", "SpratTart", "SpratInOil"], kind => Assert.IsType<Pie<Sprat>>(Read(kind)));
        Assert.Equal("SpratPie", ConfigReader.NameOf(typeof(Pie<Sprat>)));
        Assert.IsType<GreatEelPie>(Read("GreatEelPie")); // a class of its own is the only kind of that filling
        Assert.Contains("Is it SpratPie?", Assert.Throws<ConfigException>(() => Read("SpratsPie")).Message);
        Assert.Throws<ConfigException>(() => Read("EelPie"));
    }

    [Fact]
    public void Texts_take_arguments_in_the_chosen_language()
    {
        Write("text/Script/all.json", """
            { "Found": ["{0} {0|coin|coins} by {who}", "{who}找到{0}枚金币", "{who}找到{0}枚金幣"], "Big": ["{0:N0}", "{0:N0}", "{0:N0}"] }
            """);
        var texts = new TextTables(folder, NullLogger.Instance) { Known = { ["who"] = static () => "nobody" } };
        Assert.Equal("1 coin by nobody", texts.Get("Script", "Found", 1));
        Assert.Equal("1 coin by Marlo", texts.Get("Script", "Found", 1, ("who", "Marlo")));
        Assert.Equal("2 coins by Marlo", texts.Get("Script", "Found", 2, ("who", (object)"Marlo")));
        Assert.Equal("12,345", texts.Get("Script", "Big", 12345));
        texts.Locale = "zh-Hans";
        Assert.Equal("Marlo找到2枚金币", texts.Get("Script", "Found", 2, ("who", (object)"Marlo")));
        Assert.Equal("Lost", texts.Get("Script", "Lost"));
    }

    /// <summary>Where a key may stand, the text itself may.</summary>
    [Theory]
    [InlineData("Tips|小费|小費", "小费", null)]
    [InlineData("{0} {0|coin|coins}|{0}枚金币|{0}枚金幣", "3枚金币", null)]
    [InlineData("Tips|小费", "Tips|小费", "\"Tips|小费\" needs 3 texts")]
    [InlineData("Tips|小费|小費|", "Tips|小费|小費|", "needs 3 texts")]
    [InlineData("Tips| |小費", "Tips| |小費", "needs 3 texts")]
    [InlineData("{0|coin|coins}", "{0|coin|coins}", "there is no text")]
    [InlineData("Tisp.Title", "Tisp.Title", "there is no text \"Tisp.Title\" in content/text/Script. Is it Tips.Title?")]
    public void A_text_may_stand_in_place_of_its_key(string key, string shown, string? mistake)
    {
        Write("text/Script/all.json", """{ "Tips.Title": ["Tips", "小费", "小費"] }""");
        var texts = new TextTables(folder, NullLogger.Instance) { Locale = "zh-Hans" };
        Assert.Equal(shown, texts.Get("Script", key, 3));
        Assert.Equal(mistake == null, texts.Has("Script", key));
        if (mistake != null)
            Assert.Contains(mistake, texts.Miss("Script", key));
    }

    [Fact]
    public void Preferences_survive_and_a_damaged_file_means_defaults_but_stays()
    {
        string file = Path.Combine(folder, "preferences.json");
        var preferences = new Preferences(file, NullLogger.Instance);
        preferences.Set("Volume", 5);
        preferences.Set("Language", "zh-Hans");
        preferences = new Preferences(file, NullLogger.Instance);
        Assert.Equal((5, "zh-Hans", 7), (preferences.Get("Volume", 1), preferences.Get("Language", ""), preferences.Get("Other", 7)));
        Assert.Equal((7, "en"), (preferences.Get("Language", 7), preferences.Get("Volume", "en"))); // of another kind
        File.WriteAllText(file, "{ \"Vol");
        preferences = new Preferences(file, NullLogger.Instance);
        Assert.Equal(1, preferences.Get("Volume", 1));
        preferences.Set("Volume", 2);
        Assert.Equal("{ \"Vol", File.ReadAllText(file + ".damaged"));
    }

    [Fact]
    public void What_may_never_end_is_not_opened_and_links_stay_links()
    {
        string file = Path.Combine(folder, "preferences.json"), elsewhere = Path.Combine(folder, "elsewhere.json");
        if (OperatingSystem.IsWindows())
            File.WriteAllText(file, "");
        else
            System.Diagnostics.Process.Start("mkfifo", [file]).WaitForExit();
        Assert.Equal(1, new Preferences(file, NullLogger.Instance).Get("Volume", 1));
        Assert.False(File.Exists(file)); // out of the way of the next change
        File.WriteAllText(elsewhere, """{ "Volume": 3, "Language": null }""");
        File.CreateSymbolicLink(file, elsewhere);
        var preferences = new Preferences(file, NullLogger.Instance);
        Assert.Equal((3, false), (preferences.Get("Volume", 1), preferences.Has("Language")));
        preferences.Set("Volume", 4);
        Assert.NotNull(new FileInfo(file).LinkTarget);
        Assert.Equal(4, new Preferences(elsewhere, NullLogger.Instance).Get("Volume", 1));
        SafeFile.Write(file, "{}"u8, keepBackup: true);
        Assert.Equal(4, new Preferences(file + SafeFile.BackupSuffix, NullLogger.Instance).Get("Volume", 1));
    }

    [Fact]
    public void Nobody_has_to_expect_a_hole_in_what_comes_from_outside()
    {
        Menu menu = Json.Read<Menu>("""{ "Snacks": null, "Prices": { "eel": 3, "cod": null } }""", new() { IncludeFields = true })!;
        Assert.Equal((0, 1), (menu.Snacks.Count, menu.Prices.Count));
        Assert.Equal(["a", "b"], Json.Read<string[]>("""["a", null, "b"]""")!);
        Assert.Null(Json.Read<Menu>("null"));
        Assert.ThrowsAny<System.Text.Json.JsonException>(() => Json.Read<Menu>("{ \"\\ud800\": 1"));
        Assert.ThrowsAny<System.Text.Json.JsonException>(() => Json.Read<Menu>("{ \"\\ud800\": 1 }"));
    }
}
