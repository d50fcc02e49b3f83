namespace Vornhald.Battle.Buffs;

/// <summary>Shots push the hero back.</summary>
public struct Recoil : IBuffData
{
    [Keep] public SpriteSheetParticleValue EffectId;
    [Replace] public float RepulseForce;
    /// <summary>Only while the player doesn't steer.</summary>
    [Replace] public bool IsStillUse;
    /// <summary>Away from where the weapon looks, not from where it shoots.</summary>
    [Replace] public bool IsUseStandardQuaternion;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class RecoilBuffVariable : BuffVariable<Recoil>;
