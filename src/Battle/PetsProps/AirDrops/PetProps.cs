namespace Vornhald.Battle.PetsProps;

// Props for pets.

/// <summary>Calls one more pet: one that he takes along, else one that he left at home, else a stray. His own make an entrance.</summary>
public class PetTransportPropConfig : PropBaseConfig
{
    public sealed override void Invoke(BattleContext battle, Vector2 place)
    {
        PetBaseConfig[] absent = [.. PetFactory.Absent(battle)];
        PetBaseConfig[] own = [.. absent.Where(pet => battle.Loadout.Pet(pet.Guid) is { IsCarried: true })];
        if (own.Length == 0)
            own = [.. absent.Where(pet => battle.Loadout.Pet(pet.Guid) != null)];
        PetBaseConfig[] candidates = own.Length > 0 ? own : absent;
        if (candidates.Length == 0)
            return;
        PetBaseConfig pet = candidates[battle.World.Random.NextInt(candidates.Length)];
        PetFactory.Create(battle, pet, place);
        if (own.Length == 0)
            return;
        battle.Start(async left =>
        {
            await TimeSystem.WaitResume(left);
            await TimeSystem.PauseFor(() => battle.Night?.Screens.ShowPet(pet.Guid) ?? Task.CompletedTask);
        });
    }
}

/// <summary>Brings a pet in the same way, and lies about during a battle: it is taken as soon as the hero is there.</summary>
public sealed class FunctionPetTransportPropConfig : PetTransportPropConfig
{
    protected override bool SkipPickAnim => true;
}

/// <summary>Lets every pet use its skill that isn't busy.</summary>
public sealed class PetSkillPropConfig : PropBaseConfig
{
    public override void Invoke(BattleContext battle, Vector2 place)
    {
        foreach (Entity pet in battle.Get<StagePets>().StagePetEntities)
        {
            if (battle.World.Get<PetBehavior>(pet) is { Behavior: PetBehaviorType.Search, NoActiveSkill: false })
                Content.Pets.Find(battle.World.Get<Pet>(pet).PetGuid)!.UseSkill(battle, pet);
        }
    }
}
