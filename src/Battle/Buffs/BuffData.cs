namespace Vornhald.Battle.Buffs;

/// <summary>A buff is a component of whoever it acts on. Each kind is a type of its own.</summary>
public interface IBuffData
{
    /// <summary>Who caused it.</summary>
    Entity Creator { get; set; }
    /// <summary>Seconds left; -1 lasts.</summary>
    float Time { get; set; }
}

/// <summary>One for the hero, which drinks, talents and blessings can give him: content names it with "StatEntry" behind it.</summary>
public interface IHeroBuff : IBuffData;

/// <summary>
/// Marks an entity that gives a buff to others: it holds the buff as they will get it, and a list of who is next.
/// </summary>
public struct BuffCreator;

/// <summary>Asks the creator of a buff to put it on somebody.</summary>
public record struct ActingOnEntityBuffer(Entity Creator, Entity Value);

/// <summary>On a weapon: who gives a buff, and how often.</summary>
public interface IBuffCreatorData
{
    Entity Value { get; set; }
    ComponentType BuffType { get; set; }
    float Probability { get; set; }
    GiveBuff Give { set; }
}

/// <summary>Puts the buff of its creator on somebody.</summary>
public delegate void GiveBuff(Job j, Entity creator, Entity weapon, Entity bullet);

/// <summary>Every new shot of the weapon gets the buff, at once: its first hit may be too soon for a request.</summary>
public record struct BulletBuffCreatorData(Entity Value, ComponentType BuffType, float Probability, GiveBuff Give) : IBuffCreatorData;

/// <summary>Whoever is hit gets the buff.</summary>
public record struct AttackBuffCreatorData(Entity Value, ComponentType BuffType, float Probability) : IBuffCreatorData
{
    GiveBuff IBuffCreatorData.Give { set { } }
}

/// <summary>A kind of buff that the unit is spared, as often as the probability says.</summary>
public record struct ImmuneBuffData(ComponentType BuffType, float Probability);
