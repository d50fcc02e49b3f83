namespace Vornhald.Battle.Buffs;

/// <summary>Shields take the damage, and come back after a while without any.</summary>
public struct Shield : IBuffData
{
    [Sum] public IntNumeric ShieldCount;
    [Sum] public FloatNumeric ResetColdDown;
    [Sum] public FloatNumeric ShieldHp;

    // These change while it lasts.
    [Keep, GoesOn] public float ResetTimer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>What his shields could still take when the night was interrupted.</summary>
public record struct FormerShields(float Hp);

/// <summary>Brings the layers back, one after the other. What hits do to them is the shield's own matter.</summary>
sealed class ShieldBuffSystem : BuffSystem<Shield>
{
    const float DefaultSize = 1.18f, InFront = -0.1f;

    [All<Shield>, None<Buf<ShieldEvent>>]
    void Prepare(Job j) => j.Add<Buf<ShieldEvent>>(j.Self);

    void Return(Job j, in Shield shield, in FormerShields former, ref Buf<ShieldEvent> layers)
    {
        float full = shield.ShieldHp.Value;
        for (float left = former.Hp; left > 0 && layers.Count < shield.ShieldCount.Value; left -= full)
            AddLayer(j, ref layers, Math.Min(full, left));
        j.Remove<FormerShields>(j.Self);
    }

    [None<Dead, Destroy>]
    void Restore(Job j, ref Shield shield, ref Buf<ShieldEvent> layers, in Buf<DamageEvent> hits)
    {
        float pause = shield.ResetColdDown.Value, full = shield.ShieldHp.Value;
        if (hits.Count > 0 && !j.Has<LockHp>(j.Self))
            shield.ResetTimer = pause;
        if ((shield.ResetTimer -= Dt) > 0)
            return;
        shield.ResetTimer = pause;
        if (layers.Count >= shield.ShieldCount.Value)
            return;
        foreach (ref ShieldEvent layer in layers)
        {
            if (layer.Hp >= full)
                continue;
            layer.Hp = full;
            return;
        }
        AddLayer(j, ref layers, full);
    }

    void AddLayer(Job j, ref Buf<ShieldEvent> layers, float hp)
    {
        float size = (j.TryGet(j.Self, out NeedHpBar bar) ? bar.HeadPos.Y / 3 : DefaultSize) + layers.Count / 3f;
        Entity particle = Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.Shield)
        {
            Position = new Vector3(0, 0, InFront * (layers.Count + 1)), Scale = new Vector3(size), Parent = j.Self, IgnoreZ = true,
        });
        if (layers.Count > 0)
            Particles.Switch(j, layers[layers.Count - 1].Particle, (int)SpriteSheetParticleValue.InnerShield);
        layers.Add(new ShieldEvent { Hp = hp, Particle = particle, Size = size });
    }
}
