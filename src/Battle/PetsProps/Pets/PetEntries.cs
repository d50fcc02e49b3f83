namespace Vornhald.Battle.PetsProps;

/// <summary>A trait of a pet that changes the pet itself.</summary>
public abstract class PetEntry
{
    public abstract void Invoke(World world, Entity pet);
}

public sealed class AddPetAttackRatio : PetEntry
{
    public float Ratio;
    public override void Invoke(World world, Entity pet) => world.Get<PetBehavior>(pet).AttackAddRatio += Ratio;
}

/// <summary>0.2 is a fifth less waiting.</summary>
public sealed class ReducePetSkillCd : PetEntry
{
    public float Ratio;
    public override void Invoke(World world, Entity pet) => world.Get<PetBehavior>(pet).ColdDownValueReduceRatio += Ratio;
}
