using System.Text.RegularExpressions;
using Tests.Config;

using Vornhald.PlayerData;

namespace Tests.UI.Guide;

/// <summary>What docs/SCREENS.md shows is what lies in this folder, and that works.</summary>
public partial class GuideTests
{
    static readonly string root = UsedContent.FindRoot();

    [Fact]
    public void The_example_lies_on_nothing_and_can_be_pressed()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Open<TipJarUIForm>();
        game.Photograph("tip-jar");
        Assert.Empty(ScreenFaults.Find());
        game.Press("Take");
        Assert.Equal(25, Account.Instance.Coin.Value);
        game.WaitFor("the end", () => !game.Forms.Has<TipJarUIForm>());
        game.ExpectNoErrors();
    }

    [Fact]
    public void Its_texts_follow_the_language_and_its_door_needs_one_line()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Open<TipJarUIForm>();
        game.Game.Texts.Locale = "zh-Hant";
        Assert.Equal(("25枚金幣", "收下"), (game.Text("Amount"), game.Text("Take/Label")));
        SceneObject row = game.Finish(game.Forms.Layouts.Create("TipJarDoor", game.Ui.Object));
        Assert.Equal(("TipJar", "小費罐"), (row.GetAll<Door>().Single().Place.Name, game.Text("TipJar/Label")));
    }

    /// <summary>Each block with a heading that names its file, and the test above.</summary>
    [Fact]
    public void The_guide_shows_the_example_as_it_is()
    {
        string guide = File.ReadAllText(Path.Combine(root, "docs", "SCREENS.md")).ReplaceLineEndings("\n");
        string[] blocks = [.. Block().Matches(guide).Select(static block => block.Groups[1].Value)];
        string[] files = [.. Directory.EnumerateFiles(Path.Combine(root, "tests", "Vornhald.Tests", "UI", "Guide"))
            .Select(static file => Unindented(File.ReadAllText(file).ReplaceLineEndings("\n")))];
        foreach (string file in (string[])["TipJarUIForm.ui", "TipJarUIForm.cs"])
            Assert.Contains(file, guide);
        Assert.True(blocks.Length >= 4);
        foreach (string block in blocks)
            Assert.True(files.Any(file => file.Contains(Unindented(block), StringComparison.Ordinal)), $"No file of the example has this:\n{block}");
    }

    /// <summary>Whoever renames something hears which guide still has the old name.</summary>
    [Fact]
    public void Whatever_the_guides_name_exists()
    {
        string all = string.Concat(((string[])["src", "content", "tests", "bench"]).Select(static folder => UsedContent.Read(root, folder)));
        var lost = new List<string>();
        foreach (string guide in (string[])["README.md", "docs/ARCHITECTURE.md", "docs/SCREENS.md",
            .. ((string[])["config", "art", "sound", "text"]).Select(static folder => $"content/{folder}/README.md")])
        {
            foreach (string code in Code().Matches(Block().Replace(File.ReadAllText(Path.Combine(root, guide)).ReplaceLineEndings("\n"), ""))
                .Select(static code => code.Groups[1].Value))
            {
                if (Place().IsMatch(code) ? !Path.Exists(Path.Combine(root, code))
                    : Name().Matches(code).Any(word => !all.Contains(word.Value, StringComparison.Ordinal)))
                    lost.Add($"{guide} names {code}, which doesn't exist.");
            }
        }
        Assert.True(lost.Count == 0, string.Join('\n', lost));
    }

    static string Unindented(string text) => Indent().Replace(text, "");

    [GeneratedRegex("^```\\w*\\n(.*?)^```", RegexOptions.Multiline | RegexOptions.Singleline)]
    private static partial Regex Block();
    [GeneratedRegex("`(?![~%])([^`\\n]+)`")]
    private static partial Regex Code();
    /// <summary>Finds names of classes, members, kinds of content and files.</summary>
    [GeneratedRegex("\\b[A-Z]+[a-z]\\w+")]
    private static partial Regex Name();
    [GeneratedRegex("^(src|content|docs|bench|tests)/(?!.*(TipJar|tip-jar))[\\w./-]+$")]
    private static partial Regex Place();
    /// <summary>A test is shown without the class around it.</summary>
    [GeneratedRegex("^ {8}(?=using var|game\\.|Assert\\.)", RegexOptions.Multiline)]
    private static partial Regex Indent();
}
