namespace Vornhald.Battle.Core;

/// <summary>
/// A rule of the battle. <see cref="BattleFrame"/> knows when it runs: it is named there, or derived from a rule that says
/// <see cref="RunsInAttribute"/>.
/// </summary>
public abstract class BattleSystem : WorldSystem
{
    protected BattleContext Battle { get; private set; } = null!;
    protected BattleServices Services => Battle.Services;
    protected BattleClock Clock => Battle.Clock;
    protected BattleEvents Events => Battle.Events;
    protected Particles Particles => Battle.Particles;
    protected DamageNumbers Numbers { get; private set; } = null!;
    protected BloodHandler Blood { get; private set; } = null!;
    protected PathFindingGrid Map { get; private set; } = null!;
    /// <summary>The hero and all enemies, to ask who is near.</summary>
    protected SpatialHash Units { get; private set; } = null!;

    internal void Join(BattleContext battle)
    {
        Battle = battle;
        Map = battle.Get<PathFindingGrid>();
        Units = battle.Get<Quadrants>().Units;
        Numbers = battle.Get<DamageNumbers>();
        Blood = battle.Get<BloodHandler>();
        Join(battle.World);
    }
}
