namespace Vornhald.Battle.Buffs;

/// <summary>A ring that hurts and pushes whoever it touches.</summary>
public struct RipplingCircle
{
    public float Damage;
    public float Repulse;
    public float MaxRadius;
    public float Radius;
    /// <summary>0 stays as it is.</summary>
    public float Speed;
    public float RipplingDamageColdDown;
    public Entity EquipmentEntity;

    public static Entity Create(
        Job j, Particles particles, SpriteSheetParticleValue look, Vector2 place, float size, in RipplingCircle circle)
    {
        Entity ring = particles.Create(j, new CreateParticleEvent(look) { Position = new Vector3(place, 0), Scale = new Vector3(size) });
        j.Put(ring, circle);
        TriggerBody.Arm(j, ring, ColliderShape2D.Circle(1), place, size);
        return ring;
    }
}
