using Engine;
using Engine.Data;
using Tests.Accounts;
using Tests.Battle.Director;
using Vornhald.Game;
using Vornhald.PlayerData;

namespace Bench;

/// <summary>A word of the command line that means nothing.</summary>
sealed class WrongWordException(string message) : Exception(message)
{
    /// <summary>Whoever misspells one of several words would else believe that it was tried.</summary>
    public static void ThrowIfUnknown(string kind, IEnumerable<string> words, IEnumerable<string> known)
    {
        string[] names = [.. known.Distinct()];
        if (words.FirstOrDefault(word => !names.Contains(word)) is { } unknown)
            throw new WrongWordException($"There is no {kind} \"{unknown}\".{Engine.Data.Spelling.Hint(unknown, names)}");
    }
}

/// <summary>
/// The night that somebody wants to see or to measure, told in words of any order:
/// <c>garden Normal hero=diver account=week weapon=bow part=blade.turn colour=Red</c>
/// </summary>
sealed class Night
{
    public const string Usage = "[garden] [Normal] [hero=diver] [account=week] [rule=Speed] [weapon=bow] [part=blade.turn] [colour=Red] "
        + "[pet=cat] [prop=Flare] [help=Apron] [seed=21]";

    readonly List<(WeaponConfig Weapon, PartConfig? Part)> carried = [];
    readonly List<PetBaseConfig> pets = [];
    readonly List<PropBaseConfig> props = [];
    readonly List<GlobalEnhancementConfig> rules = [];
    WeaponEvoType colour = WeaponEvoType.Basic;
    TimeLimitedReinforcementConfig? help;
    MapConfig map = Database.Get<MapDatabase>().Values[0];
    /// <summary>The private folders of newcomers after as many nights each, as <c>road keep=</c> leaves them.</summary>
    string[] kept = [];
    bool isHeroNamed;

    public MapConfig Map => map;
    /// <summary>Somebody named it; else it is the first one.</summary>
    public bool HasPlace { get; private set; }
    public MapMode Mode { get; private set; } = MapMode.Easy;
    public HeroConfig Hero { get; private set; } = Database.Get<HeroDatabase>().Values[0];
    public AccountAfter Account { get; private set; } = AccountAfter.New;
    /// <summary>The seed of the first of several nights. The others follow it.</summary>
    public int Seed { get; private set; } = 1;
    /// <summary>The pixels of its pictures.</summary>
    public (int Width, int Height) Window { get; private set; } = (540, 960);
    /// <summary>Bare numbers, in their order.</summary>
    public List<int> Numbers { get; } = [];
    /// <summary>Words that are known elsewhere.</summary>
    public List<string> Others { get; } = [];

    /// <param name="others">What else may be said.</param>
    public Night(IEnumerable<string> words, params string[] others)
    {
        foreach (string word in words)
        {
            string[] pair = word.Split('=', 2);
            if (pair.Length == 2)
                Set(pair[0], pair[1]);
            else if (int.TryParse(word, out int number))
                Numbers.Add(number);
            else if (others.Contains(word))
                Others.Add(word);
            else if (Enum.TryParse(word, ignoreCase: true, out MapMode mode) && Enum.IsDefined(mode))
                Mode = mode;
            else
                (map, HasPlace) = (Find(word, Maps, others.Concat(Enum.GetNames<MapMode>())), true);
        }
        if (map.GetEnemyGroupConfigAsset(Mode) == null)
            throw new WrongWordException($"Nobody comes to {map.Scene} at {Mode}: {Path.GetFileName(Database.FileOf(map))} has no waves for it.");
    }

