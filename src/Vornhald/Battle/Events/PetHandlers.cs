namespace Vornhald.Battle.Events;

sealed class OnPetsArriveEventDispatcher : BaseEcsEventDispatcher<OnPetsArriveEvent>
{
    protected override void Invoke(OnPetsArriveEvent arg)
    {
        foreach (var guid in Account.Instance.PetData.CarryPetList)
        {
            if (!Battle.Get<StagePets>().ExistPetInBattle(Battle.World, guid) && Database.Get<PetsDatabase>()?.Find(guid) is { } pet)
                PetFactory.Create(Battle, pet, Battle.Services.CenterControlComponent.PlayerPosProp);
        }
    }
}

sealed class OnPetUseSkillEventDispatcher : BaseEcsEventDispatcher<OnPetUseSkillEvent>
{
    protected override void Invoke(OnPetUseSkillEvent arg) => Database.Get<PetsDatabase>()?.Find(arg.PetGuid)?.UseSkill(Battle, arg.Entity);
}
