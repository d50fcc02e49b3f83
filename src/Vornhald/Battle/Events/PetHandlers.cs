namespace Vornhald.Battle.Events;

sealed class OnPetsArriveEventDispatcher : BaseEcsEventDispatcher<OnPetsArriveEvent>
{
    protected override void Invoke(OnPetsArriveEvent arg)
    {
        foreach (var guid in Account.Instance.PetData.CarryPetList)
        {
            if (Database.Get<PetsDatabase>()?.Find(guid) is { } pet)
                PetFactory.Create(Battle, pet, Battle.Services.CenterControlComponent.PlayerPosProp);
        }
    }
}

sealed class OnPetUseSkillEventDispatcher : BaseEcsEventDispatcher<OnPetUseSkillEvent>
{
    protected override void Invoke(OnPetUseSkillEvent arg)
    {
        if (Database.Get<PetsDatabase>()?.Find(arg.PetGuid) is not { } pet)
            return;
        ref PetBehavior behavior = ref Battle.World.Get<PetBehavior>(arg.Entity);
        if (pet.DelayedSkill)
            behavior.NoActiveSkill = true; // until the skill says so
        else
            behavior.SwitchTo(PetBehaviorType.Attack);
        pet.SkillInvoke(Battle, arg.Entity);
        if (!pet.DelayedSkill)
            PetBaseConfig.CreateWitchTemplate(Battle, arg.Entity);
    }
}
