using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json.Serialization;
using System.Text.RegularExpressions;
using Engine.Data;
using Vornhald.UI;

namespace Tests.Config;

/// <summary>
/// What was built and reaches no player: kinds that no content uses, fields that no code reads, things that nobody can win.
/// </summary>
sealed class Unreached
{
    /// <summary>Kinds and fields that stay unused, and why.</summary>
    static readonly Dictionary<string, string> leftOut = new()
    {
        ["CoinChopBuffVariable"] = "the saw's coins are DamageDropCoin", ["TentacleKindredAuthoring"] = "a drink's joke; it does nothing",
        ["MechanicsGlobalEnhancementConfig"] = "the first edition's name for it", ["StatEntryGlobalEnhancementConfig"] = "the same",
        ["StatModiferGlobalEnhancementConfig"] = "the same",
        ["BeCarriedEnemyLogicVariable"] = "whoever carries others gives it to them",
        ["CoinMachinDataLogicVariable"] = "the hero's machine has it from the start",
        ["DestroyInAreaLogicVariable"] = "ground that gives way takes its creatures along", ["SyncRotationLogicVariable"] = "no creature is drawn from above",
        ["EditorName"] = "for us", ["StoryEditorDesc"] = "for us", ["ListName"] = "for us", ["ShowName"] = "for us",
        ["PartUpgradeTarget"] = "only other editions look at it", ["PartRewardConfig"] = "parts of the first edition; here it is OverseasPartRewardConfig",
        ["IsHero"] = "the choice between a hero and a pet asks it", ["SellExchangeItemConfig"] = "what is exchanged is festival coins, a kind of its own",
        ["SellBlindTicketConfig"] = "this edition has no screen for such boxes", ["SpringFestivalActivityConfig"] = "a festival is a StoreActivityConfig; "
            + "these are names of old ones",
        ["TheShadowOfThePastActivityConfig"] = "the same", ["SummerActivityConfig"] = "the same",
        ["CantDrop"] = "no place of this edition pays parts", ["HitParticleParam"] = "whoever is hit shows it himself",
        ["FormerSupplyBoxConfig"] = "made of the boxes of the first edition", ["BillboardPageConfig"] = "the row of boxes shows all of them at once",
    };

    static readonly Type[] types = [.. GameContent.Reader.Kinds];

    readonly string code, doors;
    /// <summary>How often each stands in all code, and where settings are declared.</summary>
    readonly Dictionary<string, int> words, declared;
    readonly HashSet<object> seen = new(ReferenceEqualityComparer.Instance);
    readonly HashSet<Type> used = [];
    /// <summary>Each Guid with the kind of thing in which it stands.</summary>
    readonly HashSet<(Guid Guid, Type Owner)> named = [];
    /// <summary>Files that others refer to.</summary>
    readonly HashSet<string> files = [];

