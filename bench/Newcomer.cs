using Engine;
using Engine.Ui;
using Tests;
using Tests.Battle.Director;
using Vornhald.Game;
using Vornhald.PlayerData;
using Vornhald.UI;

namespace Bench;

/// <summary>A night out, as it went.</summary>
/// <param name="IsGuided">The first one, which nobody loses.</param>
sealed record NightOut(string Place, bool IsLost, bool IsGuided, TimeSpan Length);

/// <summary>
/// Somebody who has never seen the game, with the real rules and screens. He presses whatever is brightest, buys what he can pay
/// for, and goes out again.
/// </summary>
/// <param name="tell">Hears what he meets when, and how many presses lay between two nights.</param>
sealed class Newcomer(int nights, Action<string> tell) : IDisposable
{
    const double Glance = 0.25;
    const int Patience = 300, Curiosity = 3;
    /// <summary>In a fight he looks round once in so many frames of this haste: every 0.4 s, as somebody does who has to think about it.</summary>
    const int Reaction = 3, Haste = 8;
    static readonly Vector2 thumb = new(540, 700);
    /// <summary>
    /// In a fight he takes what he is offered. As in all measures of balance he goes home when he falls, though the night gives him
    /// one more life: people need it, as they don't dodge as well as he does.
    /// </summary>
    static readonly string[] refused = ["Refresh", "Discard", "Reborn"];

    readonly GameDriver game = new(270, 480);
    /// <summary>How often he has pressed each button of a form since the last night.</summary>
    readonly Dictionary<string, int> tried = [];
    readonly HashSet<SceneObject> considered = [];
    string? form;
    /// <summary>In each form since then, in their order.</summary>
    readonly OrderedDictionary<string, int> pressed = [];
    int night;
    bool isOut, isGuided;
    string place = "";
    TimeSpan time;
    Vector2 way, lastWay = Vector2.UnitY;

    public List<NightOut> Nights { get; } = [];
    /// <summary>What he met for the first time, and when in that night.</summary>
    public OrderedDictionary<string, (int Night, TimeSpan Time)> Met { get; } = [];
    /// <summary>Where he knew no way on.</summary>
    public string? Stuck { get; private set; }

    public void Dispose() => game.Dispose();

    public void Play()
    {
        game.Game.Start();
        game.WaitFor<TitleUIForm>();
        game.Press("Agreement");
        for (int idle = 0; !(night == nights && !isOut) && idle < Patience; idle = isOut ? 0 : idle + 1)
        {
            Watch();
            if (game.Forms.Top is BattleInfoUIForm && BattleContext.Current != null)
            {
                Fight();
                continue;
            }
            if (game.Forms.Top is HallUIForm && BattleContext.Current == null)
                SpendTheEvening();
            else if (form?.Contains("Loading") == true)
                Thread.Sleep(100); // things are read in the background, however fast his time goes
            else if (game.Forms.Top is GlobalEnhancementOverSeaUIForm)
                Improve();
            else if (form != null)
                PressBrightest();
            game.Pass(Glance);
        }
        if (night < nights || isOut)
            tell(Stuck = $"He is stuck: {form} with {string.Join(", ", game.Pressable().Select(static one => one.Object.Name))}. "
                + $"{game.Photograph("road-stuck")}");
    }

    void Meet(bool isSo, string what)
    {
        if (isSo && Met.TryAdd(what, (Math.Max(1, night), isOut ? time : default)))
            tell($"night {Met[what].Night}, {(isOut ? $"{time:m\\:ss}" : "at home"),-8} {what}");
    }

    void Watch()
    {
        form = game.Forms.Top?.GetType().Name;
        bool wasOut = isOut;
        isOut = BattleContext.Current != null && game.Game.Stage.Director.Time > 0;
        if (isOut)
            time = TimeSpan.FromSeconds(game.Game.Stage.Director.Time);
        if (isOut && !wasOut)
        {
            tell($"{pressed.Values.Sum()} presses to night {++night}: {string.Join(", ", pressed.Select(static form => $"{form.Key} {form.Value}"))}");
            pressed.Clear();
            BattleContext.Current!.Frame.SetGroup("SpriteSheetRenderSystemGroup", false); // nobody looks, and that is a quarter of the work
            tried.Clear();
        }
        if (!Account.HasInstance)
            return;
        Account account = Account.Instance;
        if (isOut)
        {
            (isGuided, place) = (FirstNight.IsOn, game.Game.Stage.MapConfig!.Scene);
            var gains = BattleContext.Current!.Gains;
            Meet(form == nameof(LevelUpChooseUIForm), "the first choice");
            Meet(gains.WeaponDictionary.Count > 1, "the second weapon");
            Meet(gains.WeaponDictionary.Exists(static weapon => weapon.IsEvo), "the first evolution");
        }
        else if (wasOut)
        {
            Nights.Add(new(place, !isGuided && account.LastBattleResult != BattleResult.Victory, isGuided, time));
            tell($"night {night} in the {place} ends: {(isGuided ? "the guided one" : account.LastBattleResult)} after {time:m\\:ss}, "
                + $"{account.Coin.Value} coins");
        }
        Meet(account.GlobalEnhancementLevel > 0, "the first improvement");
        Meet(account.HeroData.HeroItemList.Count > 1, "the first new hero");
    }

    void Fight()
    {
        game.Haste = Haste;
        way = ScriptedPlayer.Fight(game.Game.Stage.Director, way, lastWay);
        if (way != Vector2.Zero)
            lastWay = way;
        game.Pointer(PointerPhase.Down, thumb);
        game.Pointer(PointerPhase.Moved, thumb + way * 200);
        game.Frames(Reaction - 2);
    }

    /// <summary>Improves what he can, then goes to the door.</summary>
    void SpendTheEvening()
    {
        game.Haste = 1;
        considered.Clear();
        string goal = night > 0 && GlobalEnhancementData.Affordable.Any() && tried.GetValueOrDefault("HallUIForm/GlobalEnhancement") < 2 ? "GlobalEnhancement"
            : "Quendrel";
        Press(game.Find(goal + "/Sign/Label/Above/Press") ?? game.Find("Function"), goal); // the large button leads out
        game.Pass(2); // on his way
    }

    /// <summary>Nobody carries home what would help him tomorrow: he looks at all that is on the shelf, and buys what he can pay.</summary>
    void Improve()
    {
        if (game.Pressable().FirstOrDefault(static one => one.Object.Name == "UpGrade" && one.Object.Get<Image>() is { Grey: 0 }) is { } buy)
            Press(buy.Object, buy.Object.Name);
        else if (game.Pressable().FirstOrDefault(one => one.Object.Name == nameof(GlobalEnhancementItemOverSea) && IsReached(one.Object)
            && considered.Add(one.Object)) is { } next)
            Press(next.Object, next.Object.Name);
        else
            Leave();
    }

    /// <summary>Among those that he has tried least; who finds nothing goes back.</summary>
    void PressBrightest()
    {
        game.Pointer(PointerPhase.Up, thumb);
        Selectable? best = game.Pressable().Where(one => one.Object.Name != "RewardIcon" && IsReached(one.Object))
            .OrderBy(one => isOut && refused.Contains(one.Object.Name)).ThenBy(one => tried.GetValueOrDefault($"{form}/{one.Object.Name}") / 2)
            .ThenByDescending(static one => one.Look?.Normal.Address.Contains("primary") == true).FirstOrDefault();
        if (best != null && (isOut || tried.GetValueOrDefault($"{form}/{best.Object.Name}") < Curiosity))
            Press(best.Object, best.Object.Name);
        else
            Leave();
    }

    void Leave()
    {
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
