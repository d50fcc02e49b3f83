using Tests.Battle.Director;

namespace Bench.Promises;

/// <summary>Looks at a night in each tick: what lies about, how the hero and the creatures fare, and for how long something is otherwise.</summary>
sealed class EveningWatch(HeadlessBattle battle)
{
    const float Near = 7;
    const int TicksFromLookToLook = 6;
    static readonly Type[] statuses = [typeof(OnFire), typeof(Drunk), typeof(Vulnerable), typeof(Dizziness), typeof(Imprison), typeof(Freeze),
        typeof(AccumulateWound)];

    readonly World world = battle.World;
    readonly Sight sight = new();
    readonly HashSet<Entity> known = [];
    readonly List<(string Name, Func<int> New)> things = [];
    readonly Dictionary<Entity, float> health = [];
    readonly List<(string Name, Func<bool> IsSo)> states = [];
    readonly List<(string Status, Query Holders)> holders = [.. statuses.Select(status => (status.Name, battle.World.Query([status, typeof(Enemy)])))];
    Vector2 last;
    float hp = -1;
    int ticks;

    void Count(string name, double value) => sight[name] += value;

    /// <summary>Counts from now on how long something is otherwise than now.</summary>
    public void Begin()
    {
        Lying<TreasureChest>("chests", static _ => 1);
        Lying<AirDrop>("crates", static _ => 1);
        Lying<Coin>("worth of coins", static coin => coin.Count);
        Lying<Exp>("worth of gems", static gem => (int)gem.Count);
        Lying<EnemyMaterial>("ingredients", static _ => 1);
        Lying<Pet>("pets", static _ => 1);
        HPData life = world.Get<HPData>(battle.Hero);
        float pace = world.Get<SpeedData>(battle.Hero).Value, light = battle.Battle.Frame.Find<ColorChangeSystem>()!.GlobalLightIntensity;
        (float attack, float pause) = Weapon;
        var control = battle.Battle.Get<WeaponControl>();
        Query frozen = world.Query<Enemy, Freeze>(), waves = world.Query<ShockWave>(typeof(Player)), lights = world.Query<Light>(typeof(Player));
        Query guns = world.Query<EquipmentData, SelfDestroy>();
        int allLights = lights.Count;
        states.AddRange([
            ("out of reach", () => world.Has<LockHp>(battle.Hero)), ("frost", () => frozen.Count > 0),
            ("frenzy", () => world.Has<FanaticismStatus>(battle.Hero)),
            ("healing", () => world.Get<HPData>(battle.Hero).HpRecovery > life.HpRecovery),
            ("running", () => world.Get<SpeedData>(battle.Hero).Value > pace * 1.01f),
            ("harder hits", () => Weapon.Attack > attack * 1.01f), ("shorter pauses", () => Weapon.Pause < pause * 0.99f),
            ("rest", () => !control.EnableGenerateJob),
            ("waves", () => waves.Count > 0), ("a brighter night", () => battle.Battle.Frame.Find<ColorChangeSystem>()!.GlobalLightIntensity > light + 0.01f),
            ("lights", () => lights.Count > allLights), ("another weapon", () => guns.Count > 0),
        ]);
    }

    readonly List<(float Second, Action Happens)> events = [];

    /// <summary>Brings the same events to both of two nights, so that only what waits for them makes a difference.</summary>
    public void BringEvents()
    {
        world.Get<DefenseData>(battle.Hero).DamageReduction += 2;
        world.Get<Player>(battle.Hero).Lucky.BasicValue += 20;
        world.Get<HPData>(battle.Hero).HpRecovery += 1;
        var wounds = new BuffVariable<AccumulateWound>
        {
            Value = new()
            {
                Value = 1, ReduceValue = 1, DamageRatio = 0.35f, BloodExplodeTime = 1, ExceedValue = 1,
                SameBulletJudge = true, Time = -1
            }
        };
        battle.Gains.WeaponDictionary.ForEach(weapon => wounds.AddBulletBuff(world, weapon.WeaponEntity));
        void Wound() => world.Get<HPData>(battle.Hero).Hp.CurrentValue = 0.2f * world.Get<HPData>(battle.Hero).Hp.MaxValue.Value;
        Wound();
        events.Add((10, () => world.Get<FanaticismData>(battle.Hero).Value = 1));
        events.AddRange([(33, Wound), (33, () => world.Put(battle.Hero, new LockHp { Time = 12 }))]); // nobody touches him
        for (float second = 1; second < 30; second += 8)
        {
            events.AddRange([
                (second, () => Strike(new OnFire { Damage = 0.01f, DamageColdDown = 1, Time = 3 })),
                (second + 0.5f, () => Strike(new Drunk { DamageAdd = 0.1f, SpeedDown = -0.1f, Interval = new(1, 2), Time = 3 })),
                (second + 1, () => Strike(new Vulnerable { DamageAdd = 0.1f, Time = 3 })),
                (second + 1.5f, () => Strike(new Dizziness { Time = 1 })),
                (second + 2.6f, () => Strike(new Dizziness { Time = 1 })),
                (second + 2, () => Strike(new Imprison { Time = 3 })),
                (second + 3, () => Strike(new Freeze { Time = 4 })),
                (second + 3.5f, () => Nearest(3)
                    .ForEach(creature => world.Get<Buf<DamageEvent>>(creature).Add(new DamageEvent { Attacker = battle.Hero, Damage = 1e6f }))),
                (second + 4, Wound),
                (second + 5, () => world.Get<Buf<RestoreHpEvent>>(battle.Hero).Add(new RestoreHpEvent(10))),
                (second + 7, () => world.Get<Buf<DamageEvent>>(battle.Hero).Add(new DamageEvent { Damage = 1e6f, IgnoreDefense = true })),
            ]);
        }
    }

