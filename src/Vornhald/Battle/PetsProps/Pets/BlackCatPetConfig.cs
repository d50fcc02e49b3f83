namespace Vornhald.Battle.PetsProps;

/// <summary>Whoever comes near it has bad luck for a while: everything hurts more.</summary>
public sealed class BlackCatPetConfig : PetBaseConfig
{
    // By level.
    public List<float> Radius = [];
    /// <summary>Seconds of bad luck.</summary>
    public List<float> BuffTime = [];
    /// <summary>0.5 is half as much damage again.</summary>
    public List<float> DamageAdd = [];

    public override void SkillInvoke(BattleContext battle, Entity pet) => battle.Start(async left =>
    {
        int level = Account.Instance.PetData.GetPetItemLevel(Guid) - 1;
        battle.Particles.Create(new(SpriteSheetParticleValue.DecelerationRing)
        {
            Parent = pet, Scale = new(Radius[level]), LifeTime = SkillTime[level],
        });
        for (float time = SkillTime[level]; time > 0; time -= battle.PassedInFrame)
        {
            foreach (ref readonly var unit in battle.Get<Quadrants>().Units.Near(battle.World.Get<Translation>(pet).XY, Radius[level]))
            {
                if (battle.World.Has<Enemy>(unit.Entity))
                    battle.World.Put(unit.Entity, new Vulnerable { DamageAdd = DamageAdd[level], Time = BuffTime[level] });
            }
            await Wait.Frame(left);
        }
    });
}
