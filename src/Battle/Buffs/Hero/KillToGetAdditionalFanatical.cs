namespace Vornhald.Battle.Buffs;

/// <summary>Kills of the weapon fill the gauge of the frenzy faster.</summary>
[Keep]
public struct KillToGetAdditionalFanatical : IBuffData
{
    public float Magnification;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class KillToGetAdditionalFanaticalBuffSystem : BuffSystem<KillToGetAdditionalFanatical>
{
    Query weapons = null!;
    readonly List<Entity> found = [];

    protected override void OnCreate() => weapons = World.Query<KillToGetAdditionalFanatical, KillData>(typeof(BuffCreator));

    /// <summary>Fills the gauge, which all weapons share.</summary>
    protected override bool Begin()
    {
        base.Begin();
        if (!World.Has<FanaticismData>(Hero) || World.Has<FanaticismStatus>(Hero) || World.Has<BanFanaticism>(Hero))
            return true;
        found.Clear();
        weapons.Collect(found);
        ref FanaticismData gauge = ref World.Get<FanaticismData>(Hero);
        foreach (Entity weapon in found)
        {
            gauge.Value += gauge.PerKillIncreaseValue * World.Get<KillData>(weapon).KillPerFrame
                * World.Get<KillToGetAdditionalFanatical>(weapon).Magnification;
        }
        return true;
    }
}
