using Vornhald.PlayerData;

namespace Tests.UI;

public sealed class GuestTests
{
    [Fact]
    public void A_guest_is_heard_once_and_the_answer_leads_on()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        HeroConfig odette = Database.Get<HeroDatabase>().Values.Single(static hero => hero.Name.Key == "Hero.Captain.Name");
        account.HeroData.AddHero(odette.Guid).SetSkin(odette.HeroSkinConfigs[^1].Guid);
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        game.Photograph("guests");
        game.Press("Captain/Above/Bubble");
        game.WaitFor<StoryUIForm>();
        game.Pass(1);
        game.Photograph("talk");
        string worn = odette.HeroSkinConfigs[^1].Figure.Address;
        Assert.Equal((worn, worn), (game.Find("Captain")!.Get<Figure>()!.Drawing, game.Find("Box/Speaker")!.Get<Figure>()!.Drawing));
        string first = game.Text("Words");
        game.Press("Next");
        Assert.NotEqual(first, game.Text("Words"));
        game.Click(game.Find("Next")!.Rect().Center); // nobody has read that yet
        Assert.Null(game.Find("Answers/Answer"));
        game.Pass(0.5);
        game.Press("Next");
        game.Pass(0.5);
        game.Photograph("talk-answers");
        game.Press("Answers/Answer");
        game.Pass(0.5);
        game.Press("Next");
        game.WaitFor("end of the talk", () => !game.Forms.Has<StoryUIForm>());
        Assert.DoesNotContain(DialogType.FirstMeet, account.DialogData.NpcDialogDic["Captain"]);
        Assert.Null(game.Find("Captain/Above/Bubble"));
        game.ExpectNoErrors();
    }

    [Fact]
    public void Nobody_talks_and_teaches_at_the_same_time()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.BeginLessons();
        account.Learn(LessonKind.FirstNight);
        game.Finish(game.Game.LoadHall());
        game.WaitFor("the way to the lesson", () => game.Forms.IsComing<BeginnerUIForm>());
        game.Find("Captain/Above/Bubble")!.Get<Button>()!.Press();
        game.Pass(1);
        Assert.Equal((true, false), (game.Forms.Has<BeginnerUIForm>(), game.Forms.Has<StoryUIForm>()));
    }

    [Fact]
    public void Whom_a_story_sends_away_stays_away_until_it_brings_him_back()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Finish(game.Game.LoadHall());
        SceneObject captain = game.Game.Hall!.Guests.Transform.Object.Find("Captain")!;
        new HideNpcInBar { DialogKey = "Captain" }.InvokeEffect(EffectScene.Hall);
        game.Game.ShowHero(); // in another look
        Assert.False(captain.Active);
        new CreateNpcInBar { DialogKey = "Captain" }.InvokeEffect(EffectScene.Hall);
        game.Game.ShowHero();
        Assert.True(captain.Active);
    }

    /// <summary>The widow talks about an old tab, but only to the barkeep.</summary>
    [Fact]
    public void A_word_for_one_hero_waits_for_him()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        Guid story = new("fe2e9f7e-69f1-5dee-9e64-d01a4e56d349"), barkeep = account.CurrentHeroGuid;
        account.StoryData.StartNewStory(story);
        account.StoryData.UpdateStoryStage(story);
        account.DialogData.NpcDialogDic["Widow"].Clear();
        game.Finish(game.Game.LoadHall());
        new CreateNpcInBar { DialogKey = "Widow", HallTemplate = "battle/guests/widow@3" }.InvokeEffect(EffectScene.Hall);
        foreach (HeroConfig hero in Database.Get<HeroDatabase>().Values)
        {
            account.CurrentHeroGuid = hero.Guid;
            game.Game.ShowHero();
            Assert.Equal(hero.Guid == barkeep, game.Find("Widow/Above/Bubble") != null);
        }
    }

    /// <summary>Whether by a hero, a task or the shop: somebody among them says something.</summary>
    [Fact]
    public void A_new_weapon_is_talked_about_at_once()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.StoryData.StoryList.ToList().ForEach(static story => story.StopStory());
        foreach (List<DialogType> waiting in account.DialogData.NpcDialogDic.Values)
            waiting.Clear();
        foreach (DialogWeightData guest in account.DialogData.WeightDic.Values)
            guest.WeightDic[DialogType.Chat] = []; // nobody just chats
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        Assert.Null(game.Find("Above/Bubble"));
        game.Forms.Open<HelpUIForm>();
        foreach (WeaponConfig weapon in Database.Get<WeaponDatabase>().Values)
            new WeaponRewardConfig { WeaponGuid = weapon.Guid }.GetReward();
        Assert.Contains(account.DialogData.NpcDialogDic.Values, static waiting => waiting.Contains(DialogType.UnlockWeapon));
        account.DialogData.AddDialog(DialogType.UnlockWeapon, 1); // all who are here, too
        game.Pass(1);
        Assert.Null(game.Find("Above/Bubble"));
        game.Forms.Close<HelpUIForm>();
        game.WaitFor("a remark", () => game.Find("Above/Bubble") != null);
        game.ExpectNoErrors();
    }

    [Fact]
    public void Stories_come_before_talk_and_some_talk_comes_once()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.DialogData.ClearAllDialog();
        List<DialogType> waiting = account.DialogData.NpcDialogDic["Captain"];
        waiting.Clear();
        waiting.Add(DialogType.Defeat);
        game.Finish(game.Game.LoadHall());
        Hear("number nine");
        Assert.Contains("Captain", account.StoryData.StoryList[0].ItemDialogList);

        for (int i = 0; i < 2; i++)
        {
            waiting.Clear();
            waiting.Add(DialogType.Defeat);
            account.DialogData.WeightDic["Captain"].WeightDic[DialogType.Defeat][1] = 0;
            game.Game.Hall!.Guests.StartDialog();
            if (i == 0)
                Hear("lost a ship");
        }
        Assert.Null(game.Find("Captain/Above/Bubble"));
        Assert.Single(account.BartendingData.PossessBartendPossessEffectiveDataList);

        EnemyConfig foe = Database.Get<EnemyDatabase>().Values[0];
        account.LastFoe = foe.Guid;
        waiting.Add(DialogType.Defeat);
        account.DialogData.WeightDic["Captain"].WeightDic[DialogType.Defeat][1] = 1;
        game.Game.Hall!.Guests.StartDialog();
        Hear(foe.Name.Of(game.Game.Texts));

        void Hear(string words)
        {
            game.Press("Captain/Above/Bubble/Body");
            game.WaitFor<StoryUIForm>();
            Assert.Contains(words, game.Text("Words"));
            while (game.Forms.Has<StoryUIForm>())
            {
                game.Press("Next");
                game.Pass(0.5);
            }
        }
    }

    [Fact]
    public void A_guest_who_has_said_everything_does_not_silence_the_others()
    {
        using var game = new GameDriver();
        DialogData talks = game.NewPlayer().DialogData;
        foreach (StoryItemData story in Account.Instance.StoryData.StoryList)
            Account.Instance.StoryData.AddDialogProgress(story.StoryGuid, "Captain");
        foreach (string guest in new[] { "Captain", "Clerk" })
            (talks.NpcDialogDic[guest], talks.WeightDic[guest].WeightDic[DialogType.Defeat]) = ([DialogType.Defeat], [guest == "Clerk" ? 1 : 0]);
        game.Finish(game.Game.LoadHall());
        Assert.Null(game.Find("Captain/Above/Bubble"));
        Assert.NotNull(game.Find("Clerk/Above/Bubble"));
    }

    [Fact]
    public void The_scene_that_ends_a_story_leads_it_on()
    {
        using var game = new GameDriver(1080, 1920);
        Account account = game.NewPlayer();
        Flowchart scene = Database.Find<Flowchart>("lio-lamp-2")!;
        Guid story = scene.Blocks[Flowchart.Beginning].OfType<FishMoveTo>().Single().StoryGuid;
        account.StoryData.StartNewStory(story);
        while (account.StoryData.Find(story)!.ItemStageIndex < 3)
            account.StoryData.UpdateStoryStage(story);
        game.Open(StoryUIForm.OpenAsync(scene));
        game.Press("Next");
        game.Pass(0.5);
        game.Press("Next");
        game.Pass(4.8);
        game.Photograph("story-scene");
        game.Pass(2);
        Assert.Equal(4, account.StoryData.Find(story)!.ItemStageIndex);
        game.Press("Next");
        game.WaitFor("its end", () => !game.Forms.Has<StoryUIForm>());
        Assert.Single(Bartender.Held);
        game.ExpectNoErrors();
    }

    sealed class Mistake : StoryCommand
    {
        public override string? Execute(int answer) => throw new InvalidOperationException("Nobody knows what comes now.");
    }

    [Fact]
    public void A_story_with_a_mistake_lets_the_player_go()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        StoryUIForm form = game.Finish(StoryUIForm.OpenAsync(new Flowchart { Blocks = { [Flowchart.Beginning] = [new Mistake()] } }));
        game.WaitFor("end of the talk", () => !game.Forms.Has<StoryUIForm>());
        Assert.True(form.Told.IsFaulted);
        game.ExpectNoErrors();
    }
}
