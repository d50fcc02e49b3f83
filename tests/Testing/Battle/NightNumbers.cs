using System.Globalization;
using System.Text.RegularExpressions;
using Vornhald.PlayerData;

namespace Tests.Battle.Director;

/// <summary>What can be read off a night at any moment, and what the texts of the game promise to do to it.</summary>
sealed class NightNumbers : SortedDictionary<string, double>
{
    NightNumbers() : base(StringComparer.Ordinal) { }

    public static NightNumbers Of(HeadlessBattle battle)
    {
        World world = battle.World;
        HPData health = world.Get<HPData>(battle.Hero);
        Player player = world.Get<Player>(battle.Hero);
        MechanicsData rules = world.Get<MechanicsData>(battle.Hero);
        FanaticismData frenzy = world.Get<FanaticismData>(battle.Hero);
        EndlessFate fate = battle.Battle.Get<EndlessFate>();
        var numbers = new NightNumbers
        {
            ["health"] = health.Hp.MaxValue.Value, ["recovery"] = health.HpRecovery, ["pace"] = world.Get<SpeedData>(battle.Hero).Value,
            ["defence"] = world.Get<DefenseData>(battle.Hero).Defense, ["size"] = world.Get<SpriteTransform>(battle.Hero).Scale,
            ["luck"] = player.Lucky.Value, ["reach for things"] = player.PickRange.Value, ["damage of all weapons"] = player.AtkAddition.Value,
            ["experience"] = 1 + player.ExpAddition.Value, ["coins"] = 1 + battle.Gains.GetCoinAddition(), ["fame"] = 1 + player.PrestigeAddition.Value,
            ["times to get up"] = rules.ReviveCount, ["other offers"] = rules.FreshCount, ["other weapons"] = rules.RefreshWeaponCount,
            ["out of reach"] = 1 + rules.LockHpRatio, ["reach of the wave"] = 1 + rules.UpGradeRadius,
            ["frenzy"] = frenzy.FanaticismStatusDuration, ["frenzy for a kill"] = frenzy.PerKillIncreaseValue,
            ["room for weapons"] = battle.Gains.MaxWeaponCount, ["room for parts"] = battle.Gains.MaxWeaponPartCount,
            ["room for blessings"] = battle.Gains.MaxWeaponBlessCount, ["pause between creatures"] = 1 + battle.Director.Night.Groups.RefreshTimeRatio,
            ["creatures in a group"] = 1 + battle.Director.LiquorData.EnemySpawnAddRatio,
        };
        if (world.TryGet(battle.Hero, out Light lamp))
            numbers["light of the hero"] = lamp.Radius;
        if (battle.Battle.Frame.Find<ColorChangeSystem>() is { } night)
            numbers["light of the night"] = night.GlobalLightIntensity;
        foreach (PartType colour in Enum.GetValues<PartType>())
            (numbers[$"{colour} isn't offered"], numbers[$"{colour} sleeps"]) = (fate.IgnoreBlessList.Count(lost => lost == colour),
                fate.DepriveBlessList.Count(lost => lost == colour));
        if (battle.Gains.WeaponDictionary is [var own, ..])
        {
            EquipmentData weapon = world.Get<EquipmentData>(own.WeaponEntity);
            (numbers["attack"], numbers["pause"]) = (weapon.Atk.Value, weapon.ColdDown.Value);
            (numbers["shots"], numbers["size of shots"]) = (weapon.BulletCount.Value, weapon.BulletSize.Value);
        }
        foreach (var kinds in battle.Director.Night.Creatures.Templates.Values.Where(static kind => !kind.EnemyDataConfig.IgnoreSpeedAdd
            && !kind.EnemyDataConfig.IgnoreScaleAdd)
            .GroupBy(static kind => kind.EnemyDataConfig.IsElite ? "elites" : "creatures"))
        {
            double Mean(Func<Entity, double> number) => kinds.Average(kind => number(kind.Value.Root));
            numbers[$"health of {kinds.Key}"] = Mean(kind => world.Get<HPData>(kind).Hp.MaxValue.Value);
            numbers[$"blows of {kinds.Key}"] = Mean(kind => world.Get<AttackData>(kind).Atk);
            numbers[$"pace of {kinds.Key}"] = Mean(kind => world.Get<SpeedData>(kind).Value);
            numbers[$"size of {kinds.Key}"] = Mean(kind => world.Get<SpriteTransform>(kind).Scale);
        }
        return numbers;
    }

