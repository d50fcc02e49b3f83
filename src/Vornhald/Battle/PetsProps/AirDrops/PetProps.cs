namespace Vornhald.Battle.PetsProps;

// Props for pets.

/// <summary>Calls one more pet.</summary>
public class PetTransportPropConfig : PropBaseConfig
{
    public sealed override void Invoke(BattleContext battle, Vector2 place) => PetFactory.CreateRandom(battle, 1, place);
}

/// <summary>The same, for those that lie about during a battle: taken as soon as the hero is there.</summary>
public sealed class FunctionPetTransportPropConfig : PetTransportPropConfig
{
    protected override bool SkipPickAnim => true;
}

/// <summary>Every pet that isn't busy uses its skill.</summary>
public sealed class PetSkillPropConfig : PropBaseConfig
{
    public override void Invoke(BattleContext battle, Vector2 place)
    {
        foreach (Entity pet in battle.Get<StagePets>().StagePetEntitys)
        {
            PetBaseConfig config = Database.Get<PetsDatabase>()!.Find(battle.World.Get<Pet>(pet).PetGuid)!;
            if (!config.NoActiveSkill && battle.World.Get<PetBehavior>(pet).Behavior == PetBehaviorType.Search)
                config.UseSkill(battle, pet);
        }
    }
}
