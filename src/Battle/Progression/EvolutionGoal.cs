namespace Vornhald.Battle.Progression;

/// <summary>What a weapon carries of what it needs, and what its blessings make of it; nothing yet while it has none.</summary>
public readonly record struct EvolutionGoal(int Parts, int AllParts, int Blessings, int AllBlessings, WeaponEvoType Type, SuperEquipmentConfig? Config)
{
    public bool IsReached => Parts >= AllParts && Blessings >= AllBlessings;
    /// <summary>Whatever blessing comes now, it leads nowhere else.</summary>
    public bool IsSettled => Type == WeaponEvoType.Mixed || Blessings >= AllBlessings;
}
