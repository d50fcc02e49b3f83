namespace Vornhald.Battle.Buffs;

/// <summary>Makes the hero's shots larger and shorter for a while when he is hurt.</summary>
public struct EmotionalConnection : IBuffData
{
    [Sum] public float SizeAddRate;
    [Sum] public float Duration;

    // These change while it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>What the weapon's shots have gained and lost.</summary>
public struct EmotionalConnectionUpdate { public float Size; public float Duration; }

sealed class EmotionalConnectionBuffSystem : BuffSystem<EmotionalConnection>
{
    /// <summary>However long it lasts, shots that fly still get where they do something.</summary>
    const float MostLoss = 0.2f;

    [None<EmotionalConnectionUpdate>]
    void Start(Job j, ref EmotionalConnection buff, ref EquipmentData weapon)
    {
        if (!j.TryGet(Hero, out Buf<DamageEvent> hits) || hits.Count == 0)
            return;
        buff.Timer = 0;
        weapon.BulletSize.More(buff.SizeAddRate);
        float shorter = Math.Min(buff.Duration, MostLoss);
        weapon.BulletDuration.More(-shorter);
        j.Put(j.Self, new EmotionalConnectionUpdate { Size = buff.SizeAddRate, Duration = shorter });
    }

    void End(Job j, ref EmotionalConnection buff, in EmotionalConnectionUpdate effect, ref EquipmentData weapon)
    {
        if ((buff.Timer += Dt) < buff.Duration)
            return;
        weapon.BulletSize.NoMore(effect.Size);
        weapon.BulletDuration.NoMore(-effect.Duration);
        j.Remove<EmotionalConnectionUpdate>(j.Self);
    }
}