    delegate double Promised(double before, double amount);
    static readonly Promised more = static (before, percent) => before * (1 + percent / 100), less = static (before, percent) => before * (1 - percent / 100),
        plus = static (before, amount) => before + amount, minus = static (before, amount) => before - amount,
        added = static (before, percent) => before + percent / 100; // what he gains more of is told as a sum

    const string Hero = @"(?<!^(?:Creatures|Elites).*)";

    /// <summary>The amount in a text, and what it shall do to which number. Twice as much is 100 % more.</summary>
    static readonly (Regex Words, string Number, Promised Promised)[] sayings = [.. (((string, string, Promised)[])
    [
        (@"^Elites.*?(\d+)% more health", "health of elites", more),
        (@"^Creatures.*?(\d+)% (?:more health|stronger)", "health of creatures", more),
        (@"^Creatures (?:hit|do|have)? ?(\d+)% (?:harder|more damage|stronger)|^Creatures' base damage \+(\d+)%", "blows of creatures", more),
        (@"^Creatures are (\d+)% faster", "pace of creatures", more), (@"^Creatures walk (\d+)% slower", "pace of creatures", less),
        (@"^Creatures are (\d+)% larger", "size of creatures", more), (@"^Creatures come (\d+)% slower", "pause between creatures", more),
        (@"(\d+)% more of them", "creatures in a group", more),
        (Hero + @"(?:Health \+(\d+)%|(\d+)% more health)", "health", more), (@"(\d+)% less health", "health", less),
        (@"([\d.]+) (?:more )?health a second", "recovery", plus),
        (@"Speed \+(\d+)%|You walk (\d+)% faster", "pace", more), (@"Speed −(\d+)%", "pace", less),
        (@"Luck \+(\d+)|(\d+) more luck", "luck", plus), (@"Defence \+([\d.]+)|([\d.]+) more defence", "defence", plus),
        (Hero + @"(?:Damage (?:and size of shots )?\+(\d+)%|(?<!takes? )(\d+)% more damage)", "attack", more), (@"Damage −(\d+)%", "attack", less),
        (@"size of shots \+(\d+)%|throws is (\d+)% larger", "size of shots", more), (@"twice the shots", "shots", more),
        (@"(\d+)% longer pauses", "pause", more), (@"fire twice as often", "pause", static (before, _) => before / 2),
        (@"You are (\d+)% larger", "size", more), (@"You reach (\d+)% farther", "reach for things", more),
        (@"(\d+)% more experience|Twice the experience", "experience", added),
        (@"(\d+)% more coins|coins and fame \+(\d+)%", "coins", added), (@"[Ff]ame (?:after a night )?\+(\d+)%", "fame", added),
        (@"get up (\d+) more time", "times to get up", plus), (@"offers at levels: (\d+) more", "other offers", plus),
        (@"in chests: (\d+) more", "other weapons", plus),
        (@"nothing hurts you: (\d+)% longer", "out of reach", more), (@"new level reaches and pushes (\d+)% farther", "reach of the wave", more),
        (@"Frenzy lasts ([\d.]+) second", "frenzy", plus), (@"light the frenzy (\d+)% faster", "frenzy for a kill", more),
        (@"^(\d+) weapon fewer|(\d+) fewer fit", "room for weapons", minus), (@"^(\d+) more part", "room for parts", plus),
        (@"(\d+) blessing fewer", "room for blessings", minus),
        (@"^You shine, (\d+) m wide", "light of the hero", static (_, radius) => radius),
        (@"Nothing hurts you for (\d+)|for (\d+) seconds nothing hurts you", "seconds of out of reach", static (_, seconds) => seconds),
        (@"Freezes every creature for (\d+) seconds", "seconds of frost", plus),
        (@"For (\d+) seconds you run faster and heal", "seconds of healing", plus), (@"more damage for (\d+) seconds", "seconds of harder hits", plus),
        (@"twice as often for (\d+) seconds", "seconds of shorter pauses", plus), (@"then rest for (\d+)", "seconds of rest", plus),
        (@"away from this place for (\d+) seconds", "seconds of waves", plus), (@"are brighter for (\d+) seconds", "seconds of a brighter night", plus),
        (@"takes? (\d+)% more damage", "greatest weakness", static (before, percent) => Math.Max(before, percent / 100)),
        (@"(?:bursts|creature|around it): (\d+) damage", "hardest blow of no weapon", Math.Max),
        (@"nearest, for (\d+) seconds", "seconds of another weapon", plus), (@"^Burns where you take it, for (\d+) seconds", "seconds of lights", plus),
    ]).Select(static saying => (new Regex(saying.Item1, RegexOptions.CultureInvariant), saying.Item2, saying.Item3))];

