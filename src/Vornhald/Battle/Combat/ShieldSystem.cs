/*
 * Sets the hits waiting on a unit against the last layer in its shield buffer. Absorb removes each
 * hit it has paid for, and calls Break once the layer has no points left.
 */
namespace Vornhald.Battle.Combat;

/// <summary>The front layer of a shield takes whole hits; its last one breaks it and is swallowed with the rest.</summary>
sealed class ShieldSystem : DamageStep
{
    const float LockTime = 0.5f;

    void Absorb(
        Job j, in MechanicsData rules, in DefenseData defense, ref Buf<ShieldEvent> layers, ref Buf<DamageEvent> hits)
    {
        if (layers.Count == 0)
            return;
        ref var front = ref layers[layers.Count - 1];
        // Backwards, because RemoveSwap fills the gap with the last hit, which has been counted by
        // then.
        for (int i = hits.Count - 1; i >= 0; i--)
        {
            front.Hp -= defense.CalcDamage(hits[i], Dt, false);
            if (front.Hp <= 0)
            {
                hits.Clear();
                Break(j, rules, ref layers);
                return;
            }
            hits.RemoveSwap(i);
        }
    }

    static void Break(Job j, in MechanicsData rules, ref Buf<ShieldEvent> layers)
    {
        var broken = layers[layers.Count - 1];
        layers.RemoveSwap(layers.Count - 1);
        j.Kill(broken.Particle);
        // With a LockHpRatio of 0 the lock lasts 0.5 seconds, with 0.5 it lasts 0.75.
        j.Put(j.Self, new LockHp { Time = (1 + rules.LockHpRatio) * LockTime });
        j.Add<ReleaseShieldBreakShockWave>(j.Self);
        Effects.Create(j, new(SpriteSheetParticleValue.ShieldBroken)
        {
            Parent = j.Self, Scale = new(broken.Size),
        });
    }
}
