namespace Vornhald.Battle.Enemies;

/// <summary>A behaviour that a creature, or a skill of a boss, has for a while.</summary>
public interface IUnitLogic
{
    /// <summary>Seconds left; -1 is for ever.</summary>
    float Duration { get; set; }
}

/// <summary>Asks for a copy of a behaviour. Stands in the buffer of the entity that holds the behaviour's values.</summary>
public record struct ActingOnEntityUnitLogic(Entity Value, ComponentType ComponentType);

/// <summary>The entity of a boss's skill.</summary>
public struct SkillData;

/// <summary>Rests again once its behaviour is over.</summary>
public struct DisableWhenComplete;
