namespace Vornhald.Battle.Buffs;

/// <summary>Goes for somebody; for the hero once that one is gone.</summary>
[Keep]
public struct FollowTarget : IBuffData
{
    public Entity Target;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}
