using System.Globalization;
using Bench.Promises;
using Engine;
using Engine.Ui;
using Tests;
using Tests.Accounts;
using Tests.Battle.Director;
using Vornhald.Framework;
using Vornhald.Game;
using Vornhald.PlayerData;
using Vornhald.UI;

namespace Bench;

/// <summary>A night out, as it went, and what he did at home after it.</summary>
/// <param name="Number">From his first start on.</param>
/// <param name="IsGuided">The first one, which nobody loses.</param>
/// <param name="Creatures">Those that he hadn't met before.</param>
/// <param name="Weapons">The same, also for what weapons become.</param>
sealed record NightOut(int Number, string Map, MapMode Tide, bool IsLost, bool IsGuided, TimeSpan Length, string[] Creatures, string[] Weapons)
{
    public string Place => Map + (Tide == MapMode.Easy ? "" : $" at {Tide}");
    public string[] Opened { get; set; } = [];
    /// <summary>All coins that came in, what he had then, and what is left of it when he goes out again.</summary>
    public long Earned { get; set; }
    public long Purse { get; set; }
    public long Left { get; set; }
    /// <summary>What he has when he goes out again.</summary>
    public Wealth? Has { get; set; }
    /// <summary>What he has paid for, a name for each level of it.</summary>
    public List<string> Bought { get; } = [];
}

/// <summary>
/// Somebody who has never seen the game, with the real rules and screens. He presses whatever is brightest, buys what he can pay
/// for, and goes out again.
/// </summary>
/// <param name="tell">Hears what he meets when, and how many presses lay between two nights.</param>
/// <param name="seed">Others meet other nights.</param>
/// <param name="keep">
/// Where his private folder is copied to as he goes out again, for whoever wants to play or to measure on: <c>14/51</c> after the
/// 14th night of seed 51.
/// </param>
/// <param name="from">Such a folder, which he goes on from.</param>
sealed class Newcomer(int nights, Action<string> tell, int seed, string? keep, string? from) : IDisposable
{
    const double Glance = 0.25;
    /// <summary>Who has been out that often in a day goes to bed.</summary>
    const int NightsADay = 5;
    const int Patience = 300, Curiosity = 3;
    /// <summary>
    /// How often he looks round in a fight: once in that many frames of this haste, every 0.4 s, as somebody does who has to think about
    /// it.
    /// </summary>
    const int Reaction = 3, Haste = 8;
    static readonly Vector2 thumb = new(540, 700);
    /// <summary>
    /// In a fight he takes what he is offered. As in all measures of balance he goes home when he falls, though the night gives him
    /// one more life: people need it, as they don't dodge as well as he does.
    /// </summary>
    static readonly string[] refused = ["Refresh", "Discard", "Reborn"];

    readonly GameDriver game = new(270, 480, privateFolder: from == null ? null : Copy(from, Directory.CreateTempSubdirectory("vornhald-").FullName));
    /// <summary>How often he has pressed each button of a form since the last night.</summary>
    readonly Dictionary<string, int> tried = [];
    readonly HashSet<SceneObject> considered = [];
    string? form;
    /// <summary>How often he has pressed in each form, in their order.</summary>
    readonly OrderedDictionary<string, int> pressed = [];
    readonly HashSet<string> creatures = [], weapons = [];
    Shopper? shopper;
    /// <summary>The number of this night, or of the last, and of the one after which he has been shopping.</summary>
    int night, shopped;
    /// <summary>
    /// Whether he is out, whether he is guided, whether he has been shown what is new at home since, and whether all is done.
    /// </summary>
    bool isOut, isGuided, hasLooked, isAtEnd;
    /// <summary>What he had a moment ago.</summary>
    (long Coins, int Heroes) had;
    string map = "";
    MapMode tide;
    TimeSpan time;
    Vector2 way, lastWay = Vector2.UnitY;

    public List<NightOut> Nights { get; } = [];
    /// <summary>All coins that ever came into his purse.</summary>
    public long Earned { get; private set; }
    /// <summary>What he met for the first time, and when in that night.</summary>
    public OrderedDictionary<string, (int Night, TimeSpan Time)> Met { get; } = [];
    /// <summary>Where he knew no way on.</summary>
    public string? Stuck { get; private set; }

    public void Dispose()
    {
        TrustedClock.Synchronise(null);
        game.Dispose();
    }

