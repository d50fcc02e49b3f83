namespace Vornhald.Battle.Buffs;

/// <summary>Lets whoever the shot kills explode, to both sides and up and down.</summary>
public struct DeathCross : IBuffData
{
    public Explode Explode;
    /// <summary>0 is no limit.</summary>
    public float ExplodeMaxScale;
    /// <summary>Its damage, as a part of the weapon's attack.</summary>
    public float BulletDamageRatio;
    /// <summary>Its push, as a part of the weapon's.</summary>
    public float BulletRepulseRatio;

    [Replace] public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class DeathCrossBuffSystem : BuffSystem<DeathCross>
{
    const float Shown = 0.6f, Delay = 0.2f;

    [None<Destroy>]
    void Burst(Job j, in DeathCrossTarget target)
    {
        DeathCross cross = target.Cross;
        float scale = target.EnemyArea * cross.Explode.Scale;
        if (cross.ExplodeMaxScale > 0)
            scale = Math.Min(scale, cross.ExplodeMaxScale);
        Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.DeathCross)
        {
            Position = new Vector3(target.Pos, 0), Scale = new Vector3(scale), LifeTime = Shown,
        });
        Explode bar = cross.Explode;
        bar.Scale = scale;
        bar.DelayExplode = Delay;
        bar.Damage = target.Bullet.Atk.Value * cross.BulletDamageRatio;
        bar.RepulseForce = target.Bullet.RepulseForce.Value * cross.BulletRepulseRatio;
        bar.IsUseBulletDamage = bar.IsUseBulletSize = bar.isUseRepulse = false; // they are in it already
        ExplodeLogic.Create(j, bar, target.Bullet, target.Weapon, target.Pos);
        bar.ColliderShape2D.Size = new Vector2(bar.ColliderShape2D.Size.Y, bar.ColliderShape2D.Size.X);
        ExplodeLogic.Create(j, bar, target.Bullet, target.Weapon, target.Pos);
        j.Add<Destroy>(j.Self);
    }
}
