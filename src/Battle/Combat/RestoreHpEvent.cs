namespace Vornhald.Battle.Combat;

public enum RestoreType
{
    Instant,
    /// <summary>Hit points per second while the timer runs.</summary>
    Continuous,
    LeechLife,
}

/// <summary>A heal waiting in the buffer of a unit.</summary>
public record struct RestoreHpEvent(float Value, RestoreType RestoreType = RestoreType.Instant, float Timer = 0);
