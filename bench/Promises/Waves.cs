using Engine;
using Tests.Battle.Director;
using Vornhald.Battle.Entities;
using Vornhald.Battle.Progression;

namespace Bench.Promises;

/// <summary>
/// The waves of a real night, which tell whether a part is worth having. Creatures are tough enough for what evolved weapons
/// do, and the hero can't fall.
/// </summary>
sealed record Waves(WeaponConfig Weapon, WeaponEvoType Colour, PartConfig? Part = null) : Trial
{
    const int Toughness = 40, Coins = 300, WarmUp = 40, Seeds = 3;

    public override Sight Play(float seconds)
    {
        var sight = new Sight();
        sight["damage a second"] = Enumerable.Range(1, Seeds).Average(seed => Play(seconds, (uint)seed));
        return sight;
    }

    float Play(float seconds, uint seed)
    {
        using App app = Balance.NewApp();
        var ledger = new DamageLedger();
        HeadlessBattle battle = new Night([]).Begin(app, seed, ledger.Watch(Weapon.WeaponLogicVariable is ChainSawVariable ? WeaponBalance.Pace : ScriptedPlayer.Fight),
            static battle => battle.Director.LiquorData = new LiquorData { ReplaceDefaultWeapon = true });
        battle.World.Get<MechanicsData>(battle.Hero).EnemyHpAddRatio += Colour == WeaponEvoType.Basic ? Toughness / 10 : Toughness;
        battle.Director.LoadEnemy();
        battle.GetsUp = static _ => true;
        battle.Gains.ExpRatio = 0;
        battle.Gains.MaxWeaponCount = 1;
        battle.Gains.ModifyCoin(Coins);
        WeaponDetail held = battle.Gains.GetWeapon(Weapon, isDefault: true);
        if (Part != null)
            battle.Gains.AddPartItem(held, new WeaponPart(Part));
        battle.Gains.EvoWeapon(held, Colour);
        battle.Play(WarmUp);
        float before = ledger.Total;
        for (int i = 0; i < seconds; i++)
        {
            battle.World.Get<HPData>(battle.Hero).Hp.Reset();
            battle.Play(1);
        }
        battle.Leave();
        return (ledger.Total - before) / seconds;
    }
}
