using SkiaSharp;
using Tests.Accounts;
using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>The main screens in windows of all shapes: whatever lies on something else, is cut, or dims only a part shows here.</summary>
[TakesLong]
public class EveryWindowTests
{
    static readonly Type[] pages =
    [
        typeof(MapOverseaUIForm), typeof(OverseasHeroManageUIForm), typeof(PetUIForm), typeof(GlobalEnhancementOverSeaUIForm), typeof(StoreOverSeaUIForm),
        typeof(SupplyBoxUIForm), typeof(EventUIForm), typeof(DailyWeeklyOverSeaTaskUIForm), typeof(BartendingUIForm), typeof(RepositoryUIForm),
        typeof(WeaponWorkingUIForm), typeof(CollectionUIForm), typeof(LeaderBoardUIForm), typeof(MailBoxUIForm), typeof(HelpUIForm), typeof(SettingUIForm),
    ];

    [Theory]
    [InlineData(607, 1080)]
    [InlineData(607, 1080, "zh-Hans")]
    [InlineData(607, 1080, "zh-Hant")]
    [InlineData(1280, 800)]
    [InlineData(1920, 1080)]
    [InlineData(2560, 1080)]
    [InlineData(2560, 720)]
    public void Nothing_lies_on_anything_else_or_ends_too_early(int width, int height, string locale = "en")
    {
        using var game = new GameDriver(width, height, locale);
        var faults = new List<string>();
        game.Finish(game.Game.LoadResource(null));
        void Look(string name)
        {
            game.Photograph($"windows/{width}x{height}-{locale}/{name}");
            faults.AddRange(ScreenFaults.Find().Select(fault => $"{name}: {fault}"));
        }

        void GoHome()
        {
            while (game.Forms.Top is not HallUIForm)
                game.Forms.Close(game.Forms.Top!);
            game.Frames(2);
        }

        game.Open<TitleUIForm>();
        game.Pass(1.5);
        Look("title");
        game.Forms.CloseAll();

        Account account = AccountAfter.Week.Create();
        account.SignInData.CanSignIn = account.SignInData.CanMonthlySignIn = false; // no calendar opens by itself
        game.Finish(game.Game.LoadHall());
        game.Pass(8); // until nothing slides in any more
        GoHome();
        game.Pass(1);
        Look("hall");
        game.Press("Menu");
        game.Pass(0.5);
        Look("menu");
        foreach (Type page in locale == "en" ? pages : [typeof(LeaderBoardUIForm)]) // a full house shows the others in every language
        {
            game.Forms.Open(page);
            game.WaitFor(page.Name, () => game.Forms.Top?.GetType() == page);
            game.Pass(1.2);
            Look(page.Name);
            GoHome();
        }
        BeginnerUIForm.Open(new Lecture([Database.Get<LessonDatabase>().Values.Select(static lesson => lesson.Invitation)
            .First(static step => step != null && LessonUIGroup.Find(step.Target) != null)!]));
        game.Pass(1);
        Look("lesson");
        game.Forms.CloseAll();

        game.Haste = 8;
        game.Finish(game.Game.EnterBattle(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
        game.WaitFor<BattleInfoUIForm>();
        game.Haste = 1;
        game.Pass(4); // before he has gained a level
        Assert.IsType<BattleInfoUIForm>(game.Forms.Top);
        Vector2 hero = BattleContext.Current!.Services.CenterControlComponent.PlayerPosProp;
        foreach ((int x, int y) in ((int, int)[])[(-1, -1), (0, -1), (1, -1), (-1, 0), (1, 0), (-1, 1), (0, 1),
            (1, 1)]) // each has a pointer beside the instruments
            Point(hero + new Vector2(x, y) * 200);
        Entity behind = Point(hero + new Vector2(230, 1)); // another thing already has its pointer there
        game.Pass(0.5);
        Assert.Equal(0, game.Forms.Top.Spawned.OfType<ItemIndicator>().Single(pointer => pointer.Given == behind).SceneObject.Get<CanvasGroup>()!.Alpha);
        Look("battle");
        BattleContext.Current!.Gains.ModifyExp(BattleContext.Current.Gains.LevelUpNeed(2)).Forget();
        game.WaitFor<LevelUpChooseUIForm>();
        game.Pass(1.5);
        Look("level");
        game.Strike(Key.One);
        game.WaitFor("the battle", () => !game.Forms.Has<LevelUpChooseUIForm>());
        game.Pass(0.5);
        game.Strike(Key.Escape);
        game.WaitFor<PauseUIForm>();
        game.Pass(1);
        Look("pause");
        game.ExpectNoErrors();
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        static Entity Point(Vector2 place)
        {
            Entity thing = BattleContext.Current!.World.Create(LocalToWorld.At(place, 1));
            SendUIMessage(UIMessageKey.CreateItemIndicator, thing);
            return thing;
        }
    }
}