    public Unreached(string root)
    {
        code = string.Join('\n', Directory.EnumerateFiles(Path.Combine(root, "src"), "*.cs", SearchOption.AllDirectories)
            .Where(static file => !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}")
            && Path.GetFileName(file) != "OtherEditions.cs")
            .Select(File.ReadAllText));
        doors = UsedContent.Read(root, Path.Combine("content", "forms")) + UsedContent.Read(root, Path.Combine("content", "config"));
        words = Words(code);
        declared = Words(File.ReadAllText(Directory.GetFiles(Path.Combine(root, "src"), $"{nameof(SettingData)}.cs", SearchOption.AllDirectories).Single()));
        foreach (object asset in Database.All)
            Walk(asset, asset.GetType());
        foreach (string file in Directory.GetFiles(Path.Combine(root, "content", "maps"), "*.json"))
            Walk(BattleMap.Read(Path.Combine(root, "content"), Path.GetFileNameWithoutExtension(file)), typeof(BattleMap));
    }

    static Dictionary<string, int> Words(string text) => Regex.Matches(text, "\\w+").CountBy(static word => word.Value).ToDictionary();

    public IEnumerable<string> All => [.. Kinds(), .. Idle(), .. Screens(), .. Settings(), .. Fields(), .. Things()];

    void Walk(object? value, Type owner)
    {
        if (value is Guid guid && guid != Guid.Empty)
            named.Add((guid, owner));
        if (value is IConfigRef { Key: { Length: > 0 } key })
        {
            files.Add(key);
            if (Guid.TryParse(key, out Guid other))
                named.Add((other, owner));
        }
        if (value is IDictionary map)
        {
            foreach (DictionaryEntry entry in map)
                Walk(entry.Value, owner);
        }
        else if (value is IEnumerable list and not string)
        {
            foreach (object? item in list)
                Walk(item, owner);
        }
        else if (value?.GetType() is { IsPrimitive: false, IsEnum: false } type && GameContent.Assemblies.Contains(type.Assembly)
            && (type.IsValueType || seen.Add(value)))
        {
            used.Add(type);
            foreach (FieldInfo field in Written(type))
                Walk(field.GetValue(value), type);
        }
    }

    static IEnumerable<FieldInfo> Written(Type type) => type.GetFields(BindingFlags.Instance | BindingFlags.Public)
        .Where(static field => !field.IsDefined(typeof(JsonIgnoreAttribute)) && !field.IsDefined(typeof(CompilerGeneratedAttribute)));

    /// <summary>Fields of content that may hold several kinds, and so all kinds that somebody could write there.</summary>
    IEnumerable<string> Kinds()
    {
        var families = new HashSet<Type>();
        var open = new Stack<Type>(Database.All.Select(static asset => asset.GetType()));
        var known = new HashSet<Type>();
        while (open.TryPop(out Type? type))
        {
            if (!known.Add(type))
                continue;
            if (type.IsGenericType || type.IsArray)
            {
                foreach (Type part in type.IsArray ? [type.GetElementType()!] : type.GetGenericArguments())
                    open.Push(part);
            }
            if (!GameContent.Assemblies.Contains(type.Assembly) || type.IsEnum)
                continue;
            if (type.IsAbstract && families.Add(type))
            {
                foreach (Type kind in types.Where(type.IsAssignableFrom))
                    open.Push(kind);
            }
            foreach (FieldInfo field in Written(type))
                open.Push(field.FieldType);
        }
        families.RemoveWhere(family => families.Any(wider => wider != family && wider.IsAssignableFrom(family)));
        foreach (Type family in families.OrderBy(static family => family.Name))
        {
            Type[] kinds = [.. types.Where(kind => family.IsAssignableFrom(kind))];
            string[] unused = [.. kinds.Where(kind => !IsMet(kind) && !leftOut.ContainsKey(ConfigReader.NameOf(kind))).Select(ConfigReader.NameOf).Order()];
            if (unused.Length > 0)
                yield return $"{family.Name}: {unused.Length} of {kinds.Length} kinds stand in no content: {string.Join(", ", unused)}";
        }
    }

    /// <summary>Whether a kind stands in content, or is made by the rules themselves; so with the effect that a kind gives.</summary>
    bool IsMet(Type kind) => used.Contains(kind) || Regex.IsMatch(code, $"new {kind.Name}\\b")
        || (kind.IsConstructedGenericType ? kind : kind.BaseType) is { IsGenericType: true } family
        && family.Name.StartsWith("BuffVariable", StringComparison.Ordinal) && IsMet(family.GetGenericArguments()[0]);

    /// <summary>Effects and behaviours that only their declaration names neither do anything nor end.</summary>
    IEnumerable<string> Idle() => types.Where(static kind => kind.IsConstructedGenericType).Select(static kind => kind.GetGenericArguments()[0])
        .Where(data => words.GetValueOrDefault(data.Name) == 1 && (data.IsAssignableTo(typeof(IBuffData)) || data.IsAssignableTo(typeof(IUnitLogic))))
        .Distinct()
        .Select(static data => $"{data.Name} does nothing: write its {(data.IsAssignableTo(typeof(IBuffData)) ? "Buff" : "UnitLogic")}System<{data.Name}>.");

    /// <summary>Neither code nor a button nor content names them.</summary>
    IEnumerable<string> Screens() =>
        typeof(UIFormBase).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(UIFormBase)) && !type.IsAbstract
        && !type.IsDefined(typeof(FirstEditionAttribute), false))
        .Select(static type => type.Name).Where(name => words.GetValueOrDefault(name) == 1 && !doors.Contains($"opens={name}")
        && !doors.Contains($"\"{name}\""))
        .Select(static name => $"Nobody opens the screen {name}: a button does with opens={name}.");

    /// <summary>The settings that nothing reads. Their rows on the screen work by themselves, whether they do anything or not.</summary>
    IEnumerable<string> Settings() => typeof(SettingData).GetProperties()
        .Where(setting => words.GetValueOrDefault(setting.Name) == declared.GetValueOrDefault(setting.Name))
        .Select(static setting => $"Nobody obeys the setting {setting.Name}.");

    /// <summary>A name that stands in the code only where it is declared is read by nobody.</summary>
    IEnumerable<string> Fields()
    {
        ILookup<string, string> fields = used.SelectMany(static type => Written(type).Where(field => field.DeclaringType == type))
            .Select(static field => (field.Name, Owner: field.DeclaringType!.Name.Split('`')[0])).Distinct().ToLookup(static field => field.Name,
            static field => field.Owner);
        return fields.Where(same => !leftOut.ContainsKey(same.Key) && words.GetValueOrDefault(same.Key) is > 0 and var count && count <= same.Count())
            .SelectMany(static same => same, static (same, owner) => (same.Key, owner)).GroupBy(static field => field.owner).OrderBy(static owner => owner.Key)
            .Select(static owner => $"{owner.Key}: nobody reads {string.Join(", ", owner.Select(static field => field.Key).Order())}");
    }

    /// <summary>Whether a reward, a drop, a shop or a story gives it.</summary>
    bool IsGiven(BaseSerializedConfig thing) => named.Any(place => place.Guid == thing.Guid
        && (place.Owner.IsAssignableTo(typeof(EffectBaseConfig)) || Regex.IsMatch(place.Owner.Name, "Reward|Drop|^Sell")));

    bool IsOpen(LockStateConfig? state, BaseSerializedConfig thing) => state is not (null or OtherUnlockConfig) || IsGiven(thing);

    /// <summary>What players see and can never have.</summary>
    IEnumerable<string> Things()
    {
        IEnumerable<string> Lost<T>(IEnumerable<T>? things, Func<T, bool> isReached) where T : LocSerializedConfig => (things ?? [])
            .Where(thing => !isReached(thing)).Select(thing => $"Nobody can win {thing.Name.Key} ({typeof(T).Name.Replace("Config", "").Replace("Base", "")})");

        List<HeroConfig> heroes = Database.Get<HeroDatabase>().Values;
        return
        [
            .. Lost(heroes.Where(static hero => !hero.Ignore), hero => IsOpen(hero.LockStateConfig, hero)),
            .. Lost(Database.Get<WeaponDatabase>().Values,
                weapon => IsOpen(weapon.LockStateConfig, weapon) || heroes.Exists(hero => hero.UnlockWeapon && hero.WeaponParam.Guid == weapon.Guid)),
            .. Database.Get<WeaponDatabase>().Values.SelectMany(weapon => Lost(weapon.OverseasPartConfigs, part => IsOpen(part.LockStateConfig, part))),
            .. Lost(Database.Get<PetsDatabase>().Values, IsGiven),
            .. Lost(Database.Get<PlayerCardDatabase>().Values, card => IsGiven(card) || code.Contains(card.Guid.ToString())),
            .. Lost(Database.Get<CollectionDatabase>().Values, IsGiven),
            .. Lost(Database.Get<MaterialBaseDatabase>().Values.Where(static material => material is not MaterialBoxMaterial), IsGiven), // nights bring boxes
            .. Database.Get<MaterialBaseDatabase>().GetMaterials<CommonMaterial>().Where(material => !named.Any(place => place.Guid == material.Guid
                && (place.Owner == typeof(MaterialParam) || place.Owner == typeof(HeroConfig))))
                .Select(static material => $"Nothing takes {material.Name.Key}"),
            .. Database.All.OfType<GlobalEnhancementOverSeaDatabase>().SelectMany(static rules => rules.Values)
                .Where(rule => !named.Contains((rule.Guid, typeof(SkillGradeInfo))))
                .Select(static rule => $"Nobody can raise {rule.Name.Key}: no row of {nameof(GlobalEnhancementOverSeaSkillTree)}.json names it"),
            .. from creature in Database.Get<EnemyDatabase>().Values
               let lonely = creature.EnemyDataConfigs.Where(variant => !creature.EnemyDataConfigs.Exists(other => other.Like == variant.Name)
                   && !named.Any(place => place.Guid == variant.Guid && place.Owner != typeof(EnemyDataConfig)))
               where lonely.Any()
               select $"Nobody brings {string.Join(", ", lonely.Select(variant =>
                   $"{Path.GetFileNameWithoutExtension(Database.FileOf(creature))}.{variant.Name}"))}: name it in waves, or leave it out",
            .. Database.All.Where(static asset => asset is Flowchart or EnemyGroupConfigAsset)
                .Select(static asset => Path.GetFileNameWithoutExtension(Database.FileOf(asset))!)
                .Where(file => !files.Contains(file) && !code.Contains($"\"{file}\"") && !doors.Contains($"\"Like\": \"{file}\""))
                .Select(static file => $"Nothing names {file}.json: a talk stands in one of the lists of a guest, waves in a map"),
            .. Database.Get<MapDatabase>().Values.SelectMany(static map => map.CompletionReward.Keys.Where(mode => map.GetEnemyGroupConfigAsset(mode) == null)
                .Select(mode => $"{map.Name.Key} promises something for {mode}, but nobody can go there then")),
        ];
    }
}
