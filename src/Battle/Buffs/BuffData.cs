namespace Vornhald.Battle.Buffs;

/// <summary>A buff is a component of whoever it acts on. Each kind is a type of its own.</summary>
public interface IBuffData
{
    /// <summary>The thing or creature that caused it.</summary>
    Entity Creator { get; set; }
    /// <summary>Seconds left; -1 lasts for ever.</summary>
    float Time { get; set; }
}

/// <summary>A buff for the hero, which drinks, talents and blessings can give him: content names it with "StatEntry" behind it.</summary>
public interface IHeroBuff : IBuffData;

/// <summary>A buff of which somebody has the strongest: of two weapons the weaker one mustn't spoil what the other does.</summary>
public interface IGraded : IBuffData
{
    /// <summary>How much it does. NaN is neither more nor less than another one.</summary>
    float Strength { get; }
}

/// <summary>
/// Marks an entity that gives a buff to others: it holds the buff as they will get it, and a list of who is next.
/// </summary>
public struct BuffCreator;

/// <summary>Asks the creator of a buff to put it on somebody.</summary>
public record struct ActingOnEntityBuffer(Entity Creator, Entity Value);

/// <summary>A giver of a buff on a weapon, and how often it gives it.</summary>
public interface IBuffCreatorData
{
    Entity Value { get; set; }
    ComponentType BuffType { get; set; }
    float Probability { get; set; }
    GiveBuff Give { set; }
}

/// <summary>Puts the buff of its creator on somebody.</summary>
public delegate void GiveBuff(Job j, Entity creator, Entity weapon, Entity bullet);

/// <summary>Gives the buff to every new shot of the weapon, at once: its first hit may be too soon for a request.</summary>
public record struct BulletBuffCreatorData(Entity Value, ComponentType BuffType, float Probability, GiveBuff Give) : IBuffCreatorData;

/// <summary>Gives the buff to whoever is hit.</summary>
public record struct AttackBuffCreatorData(Entity Value, ComponentType BuffType, float Probability) : IBuffCreatorData
{
    GiveBuff IBuffCreatorData.Give { set { } }
}

/// <summary>A kind of buff that the unit is spared, as often as the probability says.</summary>
public record struct ImmuneBuffData(ComponentType BuffType, float Probability);