    /// <summary>Where what came is more than a seventh off what the text says.</summary>
    public static IEnumerable<string> Broken(string text, IReadOnlyDictionary<string, double> without, IReadOnlyDictionary<string, double> with)
    {
        const double Tolerance = 0.15, Rounding = 0.002;
        text = text.Replace("<h>", "").Replace("</h>", "");
        foreach ((Regex words, string number, Promised promised) in sayings)
        {
            if (words.Match(text) is not { Success: true } said || !without.TryGetValue(number, out double before)
                || !with.TryGetValue(number, out double came))
                continue;
            string amount = said.Groups.Values.Skip(1).FirstOrDefault(static group => group.Success)?.Value ?? "100";
            double wanted = promised(before, double.Parse(amount, CultureInfo.InvariantCulture));
            if (Math.Abs(came - wanted) > Tolerance * Math.Abs(wanted - before) + Rounding * Math.Abs(wanted))
                yield return FormattableString.Invariant($"{number}: {before:0.###} should become {wanted:0.###}, but {came:0.###} came");
        }
    }

    /// <summary>Puts back all that such numbers are made of.</summary>
    public static Action Keep(HeadlessBattle battle)
    {
        (World world, Entity hero) = (battle.World, battle.Hero);
        (HPData health, Player player, MechanicsData rules, FanaticismData frenzy) = (world.Get<HPData>(hero), world.Get<Player>(hero),
            world.Get<MechanicsData>(hero), world.Get<FanaticismData>(hero));
        (SpeedData pace, DefenseData defence, SpriteTransform look) = (world.Get<SpeedData>(hero), world.Get<DefenseData>(hero),
            world.Get<SpriteTransform>(hero));
        (LiquorData drinks, float pause, EquipmentData weapon) = (battle.Director.LiquorData, battle.Director.Night.Groups.RefreshTimeRatio,
            world.Get<EquipmentData>(battle.Gains.DefaultWeaponEntity));
        (int weapons, int parts, int blessings) = (battle.Gains.MaxWeaponCount, battle.Gains.MaxWeaponPartCount, battle.Gains.MaxWeaponBlessCount);
        return () =>
        {
            battle.Battle.Get<EndlessFate>().DropCards(battle.Battle);
            battle.Battle.Get<EndlessFate>().LiftCurses(battle.Battle);
            (world.Get<HPData>(hero), world.Get<Player>(hero), world.Get<MechanicsData>(hero), world.Get<FanaticismData>(hero)) = (health, player, rules,
                frenzy);
            (world.Get<SpeedData>(hero), world.Get<DefenseData>(hero), world.Get<SpriteTransform>(hero)) = (pace, defence, look);
            (battle.Director.LiquorData, battle.Director.Night.Groups.RefreshTimeRatio) = (drinks, pause);
            world.Get<EquipmentData>(battle.Gains.DefaultWeaponEntity) = weapon;
            (battle.Gains.MaxWeaponCount, battle.Gains.MaxWeaponPartCount, battle.Gains.MaxWeaponBlessCount) = (weapons, parts, blessings);
            battle.Director.Night.Creatures.Change();
        };
    }
}
