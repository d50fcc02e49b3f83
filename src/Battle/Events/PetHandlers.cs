namespace Vornhald.Battle.Events;

sealed class OnPetUseSkillEventDispatcher : BaseEcsEventDispatcher<OnPetUseSkillEvent>
{
    protected override void Invoke(OnPetUseSkillEvent arg) => Content.Pets.Find(arg.PetGuid)?.UseSkill(Battle, arg.Entity);
}
