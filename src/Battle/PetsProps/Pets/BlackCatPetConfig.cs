namespace Vornhald.Battle.PetsProps;

/// <summary>Brings bad luck for a while to whoever comes near it: everything hurts more.</summary>
public sealed class BlackCatPetConfig : PetBaseConfig
{
    // These values go by the pet's level.
    public GhostWitchBuffValue Radius = new();
    /// <summary>Seconds of bad luck.</summary>
    public GhostWitchBuffValue BuffTime = new();
    /// <summary>0.5 is half as much damage again.</summary>
    public GhostWitchBuffValue DamageAdd = new();

    public override void SkillInvoke(BattleContext battle, Entity pet)
    {
        var (radius, badLuck) = (Radius.Value(Level), new Vulnerable { DamageAdd = DamageAdd.Value(Level), Time = BuffTime.Value(Level) });
        battle.Particles.Create(new(SpriteSheetParticleValue.DecelerationRing) { Parent = pet, Scale = new(2 * radius), LifeTime = SkillTime[Level] });
        battle.Repeat(SkillTime[Level], () =>
        {
            foreach (ref readonly QuadrantData unit in battle.Get<Quadrants>().Units.Near(battle.World.Get<Translation>(pet).XY, radius))
            {
                if (battle.World.Has<Enemy>(unit.Entity))
                    battle.World.Give(unit.Entity, badLuck, anew: true);
            }
        });
    }
}
