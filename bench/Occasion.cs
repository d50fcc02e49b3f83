using Engine;
using Tests.Battle.Director;

namespace Bench;

/// <summary>What a part waits for. Where that hardly ever happens, a part seems to do nothing.</summary>
/// <param name="Words">When it is.</param>
sealed record Occasion(string Words)
{
    /// <summary>How a player steers who wants to gain by the part.</summary>
    public Func<HeadlessBattle, Vector2>? Steer { get; private init; }
    public float Toughness { get; private init; } = 1;
    /// <summary>Prepares the night, the same way with the part and without it.</summary>
    public Action<HeadlessBattle, WeaponDetail> Prepare { get; private init; } = static (_, _) => { };
    public Action<HeadlessBattle> EachSecond { get; private init; } = static _ => { };

    /// <summary>None for a part that always does something.</summary>
    public static Occasion? Of(WeaponConfig weapon, PartConfig part) =>
        part.EquipmentBuff.Concat(part.BulletBuff).Concat(part.AttackBuff).Select(buff => Of(weapon, buff)).FirstOrDefault(static occasion => occasion != null);

    static Occasion? Of(WeaponConfig weapon, BuffVariableBase buff) => buff switch
    {
        BuffVariable<StaticBonus> => new("while the hero stands still") { Steer = ScriptedPlayer.StandStill },
        BuffVariable<CyclotronSlash> => new("while the hero walks to and fro") { Steer = WeaponBalance.Pace },
        BuffVariable<BeInjuredReleaseRoundBullet> or BuffVariable<BeInjuredAttackToPlayerPos> or BuffVariable<QuickSpell> or BuffVariable<EmotionalConnection>
            or BuffVariable<EnemyApproachAdditionalAttack> =>
            new("while the crowd is upon him") { Steer = WeaponBalance.Pace },
        BuffVariable<KillGetAdditionalAttack> or BuffVariable<DeathCross> or FireflyParasitismStatEntry =>
            new("where many fall") { Toughness = 0.3f },
        BuffVariable<KillEnemyCountIncreaseDamage> { Value: var growth } when growth.PerDamageIncreaseNeedKillCount * growth.MaxTimes is var kills =>
            new($"after {kills} kills") { Prepare = (battle, _) => battle.Battle.Frame.Find<LevelStatisticsSystem>()!.KillEnemyCnt = kills },
        BuffVariable<ExtraDamageToBossAndElite> => new("against elites") { EachSecond = MakeElites },
        BuffVariable<AttributeResonator> { Value.PartGuid: var kind } when weapon.FindPart(kind) is { } counted => new("with the two that it counts")
        {
            Prepare = (battle, held) =>
            {
                battle.Gains.AddPartItem(held, new WeaponPart(counted));
                battle.Gains.AddPartItem(held, new WeaponPart(counted));
            },
        },
        _ => null,
    };

    static void MakeElites(HeadlessBattle battle)
    {
        foreach (Entity creature in battle.Director.Night.Creatures.Fighting.ToList())
            battle.World.Get<Enemy>(creature).Elite = true;
    }
}
