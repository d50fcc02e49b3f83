namespace Vornhald.Battle.Enemies;

/// <summary>The creature stands while it does something else.</summary>
public struct StopMove;
