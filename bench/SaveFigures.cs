using Vornhald.Config;
using Vornhald.Game;
using Vornhald.PlayerData;

namespace Bench;

/// <summary>The player's progress and the game's content, written and read.</summary>
static class SaveFigures
{
    public static IEnumerable<Figure> All()
    {
        string content = Path.Combine(AppContext.BaseDirectory, "content");
        yield return new Figure("content.load", "ms", 300, () => Figure.Milliseconds(1, () => Database.LoadDatabase(content)), Runs: 1);
        DirectoryInfo home = Directory.CreateTempSubdirectory("save-");
        var save = new SaveComponent(home.FullName);
        Account account = Account.CreateNew(Version.Parse(GameHost.AppVersion));
        yield return new Figure("account.save", "ms", 20, () => Figure.Milliseconds(10, () => save.BinarySave(GameHost.AccountFile, account)));
        yield return new Figure("account.load", "ms", 20, () => Figure.Milliseconds(10, () => save.BinaryLoad<Account>(GameHost.AccountFile)));
        home.Delete(recursive: true);
    }
}
