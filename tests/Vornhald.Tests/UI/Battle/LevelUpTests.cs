namespace Tests.UI.Battle;

public class LevelUpTests
{
    [Fact]
    public void A_new_level_offers_cards_and_the_battle_waits_for_the_choice()
    {
        using var game = new BattleDriver();
        int level = game.Gains.Level;
        game.Director.EnqueModifyExp(game.Gains.LevelUpNeed(level + 1));
        game.Ui.WaitFor<LevelUpChooseUIForm>();
        game.Ui.Pass(0.6);
        game.Ui.Photograph("battle/level-up");
        float time = game.Director.Time;
        game.Ui.Pass(1);
        Assert.Equal(time, game.Director.Time);

        game.Ui.Press("UpgradePartItem");
        game.Ui.WaitFor("the battle", () => game.Director.Time > time);
        WeaponDetail weapon = game.Gains.WeaponDictionary[0];
        Assert.Equal(1, weapon.WeaponParts.Count + weapon.BlessParts.Count);
        Assert.Equal(level + 1, game.Gains.Level);
        game.Ui.Pass(0.5);
        game.Ui.Photograph("battle/hud");
    }

    [Fact]
    public void The_pause_screen_holds_the_battle()
    {
        using var game = new BattleDriver();
        game.Ui.Press("Menu");
        game.Ui.WaitFor<PauseUIForm>();
        game.Ui.Pass(0.6);
        game.Ui.Photograph("battle/pause");
        float time = game.Director.Time;
        game.Ui.Pass(1);
        Assert.Equal(time, game.Director.Time);
        game.Ui.Press("Continue");
        game.Ui.WaitFor("the battle", () => game.Director.Time > time);
    }
}
