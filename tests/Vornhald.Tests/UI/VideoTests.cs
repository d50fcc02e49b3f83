using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>Whoever pays in a battle with a video gets what he was offered, and the battle goes on.</summary>
public sealed class VideoTests : InBattle
{
    static BattleContext Battle => BattleContext.Current!;
    readonly PaidVideos videos = new();

    public VideoTests() => game.Game.Ads.Init(videos);

    void Watch(string button)
    {
        game.Pass(1);
        game.Press(button);
        game.Pass(1);
    }

    void ExpectBattle()
    {
        game.WaitFor("battle", static () => !Battle.Clock.IsPaused);
        Assert.Equal([typeof(BattleInfoUIForm)], game.Forms.GetAll().Select(static form => form.GetType()));
        float time = game.Game.Stage.Director.Time;
        game.Pass(0.5);
        Assert.True(game.Game.Stage.Director.Time > time);
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_revival()
    {
        Battle.World.Get<MechanicsData>(Battle.Hero).ReviveCount = 0;
        Battle.World.Get<HPData>(Battle.Hero).Hp.CurrentValue = 0;
        Battle.World.Put(Battle.Hero, new Dead());
        game.WaitFor<BattleFinishUIForm>();
        Watch("AdReborn");
        ExpectBattle();
        Assert.False(Battle.World.Has<Dead>(Battle.Hero));
    }

    [Fact]
    public void A_magnet()
    {
        videos.PaysLate = true;
        SendUIMessage(UIMessageKey.ShowMagnetAdReward);
        game.Pass(1);
        game.Press("MagnetAdReward");
        Watch("Confirm");
        ExpectBattle();
    }

    [Fact]
    public void Other_cards()
    {
        Battle.World.Get<MechanicsData>(Battle.Hero).FreshCount = 0;
        Task gained = Gains.ModifyExp(Gains.LevelUpNeed(2));
        game.WaitFor<LevelUpChooseUIForm>();
        Watch("Refresh");
        game.Pass(1);
        game.Click(game.Find("UpgradeInfo")!.Children[0].Rect().Center);
        game.Finish(gained);
        ExpectBattle();
    }

    [Fact]
    public void Other_weapons_in_a_chest()
    {
        Battle.Events.Raise(new OnClaimTreasureChestEvent(Rarity.Rare));
        game.WaitFor("weapons", () => game.Find("Weapons")?.Children.Count == 3);
        Watch("Refresh");
        game.Pass(1);
        game.Press("NewWeapon");
        ExpectBattle();
        Assert.Equal(2, Gains.WeaponCount);
    }

    [Fact]
    public void Another_shelf_between_loops()
    {
        Task left = new BattleScreens().OpenEndlessStore(isSmall: false);
        game.WaitFor("shelf", () => game.Find("Items")?.Children.Count >= 4);
        Watch("Refresh");
        game.Pass(1);
        game.Press("Continue");
        game.Finish(left);
        ExpectBattle();
    }

    /// <summary>Two things over a battle may close in either order.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void The_battle_rests_until_the_last_thing_over_it_is_gone(bool formFirst)
    {
        var show = new TaskCompletionSource();
        Task shown = TimeSystem.PauseFor(() => show.Task);
        game.Open<PauseUIForm>();
        void End(bool form)
        {
            if (form)
                game.Finish(game.Forms.Get<PauseUIForm>()!.Close());
            else
                show.SetResult();
            game.Pass(0.2);
        }
        End(formFirst);
        Assert.True(Battle.Clock.IsPaused);
        End(!formFirst);
        game.Finish(shown);
        ExpectBattle();
    }
}
