namespace Vornhald.Battle.Events;

sealed class OnPetUseSkillEventDispatcher : BaseEcsEventDispatcher<OnPetUseSkillEvent>
{
    protected override void Invoke(OnPetUseSkillEvent arg) => Database.Get<PetsDatabase>()?.Find(arg.PetGuid)?.UseSkill(Battle, arg.Entity);
}
