using Engine;
using Engine.Ui;
using Vornhald.Framework;
using Vornhald.Game;
using Vornhald.PlayerData;
using Vornhald.UI;

namespace Tests;

/// <summary>
/// Somebody small has climbed onto the chair and presses whatever there is, at home and at night. Meanwhile days go by, language and
/// window change, and the game is closed or killed. Nothing may break, no night may be lost, and there is a way out of wherever he is.
/// The same seed presses the same; <c>bench -- presses</c> tries many, tests one.
/// </summary>
public sealed class SmallHands : IDisposable
{
    const int PressesUntilHome = 30, TriesToGetOut = 120, Remembered = 20;
    static readonly Key[] keys = [Key.Escape, Key.Escape, Key.Enter, Key.Enter, Key.N, Key.Tab, Key.Up, Key.Down, Key.Left, Key.Right, Key.One, Key.R];
    static readonly Key[] wayOut = [Key.Escape, Key.One, Key.Enter, Key.Down];
    static readonly Key[] ways = [Key.W, Key.A, Key.S, Key.D];
    static readonly (int Width, int Height)[] windows = [(270, 480), (480, 270), (900, 300), (300, 300)];
    static readonly string[] languages = ["en", "zh-Hans", "zh-Hant"];

    readonly Random dice;
    readonly string folder = Directory.CreateTempSubdirectory("hands-").FullName;
    readonly Queue<string> deeds = [];
    GameDriver game;
    int day;

    SmallHands(int seed)
    {
        dice = new Random(seed);
        Luck.Dice = new Random(seed);
        game = Begin();
        Account account = FullHouse.Prepare(game, isRich: dice.Next(3) > 0);
        account.IsCompletePlayIndependently = account.IsCompleteBeginnerTutorial = true;
        game.Game.Preferences.Set("Agreement", 1);
        game.Game.SaveAccount();
        SetOut();
    }

