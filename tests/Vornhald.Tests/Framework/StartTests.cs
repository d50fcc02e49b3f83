using System.Globalization;
using Engine.Data;
using Microsoft.Extensions.Logging.Abstractions;
using Vornhald.Framework;
using Vornhald.Game;

namespace Tests.Framework;

/// <summary>What happens before there is a title, and when there won't be one.</summary>
public sealed class StartTests : IDisposable
{
    sealed class Broken : FrameworkComponent
    {
        public override Task Launcher() => throw new InvalidOperationException("The cellar is flooded.");
    }

    readonly TestApp app = new();

    public void Dispose() => app.Dispose();

    [Fact]
    public void A_service_that_cant_start_ends_the_game_and_says_why()
    {
        using var game = new GameHost(app.App, withSoundCard: false);
        game.Framework.Add(new Broken());
        Assert.Throws<InvalidOperationException>(() => game.Framework.Add(new Broken()));
        game.Start();
        Assert.Equal((true, true), (app.App.IsQuitting, game.HasFailed));
        Assert.Contains("The cellar is flooded.", string.Join('\n', app.Errors));
    }

    [Fact]
    public void Nobody_waits_long_for_a_server_that_is_silent()
    {
        using var game = new GameHost(app.App, withSoundCard: false);
        Assert.InRange(game.Http.Timeout.TotalSeconds, 3, 10);
    }

    [Theory]
    [InlineData("de-DE", "en")]
    [InlineData("zh-CN", "zh-Hans")]
    [InlineData("zh-TW", "zh-Hant")]
    public void The_game_speaks_as_the_computer_until_the_player_or_the_channel_chooses(string computer, string spoken)
    {
        CultureInfo.CurrentUICulture = new CultureInfo(computer);
        var preferences = new Preferences(Path.Combine(app.Folder, "settings.json"), NullLogger.Instance);
        LocalizationComponent Start(bool isFree) =>
            new(new TextTables(app.Folder, NullLogger.Instance), preferences, new() { Localization = isFree, LocCode = "zh-Hant" });
        Assert.Equal(spoken, Start(isFree: true).Locale);
        Start(isFree: true).ChangeLanguage("zh-Hans");
        Assert.Equal(("zh-Hans", "zh-Hant"), (Start(isFree: true).Locale, Start(isFree: false).Locale));
    }

    [Fact]
    public void Why_the_game_cant_start_is_told_in_the_players_language()
    {
        string Tell(string xml, Language language, string key)
        {
            string file = Path.Combine(app.Folder, "texts.xml");
            File.WriteAllText(file, xml);
            return new StartException(key, "full", 3).InWords(LocalizationXml.Load(file, language));
        }

        string own = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "content", "text", "LocalizationScriptDictionary.xml"));
        foreach (Language language in new[] { Language.English, Language.ChineseSimplified, Language.ChineseTraditional })
            Assert.All(["Start.Failed", "Start.IsOpen", "Start.NoFolder", "Start.NoWindow"], key => Assert.DoesNotContain("<NoKey>", Tell(own, language, key)));

        const string Two = """
            <Dictionaries><Dictionary Language="English"><String Key="a" Value="{0}\n{1}" /><String Key="a" Value="later" /></Dictionary>
            <Dictionary Language="French"><String Key="b" Value="plein" /></Dictionary></Dictionaries>
            """;
        Assert.Equal("full\n3", Tell(Two, Language.English, "a"));
        Assert.Equal("<NoKey>b full 3", Tell(Two, Language.English, "b"));
        // Nothing is fetched or unfolded for a file, and half a file is none.
        Assert.Equal("<NoKey>a full 3", Tell("<!DOCTYPE x [<!ENTITY e SYSTEM \"file:///etc/hostname\">]>" + Two, Language.English, "a"));
        Assert.Equal("<NoKey>a full 3", Tell(Two[..^20], Language.English, "a"));
        // A slip in the writing of a text hides nothing either.
        Assert.All([@"C:\Users", "{0", "{5}"], slip => Assert.Equal("<NoKey>a full 3", Tell(Two.Replace(@"{0}\n{1}", slip), Language.English, "a")));
    }
}
