namespace Vornhald.Battle.Movement;

/// <summary>Whom a change of the ground concerns.</summary>
public enum Walkable
{
    Enemy,
    Player,
    All,
}
