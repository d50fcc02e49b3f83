using System.Numerics;
using System.Reflection;
using Engine;
using Engine.Ui;
using Tests;
using Vornhald.Battle.Core;
using Vornhald.PlayerData;
using Vornhald.UI;

namespace Bench;

/// <summary>
/// Presses every button of every screen once, and then twice in quick succession, by mouse and by Enter. Two presses must come to
/// the same as one: whoever presses twice by mistake has paid once, and sees what the first press has opened.
/// </summary>
sealed class HastyHands : IDisposable
{
    const double Waits = 1.5;
    const int Players = 4;
    static readonly (bool IsKey, double Gap)[] hands = [(false, 0.1), (false, 0.3), (true, 0.1), (true, 0.3)];
    static readonly PropertyInfo[] purses = [.. typeof(Account).GetProperties().Where(static purse => purse.PropertyType == typeof(LongVariable))];

    /// <summary>A screen and what has been pressed there so far.</summary>
    sealed record Road(Type Screen, string[] Pressed)
    {
        public override string ToString() => $"{Screen.Name}: {string.Join(", ", Pressed.Select(static path => path.Split('/', 4)[^1]))}";
    }

    /// <summary>What it has come to, and how often something was paid.</summary>
    sealed record Outcome(string Shows, int Payments);

    readonly GameDriver game = new(270, 480);
    readonly Account rich;
    readonly HashSet<string> known = [];
    Account account, begun;
    bool isNight;

    /// <summary>Somebody who has everything, or has just come with a full purse and could still buy it all.</summary>
    HastyHands(bool hasAll)
    {
        account = begun = FullHouse.Prepare(game, hasAll);
        // The heroes' page would begin with a new one: two steps from him and one may lead to different buttons.
        foreach (HeroItemData hero in account.HeroData.HeroItemList)
            hero.IsNewOff();
        foreach (DebugAction wish in DebugActions.All.Where(static wish => wish.Group == "Money"))
            wish.Run();
        rich = account.Copy();
    }

    public void Dispose() => game.Dispose();

