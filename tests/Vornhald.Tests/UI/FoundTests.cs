namespace Tests.UI;

public class FoundTests : InBattle
{
    /// <summary>A curiosity, a pet out of its kennel, a magnet: each is a line at the edge.</summary>
    [Fact]
    public void Found_things_dont_stop_the_fight()
    {
        BattleContext battle = BattleContext.Current!;
        CollectionConfig[] found = [.. Database.Get<CollectionDatabase>().Values.Take(2)];
        foreach (CollectionConfig item in found)
            battle.Events.Raise(new OnClaimStoryItemEvent(item.Guid));
        Expect(found[1].Name.Of(game.Game.Texts));
        PetBaseConfig crab = Database.Get<PetsDatabase>().Values.OfType<MagneticMaidPetConfig>().First();
        battle.Loadout.Pets.Add(new LoadoutPet { Guid = crab.Guid, IsCarried = true });
        new FunctionPetTransportPropConfig().Invoke(battle, battle.Services.CenterControlComponent.PlayerPosProp);
        Expect(crab.Name.Of(game.Game.Texts));
        Assert.NotNull(game.Find("PetTimer"));
        game.Photograph("battle-note");
        SendUIMessage(UIMessageKey.ShowMagnetAdReward);
        Expect(game.Game.Texts.Get("Script", "Magnet.Came"));
        game.Game.Stage.Director.SaveMoment();
        Assert.Equal(found.Select(static item => item.Guid), game.Game.Stage.Director.Snapshot!.m_CollectionList);
        game.ExpectNoErrors();

        void Expect(string words)
        {
            game.Pass(0.7);
            Assert.Contains(words, game.Text("TipsText"));
            Assert.False(battle.Clock.IsPaused);
        }
    }
}
