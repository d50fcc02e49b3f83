using System.Globalization;
using System.Text.RegularExpressions;
using Engine.Data;
using Tests.Accounts;
using Vornhald.Framework;
using Vornhald.PlayerData;
using static Tests.FullHouse;

namespace Tests.UI;

/// <summary>
/// Every page of the tavern, as somebody with everything and somebody with nothing finds it: nothing lies on anything else or off
/// the screen, and whatever can be pressed does no harm.
/// </summary>
[TakesLong]
public partial class FullHouseTests
{
    public static TheoryData<bool> Purses => [true, false];

    [Theory]
    [MemberData(nameof(Purses))]
    public void Nothing_lies_on_anything_else_or_off_the_screen(bool isRich)
    {
        using var game = new GameDriver();
        Account account = Prepare(game, isRich);
        var faults = new List<string>();
        var (kin, kinInBroadWindow) = (new KinOfTexts(game), new KinOfTexts(game));
        foreach ((Type page, object? data) in Pages(account).Concat(Windows()))
        {
            foreach (string locale in TextTables.Locales)
            {
                game.Game.Texts.Locale = locale;
                if (Open(game, page, data) is not { } opened)
                {
                    faults.Add($"{page.Name} doesn't stay.");
                    continue;
                }
                Look("");
                foreach (Toggle tab in Tabs(opened).Where(static tab => tab.IsAlive() && !tab.IsOn))
                {
                    tab.IsOn = true;
                    game.Pass(0.4);
                    Uncover(game, page);
                    Look(tab.Object.Name);
                }
                Leave(game);

                void Look(string tab)
                {
                    if (isRich && locale == "en")
                        game.Photograph($"full/{page.Name}{tab}");
                    faults.AddRange(ScreenFaults.Find(opened.SceneObject).Select(fault => $"{tab} {fault}"));
                    faults.AddRange(PricesThatCall(opened.SceneObject, account).Select(fault => $"{tab} {fault}"));
                    if (isRich && locale == "en")
                        faults.AddRange(kin.Crammed(opened.SceneObject));
                    if (locale == "en") // its texts are the longest
                        faults.AddRange(FaultsInBroadWindow(game, opened, tab, isRich ? kinInBroadWindow : null));
                }
            }
        }
        faults.AddRange(game.Errors);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [GeneratedRegex(@"(<sprite name=\w+>) ([\d,]+)$")]
    private static partial Regex Sum();

    /// <summary>What he can't pay is red, or lies on a grey plate.</summary>
    static IEnumerable<string> PricesThatCall(SceneObject page, Account account)
    {
        foreach (Button button in page.GetAll<Button>().Where(static button => button.CanPress))
        {
            foreach (RichText text in button.Object.GetAll<RichText>().Where(static text => text.Object.ActiveInTree))
            {
                if (Sum().Match(text.Text) is { Success: true } sum
                    && Array.FindIndex(Enum.GetValues<CurrencyType>(), money => Currencies.GetCurrencyIcon(money) == sum.Groups[1].Value) is >= 0 and var money
                    && account.GetValueByCurrency((CurrencyType)money)
                        < long.Parse(sum.Groups[2].Value, NumberStyles.AllowThousands, CultureInfo.InvariantCulture)
                    && text.Color != Palette.TooDear && !LiesOnGrey(text.Object, button.Object))
                    yield return $"{text.Object.Path} calls for {text.PlainText}, which he can't pay.";
            }
        }

        static bool LiesOnGrey(SceneObject text, SceneObject button)
        {
            SceneObject plate = text;
            while (plate != button && plate.Get<Image>() is not { Grey: > 0 })
                plate = plate.Parent!;
            return plate.Get<Image>() is { Grey: > 0 };
        }
    }

    /// <summary>The player pulls the window open.</summary>
    static IEnumerable<string> FaultsInBroadWindow(GameDriver game, UIFormBase opened, string tab = "", KinOfTexts? kin = null)
    {
        game.Display.Resize(960, 540);
        game.Pass(0.3);
        Uncover(game, opened.GetType());
        game.Frames(2);
        string[] faults = [.. ScreenFaults.Find(opened.SceneObject).Concat(ScreenFaults.EmptyPages(opened.SceneObject))
            .Concat(kin?.Crammed(opened.SceneObject) ?? [])];
        game.Display.Resize(540, 960);
        game.Pass(0.3);
        return faults.Select(fault => $"{tab} in a broad window: {fault}");
    }

    [Fact]
    public void A_new_day_makes_every_page_anew()
    {
        using var game = new GameDriver();
        Account account = Prepare(game, isRich: true);
        foreach ((Type page, object? data) in Pages(account))
        {
            UIFormBase? before = Open(game, page, data);
            SendUIMessage(TavernNews.DayBegan);
            game.WaitFor($"new {page.Name}", () => Find(game, page) != before || game.Errors.Any());
            game.Pass(0.5);
            Assert.NotNull(Find(game, page));
            game.ExpectNoErrors();
            Leave(game);
        }
    }

    /// <summary>Else the button below it would buy another thing than a moment ago.</summary>
    [Fact]
    public void What_is_chosen_as_a_day_begins_stays_chosen()
    {
        using var game = new GameDriver();
        Account account = Prepare(game, isRich: true);
        Check<PetUIForm>(static page => page.Select(PetUIForm.All[^1]), static page => page.Selected);
        Check<WeaponWorkingUIForm>(page => page.Select(account.WeaponData.WeaponList[^1]), static page => page.Weapon);
        Check<OverseasHeroManageUIForm>(page => page.Select(account.HeroData.HeroItemList[^1]), static page => page.Selected);
        Check<GlobalEnhancementOverSeaUIForm>(
            static page => page.Select(Database.Get<GlobalEnhancementOverSeaSkillTree>().LevelConfig[0].Skills[^1].Value!), static page => page.Selected);
        Check<SupplyBoxUIForm>(static page => page.Select(SupplyBoxes.OnOffer[^1]), static page => page.Selected);
        Check<StoreOverSeaUIForm>(static page => page.ShowShelf(1).Forget(), static page => page.Shelf);
        Check<NoviceTaskUIForm>(static page => page.Select(3), static page => page.Selected);
        Check<CollectionUIForm>(page => page.Show(Database.Get<CollectionDatabase>().Find(account.CollectionData.CollectionItemList[^1].Item)!),
            static page => page.Selected!);
        Check<SpringRedPacketUIForm>(static page => page.Select(1), static page => page.Selected);

        void Check<T>(Action<T> choose, Func<T, object> chosen) where T : PageUIForm
        {
            var before = (T)Open(game, typeof(T), Pages(account).First(static screen => screen.Page == typeof(T)).Data)!;
            choose(before);
            SendUIMessage(TavernNews.DayBegan);
            game.WaitFor("new page", () => game.Forms.Get<T>() != before);
            game.Pass(0.5); // until its lists are full
            Assert.Equal(chosen(before), chosen(game.Forms.Get<T>()!));
            Leave(game);
        }
    }

    /// <summary>
    /// One button of each kind on each page. From wherever it has led Escape leads back, and a press into the night; and keys reach
    /// all that is there.
    /// </summary>
    [Theory]
    [MemberData(nameof(Purses))]
    public void Whatever_can_be_pressed_answers_and_leads_back(bool isRich)
    {
        using var game = new GameDriver();
        Account account = Prepare(game, isRich);
        var (kin, faults) = (new KinOfTexts(game), new List<string>());
        foreach ((Type page, object? data) in Pages(account))
        {
            var (pressed, windows) = (new HashSet<string>(), new HashSet<string>());
            for (int left = 60; left > 0; left--)
            {
                UIFormBase? opened = game.Forms.Top?.GetType() == page ? game.Forms.Top : Open(game, page, data);
                if (opened?.SceneObject.GetAll<Selectable>().FirstOrDefault(button => button.CanPress && !pressed.Contains(button.Object.Path)
                    && button.Object.Name != "Return" && Reaches(game, button)) is not { } button)
                {
                    break;
                }
                string path = button.Object.Path;
                pressed.Add(path);
                int errors = game.Errors.Count();
                game.Click(button.Rect.Center);
                game.Pass(0.3);
                if (game.Forms.Top == null)
                    continue; // a task leads to a place in the hall, which isn't open here
                faults.AddRange(kin.Crammed(game.Forms.Top.SceneObject));
                if (isRich && windows.Add(Shown(game)))
                    faults.AddRange(KeyFaults.Find(game, game.Forms.Top!));
                for (int tries = 0; tries < 8 && WayOut(game) == null; tries++)
                    game.Pass(0.2); // one screen makes room for another
                if (WayOut(game) == null)
                    faults.Add($"{path}: no way into the night from {game.Forms.Top!.GetType().Name}.");
                for (int tries = 0; tries < 8 && game.Forms.Top?.GetType() != page && Find(game, page) != null; tries++)
                {
                    game.Strike(Key.Escape);
                    game.Pass(0.4);
                }
                if (game.Forms.Top?.GetType() != page)
                {
                    if (Find(game, page) != null)
                        faults.Add($"{path}: nothing leads back from {game.Forms.Top?.GetType().Name}.");
                    Leave(game);
                }
                if (game.Errors.Count() > errors)
                    faults.Add($"{path}: {string.Join('\n', game.Errors.Skip(errors))}");
            }
            Leave(game);
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>The end of a long endless run, in a frenzy, with all hands full and every pet about.</summary>
    [Fact]
    public void A_crowded_night_leaves_its_screens_readable()
    {
        using var game = new GameDriver();
        Account account = Prepare(game, isRich: true);
        SetOut(game, account);
        var (kin, faults) = (new KinOfTexts(game), new List<string>());
        foreach ((Type screen, object? data) in OfNight())
        {
            foreach (string locale in TextTables.Locales)
            {
                game.Game.Texts.Locale = locale;
                UIFormBase opened = Open(game, screen, data)!;
                game.Pass(1);
                if (locale == "en")
                    game.Photograph($"full/{screen.Name}");
                faults.AddRange(ScreenFaults.Find(opened.SceneObject)
                    .Where(static fault => !fault.Contains("MagnetAdReward lies off", StringComparison.Ordinal)));
                faults.AddRange(FaultsInBroadWindow(game, opened));
                if (screen == typeof(EndlessBossStoreUIForm)) // a mixed drink lies there now and then
                {
                    BartendPossessEffectData drink = new() { Guid = Bartender.Recipes[0].Guid, isFormula = true };
                    game.Find("ItemEffect")!.Get<RichText>()!.Text = BartendingLiquorUIForm.Describe(drink);
                }
                if (locale == "en")
                    faults.AddRange(kin.Crammed(opened.SceneObject));
                if (screen == typeof(LevelUpChooseUIForm))
                {
                    IReadOnlyList<SceneObject> cards = game.Find("UpgradeInfo")!.Children;
                    game.Display.Resize(960, 540); // while they lie there
                    game.Pass(0.3);
                    Assert.Equal((6, 2), (cards.Count, cards.DistinctBy(static card => MathF.Round(card.Rect().Center.X)).Count()));
                    game.Display.Resize(540, 960);
                }
                if (screen != typeof(BattleInfoUIForm))
                {
                    game.Forms.Close(opened);
                    game.Forms.ReleaseAll();
                }
                TimeSystem.Pause();
            }
        }
        game.ExpectNoErrors();
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>The parts of a screen in which something can be pressed now.</summary>
    static string Shown(GameDriver game) => string.Join(' ', game.Forms.Top!.SceneObject.GetAll<Selectable>()
        .Where(button => button.CanPress && Reaches(game, button)).Select(static button => string.Join('/', button.Object.Path.Split('/').Take(4))).Distinct());

    /// <summary>One press leads out of whatever is open, and the second one into the night.</summary>
    [Fact]
    public void Two_presses_lead_into_the_night_from_anywhere()
    {
        using var game = new GameDriver();
        Account account = Prepare(game, isRich: true);
        var faults = new List<string>();
        foreach ((Type page, object? data) in Pages(account).Concat(Windows()).Where(static screen => screen.Page != typeof(LoadingMapUIForm)))
        {
            Open(game, page, data);
            game.Photograph($"out/{page.Name}");
            if (WayOut(game) is { } way)
                game.Click(way.Rect.Center);
            game.Pass(2);
            if (game.Forms.Top is not MapOverseaUIForm || game.Find("btnChoose")!.Get<Button>()!.CanPress != true)
                faults.Add($"{page.Name} leads to {game.Forms.Top?.GetType().Name}.");
            for (int i = 0; i < 9 && game.Forms.Top is not HallUIForm; i++)
            {
                game.Strike(Key.Escape);
                game.Pass(1);
            }
        }
        faults.AddRange(game.Errors);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    static Button? WayOut(GameDriver game) => game.Find(nameof(WayOut) + "/Canvas/Door/GoOut")?.Get<Button>() is { CanPress: true } way && Reaches(game, way)
        ? way : null;
}