    public void Play()
    {
        if (from != null)
        {
            night = shopped = int.Parse(Directory.GetParent(from)!.Name, CultureInfo.InvariantCulture);
            SetDay();
        }
        game.Game.Stage.Seeds = new Random(seed + night);
        game.Game.Start();
        game.WaitFor<TitleUIForm>();
        if (from == null)
            game.Press("Agreement"); // once is enough
        for (int idle = 0; !isAtEnd && night <= nights && idle < Patience; idle = isOut ? 0 : idle + 1)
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
            else if (game.Forms.Top is StoreOverSeaUIForm)
                Hire();
            else if (form != null)
                PressBrightest();
            game.Pass(Glance);
        }
        if (!isAtEnd)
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
            hasLooked = false;
            creatures.Clear();
            weapons.Clear();
            SetDay();
        }
        if (!Account.HasInstance)
            return;
        Account account = Account.Instance;
        if (from != null && Nights.Count == 0 && !isOut && !wasOut)
            had = (account.Coin.Value, account.HeroData.HeroItemList.Count); // with what he begins
        if (!isOut && !wasOut && account.Coin.Value < had.Coins)
        {
            Nights[^1].Bought.Add(WhatCame(account));
            tell($"night {night}, at home  \"{Nights[^1].Bought[^1]}\" for {had.Coins - account.Coin.Value} coins");
        }
        Earned += Math.Max(0, account.Coin.Value - had.Coins);
        had = (account.Coin.Value, account.HeroData.HeroItemList.Count);
        if (isOut)
        {
            (isGuided, map, tide) = (FirstNight.IsOn, game.Game.Stage.MapConfig!.Scene, game.Game.Stage.Director.Night.Mode);
            var gains = BattleContext.Current!.Gains;
            weapons.UnionWith(gains.WeaponDictionary.Select(static weapon => PromiseBook.Say(weapon.Name)));
            creatures.UnionWith(BattleContext.Current.Frame.Find<NightLedger>()!.KillEnemyTypeDic.Keys.Where(static kind => kind >= 0)
                .Select(static kind => PromiseBook.Say(Content.Enemies.Values[kind].Name)));
            Meet(form == nameof(LevelUpChooseUIForm), "the first choice");
            Meet(gains.WeaponDictionary.Count > 1, "the second weapon");
            Meet(gains.WeaponDictionary.Exists(static weapon => weapon.IsEvo), "the first evolution");
        }
        else if (wasOut)
        {
            Nights.Add(new(night, map, tide, !isGuided && account.LastBattleResult != BattleResult.Victory, isGuided, time,
                [.. creatures.Except(Nights.SelectMany(static night => night.Creatures))],
                [.. weapons.Except(Nights.SelectMany(static night => night.Weapons))]));
            tell($"night {night} in the {Nights[^1].Place} ends: {(isGuided ? "the guided one" : account.LastBattleResult)} after {time:m\\:ss}, "
                + $"{account.Coin.Value} coins; first met: {string.Join(", ", [.. Nights[^1].Creatures, .. Nights[^1].Weapons])}");
        }
        if (!isOut && Nights.Count > 0)
        {
            (NightOut tonight, NightOut[] before) = (Nights[^1], [.. Nights.SkipLast(1)]);
            (tonight.Earned, tonight.Left) = (Earned - before.Sum(static night => night.Earned), account.Coin.Value);
            tonight.Purse = tonight.Earned + (before.LastOrDefault()?.Left ?? 0);
            tonight.Opened = [.. account.OpeningData.Open.Select(static page => page.Replace("UIForm", ""))
                .Except(before.SelectMany(static night => night.Opened))];
        }
        Meet(account.GlobalEnhancementLevel > 0, "the first improvement");
        Meet(account.HeroData.HeroItemList.Count > 1, "the first new hero");
    }

    string WhatCame(Account account) =>
        account.HeroData.HeroItemList.Count > had.Heroes ? PromiseBook.Say(Content.Heroes.Find(account.HeroData.HeroItemList[^1].Guid)!.Name)
        : game.Forms.GetAll().OfType<GlobalEnhancementOverSeaUIForm>().FirstOrDefault() is { } rules ? PromiseBook.Say(rules.Selected.Name)
        : $"something in {form}";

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

    /// <summary>Lets the house show him what is new, hires and improves what he can, then goes to the door.</summary>
    void SpendTheEvening()
    {
        bool IsTried(string name, int often) => tried.GetValueOrDefault($"{form}/{name}") >= often;
        game.Haste = 1;
        considered.Clear();
        if (!hasLooked)
            tell($"night {night}, at home  new there: {string.Join(", ", Openings.New.Select(static screen => screen.Name))}");
        SceneObject? rules = game.Find("GlobalEnhancement/Sign/Label/Above/Press");
        (SceneObject? way, string name) = rules != null && IsReached(rules) ? (rules, "GlobalEnhancement")
            : (game.Find("GoEast"), "GoEast"); // he was led into the western room
        if (!hasLooked || GameHost.Current.Hall is { IsOnErrand: true })
            game.Pass(2);
        else if (Stranger != null && Openings.IsOpen<StoreOverSeaUIForm>() && !IsTried("Store", 1))
            Press(game.Find("StoreArea/Store"), "Store");
        else if (way != null && night > 0 && GlobalEnhancementData.Affordable.Any() && !IsTried(name, 2))
            Press(way, name);
        else if (shopped < night)
            Shop();
        else
        {
            Keep();
            if (!(isAtEnd = night >= nights))
                Press(game.Find("Function"), "Quendrel"); // the large button leads out
        }
        hasLooked = true;
        game.Pass(2); // on his way
    }

    void Keep()
    {
        if (Nights.Count > 0)
            Nights[^1].Has = Wealth.Of(Account.Instance);
        if (keep == null || Nights.Count == 0)
            return;
        game.Game.SaveAccount();
        Copy(game.PrivateFolder, Path.Combine(keep, $"{night:00}", $"{seed}"));
    }

    static string Copy(string folder, string target)
    {
        foreach (string file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
        {
            string copy = Path.Combine(target, Path.GetRelativePath(folder, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite: true);
        }
        return target;
    }

    void SetDay()
    {
        if (night > NightsADay)
            PlayedDays.SetClock(DateTime.Now.AddDays((night - 1) / NightsADay));
    }

    /// <summary>Takes what he has earned at home, and spends what the house rules have left him on all else that is open to him.</summary>
    void Shop()
    {
        shopped = night;
        Account account = Account.Instance;
        shopper ??= new(account, knowsAll: false);
        shopper.BeginDay();
        shopper.Claim();
        Watch();
        shopper.Shop();
        (IReadOnlyList<string> things, long coins) = shopper.Today;
        Nights[^1].Bought.AddRange(things);
        Earned += account.Coin.Value + coins - had.Coins;
        had = (account.Coin.Value, account.HeroData.HeroItemList.Count);
        tell($"night {night}, at home  {string.Join(", ", things.DefaultIfEmpty("nothing else"))} for {coins} coins");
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

    /// <summary>Somebody whom he has seen among the heroes, and can pay.</summary>
    static ShopOffer? Stranger => !Account.Instance.HasLearnt(LessonKind.Heroes) ? null
        : Database.Get<StoreItemOverSeaCommonPropDataBase>().Values.Where(static goods => goods.Prop is HeroRewardConfig hero
            && Account.Instance.HeroData.GetHeroItemData(hero.HeroGuid) == null).Select(ShopOffer.Of)
            .FirstOrDefault(static offer => Deal.IsAffordable(offer.Price));

    void Hire()
    {
        SceneObject? sale = Stranger is not { } stranger ? null : game.Find("StoreOverSeaPurchasePanel/Window/Buy")
            ?? (game.Find("Tabs/Row/Things") is { } shelf && !shelf.Get<Toggle>()!.IsOn ? shelf : game.Pressable().Select(static one => one.Object)
                .FirstOrDefault(one => one.Name == "Buy" && one.Parent!.GetAll<RichText>().Any(text => text.PlainText == stranger.Name)));
        if (sale != null && tried.GetValueOrDefault($"{form}/{sale.Name}") < Curiosity)
            Press(sale, sale.Name);
        else
            Leave();
    }

    /// <summary>Among those that he has tried least; who finds nothing goes back.</summary>
    void PressBrightest()
    {
        game.Pointer(PointerPhase.Up, thumb);
        Selectable? best = game.Pressable().Where(one => one.Object.Name is not ("RewardIcon" or "GoOut") && IsReached(one.Object))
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
