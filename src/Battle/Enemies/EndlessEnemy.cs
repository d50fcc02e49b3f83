namespace Vornhald.Battle.Enemies;

/// <summary>A creature of an endless run that hasn't grown with the loops yet.</summary>
public struct EndlessEnemy
{
    public bool IgnoreSpeedAdd;
    /// <summary>What curses add to it, in shares of what it will be.</summary>
    public float MoreHp, MoreSpeed, MoreAtk;
}

/// <summary>A behaviour that a creature keeps only in some loops; -1 as last is for ever.</summary>
public record struct EndlessUnitLogicData(ComponentType UnitLogic, Int2 UseLoop);

/// <summary>The boss has been announced.</summary>
public struct BossAppearance;