    public void Dispose()
    {
        game.Dispose();
        TrustedClock.Synchronise(null);
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>What broke first, and what he had done before. Null when nothing did.</summary>
    public static string? FindFault(int seed, int presses)
    {
        using var hands = new SmallHands(seed);
        try
        {
            for (int press = 1; press <= presses; press++)
            {
                hands.Act();
                if (press % PressesUntilHome == 0)
                    hands.GetOut();
                hands.game.ExpectNoErrors();
            }
            return null;
        }
        catch (Exception fault)
        {
            return $"{fault.Message}\n  seen in {hands.game.Photograph($"hands-{seed}")}, after\n    {string.Join("\n    ", hands.deeds)}";
        }
    }

    static bool IsFighting => BattleContext.Current is { Clock.IsPaused: false } && GameHost.Current.Stage.Director.Start;
    bool IsAtHome => game.Game.Hall != null && game.Forms.Top is HallUIForm;

    T PickOne<T>(IReadOnlyList<T> some) => some[dice.Next(some.Count)];

    void Note(string deed)
    {
        deeds.Enqueue(deed);
        if (deeds.Count > Remembered)
            deeds.Dequeue();
    }

    GameDriver Begin()
    {
        (int width, int height) = PickOne(windows);
        Note($"a window of {width} x {height}");
        return new GameDriver(width, height, PickOne(languages), folder);
    }

    void Act()
    {
        int what = dice.Next(100);
        if (what < 2 || game.App.IsQuitting)
            StartAgain(isKilled: !game.App.IsQuitting && dice.Next(2) == 0);
        else if (what == 2)
            PassDays(dice.Next(1, 5));
        else if (what == 3)
            Speak(PickOne(languages));
        else if (what < 10 && IsFighting)
            Happen(PickOne([.. DebugActions.All.Where(static deed => deed.Group == "Battle")]));
        else if (what < 60 && IsFighting)
            Walk(PickOne(ways), 1 + 12 * dice.NextDouble());
        else
            Press();
    }

    Selectable[] Buttons => [.. game.Pressable().Where(static button => button.Object.Name != "DeleteSave")];

    void Press()
    {
        Selectable[] buttons = Buttons;
        if (dice.Next(3) == 0 || buttons.Length == 0)
        {
            Key key = PickOne(keys);
            Note($"{key}");
            game.Strike(key);
        }
        else
        {
            Selectable button = PickOne(buttons);
            Note(button.Object.Path);
            game.Click(button.Rect.Center);
        }
        game.Pass(dice.NextDouble() * 0.4);
    }

    void Walk(Key way, double seconds)
    {
        Note($"walks {way} for {seconds:0.0} s");
        game.Haste = 10;
        game.Hold(way);
        game.Pass(seconds);
        game.Hold(way, false);
        game.Haste = 1;
    }

    void Happen(DebugAction deed)
    {
        Note(deed.Label);
        deed.Run();
        game.Pass(0.5);
    }

    void PassDays(int days)
    {
        day += days;
        Note($"{days} days later");
        TrustedClock.Synchronise(TrustedClock.Computer.GetUtcNow().AddDays(day));
    }

    void Speak(string language)
    {
        Note(language);
        game.Game.Texts.Locale = language;
    }

    void SetOut()
    {
        (MapConfig map, MapMode mode) = PickOne([.. from place in Database.Get<MapDatabase>().Values
            where !place.IsBeginnerMap
            from tide in Enum.GetValues<MapMode>()
            where place.GetEnemyGroupConfigAsset(tide) != null
            select (place, tide)]);
        Note($"sets out for {map.Scene}, {mode}");
        game.Game.UnloadHall();
        game.Haste = 10;
        game.Finish(game.Game.Stage.Enter(map, mode, mode is MapMode.Standard or MapMode.Wild ? new RankedNight(false, false, []) : null));
        game.WaitFor("start", static () => GameHost.Current.Stage.Director.Start);
        game.Haste = 1;
    }

    /// <summary>Whoever is killed finds what was written down until then.</summary>
    void StartAgain(bool isKilled)
    {
        Note(isKilled ? "killed" : "closed");
        bool isAtNight = BattleContext.Current != null && game.Game.Stage.Director.Snapshot is { m_IsValid: true, m_IsOver: false, m_Number: > 0 };
        game.Game.Save.FinishWriting(); // nobody can read what is half written
        Dictionary<string, byte[]> files = Directory.GetFiles(folder, "*", SearchOption.AllDirectories).ToDictionary(static file => file, File.ReadAllBytes);
        game.Dispose();
        if (isKilled)
        {
            foreach (string file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
                File.Delete(file);
            foreach ((string file, byte[] content) in files)
                File.WriteAllBytes(file, content);
        }
        game = Begin();
        game.Game.Start();
        game.Press("StartGame");
        game.WaitFor("what he left", () => game.Forms.Has<HallUIForm>() || game.Forms.Has<ComeBackUIForm>() || game.Forms.Has<BattleFinishUIForm>());
        if (!game.Forms.Has<HallUIForm>())
            return;
        if (isAtNight)
            throw new InvalidOperationException("His night is lost.");
        GetOut();
        if (IsAtHome && dice.Next(3) > 0)
            SetOut();
    }

    /// <summary>Presses on until the hero walks, at home or at night.</summary>
    void GetOut()
    {
        Note("wants to walk");
        Settle(seconds: 1); // he may have begun something just now
        for (int tries = 0; !IsFighting && !IsAtHome && !game.App.IsQuitting; tries++)
        {
            if (tries == TriesToGetOut)
                throw new TimeoutException($"There is no way out of {game.Forms.Top?.GetType().Name}.");
            if (tries < TriesToGetOut / 2 || Buttons is not { Length: > 0 } buttons)
                game.Strike(PickOne(wayOut));
            else
                game.Click(PickOne(buttons).Rect.Center);
            Settle(seconds: 0.7);
        }
        if (!IsAtHome)
            return;
        if (game.Forms.Top is { Asking: not null }) // in the open menu these keys choose
        {
            game.Strike(Key.Escape);
            Settle(seconds: 0.7);
        }
        Vector2 place = game.Game.Hall!.Walker.Place;
        foreach (Key way in ways) // some of them may lead against a wall
        {
            game.Hold(way);
            game.Pass(0.3);
            game.Hold(way, false);
            if (game.Game.Hall?.Walker.Place != place)
                return; // or he is on his way out
        }
        throw new InvalidOperationException("He can't walk.");
    }

    void Settle(double seconds)
    {
        game.Pass(seconds);
        game.WaitFor("end of the way", () => !game.Forms.Has<LoadingMapUIForm>());
    }
}
