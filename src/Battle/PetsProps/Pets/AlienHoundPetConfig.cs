namespace Vornhald.Battle.PetsProps;

/// <summary>Runs to where the hero has left most gems, and sends him whatever lies on its way there and back.</summary>
public sealed class AlienHoundPetConfig : PetBaseConfig
{
    /// <summary>How close together gems lie that are one heap.</summary>
    const float Heap = 5;

    // These lists go by the pet's level.
    /// <summary>How far from the hero it looks.</summary>
    public List<float> Radius = [];
    /// <summary>How far around itself it gathers gems.</summary>
    public List<float> PickUpRange = [];
    public GhostWitchBuffValue PickUpSpeed = new();

    public override void SkillInvoke(BattleContext battle, Entity pet) => battle.Start(async left =>
    {
        World world = battle.World;
        float range = PickUpRange[Level];
        if (FindHeap(battle, Radius[Level]) is not { } heap)
            return;
        battle.Services.AudioEvent.StartEvent("event:/Props/Props-Magnet");
        world.Put(pet, new AlienHoundSkill { Pos = heap, PickUpSpeed = PickUpSpeed.Value(Level) });
        while (world.Has<AlienHoundSkill>(pet)
            || Vector2.Distance(world.Get<Translation>(pet).XY, battle.Services.CenterControlComponent.PlayerPosProp) > MaxRange)
        {
            PetSkills.Gather(battle, world.Get<Translation>(pet).XY, range, withCoins: false);
            await Wait.Frame(left);
        }
    });

    static Vector2? FindHeap(BattleContext battle, float radius)
    {
        var gems = new List<Vector2>();
        foreach (ref readonly QuadrantData thing in battle.Get<Quadrants>().Props.Near(battle.Services.CenterControlComponent.PlayerPosProp, radius))
        {
            if (battle.World.Has<Exp>(thing.Entity))
                gems.Add(thing.Pos);
        }
        return gems.GroupBy(static gem => (MathF.Floor(gem.X / Heap), MathF.Floor(gem.Y / Heap))).MaxBy(static heap => heap.Count())?.Last();
    }
}
