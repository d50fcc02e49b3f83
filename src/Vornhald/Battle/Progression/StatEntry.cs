namespace Vornhald.Battle.Progression;

/// <summary>A configured bonus, applied to the hero when a battle starts or when it is won there.</summary>
public abstract class StatEntry
{
    public abstract void Invoke(World world, Entity hero);
}
