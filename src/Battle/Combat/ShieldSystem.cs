namespace Vornhald.Battle.Combat;

/// <summary>The front layer of a shield takes whole hits; its last one breaks it and is swallowed with the rest.</summary>
sealed class ShieldSystem : DamageStep
{
    const float LockTime = 0.5f;

    void ShieldNegatesDamageLogic(
        Job j, in MechanicsData rules, in DefenseData defense, ref Buf<ShieldEvent> layers, ref Buf<DamageEvent> hits)
    {
        if (layers.Count == 0)
            return;
        ref var front = ref layers[layers.Count - 1];
        for (int i = hits.Count - 1; i >= 0; i--)
        {
            front.Hp -= Arrive(j, hits[i], isFirst: i == 0, defense.Defense);
            if (front.Hp <= 0)
            {
                hits.Clear();
                Break(j, (1 + rules.LockHpRatio) * LockTime, ref layers);
                return;
            }
            hits.RemoveSwap(i);
        }
    }

    void Break(Job j, float lockTime, ref Buf<ShieldEvent> layers)
    {
        var broken = layers[layers.Count - 1];
        layers.RemoveSwap(layers.Count - 1);
        j.Kill(broken.Particle);
        j.Put(j.Self, new LockHp { Time = lockTime });
        j.Add<ReleaseShieldBreakShockWave>(j.Self);
        if (layers.Count > 0)
            Particles.Switch(j, layers[layers.Count - 1].Particle, (int)SpriteSheetParticleValue.Shield);
        Particles.Create(j, new(SpriteSheetParticleValue.ShieldBroken)
        {
            Parent = j.Self, Scale = new(broken.Size),
        });
    }
}
