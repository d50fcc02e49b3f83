using Engine;
using Engine.Ui;
using Tests.Battle.Director;
using Vornhald.Battle.Core;
using Vornhald.Game;
using Vornhald.PlayerData;
using Vornhald.UI;

namespace Bench;

/// <summary>
/// A newcomer from the first start on, with the real rules and screens: he presses whatever is brightest, improves what he can
/// pay for, and goes out again. It prints what he met when, and how many presses lay between two nights.
/// </summary>
sealed class Road(int nights) : IDisposable
{
    const double Glance = 0.25;
    const int Patience = 300, Curiosity = 3;
    static readonly Vector2 thumb = new(540, 700);

    readonly GameDriver game = new(270, 480);
    readonly HashSet<string> met = [];
    /// <summary>How often he has pressed each button of a form since the last night.</summary>
    readonly Dictionary<string, int> tried = [];
    string? form;
    /// <summary>In each form since then, in their order.</summary>
    readonly OrderedDictionary<string, int> pressed = [];
    int night;
    bool isOut, isGuided;
    float seconds;
    Vector2 way, lastWay = Vector2.UnitY;

    public void Dispose() => game.Dispose();

    public void Walk()
    {
        game.Game.Start();
        game.WaitFor<TitleUIForm>();
        game.Press("Agreement");
        for (int idle = 0; !(night == nights && !isOut) && idle < Patience; idle = isOut ? 0 : idle + 1)
        {
            Watch();
            if (game.Forms.Top is BattleInfoUIForm && BattleContext.Current != null)
                Fight();
            else if (game.Forms.Top is HallUIForm && BattleContext.Current == null)
                SpendTheEvening();
            else if (form?.Contains("Loading") == true)
                Thread.Sleep(100); // things are read in the background, however fast his time goes
            else if (form != null)
                PressBrightest();
            game.Pass(Glance);
        }
        if (night < nights || isOut)
            Console.WriteLine($"  He is stuck: {form} with {string.Join(", ", game.Pressable().Select(static one => one.Object.Name))}. {game.Photograph("road-stuck")}");
    }

    void Meet(bool isSo, string what)
    {
        if (!isSo || !met.Add(what))
            return;
        string time = isOut ? $"{TimeSpan.FromSeconds(GameHost.Current.Stage.Director.Time):m\\:ss}" : "at home";
        Console.WriteLine($"  night {Math.Max(1, night)}, {time,-8} {what}");
    }

    void Watch()
    {
        form = game.Forms.Top?.GetType().Name;
        bool wasOut = isOut;
        if (isOut && game.Game.Stage.Director.Time > 0)
            seconds = game.Game.Stage.Director.Time;
        isOut = BattleContext.Current is { } battle && game.Game.Stage.Director.Time > 0;
        if (isOut && !wasOut)
        {
            Console.WriteLine($"  {pressed.Values.Sum()} presses to night {++night}: {string.Join(", ", pressed.Select(static form => $"{form.Key} {form.Value}"))}");
            pressed.Clear();
            tried.Clear();
        }
        if (!Account.HasInstance)
            return;
        Account account = Account.Instance;
        if (isOut)
        {
            isGuided = FirstNight.IsOn;
            var gains = BattleContext.Current!.Gains;
            Meet(form == nameof(LevelUpChooseUIForm), "the first choice");
            Meet(gains.WeaponDictionary.Count > 1, "the second weapon");
            Meet(gains.WeaponDictionary.Exists(static weapon => weapon.IsEvo), "the first evolution");
        }
        else if (wasOut)
        {
            Console.WriteLine($"  night {night} ends: {(isGuided ? "the guided one" : account.LastBattleResult)} after {TimeSpan.FromSeconds(seconds):m\\:ss}, {account.Coin.Value} coins");
        }
        Meet(account.GlobalEnhancementLevel > 0, "the first improvement");
        Meet(account.HeroData.HeroItemList.Count > 1, "the first new hero");
    }

    void Fight()
    {
        game.Haste = 8;
        way = ScriptedPlayer.Fight(game.Game.Stage.Director, way, lastWay);
        if (way != Vector2.Zero)
            lastWay = way;
        game.Pointer(PointerPhase.Down, thumb);
        game.Pointer(PointerPhase.Moved, thumb + way * 200);
    }

    /// <summary>Improves what he can, then goes to the door.</summary>
    void SpendTheEvening()
    {
        game.Haste = 1;
        string place = night > 0 && GlobalEnhancementData.Affordable.Any() && tried.GetValueOrDefault("HallUIForm/GlobalEnhancement") < 2 ? "GlobalEnhancement" : "Quendrel";
        Press(game.Find(place + "/Sign/Label/Above/Press") ?? game.Find("Function"), place); // the large button leads out
        game.Pass(2); // on his way
    }

    /// <summary>Among those that he has tried least; who finds nothing goes back.</summary>
    void PressBrightest()
    {
        game.Pointer(PointerPhase.Up, thumb);
        bool isPoor = form == nameof(GlobalEnhancementOverSeaUIForm) && !GlobalEnhancementData.Affordable.Any();
        Selectable? best = isPoor ? null : game.Pressable().Where(one => one.Object.Name != "RewardIcon" && IsReached(one.Object)).OrderBy(one => tried.GetValueOrDefault($"{form}/{one.Object.Name}") / 2)
            .ThenByDescending(static one => one.Look?.Normal.Address.Contains("primary") == true).FirstOrDefault();
        if (best != null && (isOut || tried.GetValueOrDefault($"{form}/{best.Object.Name}") < Curiosity))
        {
            Press(best.Object, best.Object.Name);
            return;
        }
        Count();
        game.Strike(Key.Escape);
    }

    void Count()
    {
        if (!isOut)
            pressed[form ?? ""] = pressed.GetValueOrDefault(form ?? "") + 1;
    }

    /// <summary>Nothing lies over its middle.</summary>
    bool IsReached(SceneObject target)
    {
        SceneObject? hit = game.Ui.Pointer.Hit(target.Rect().Center);
        while (hit != null && hit != target)
            hit = hit.Parent;
        return hit != null;
    }

    void Press(SceneObject? target, string name)
    {
        if (target == null)
            return;
        tried[$"{form}/{name}"] = tried.GetValueOrDefault($"{form}/{name}") + 1;
        Count();
        game.Click(target.Rect().Center);
    }
}