    public static int Print(string[] words)
    {
        string[] screens = [.. typeof(HallUIForm).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(UIFormBase)))
            .Select(static type => type.Name)];
        if (words.FirstOrDefault(word => !screens.Any(name => name.Contains(word, StringComparison.OrdinalIgnoreCase))) is { } unknown)
            throw new WrongWordException($"No screen is called \"{unknown}\".{Engine.Data.Spelling.Hint(unknown + "UIForm", screens)}");
        int faults = 0, buttons = 0;
        Thread[] players = [.. Enumerable.Range(0, Players).Select(player => new Thread(() =>
        {
            foreach (bool hasAll in (bool[])[true, false])
            {
                using var hands = new HastyHands(hasAll);
                Interlocked.Add(ref faults, hands.TryAll(words, player));
                Interlocked.Add(ref buttons, hands.known.Count);
            }
        }))];
        Array.ForEach(players, static player => player.Start());
        Array.ForEach(players, static player => player.Join());
        Console.WriteLine(faults == 0 ? $"Two presses are as good as one on all {buttons} buttons." : $"{faults} times the second press did harm.");
        return faults;
    }

    IEnumerable<(Type Page, object? Data)> Screens => isNight ? FullHouse.OfNight() : FullHouse.Pages(account).Concat(FullHouse.Windows());

    int TryAll(string[] words, int player)
    {
        int faults = 0;
        foreach (bool night in (bool[])[false, true])
        {
            isNight = night;
            if (night)
                FullHouse.SetOut(game, account);
            foreach ((int i, Type screen) in Screens.Select(static screen => screen.Page).ToArray().Index())
            {
                if (i % Players != player || (words.Length == 0 ? screen.IsDefined(typeof(FirstEditionAttribute), false) // they have no door
                    : !words.Any(word => screen.Name.Contains(word, StringComparison.OrdinalIgnoreCase))))
                    continue;
                int found = Try(screen);
                Console.WriteLine($"{screen.Name}: {found}"); // whoever stops it knows how far it has come
                faults += found;
            }
        }
        return faults;
    }

    /// <summary>One button of each kind, also in the windows that others open.</summary>
    int Try(Type screen)
    {
        int faults = 0;
        Account.LoadSave(account = rich.Copy());
        GoHome();
        FullHouse.Open(game, screen, Screens.First(other => other.Page == screen).Data);
        begun = Account.Instance.Copy(); // goods and tasks of the day are drawn by now
        var roads = new Queue<Road>([new Road(screen, [])]);
        while (roads.TryDequeue(out Road? road))
        {
            if (!Go(road))
                continue;
            foreach (string button in Buttons().Where(known.Add).ToArray())
            {
                var further = new Road(screen, [.. road.Pressed, button]);
                foreach ((bool isKey, double gap) in hands)
                {
                    // What only luck has changed doesn't happen again.
                    if (Compare(road, button, isKey, gap) == null || Compare(road, button, isKey, gap) is not { } what)
                        continue;
                    Console.WriteLine($"{further}, {(isKey ? "Enter" : "mouse")} {gap} s: {what}");
                    faults++;
                }
                if (Press(road, button, isKey: false, null) != null && game.Forms.Top?.GetType() == screen)
                    roads.Enqueue(further);
            }
        }
        return faults;
    }

    /// <summary>What two presses do otherwise than one. Null where that is nothing.</summary>
    string? Compare(Road road, string button, bool isKey, double gap) =>
        Press(road, button, isKey, null) is not { } once || Press(road, button, isKey, gap) is not { } twice ? null
        : twice.Payments > once.Payments ? $"paid {twice.Payments} times instead of {once.Payments}."
        : once.Shows == twice.Shows ? null : $"\n    once  {once.Shows}\n    twice {twice.Shows}";

    IEnumerable<string> Buttons() => game.Forms.Top == null ? [] : game.Forms.Top.SceneObject.GetAll<Selectable>()
        .Where(button => button.CanPress && FullHouse.Reaches(game, button)).Select(static button => button.Object.Path);

    Selectable? Find(string path) => game.Forms.Top?.SceneObject.GetAll<Selectable>()
        .FirstOrDefault(button => button.CanPress && button.Object.Path == path && FullHouse.Reaches(game, button));

    /// <summary>Each time with the same account, and over the hall.</summary>
    bool Go(Road road)
    {
        GoHome();
        Account.LoadSave(account = begun.Copy());
        if (FullHouse.Open(game, road.Screen, Screens.First(screen => screen.Page == road.Screen).Data) == null)
            return false;
        if (isNight)
            TimeSystem.Pause(); // nobody gains a level meanwhile
        foreach (string path in road.Pressed)
        {
            if (Find(path) is not { } button)
                return false;
            game.Click(button.Rect.Center);
            game.Pass(Waits);
        }
        return true;
    }

    void GoHome()
    {
        if (!isNight && (BattleContext.Current != null || game.Game.Hall == null))
        {
            game.WaitFor<BattleInfoUIForm>();
            game.Finish(game.Game.LeaveBattle());
        }
        UIFormBase[] open = [.. game.Forms.GetAll()];
        foreach (UIFormBase form in open.Where(static form => form is not (HallUIForm or BattleInfoUIForm or MaskUIForm)).Reverse())
        {
            game.Forms.Close(form);
            game.Forms.Release(form);
        }
        game.Pass(0.5);
    }

    /// <summary>Null where it isn't found any more.</summary>
    Outcome? Press(Road road, string path, bool isKey, double? gap)
    {
        if (!Go(road) || Find(path) is not { } button)
            return null;
        double start = game.App.Clock.UnscaledNow;
        int payments = 0;
        double[] purse = Purse();
        Vector2 place = button.Rect.Center;
        if (isKey)
        {
            game.Strike(Key.Tab);
            game.Ui.Keys.Widget = button;
        }
        Strike();
        if (gap is { } pause)
        {
            Pass(pause);
            Strike();
        }
        Pass(Waits);
        return new Outcome(Shown(), payments);

        void Pass(double seconds)
        {
            while (game.App.Clock.UnscaledNow < start + seconds)
            {
                game.Frames();
                CountPayment();
            }
        }

        void CountPayment()
        {
            double[] before = purse;
            purse = Purse();
            payments += purse.Zip(before).Any(static held => held.First < held.Second) ? 1 : 0;
        }

        void Strike()
        {
            if (isKey)
                game.Strike(Key.Enter);
            else
                game.Click(place);
            CountPayment();
        }
    }

    static double[] Purse() =>
        [.. purses.Select(static purse => (double)((LongVariable)purse.GetValue(Account.Instance)!).Value), BattleContext.Current?.Gains.Coin ?? 0];

    /// <summary>What lies where, roughly.</summary>
    string Shown()
    {
        var seen = new SortedSet<string>();
        for (int x = 90; x < UiRoot.CanvasSize.X; x += 180)
        {
            for (int y = 60; y < UiRoot.CanvasSize.Y; y += 120)
            {
                if (game.Ui.Pointer.Hit(new Vector2(x, y)) is { } hit)
                    seen.Add(string.Join('/', hit.Path.Split('/').Skip(2).Take(2)));
            }
        }
        return string.Join(' ', seen);
    }
}
