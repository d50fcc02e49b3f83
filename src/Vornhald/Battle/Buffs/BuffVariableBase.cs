namespace Vornhald.Battle.Buffs;

/// <summary>A configured buff, given to the hero, a weapon, its shots or whoever they hit.</summary>
public abstract class BuffVariableBase;
