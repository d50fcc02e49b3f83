using Vornhald.Battle.Core;
using Vornhald.Battle.Director;
using Vornhald.Battle.PetsProps;
using Vornhald.Config;
using Vornhald.PlayerData;

namespace Tests.UI;

public sealed class PetArrivalTests : InBattle
{
    [Fact]
    public void A_pet_of_the_player_comes_out_of_its_kennel_while_the_battle_rests()
    {
        PetBaseConfig crab = Database.Get<PetsDatabase>()!.Values.OfType<MagneticMaidPetConfig>().Single();
        BattleContext battle = BattleContext.Current!;
        battle.Loadout.Pets.Add(new LoadoutPet { Guid = crab.Guid, IsCarried = true });
        new FunctionPetTransportPropConfig().Invoke(battle, battle.Services.CenterControlComponent.PlayerPosProp);
        game.WaitFor<PetTransportUIForm>();
        game.Pass(1);
        game.Photograph("pet-arrival");
        Assert.True(battle.Clock.IsPaused);
        Assert.True(battle.Get<StagePets>().ExistPetInBattle(battle.World, crab.Guid));
        game.Press("Leave");
        game.WaitFor("battle", () => !battle.Clock.IsPaused);
        Assert.NotNull(game.Find("PetTimer"));
        game.ExpectNoErrors();
    }
}
