namespace Vornhald.Battle.Progression;

/// <summary>One side of what the hero has gained in this battle, with the state that it needs. It asks the others by <see cref="Gains"/>.</summary>
abstract class GainsPart(HeroGains gains, BattleContext battle)
{
    protected HeroGains Gains => gains;
    protected BattleContext Battle => battle;
    protected World World => battle.World;
    protected BattleServices Services => battle.Services;
    protected Entity Hero => battle.Hero;
    protected bool IsEndless => Services.EnemySpawn.IsEndless;
    protected List<WeaponDetail> Weapons => gains.WeaponDictionary;
    protected BattleSnapshot? Recording => battle.Night?.Diary.Recording;
    /// <summary>The dice of all parts, so that one seed gives one battle.</summary>
    protected Random Dice => gains.Dice;
}
