using Engine;
using Tests.Accounts;
using Tests.Battle.Buffs;
using Vornhald.PlayerData;

namespace Tests.Battle.Director;

/// <summary>
/// A night of anybody, anywhere, with whatever he may have then, that is closed at any moment, once or twice. Who goes on with it finds
/// what there would have been if he had stayed.
/// </summary>
static class NightTwins
{
    /// <summary>Seconds in which he neither walks nor fights before it is closed: what lasts no longer begins anew.</summary>
    const float Short = 3;
    /// <summary>Some get back what they had a moment later, and his weapons may have fired once.</summary>
    const float Moment = 4 * BattleClock.Tick, Shot = 1;
    const double Share = 0.03, Few = 0.6;

    /// <summary>The night, and each number that is another one when it goes on.</summary>
    /// <param name="longest">Seconds after which it is closed at the latest, or soon after.</param>
    public static (string Night, string[] Differences) Close(App app, int seed, int longest = 100)
    {
        var dice = new Random(seed);
        T Any<T>(IReadOnlyList<T> all) => all[dice.Next(all.Count)];
        HeroConfig hero = Any(Database.Get<HeroDatabase>().Values);
        AccountAfter player = Any(AccountAfter.All);
        player.Create(hero).IsCompleteBeginnerTutorial = true;
        MapConfig map = Any(Database.Get<MapDatabase>().Values.FindAll(static map => !map.IsBeginnerMap));
        MapMode mode = Any([.. LeftNights.Kinds.Select(static kind => kind.Mode).Distinct().Where(mode => map.GetEnemyGroupConfigAsset(mode) != null)]);
        var battle = new HeadlessBattle(app, map, (uint)seed) { Steer = ScriptedPlayer.Fight, HeroConfig = hero, GetsUp = static _ => true };
        battle.Enter(mode);
        while (!battle.Director.Night.Rounds.HasBegun)
            battle.Play(BattleClock.Tick);
        var had = new List<string>();
        if (map is not ParkourMapConfig)
        {
            battle.Gains.GetNewWeaponList(dice.Next(3)).ForEach(weapon => battle.Gains.GetWeapon(weapon));
            battle.Gains.WeaponDictionary.ForEach(weapon =>
                battle.Gains.GetWeaponPartSelectList(weapon, dice.Next(4)).ForEach(part => battle.Gains.AddPartItem(weapon, part)));
            if (dice.Next(2) == 0)
                PetFactory.Create(battle.Battle, Any(Database.Get<PetsDatabase>().Values), battle.Center.PlayerPos);
            battle.Play(dice.Next(longest));
            HeroEffect[] fate = mode != MapMode.Endless ? [] : [.. HeroEffect.All().Where(static effect => effect.Kind is "hand" or "curses")];
            for (int i = Math.Min(fate.Length, dice.Next(3)); i > 0; i--)
                Have(Any(fate));
            if (dice.Next(2) == 0)
            {
                PropBaseConfig prop = Any(Database.Get<PropsDatabase>().Values.FindAll(static prop =>
                    prop is LastingPropConfig and not RunnerWeaponPropConfig));
                Have(new(prop.Name.Subject, _ => battle.Battle.Frame.Find<Crates>()!.Use(prop, battle.Center.PlayerPos)));
            }
        }
        battle.Play(2 + 20 * dice.NextSingle());
        Rest();
        battle.Play(Short);
        battle.Director.SaveMoment();
        byte[] saved = Write(battle.Saved!);
        Dictionary<string, double>[] alone = Watch();
        for (int closings = 1 + dice.Next(2); closings > 0; closings--)
        {
            battle.Leave();
            battle.Resume(GraphReader.Read<BattleSnapshot>(new MemoryStream(saved))!);
            battle.Director.SaveMoment();
            saved = Write(battle.Saved!);
        }
        Rest();
        Dictionary<string, double>[] closed = Watch();
        battle.Leave();
        return ($"{seed}: {hero.Name.Subject}, account={player.Name}, {map.Scene} {mode} {string.Join(' ', had)}", [.. Differences(alone, closed)]);

        Dictionary<string, double>[] Watch()
        {
            HashSet<Entity> there = [.. battle.Director.Night.Creatures.Fighting.ToList()]; // who comes in that moment is anybody
            battle.Play(Moment);
            Dictionary<string, double> now = Read(battle, there);
            battle.Play(Shot);
            return [now, Read(battle, there)];
        }

        void Rest()
        {
            battle.Steer = ScriptedPlayer.StandStill;
            battle.Battle.Frame.SetGroup(BattleFrame.Weapons, enabled: false);
            LockHp.Protect(battle.World, battle.Hero, 2 * Short);
        }

        void Have(HeroEffect effect)
        {
            had.Add(effect.Name);
            effect.Begin(battle);
        }
    }

