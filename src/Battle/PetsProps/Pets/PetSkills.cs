namespace Vornhald.Battle.PetsProps;

/// <summary>What the skills of several pets have in common.</summary>
static class PetSkills
{
    /// <summary>Sends all gems around a place to the hero.</summary>
    public static void Gather(BattleContext battle, Vector2 place, float radius, bool withCoins)
    {
        World world = battle.World;
        foreach (ref readonly QuadrantData thing in battle.Get<Quadrants>().Props.Near(place, radius))
        {
            if (world.Has<Exp>(thing.Entity) || withCoins && world.Has<Coin>(thing.Entity))
                world.Get<Props>(thing.Entity).Pick = true;
        }
    }
}
