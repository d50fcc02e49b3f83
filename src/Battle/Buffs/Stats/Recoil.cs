namespace Vornhald.Battle.Buffs;

/// <summary>Shots push the hero back.</summary>
public struct Recoil : IBuffData
{
    [Keep] public SpriteSheetParticleValue EffectId;
    /// <summary>The push of a whole attack, however many volleys it has. A weapon that attacks sooner than by itself pushes less each time.</summary>
    [Max] public float RepulseForce;
    /// <summary>Whether it pushes only while the player doesn't steer.</summary>
    [Replace] public bool IsStillUse;
    /// <summary>Whether it pushes away from where the weapon looks, and not from where it shoots.</summary>
    [Replace] public bool IsUseStandardQuaternion;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

[After<ContinuousFiringBuffSystem>] // repeated shots push, too
sealed class RecoilBuffSystem : BuffSystem<Recoil>
{
    const float InFront = -0.1f;

    void Push(Job j, in Recoil recoil, in Buf<GenerateJob> shots, in EquipmentData weapon, in Parent holder, in LocalToWorld place)
    {
        if (shots.Count == 0 || recoil.IsStillUse && Services.Control.JoyStickValue != Vector2.Zero
            || j.Has<ImmuneRecoil>(j.Self) || j.Has<StillState>(holder.Value))
            return;
        float angle = recoil.IsUseStandardQuaternion ? weapon.StandardAngle : shots[0].CurrentAngle;
        Vector2 way = EcsMath.ToVector(angle);
        float share = Math.Min((float)shots.Count / Math.Max(weapon.BulletCount.Value, 1), 1);
        if (weapon.Pause < weapon.ColdDown.BasicValue)
            share *= weapon.Pause / weapon.ColdDown.BasicValue;
        if (j.TryGet(j.Self, out ContinuousFiring again))
            share /= 1 + again.ExtraCount;
        j.Append(holder.Value, ForceEvent.Over(recoil.RepulseForce * share, -way, j.Self));
        if (recoil.EffectId == SpriteSheetParticleValue.None)
            return;
        Entity effect = Particles.Create(j, new CreateParticleEvent(recoil.EffectId)
        {
            Position = new Vector3(place.Position + weapon.EmissionPosOffset, InFront),
            Scale = new Vector3(weapon.BulletSize.Value), IgnoreZ = true,
        });
        j.Set(effect, new Rotation(angle));
    }
}