    static byte[] Write(BattleSnapshot night)
    {
        using var file = new MemoryStream();
        GraphWriter.Write(file, night);
        return file.ToArray();
    }

    /// <summary>What was less or more all the time than at any moment of the night that went on.</summary>
    static IEnumerable<string> Differences(Dictionary<string, double>[] alone, Dictionary<string, double>[] closed) =>
        from name in alone.Concat(closed).SelectMany(static numbers => numbers.Keys).Distinct()
        let was = alone.Select(numbers => numbers.GetValueOrDefault(name)).Order().ToArray()
        let found = closed.Select(numbers => numbers.GetValueOrDefault(name)).Order().ToArray()
        let most = Few + Share * Math.Abs(was[^1])
        where found[0] > was[^1] + most || found[^1] < was[0] - most
        select FormattableString.Invariant($"{name}: {found[0]:0.##} instead of {was[0]:0.##}");

    static Dictionary<string, double> Read(HeadlessBattle battle, HashSet<Entity> there)
    {
        (World world, HeroGains gains, NightCourse night) = (battle.World, battle.Gains, battle.Director.Night);
        var numbers = new Dictionary<string, double>(NightNumbers.Of(battle))
        {
            ["seconds"] = night.Time, ["round"] = night.Rounds.Round, ["seconds of the round"] = night.Rounds.Passed, ["view"] = battle.Size,
            ["health now"] = world.Get<HPData>(battle.Hero).Hp.CurrentValue, ["level"] = gains.Level,
            ["pets"] = battle.Battle.Get<StagePets>().StagePetEntities.Count,
            ["coins there"] = gains.Coin + Sum<Coin>(static coin => coin.Count),
            ["experience there"] = gains.TotalExp + Sum<Exp>(static gem => gem.Count * 1f),
            ["worth of gems"] = night.Choices.GemWorth, ["damage done"] = battle.Battle.Frame.Find<DamageSystem>()!.TotalDamage,
            ["chests"] = Sum<TreasureChest>(static _ => 1), ["props"] = Sum<BoxOpenProp>(static _ => 1), ["crates"] = Sum<AirDrop>(static _ => 1),
            ["felled"] = battle.Battle.Frame.Find<NightLedger>()!.KillEnemyCount,
        };
        foreach (WeaponDetail weapon in gains.WeaponDictionary)
        {
            EquipmentData now = world.Get<EquipmentData>(weapon.WeaponEntity);
            string name = $"weapon {weapon.Index}";
            (numbers[$"{name}, parts"], numbers[$"{name}, felled"]) = (weapon.WeaponParts.Count + weapon.BlessParts.Count,
                world.Get<KillData>(weapon.WeaponEntity).KillCount);
            (numbers[$"{name}, pause"], numbers[$"{name}, shots"]) = (now.ColdDown.Value, now.BulletCount.Value);
        }
        foreach (Entity creature in night.Creatures.Fighting.ToList())
        {
            Enemy kind = world.Get<Enemy>(creature);
            if (night.Groups.PassingBy.Contains(creature) || !MathUtility.IsInfinity(world.Get<LifeData>(creature).MaxLife))
                continue;
            Add("creatures", 1);
            if (!there.Contains(creature))
                continue;
            string name = Content.Enemies.Values[kind.Index].Name.Subject;
            Add($"{name}, there", 1);
            Add($"{name}, wounds", 1 - world.Get<HPData>(creature).Hp.FillAmount);
        }
        foreach (Vector2 thing in night.Pickups.StillToCome!)
            Add($"still to come, {thing.X}", 1);
        return numbers;

        float Sum<T>(Func<T, float> worth) where T : struct => world.Query<T>(typeof(Destroy)).ToList().Sum(thing => worth(world.Get<T>(thing)));
        void Add(string name, double more) => numbers[name] = numbers.GetValueOrDefault(name) + more;
    }
}
