namespace Vornhald.Battle.Combat;

/// <summary>What a hit feels like: flash, tremble, push. The damage comes later.</summary>
sealed class HitReactionSystem : DamageStep
{
    internal const float FlashTime = 0.5f;
    const float ShakeStrength = 3;

    void ShakeJob(Job j, ref Shake shake, ref SpriteTransform picture)
    {
        var random = j.Rng();
        var offset = new Vector2(random.NextFloat(), random.NextFloat()) * (Dt * shake.Value * ShakeStrength);
        picture.PosOffset += new Vector3(offset, 0);
        if ((shake.Time -= Dt) <= 0)
            j.Remove<Shake>(j.Self);
    }

    [None<Dead>]
    void BeAttackEffectJob(in Buf<DamageEvent> hits, ref SpriteColor color)
    {
        if (hits.Count > 0)
            color.WhiteProgressTimer = FlashTime;
    }

    [All<Player>, None<Dead>]
    void CoinBoomAttackForceJob(Job j, in PlayerForceEvent push, ref Buf<ForceEvent> forces)
    {
        if (push.ForceEvent.Value != 0)
            forces.Add(push.ForceEvent);
        j.Remove<PlayerForceEvent>(j.Self);
    }

    /// <summary>Pushes the unit once a tick, by the first hit that can.</summary>
    [All<Translation>, None<Dead, Player>]
    void Push(Job j, in DefenseData defense, in Buf<DamageEvent> hits, ref Buf<ForceEvent> forces)
    {
        if (hits.Count == 0 && forces.Count == 0)
            return;
        foreach (ref readonly var hit in hits.Span)
        {
            if (Push(hit, defense, ref forces))
                break;
        }
        j.Put(j.Self, new Shake(1, 1));
    }

    /// <summary>Resistance counts by the pause between the hits of the same bullet.</summary>
    public static bool Push(in DamageEvent hit, in DefenseData defense, ref Buf<ForceEvent> forces)
    {
        float distance = Math.Max(0.5f * hit.DamageColdDown, Math.Abs(hit.RepulseForce))
            - hit.DamageColdDown * defense.AntiRepulseForce;
        if (distance <= 0 || hit.RepulseForce == 0)
            return false;
        forces.Add(new(MathF.CopySign(EcsMath.LToV(distance, ForceEvent.Braking), hit.RepulseForce), hit.RepulseVector));
        return true;
    }
}