    List<Entity> Nearest(int count)
    {
        Vector2 hero = world.Get<Translation>(battle.Hero).XY;
        return [.. battle.Director.Night.Creatures.Fighting.ToList().Where(creature => !world.Get<Enemy>(creature).Elite)
            .OrderBy(creature => Vector2.Distance(world.Get<Translation>(creature).XY, hero)).Take(count)];
    }

    void Strike<T>(T status) where T : struct, IBuffData => Nearest(6).ForEach(creature => world.Give(creature, status));

    (float Attack, float Pause) Weapon => battle.Gains.WeaponDictionary is [var own, ..] && world.Get<EquipmentData>(own.WeaponEntity) is var weapon
        ? (weapon.Atk.Value, weapon.ColdDown.Value) : default;

    void Lying<T>(string name, Func<T, int> worth) where T : struct
    {
        Query query = world.Query<T, Translation>();
        things.Add((name, () => query.ToList().FindAll(known.Add).Sum(thing => worth(world.Get<T>(thing)))));
    }

    /// <summary>Reads the numbers that don't depend on chance.</summary>
    public void ReadNumbers()
    {
        foreach (var (name, number) in NightNumbers.Of(battle))
        {
            sight[name] = number;
            sight.Certain.Add(name);
        }
    }

    public void Look()
    {
        if (states.Count == 0 || !world.Has<Translation>(battle.Hero))
            return;
        ticks++;
        float passed = battle.Battle.Clock.Delta; // a frenzy hurries everybody
        foreach (var due in events.FindAll(one => one.Second <= ticks * BattleClock.Tick))
        {
            events.Remove(due);
            due.Happens();
        }
        foreach (var (name, isSo) in states)
            Count($"seconds of {name}", isSo() ? passed : 0);
        Vector2 hero = world.Get<Translation>(battle.Hero).XY;
        if (Vector2.Distance(hero, last) is < 1 and float step)
            Count("way of the hero", step);
        last = hero;
        if (ticks % TicksFromLookToLook == 0)
        {
            foreach (var (status, holders) in holders)
                Count($"{status} on creatures", holders.Count * TicksFromLookToLook * BattleClock.Tick);
        }
        float now = world.Get<HPData>(battle.Hero).Hp.CurrentValue;
        if (hp >= 0)
            Count(now < hp ? "health lost" : "health won", Math.Abs(now - hp));
        hp = now;
        Count("touches", world.Get<Buf<DamageEvent>>(battle.Hero).Count);
        List<Entity> creatures = battle.Director.Night.Creatures.Fighting.ToList();
        foreach (Entity gone in health.Keys.Except(creatures).ToList())
        {
            Count("damage dealt", health[gone]);
            health.Remove(gone);
        }
        foreach (Entity creature in creatures)
        {
            float left = Math.Max(0, world.Get<HPData>(creature).Hp.CurrentValue);
            if (health.TryGetValue(creature, out float before) && left < before)
                Count("damage dealt", before - left);
            health[creature] = left;
            if (world.TryGet(creature, out Vulnerable weakness))
                sight["greatest weakness"] = Math.Max(sight["greatest weakness"], weakness.DamageAdd);
            Count("creatures near", Vector2.Distance(world.Get<Translation>(creature).XY, hero) < Near ? 1 : 0);
            foreach (ref readonly DamageEvent hit in world.Get<Buf<DamageEvent>>(creature).Span)
            {
                if (hit.AttackerBullet.IsNull || !world.Has<EquipmentLogicData>(hit.AttackerBullet))
                    sight["hardest blow of no weapon"] = Math.Max(sight["hardest blow of no weapon"], hit.Damage);
            }
        }
        foreach (var (name, appeared) in things)
            Count(name, appeared());
    }

    public Sight Finish()
    {
        sight["creatures near"] /= Math.Max(1, ticks);
        sight["coins found"] = battle.Gains.Coin;
        sight["kills"] = battle.Battle.Frame.Find<LevelStatisticsSystem>()!.KillEnemyCnt;
        return sight;
    }
}
