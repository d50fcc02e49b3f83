namespace Vornhald.Battle.PetsProps;

/// <summary>Makes pets.</summary>
static class PetFactory
{
    public static Entity Build(BattleContext battle, PetBaseConfig config, Vector2 place)
    {
        int level = Account.Instance.PetData.GetPetItemLevel(config.Guid) - 1;
        Entity pet = battle.World.Create(
            new Pet { PetGuid = config.Guid }, new Translation(place), new Rotation(), new NonUniformScale(1), new LocalToWorld(),
            new PetMove
            {
                MaxRange = config.MaxRange, ColdDownRange = config.ColdDownRange, SpeedRange = config.SpeedRange,
                Direction = Vector2.UnitX, TargetDir = Vector2.UnitX,
            },
            new PetBehavior
            {
                ColdDownValue = config.SkillColdDownTime[level], SkillTime = config.SkillTime[level],
                NoActiveSkill = config.NoActiveSkill, MoveWhenSkill = config.MoveWhenSkill,
            },
            SpriteColor.White, new SpriteUv(), new SpritePivot { Value = config.Pivot }, new SpriteMatrix(), new SpriteTransform { Scale = 1 });
        battle.AddAnimator(pet, config.SpriteReference.Address);
        return pet;
    }
}
