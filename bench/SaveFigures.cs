using System.Diagnostics;
using Engine;
using Microsoft.Extensions.Logging.Abstractions;
using Tests.Accounts;
using Vornhald.PlayerData;

namespace Bench;

/// <summary>The account's file, and the content that it refers to.</summary>
static class SaveFigures
{
    const int Entries = 5000, Kills = 20;
    const string Begun = "saving";
    static readonly string content = Path.Combine(AppContext.BaseDirectory, "content");

    public static IEnumerable<Figure> All()
    {
        string folder = Directory.CreateTempSubdirectory("vornhald-bench-").FullName;
        using var app = new App(new AppOptions(content, folder, NullLogger.Instance), new PictureDisplay(9, 16));
        GameContent.Load(content);
        var saves = new SaveComponent(folder);
        Account account = Filler.FullAccount();
        yield return new Figure("save.write", "writes the account of somebody who has everything", "ms", 16,
            () => Figure.Milliseconds(10, () => saves.BinarySave("Account", account)));
        yield return new Figure("save.read", "reads it", "ms", 50, () => Figure.Milliseconds(10, () => saves.BinaryLoad<Account>("Account")));
        yield return new Figure("save.size", "its file", "KB", 200, () => new FileInfo(Path.Combine(saves.DirPath, "Account")).Length / 1024.0, 1);
        yield return new Figure("save.lost", $"can't be read after the game was killed {Kills} times while it saved", "files", 0,
            () => LostByKills(saves, folder), 1);

        string large = Path.Combine(folder, "content");
        WriteEntries(large);
        yield return new Figure("content.load", $"reads {Entries} tasks of a content folder", "ms", 300,
            () => Figure.Milliseconds(1, () => GameContent.Read(large)));
        Directory.Delete(folder, recursive: true);
    }

    static void WriteEntries(string folder)
    {
        Directory.CreateDirectory(folder);
        for (int file = 0; file < 50; file++)
        {
            IEnumerable<string> tasks = Enumerable.Range(0, Entries / 50).Select(_ => $$"""
                { "$type": "DailyTaskCountConfig", "Guid": "{{Guid.NewGuid()}}", "Name": "Some.Name", "TaskDesc": "Some.Text",
                  "DailyTaskWord": "Kill", "Level": "Medium", "DailyTaskTarget": 10,
                  "RewardList": [ { "$type": "CoinRewardConfig", "RewardCoin": 100 }, { "$type": "RefreshTicketRewardConfig", "Count": 1 } ] }
                """);
            File.WriteAllText(Path.Combine(folder, $"tasks-{file}.json"),
                $$"""{ "$type": "DailyTaskDatabase", "Source": [ {{string.Join(",\n", tasks)}} ] }""");
        }
    }

    /// <summary>A game that does nothing but save is killed at any moment; each time its file has to be whole.</summary>
    static double LostByKills(SaveComponent saves, string folder)
    {
        int lost = 0;
        for (int i = 0; i < Kills; i++)
        {
            string program = Path.Combine(AppContext.BaseDirectory, "Bench.dll");
            using Process game = Process.Start(new ProcessStartInfo("dotnet", [program, "save-until-killed", folder]) { RedirectStandardOutput = true })!;
            if (game.StandardOutput.ReadLine() != Begun)
                throw new InvalidOperationException("The game that should be killed doesn't save.");
            Thread.Sleep(Random.Shared.Next(5, 60));
            game.Kill();
            game.WaitForExit();
            lost += saves.BinaryLoad<Account>("Account").State == LoadState.Loaded ? 0 : 1;
        }
        return lost;
    }

    public static void SaveUntilKilled(string folder)
    {
        using var app = new App(new AppOptions(content, folder, NullLogger.Instance), new PictureDisplay(9, 16));
        var saves = new SaveComponent(folder);
        Account[] accounts = [Filler.FullAccount(1), Filler.FullAccount(2)];
        for (int i = 0; ; i++)
        {
            saves.BinarySave("Account", accounts[i % 2]);
            if (i == 0)
                Console.WriteLine(Begun);
        }
    }
}
