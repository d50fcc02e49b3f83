namespace Vornhald.Battle.PetsProps;

/// <summary>The pets of this battle, and what some of them do for all others.</summary>
public sealed class StagePets
{
    public List<Entity> StagePetEntities { get; } = [];

    /// <summary>The share of the usual pause between two skills that is left to all pets.</summary>
    public float PetSkillColdDownRatio { get; set; } = 1;
    /// <summary>Groups come so much faster while the hero is in a frenzy.</summary>
    public float FanaticismEnemySpawnAddRatio { get; set; }
    /// <summary>How much stronger the skills of all pets are.</summary>
    public float GhostWitchBuffRatio { get; set; }

    public bool ExistPetInBattle(World world, Guid pet) => StagePetEntities.Exists(entity => world.Get<Pet>(entity).PetGuid == pet);

    /// <summary>Tells who is there, and how much luck they have brought.</summary>
    public (List<Guid> Pets, float Luck) Record(World world)
    {
        float luck = 0;
        foreach (Entity pet in StagePetEntities)
            luck = world.TryGet(pet, out Diviner fortune) ? fortune.TotalAddLucky : luck;
        return (StagePetEntities.ConvertAll(pet => world.Get<Pet>(pet).PetGuid), luck);
    }

    /// <summary>Gives a weapon that the hero has just taken what the player's pets have learnt.</summary>
    public void GetNewWeaponImprove(BattleContext battle, Entity weapon)
    {
        foreach (PetAttributeBaseConfig trait in StagePetEntities.SelectMany(pet =>
            PetAttributeBaseConfig.Of(battle.Loadout.Pet(battle.World.Get<Pet>(pet).PetGuid)?.Traits)))
            trait.Improve(battle.World, weapon);
    }
}
