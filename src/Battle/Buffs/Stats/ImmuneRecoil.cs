namespace Vornhald.Battle.Buffs;

/// <summary>The weapon's shots don't push the hero. Those of his others may.</summary>
public struct ImmuneRecoil : IBuffData
{
    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class ImmuneRecoilBuffSystem : BuffSystem<ImmuneRecoil>;
