using Tests.Battle.Director;

namespace Bench;

/// <summary>
/// Tells how much each weapon has done, with whatever its shots left burning. Only hit points that a creature still had
/// count, so a cannon doesn't shine on sprats.
/// </summary>
sealed class DamageLedger
{
    const int MostOwners = 20_000;

    readonly Dictionary<Entity, WeaponDetail> owners = [];
    readonly List<Entity> found = [];
    Query? shots;
    readonly Dictionary<WeaponDetail, (float Dealt, float Fair)> accounts = [];
    readonly Dictionary<WeaponDetail, int> falls = [];

    public float Total { get; private set; }
    /// <summary>What no weapon has dealt, and what creatures took because somebody had weakened them.</summary>
    public float Helped { get; private set; }

    /// <summary>
    /// What the weapon has dealt as part of what it would have, had all he carried at the time been alike but for what he has
    /// put on them: a new one counts as one thing, and each part or blessing as another.
    /// </summary>
    public float FairShare(WeaponDetail weapon) =>
        accounts.GetValueOrDefault(weapon) is { Fair: > 0 } account ? account.Dealt / account.Fair : 0;

    /// <summary>Hit points that creatures have lost by it.</summary>
    public float Dealt(WeaponDetail weapon) => accounts.GetValueOrDefault(weapon).Dealt;

    /// <summary>How many creatures got the last blow from it.</summary>
    public int Falls(WeaponDetail weapon) => falls.GetValueOrDefault(weapon);

    /// <summary>A player who is asked before each tick, and so lets the ledger see each.</summary>
    public Func<HeadlessBattle, Vector2> Watch(Func<HeadlessBattle, Vector2> player) => battle =>
    {
        Note(battle);
        return player(battle);
    };

    /// <summary>Reads the hits that the next tick will take off.</summary>
    void Note(HeadlessBattle battle)
    {
        List<WeaponDetail> weapons = battle.Gains.WeaponDictionary;
        foreach (WeaponDetail weapon in weapons)
            owners.TryAdd(weapon.WeaponEntity, weapon);
        foreach (Entity shot in Find(shots ??= battle.World.Query<EquipmentLogicData>()))
        {
            if (owners.TryGetValue(battle.World.Get<EquipmentLogicData>(shot).EquipmentEntity, out WeaponDetail? owner))
                owners.TryAdd(shot, owner);
        }
        if (owners.Count > MostOwners)
            Forget(battle.World);
        foreach (ref readonly Kill kill in battle.Battle.Get<Kills>().All)
        {
            if ((OwnerOf(kill.Killer) ?? OwnerOf(kill.Bullet)) is { } killer)
                falls[killer] = Falls(killer) + 1;
        }
        float before = Total;
        foreach (Entity creature in Find(battle.Director.Night.Creatures.Fighting))
            Note(battle.World, creature);
        float unit = (Total - before) / weapons.Sum(Things);
        foreach (WeaponDetail weapon in weapons)
        {
            var (dealt, fair) = accounts.GetValueOrDefault(weapon);
            accounts[weapon] = (dealt, fair + unit * Things(weapon));
        }
    }

    List<Entity> Find(Query query)
    {
        found.Clear();
        query.Collect(found);
        return found;
    }

    /// <summary>Shots are remembered beyond their end, for the flames that they leave, but not all night.</summary>
    void Forget(World world)
    {
        foreach (Entity shot in owners.Keys)
        {
            if (!world.Exists(shot))
                owners.Remove(shot);
        }
    }

    static int Things(WeaponDetail weapon) => 1 + weapon.WeaponParts.Count + weapon.BlessParts.Count;

    void Note(World world, Entity creature)
    {
        float left = world.Get<HPData>(creature).Hp.CurrentValue;
        float weakness = world.TryGet(creature, out Vulnerable vulnerable) ? vulnerable.DamageAdd : 0;
        foreach (ref readonly DamageEvent hit in world.Get<Buf<DamageEvent>>(creature).Span)
        {
            float damage = Math.Min(Math.Max(left, 0), new DamageFactors
            {
                Vulnerability = weakness,
                AgainstElites = world.Get<Enemy>(creature).Elite && world.TryGet(hit.AttackerBullet, out ExtraDamageToBossAndElite extra) ? extra.DamageIncrease
                    : 0,
                Defense = world.Get<DefenseData>(creature).Defense, Time = hit.MulByDeltaTime ? BattleClock.Tick : 1,
            }.Apply(hit.Damage));
            left -= damage;
            Total += damage;
            WeaponDetail? owner = OwnerOf(hit.Attacker) ?? OwnerOf(hit.AttackerBullet);
            Helped += owner == null ? damage : damage * weakness / (1 + weakness);
            weakness = 0; // only the first hit finds it
            if (owner != null)
            {
                var (dealt, fair) = accounts.GetValueOrDefault(owner);
                accounts[owner] = (dealt + damage, fair);
            }
        }
    }

    WeaponDetail? OwnerOf(Entity source) => owners.GetValueOrDefault(source);
}
