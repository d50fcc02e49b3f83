namespace Vornhald.Battle.Combat;

/// <summary>Another body that overlaps this one in this tick.</summary>
/// <param name="Late">The seconds since it might have been hit again, when its pause ended within this tick.</param>
public record struct CollisionEvent(Entity Other, float Late = 0);

/// <summary>A body whose contacts are ignored for some seconds.</summary>
public record struct ImmuneCollision(Entity Other, float Timer)
{
    /// <summary>Spares whoever was just hit. What a tick was late isn't lost, or quick time would bring fewer hits.</summary>
    public ImmuneCollision(in CollisionEvent contact, float seconds) : this(contact.Other, seconds - contact.Late) { }
}

public enum ShapeType
{
    Box,
    Circle,
}

/// <summary>The outline that touches others. It grows with the scale of its entity, and size 0 switches it off.</summary>
public struct ColliderShape2D
{
    public ShapeType ShapeType;
    public Vector2 Center;
    public Vector2 Size;
    public float Radius;

    public static ColliderShape2D Circle(float radius, Vector2 center = default) =>
        new() { ShapeType = ShapeType.Circle, Radius = radius, Center = center };
    public static ColliderShape2D Box(Vector2 size, Vector2 center = default) =>
        new() { ShapeType = ShapeType.Box, Size = size, Center = center };

    public readonly float Acreage => ShapeType == ShapeType.Circle ? MathF.PI * Radius * Radius : Size.X * Size.Y;
}

/// <summary>
/// Takes part in contacts: two bodies meet when each belongs to a layer that the other looks for.
/// Together with <see cref="ColliderShape2D"/>; those with a buffer of <see cref="CollisionEvent"/> get to know.
/// </summary>
public record struct TriggerBody(uint BelongsTo, uint CollidesWith)
{
    const uint EnemyLayer = 1, WeaponLayer = 2, PlayerLayer = 4, HarmfulNeutralLayer = 8;

    public static readonly TriggerBody Weapon = new(WeaponLayer, EnemyLayer);
    public static readonly TriggerBody Enemy = new(EnemyLayer, WeaponLayer | HarmfulNeutralLayer);
    public static readonly TriggerBody Player = new(PlayerLayer, WeaponLayer | HarmfulNeutralLayer);
    public static readonly TriggerBody HarmfulNeutral = new(HarmfulNeutralLayer, EnemyLayer | PlayerLayer);
    public static readonly TriggerBody CreatureTrap = new(HarmfulNeutralLayer, EnemyLayer);
    /// <summary>Tramples its own kind.</summary>
    public static readonly TriggerBody Trampling = new(EnemyLayer | WeaponLayer, EnemyLayer | WeaponLayer);
    /// <summary>Hurts both sides.</summary>
    public static readonly TriggerBody Explosion = new(EnemyLayer | WeaponLayer, EnemyLayer | PlayerLayer);

    /// <summary>Makes a new effect touch enemies, from its first tick on.</summary>
    public static void Arm(Job j, Entity effect, in ColliderShape2D shape, Vector2 place, float size)
    {
        j.Put(effect, LocalToWorld.At(place, size));
        j.Put(effect, shape);
        j.Put(effect, Weapon);
        j.Add<Buf<CollisionEvent>>(effect);
        j.Add<Buf<ImmuneCollision>>(effect);
    }
}
