using Engine;
using Tests.Battle.Director;

namespace Bench.Promises;

/// <summary>
/// The waves of a real night, which tell whether a part is worth having. Creatures are tough enough for what evolved weapons
/// do, and the hero can't fall.
/// </summary>
sealed record Waves(WeaponConfig Weapon, WeaponEvoType Colour, PartConfig? Part = null) : Trial
{
    const int Coins = 300, WarmUp = 25;

    /// <summary>A part that was there before the one that is tried.</summary>
    public PartConfig? Beside { get; init; }
    /// <summary>The number of nights.</summary>
    public int Seeds { get; init; } = 2;
    /// <summary>Chance says hardly anything any more.</summary>
    public Waves Often => this with { Seeds = 8 };
    public override Trial Closer => this with { Seeds = 32 };

    /// <summary>How the weapon wants to be held, if it does.</summary>
    public Func<HeadlessBattle, Vector2>? Steer { get; init; }
    /// <summary>How much tougher creatures are than usual. Where a weapon fells all who come, a better one does no more damage.</summary>
    public int Toughness { get; init; } = Colour == WeaponEvoType.Basic ? 15 : 150;

    public override Sight Play(float seconds)
    {
        var sight = new Sight();
        (float Damage, float Lost)[] nights = [.. Enumerable.Range(1, Seeds).Select(seed => Play(seconds, (uint)seed))];
        sight["damage a second"] = nights.Average(static night => night.Damage);
        sight["health lost a second"] = nights.Average(static night => night.Lost);
        double variance = nights.Average(night => Math.Pow(night.Damage - sight["damage a second"], 2));
        sight.Doubt = Math.Sqrt(variance / Math.Max(1, Seeds - 1)) / Math.Max(1, sight["damage a second"]);
        return sight;
    }

    (float Damage, float Lost) Play(float seconds, uint seed)
    {
        using App app = Balance.NewApp();
        var ledger = new DamageLedger();
        HeadlessBattle battle = new Night([]).Begin(app, seed,
            ledger.Watch(Steer ?? (Weapon.WeaponLogicVariable is ChainSawVariable ? WeaponBalance.Pace : ScriptedPlayer.Fight)),
            static battle => battle.Director.LiquorData = new LiquorData { ReplaceDefaultWeapon = true });
        battle.World.Get<MechanicsData>(battle.Hero).EnemyHpAddRatio += Toughness;
        battle.Director.Night.Creatures.LoadEnemy();
        battle.GetsUp = static _ => true;
        battle.Gains.ExpRatio = 0;
        battle.Gains.MaxWeaponCount = 1;
        battle.Gains.ModifyCoin(Coins);
        WeaponDetail held = battle.Gains.GetWeapon(Weapon, isDefault: true);
        foreach (PartConfig part in new[] { Beside, Part }.OfType<PartConfig>())
            battle.Gains.AddPartItem(held, new WeaponPart(part));
        battle.Gains.EvoWeapon(held, Colour);
        battle.Play(WarmUp);
        (float before, float lost) = (ledger.Total, 0);
        for (int i = 0; i < seconds; i++)
        {
            ref HPData health = ref battle.World.Get<HPData>(battle.Hero);
            lost += i == 0 ? 0 : Math.Max(0, health.Hp.MaxValue.Value - health.Hp.CurrentValue);
            health.Hp.Reset();
            battle.Play(1);
        }
        battle.Leave();
        return ((ledger.Total - before) / seconds, lost / seconds);
    }
}
