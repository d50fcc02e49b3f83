using Vornhald.PlayerData;

namespace Tests.UI;

public class ComeBackTests
{
    [Theory]
    [InlineData("Continue")]
    [InlineData("GiveUp")]
    public void An_interrupted_battle_is_offered_once(string choice)
    {
        using var game = new GameDriver();
        game.Finish(game.Game.LoadResource(null));
        MapConfig map = Database.Get<MapDatabase>()!.Values[0];
        HeroConfig hero = Database.Get<HeroDatabase>()!.Values[0];
        game.Game.Save.BinarySave(BattleSnapshot.FileName, new BattleSnapshot
        {
            m_IsValid = true, m_MapGuid = map.Guid, m_MapMode = MapMode.Easy, m_HeroGuid = hero.Guid,
            m_HeroSkinGuid = hero.HeroSkinConfigs[0].Guid, m_Hp = 40, m_Coin = 120, m_Time = 95, m_Level = 3,
            m_BattleWeaponDetails = [new() { m_IsDefault = true, m_WeaponGuid = hero.WeaponParam.Guid }],
        });
        game.Game.Start();
        game.Press("Agreement");
        game.Press("StartGame");
        game.WaitFor<ComeBackUIForm>();
        game.Pass(0.6);
        game.Photograph("come-back");
        game.Press(choice);
        if (choice == "Continue")
        {
            game.WaitFor<BattleInfoUIForm>();
            Assert.InRange(game.Game.Stage.Director.Time, 95, 110);
        }
        else
        {
            game.WaitFor<RewardUIForm>();
            Assert.Equal(120, Account.Instance.Coin.Value);
            Assert.Null(game.Game.Stage.FindInterrupted());
        }
        game.ExpectNoErrors();
    }
}
