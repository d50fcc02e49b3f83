namespace Vornhald.Battle.Buffs;

/// <summary>The hero's own shots don't push him.</summary>
public struct ImmuneRecoil : IBuffData
{
    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class ImmuneRecoilBuffSystem : BuffSystem<ImmuneRecoil>;