    void Set(string key, string value)
    {
        switch (key)
        {
            case "hero":
                (Hero, isHeroNamed) = (Find(value, Database.Get<HeroDatabase>().Values.Select(static hero => (NameOf(hero), hero))), true);
                break;
            case "account":
                if (Directory.Exists(value))
                    kept = [.. Directory.GetDirectories(value).Order()];
                else
                    Account = Find(value, AccountAfter.All.Select(static account => (account.Name, account)));
                break;
            case "weapon":
                carried.Add((Weapon(value), null));
                break;
            case "part":
                carried.Add(value.Contains('.') ? Part(value) : Find(value, Parts(withWeapon: false)));
                break;
            case "colour":
                colour = Find(value, Enum.GetValues<WeaponEvoType>().Select(static type => ($"{type}", type)));
                break;
            case "pet":
                pets.Add(Find(value, Database.Get<PetsDatabase>().Values.Select(static pet => (NameOf(pet), pet))));
                break;
            case "prop":
                props.Add(Find(value, Database.Get<PropsDatabase>().Values.Select(static prop => (prop.Name.Subject, prop))));
                break;
            case "help": // which lies in the boat
                help = Find(value, Database.Get<TimeLimitedReinforcementDatabase>().Values.Select(static help => (help.Name.Key.Split('.')[^1], help)));
                break;
            case "rule": // a level of it, beside those that the account has
                rules.Add(Find(value, Shopper.Rules.Select(static rule => (rule.Name.Subject, rule))));
                break;
            case "seed":
                Seed = int.TryParse(value, out int seed) ? seed : throw new WrongWordException($"\"{value}\" is no number: a seed is one, like seed=21.");
                break;
            case "window":
                Window = value.Split('x') is [string width, string height] && int.TryParse(width, out int x) && int.TryParse(height, out int y) && x > 0
                    && y > 0
                    ? (x, y) : throw new WrongWordException($"\"{value}\" is no window: one is like window=1280x720.");
                break;
            default:
                throw new WrongWordException($"\"{key}=\" means nothing.{Spelling.Hint(key,
                    ["hero", "account", "weapon", "part", "colour", "pet", "prop", "help", "rule", "seed", "window"])}");
        }
    }

    /// <summary>The first night, which stands on the quay, too, goes by its own rules.</summary>
    static IEnumerable<(string, MapConfig)> Maps =>
        Database.Get<MapDatabase>().Values.Where(static map => !map.IsBeginnerMap).Select(static map => (map.Scene, map));

    public static WeaponConfig Weapon(string name) => Find(name, Database.Get<WeaponDatabase>().Values.Select(static weapon => (NameOf(weapon), weapon)));

    /// <summary>A part is called like its text, and like its weapon before that where several have the same name.</summary>
    static IEnumerable<(string, (WeaponConfig, PartConfig?))> Parts(bool withWeapon) =>
        from weapon in Database.Get<WeaponDatabase>().Values
        from part in weapon.OverseasPartConfigs
        let name = part.Name.Subject
        select (withWeapon ? $"{NameOf(weapon)}.{name}" : name, (weapon, (PartConfig?)part));

    public static IEnumerable<string> PartNames => Parts(withWeapon: true).Select(static part => part.Item1.ToLowerInvariant());

    public static (WeaponConfig Weapon, PartConfig? Part) Part(string name) => Find(name, Parts(withWeapon: true));

    static string NameOf(object config) => Path.GetFileNameWithoutExtension(Database.FileOf(config)) ?? "";

    static T Find<T>(string name, IEnumerable<(string Name, T Thing)> known, IEnumerable<string>? others = null)
    {
        T[] found = [.. known.Where(one => one.Name.Equals(name, StringComparison.OrdinalIgnoreCase)).Select(static one => one.Thing)];
        return found.Length == 1 ? found[0] : throw new WrongWordException(found.Length > 1 ? $"Several are called \"{name}\": say whose, like bow.{name}."
            : $"\"{name}\" is unknown.{Spelling.Hint(name, known.Select(static one => one.Name).Concat(others ?? []))}");
    }

    Vornhald.PlayerData.Account Recall(string folder)
    {
        var account = new SaveComponent(folder).BinaryLoad<Vornhald.PlayerData.Account>(GameHost.AccountFile).Value
            ?? throw new WrongWordException($"No account can be read in {folder}.");
        Vornhald.PlayerData.Account.LoadSave(account);
        account.AddFromContent();
        if (isHeroNamed)
            account.CurrentHeroGuid = Hero.Guid;
        return account;
    }

    /// <summary>Begins it; each battle needs an application and an account of its own.</summary>
    /// <param name="isSeen">Somebody draws it. What nobody sees needn't be gathered and sorted, which is a quarter of the work.</param>
    /// <param name="elsewhere">Another place than the one that was named.</param>
    public HeadlessBattle Begin(App app, uint seed, Func<HeadlessBattle, Vector2> steer, Action<HeadlessBattle>? prepare = null, bool isSeen = false,
        MapConfig? elsewhere = null)
    {
        var account = kept.Length == 0 ? Account.Create(Hero) : Recall(kept[(int)(seed % kept.Length)]);
        rules.ForEach(rule => account.GlobalEnhancementData.UpgradeLevel(rule.Guid));
        var battle = new HeadlessBattle(app, elsewhere ?? map, seed) { Steer = steer, HeroConfig = account.CurrentHero! };
        battle.Director.SelectTimeLimitedReinforcementConfig = help;
        prepare?.Invoke(battle);
        battle.Enter(Mode);
        // Where it matters how far he gets, his lives count, too. Elsewhere he does without: people don't dodge as well as he does.
        if (Mode == MapMode.Endless)
            battle.GetsUp = static rules => rules is { ReviveCount: > 0, NoReviveCount: false };
        battle.Battle.Frame.SetGroup("SpriteSheetRenderSystemGroup", isSeen);
        var held = new HashSet<WeaponDetail>();
        foreach ((WeaponConfig weapon, PartConfig? part) in carried)
        {
            WeaponDetail own = battle.Gains.WeaponDictionary.Find(own => own.WeaponConfig == weapon) ?? battle.Gains.GetWeapon(weapon);
            held.Add(own);
            if (part != null)
                battle.Gains.AddPartItem(own, new WeaponPart(part));
        }
        if (colour != WeaponEvoType.Basic)
        {
            foreach (WeaponDetail weapon in held.DefaultIfEmpty(battle.Gains.WeaponDictionary[0]))
                battle.Gains.EvoWeapon(weapon, colour);
        }
        Vector2 place = battle.World.Get<Translation>(battle.Hero).XY;
        pets.ForEach(pet => PetFactory.Create(battle.Battle, pet, place));
        props.ForEach(prop => prop.Create(battle.Battle, new AirDropData(prop.Guid, AirDropFrom.Activity), place));
        return battle;
    }
}
