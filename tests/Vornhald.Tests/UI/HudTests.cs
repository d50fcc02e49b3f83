using System.Numerics;
using Ecs;
using Vornhald.Battle.Core;
using Vornhald.Battle.Events;
using Vornhald.Battle.PetsProps;
using Vornhald.Config;
using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>What the instruments of a battle say about props, drinks and wounds.</summary>
public sealed class HudTests : InBattle
{
    static PropBaseConfig Prop<T>() => Database.Get<PropsDatabase>()!.Values.OfType<T>().Cast<PropBaseConfig>().First();

    void Take(PropBaseConfig prop)
    {
        BattleContext.Current!.Events.Raise(new OnClaimAirDropPropsEvent(new AirDropData(prop.Guid, AirDropFrom.Endless), default));
        game.Pass(0.3);
    }

    float Left(int place) => game.Find("PropTimerArea")!.Children[place].Find("PropProgress")!.Get<Image>()!.FillAmount;

    /// <summary>The key 2 clears the picture for whoever films it.</summary>
    [Fact]
    public void A_battle_can_be_filmed_without_its_instruments()
    {
        game.Strike(Key.Two);
        Assert.NotNull(game.Find("BattleInfoUIForm"));
        game.Game.Stage.RecordMode = true;
        game.Strike(Key.Two);
        Assert.Null(game.Find("BattleInfoUIForm"));
        game.Photograph("film");
        game.Strike(Key.Two);
        Assert.NotNull(game.Find("BattleInfoUIForm"));
        game.ExpectNoErrors();
    }

    [Fact]
    public void Props_tell_how_long_they_help_and_crates_when_they_come()
    {
        BattleContext battle = BattleContext.Current!;
        battle.Frame.Find<Vornhald.OuterSystem.AirDropSystem>()!.WaitPropList.AddRange(
            [new(Prop<MagnetPropConfig>().Guid, AirDropFrom.Endless), new(Prop<LockHpPropConfig>().Guid, AirDropFrom.Endless)]);
        Take(Prop<HpRecoveryPropConfig>());
        game.Pass(3);
        float before = Left(0);
        Take(Prop<HpRecoveryPropConfig>()); // makes the first last longer
        Assert.True(Left(0) > before);
        Take(Prop<MagicIcePropConfig>());
        Assert.Equal(2, game.Find("PropTimerArea")!.Children.Count);
        game.Game.Stage.Director.PlayVulnerableEffect();
        game.Pass(0.12);
        game.Photograph("hud");
        Assert.NotNull(game.Find("AirDrop"));
        game.Haste = 4;
        game.Pass(10);
        Assert.Single(game.Find("PropTimerArea")!.Children);
        game.ExpectNoErrors();
    }

    [Fact]
    public void The_pause_shows_what_was_drunk()
    {
        game.Game.Stage.Director.BartendPossessEffectDatas.Add(new BartendPossessEffectData { Guid = Bartender.Recipes[0].Guid, isFormula = true });
        game.Press("Menu");
        game.WaitFor("drink", () => game.Find("Drinks")?.Children.Count == 1);
        game.Pass(0.5);
        game.Click(game.Find("Drinks")!.Children[0].Rect().Center);
        game.WaitFor<BartendingLiquorUIForm>();
        game.Pass(0.5);
        game.Photograph("pause-drink");
        Assert.Null(game.Find("Cast"));
        game.ExpectNoErrors();
    }
}
