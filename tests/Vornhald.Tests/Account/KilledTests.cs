using System.Text.RegularExpressions;
using Engine.Ui;
using Tests.UI;
using Vornhald.Framework;
using Vornhald.PlayerData;

namespace Tests.Accounts;

/// <summary>
/// Whoever kills the game after any of its writes has either what he paid or what he paid for, and each gift once. The deals are
/// found by pressing whatever there is on every page, so a new one is watched from its first day.
/// </summary>
[TakesLong]
public sealed partial class KilledTests : IDisposable
{
    const int Alike = 5, MostAnswers = 3, FewestDeals = 40;
    /// <summary>What isn't pressed: it leads into the night, or shows what somebody else has to say.</summary>
    static readonly string[] others =
        ["MapOverseaUIForm", "TimeLimitedReinforcementUIForm", "CloudSaveUIForm", "LoadingMapUIForm", "SettingUIForm", "StoryUIForm"];

    readonly GameDriver game = new(270, 480) { Haste = 16 };
    readonly List<string> faults = [];
    readonly HashSet<string> deals = [];
    Ledger saved = null!;
    string doing = "";

    public void Dispose()
    {
        TrustedClock.Synchronise(null);
        game.Dispose();
    }

    /// <summary>What somebody has, and would miss.</summary>
    [GeneratedRegex(@"^\.m_(Coin|BindDiamond|Diamond|RefreshTicket|RebornTicket|DoubleCoinTicket)\.|m_Materials\[.*m_Count|m_PropDic|m_BlindBoxTicketDic"
        + @"|m_(OrnamentItem|HeroItem|PetItem|PartItem)List\{[^}]*\}\.m_Guid=|m_WeaponList\{[^}]*\}\.m_Guid=|m_SkinGuid=|m_CdData.m_(OwnedList|FragmentDic)"
        + @"|m_PlayerCardDataList|m_BartendingFormulaItemDatas|m_CollectionItemList|\.m_CoinCount$|PossessBartend")]
    private static partial Regex Owned { get; }

    /// <summary>What changes beside a deal, or without any: nobody is paid by it.</summary>
    [GeneratedRegex(@"LastSaveTime|IsNew|Explained|m_New|BasicSuper|Progress|HasSeeAds|HandedOver|ShowRedPoint|LastSawMapId|m_HeroGuid="
        + @"|=(UnComplete|Complete|InComplete|CanReceive|NewCanReward)$")]
    private static partial Regex Beside { get; }

    /// <summary>Each write is a whole deal: it takes nothing without giving, and gives nothing without a price or a note.</summary>
    void Judge(string file)
    {
        if (Path.GetFileName(file) != GameHost.AccountFile)
            return;
        var now = new Ledger(game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value!);
        (string Place, double Change)[] changes = [.. now.Since(saved).Where(static change => !Beside.IsMatch(change.Place))];
        saved = now;
        bool takes = changes.Any(static change => change.Change < 0 && Owned.IsMatch(change.Place) && !change.Place.Contains("PossessBartend"));
        bool gives = changes.Any(static change => change.Change > 0 && Owned.IsMatch(change.Place));
        if (takes || gives)
            deals.Add(doing);
        if (takes != gives && changes.All(static change => Owned.IsMatch(change.Place)))
            Blame(takes ? "takes and gives nothing for it" : "gives, and would give it again", changes);
    }

    void Blame(string what, IEnumerable<(string Place, double Change)> changes) =>
        faults.Add($"{doing} {what}: {string.Join(", ", changes.Take(5).Select(static change => $"{change.Place} {change.Change:+0;-0}"))}");

    /// <summary>Whoever has seen the end of it can't lose it any more.</summary>
    void ExpectSaved()
    {
        (string, double)[] lost = [.. new Ledger(Account.Instance).Since(saved).Where(static change => !Beside.IsMatch(change.Place))];
        if (lost.Length == 0)
            return;
        Blame("isn't saved", lost);
        Begin();
    }

    /// <summary>Whatever the test has changed until now counts as saved.</summary>
    void Begin() => saved = new Ledger(Account.Instance);

    /// <param name="days">So many pass between what he sees and his press, and again before each answer.</param>
    [Theory]
    [InlineData(0), InlineData(15)]
    public void Every_write_is_a_whole_deal(int days)
    {
        Account account = FullHouse.Prepare(game, isRich: true);
        game.Forms.QualityLevel = 0;
        (account.SignInData.CanSignIn, account.SignInData.CanMonthlySignIn) = (true, true);
        Begin();
        game.Written += Judge;
        doing = "The hall";
        game.Game.UnloadHall();
        game.Finish(game.Game.LoadHall());
        game.Pass(4);
        ExpectSaved();
        game.Game.UnloadHall(); // nobody has to walk about behind the pages
        foreach ((Type page, object? data) in FullHouse.Pages(account).Concat(FullHouse.Windows())
            .Where(static screen => !others.Contains(screen.Page.Name)))
            Visit(page, data, days);
        faults.AddRange(game.Errors);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.True(deals.Count > FewestDeals, string.Join('\n', deals));
    }

    void Visit(Type page, object? data, int days)
    {
        var (pressed, alike) = (new HashSet<string>(), new Dictionary<string, int>());
        for (int left = 60; left > 0; left--)
        {
            doing = $"{page.Name}, as it opens,";
            OpenFestivals();
            UIFormBase? opened = game.Forms.Top?.GetType() == page ? game.Forms.Top : FullHouse.Open(game, page, data);
            ExpectSaved();
            if (opened?.SceneObject.GetAll<Selectable>().FirstOrDefault(button => button.CanPress && button.Object.Name != "Return"
                && alike.GetValueOrDefault(button.Object.Path) < Alike && FullHouse.Reaches(game, button) && !pressed.Contains(NameOf(button)))
                is not { } button)
            {
                game.Strike(Key.Escape); // a window may lie over the rest; from the page itself it leads home
                Settle();
                if (game.Forms.Top?.GetType() != page)
                    break;
                continue;
            }
            pressed.Add(NameOf(button));
            if (button is Toggle)
                alike.Clear(); // another list
            alike.Append(button.Object.Path, 1);
            Press(button, days);
            ExpectSaved();
            if (game.Forms.Top?.GetType() != page)
                FullHouse.Leave(game);
        }
        FullHouse.Leave(game);
    }

    /// <summary>Cells of a list are alike, but what they sell isn't. Their numbers change with each press.</summary>
    static string NameOf(Selectable button)
    {
        static string Words(SceneObject thing) => string.Concat(thing.GetAll<RichText>().SelectMany(static text => text.PlainText.Where(char.IsLetter)));
        string own = Words(button.Object);
        return $"{string.Join('/', button.Object.Path.Split('/')[2..])} {(own != "" ? own : Words(button.Object.Parent!))}";
    }

    void Settle()
    {
        game.Frames(4);
        game.WaitFor("end of the change", () => !game.Forms.IsBetweenForms);
    }

    /// <summary>Presses a button, and answers with yes whatever that asks.</summary>
    void Press(Selectable button, int days)
    {
        doing = NameOf(button);
        if (Bartender.Held.Count > 0)
        {
            Bartender.Held.Clear(); // there is always a hand left for another
            Begin();
        }
        BeginDay(days);
        if (button is Toggle tab)
            tab.IsOn = true;
        else
            (button as Button)?.Press();
        for (int answers = 0; answers < MostAnswers; answers++)
        {
            Settle();
            BeginDay(days);
            Answer();
        }
        Settle();
    }

    /// <summary>Answers by the one mustard button, or else by the last one that doesn't lead back.</summary>
    void Answer()
    {
        Button[] answers = [.. game.Forms.Top?.SceneObject.GetAll<Button>().Where(button => button.CanPress && button.Object.Tag != "back"
            && button.Object.Name is not ("Exit" or "Return") && FullHouse.Reaches(game, button)) ?? []];
        (answers.LastOrDefault(static button => button.Object.Get<Breath>() != null) ?? answers.LastOrDefault())?.Press();
    }

    /// <summary>Festivals and the season are over by then.</summary>
    void BeginDay(int days)
    {
        if (days == 0)
            return;
        PlayedDays.SetClock(TrustedClock.Now.AddDays(days));
        Account.Instance.ResetIfDue(TrustedClock.Now);
        Account.Instance.ActivityData.Announce([]);
        SupplyBoxes.TakeTurns();
        Begin();
        SendUIMessage(TavernNews.DayBegan);
    }

    void OpenFestivals()
    {
        const int Left = 9;
        BaseActivityItemData[] over = [.. Account.Instance.ActivityData.ActivityItemDatas.Where(static festival => !festival.Enable)];
        foreach (BaseActivityItemData festival in over)
        {
            festival.Enable = true;
            festival.UpdateDateTime(TrustedClock.Now.AddDays(-2), TrustedClock.Now.AddDays(Left));
            festival.ResetData(TrustedClock.Now);
        }
        if (over.Length > 0)
            Begin();
    }
}
