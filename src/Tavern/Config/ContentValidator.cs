using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Vornhald.Config;

/// <summary>
/// Looks through all content for what would only be noticed while playing: references that lead nowhere, missing texts and
/// pictures, things that exist twice, draws without anything to draw.
/// </summary>
public sealed partial class ContentValidator
{
    const string LeadsNowhere = "nothing has the Guid ";
    readonly List<string> mistakes = [];
    readonly HashSet<object> seen = new(ReferenceEqualityComparer.Instance);
    /// <summary>What fields of these names point at.</summary>
    static readonly Dictionary<string, Type> pointers = new()
    {
        ["AchievementGuid"] = typeof(AchievementConfig), ["ActivityGuid"] = typeof(BaseActivityConfig), ["BesidesHeroList"] = typeof(HeroConfig),
        ["CanEquipHero"] = typeof(HeroConfig), ["CardGuid"] = typeof(PlayerCardConfig), ["CDGuid"] = typeof(CdBaseConfig),
        ["CollectionGuid"] = typeof(CollectionConfig), ["DailyEnemyList"] = typeof(EnemyConfig), ["HeroGuid"] = typeof(HeroConfig),
        ["HeroList"] = typeof(HeroConfig), ["HeroProficiencyUpgradeMaterial"] = typeof(MaterialBase), ["MapEnemyUnits"] = typeof(EnemyConfig),
        ["MapGuid"] = typeof(MapConfig), ["MapList"] = typeof(MapConfig), ["MaterialGuid"] = typeof(MaterialBase), ["MedalGuid"] = typeof(MedalConfig),
        ["PetGuid"] = typeof(PetBaseConfig), ["PropGuid"] = typeof(PropBaseConfig), ["RawMaterialGuid"] = typeof(BartendingRawMaterial),
        ["StoryGuid"] = typeof(StoryConfig), ["TicketGuid"] = typeof(MaterialBase), ["UnLockNeedHero"] = typeof(HeroConfig),
        ["WeaponGuid"] = typeof(WeaponConfig), ["WeaponGuids"] = typeof(WeaponConfig),
    };

    readonly Dictionary<Guid, (Place Where, Type Type)> known = [];
    readonly List<(Guid Guid, Place Where, string Field)> references = [];
    readonly Catalogue catalogue;
    readonly string contentFolder;
    readonly TextTables texts;

    /// <summary>The way to a value, from the beginning of its file.</summary>
    readonly record struct Place(string? File, string Path)
    {
        public Place Then(string step) => this with { Path = Path.Length == 0 ? step.TrimStart('.') : Path + step };
        /// <summary>The mistake with its file and line in the form that editors jump to.</summary>
        public override string ToString() => File == null ? Path : $"{File}({ConfigPlace.LineOf(File, Path)}): {Path}";
    }

    ContentValidator(Catalogue catalogue, string contentFolder, TextTables texts) =>
        (this.catalogue, this.contentFolder, this.texts) = (catalogue, contentFolder, texts);

    /// <summary>Everything that is wrong, each with the way to it.</summary>
    public static IReadOnlyList<string> Check(string contentFolder, TextTables texts)
    {
        List<string> mistakes = Check(Database.Loaded, contentFolder, texts), broken = [];
        ContentRules.Check(broken);
        // Whatever leads nowhere was told already.
        mistakes.AddRange(broken.Where(mistake => !AnyGuid().Matches(mistake).Any(guid => mistakes.Exists(told => told.Contains(LeadsNowhere + guid.Value))))
            .Distinct());
        return mistakes;
    }

    internal static List<string> Check(Catalogue catalogue, string contentFolder, TextTables texts)
    {
        var validator = new ContentValidator(catalogue, contentFolder, texts);
        foreach (object asset in catalogue.Assets)
            validator.Walk(asset, new Place(null, asset.GetType().Name));
        validator.CheckReferences();
        validator.CheckMaps();
        validator.CheckGuests();
        validator.CheckFestivals();
        validator.mistakes.AddRange(texts.Mistakes);
        return validator.mistakes;
    }

    /// <summary>The Guids that a piece of content gives to itself and its parts, besides those that it refers to.</summary>
    internal static IEnumerable<Guid> NamedIn(object content, string contentFolder, TextTables texts)
    {
        var validator = new ContentValidator(Database.Loaded, contentFolder, texts);
        validator.Walk(content, new Place(null, ""));
        return validator.known.Keys;
    }

    /// <summary>A drawing, or one of its frames.</summary>
    bool HasPicture(string address)
    {
        string drawing = Path.Combine(contentFolder, "art", address);
        return File.Exists(drawing + ".svg") || File.Exists(Path.GetDirectoryName(drawing) + ".svg");
    }

    void Walk(object? value, Place where)
    {
        switch (value)
        {
            case null or string:
                return;
            case LocalizedString text:
                if (!text.IsEmpty && !texts.Has(text.Table, text.Key))
                    mistakes.Add($"{where}: {texts.Miss(text.Table, text.Key)}");
                return;
            case AssetRef asset:
                if (asset.IsValid && !HasPicture(asset.Address.Split('@')[0]))
                    mistakes.Add($"{where}: there is no picture \"{asset}\" in content/art.{Spelling.Hint(asset.Address.Split('@')[0], Pictures)}");
                return;
            case IDictionary map:
                foreach (DictionaryEntry entry in map)
                    Walk(entry.Value, where.Then($"[{entry.Key}]"));
                return;
            case IEnumerable list:
                int place = 0;
                foreach (object? item in list)
                    Walk(item, where.Then($"[{place++}]"));
                if (place > 0 && list.Cast<object>().All(static item => item?.GetType().GetField("Weight")?.GetValue(item) is 0))
                    mistakes.Add($"{where}: none of these is ever drawn, as no \"Weight\" is above 0.");
                return;
        }
        Type type = value.GetType();
        if (type.IsPrimitive || type.IsEnum || !GameContent.Assemblies.Contains(type.Assembly) || !type.IsValueType && !seen.Add(value))
            return;
        if (value is EndlessPartConfig { IsLikeNormal: true } echo)
        {
            Know(echo.Guid, where, type);
            return;
        }
        if (catalogue.FileOf(value) is { } file)
            where = new Place(file, "");
        mistakes.AddRange(MistakesIn(value, type).Select(mistake => where + mistake));
        // A thing's own name is "Guid", unless the thing is nothing but a pointer to another one.
        bool isPointer = value is RewardBaseConfig or LockStateConfig or MaterialDropBaseConfig or EffectBaseConfig or WeaponParam or EnemyParam
            or BartendingEffectItemParam;
        foreach (FieldInfo field in FieldsOf(type))
        {
            object? member = field.GetValue(value);
            Place path = where.Then($".{field.Name}");
            mistakes.AddRange(MistakesIn(field, member, value).Select(mistake => path + mistake));
            if (member is Guid guid && field.Name == nameof(BaseSerializedConfig.Guid) && !isPointer)
                Know(guid, path, type);
            else if (member is Guid other && other != Guid.Empty)
                references.Add((other, path, field.Name));
            else if (member is List<Guid> others)
                references.AddRange(others.Select(one => (one, path, field.Name)));
            else
                Walk(member, path);
        }
    }

    /// <summary>The fields of a class, before those of its base.</summary>
    static IEnumerable<FieldInfo> FieldsOf(Type type)
    {
        for (Type? level = type; level != null && level != typeof(object); level = level.BaseType)
        {
            foreach (FieldInfo field in level.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly))
            {
                if (!field.IsDefined(typeof(CompilerGeneratedAttribute)))
                    yield return field;
            }
        }
    }

    /// <summary>What is wrong with a thing as a whole. Its place is written before each of these.</summary>
    static IEnumerable<string> MistakesIn(object value, Type type)
    {
        if (value is BuffVariableBase && type.GetField("Value")?.GetValue(value) is IBuffData { Time: 0 })
            yield return ".Value.Time is missing, so it ends at once. -1 lasts.";
        if (value is UnitLogicVariableBase && type.GetField("Value")?.GetValue(value) is IUnitLogic { Duration: 0 })
            yield return ".Value.Duration is missing, so it ends at once. -1 lasts.";
        if (value is KillTargetEnemyCondition { EnemyGuid: var creature, EnemyIndex: >= 0 } && creature == Guid.Empty)
            yield return ".EnemyIndex means another creature as soon as there is a new one. Name it by its EnemyGuid.";
        if (value is EnemyDataConfig variant && variant.SpeedStages.TrueForAll(static stage => stage.Speed == 0))
            yield return ".SpeedStages has no Speed, so it never moves.";
        if (value is PartConfig { StatModifiers: [], EquipmentBuff: [], BulletBuff: [], AttackBuff: [] })
            yield return " changes nothing.";
        if (value is StatModifer { ModiferType: ModiferType.Scale, Value: <= -1 })
            yield return ".Value takes everything away: -0.12 is 12 % less.";
    }

    /// <summary>What is wrong with the value of a field. Its place is written before each of these.</summary>
    static IEnumerable<string> MistakesIn(FieldInfo field, object? member, object owner)
    {
        if (field.GetCustomAttribute<AtLeastAttribute>() is { } rule && Convert.ToDouble(member, CultureInfo.InvariantCulture) < rule.Least)
            yield return $" is {member}. At least {rule.Least} makes sense.";
        if (member is float share and (< 0 or > 1) && field.Name.EndsWith("Probability", StringComparison.Ordinal))
            yield return $" is {share}, but 1 is always and 0.1 every tenth time.";
        if (member is Vector2 { X: < 1, Y: > 0 } && field.Name.EndsWith("WorthRange", StringComparison.Ordinal))
            yield return $" is {member}, but coins are whole: what is worth less than 1 is worth nothing.";
        if (owner is StatEntry && member is IBuffData { Time: 0 })
            yield return ".Time is missing, so it ends at once. -1 lasts.";
        if (field.IsDefined(typeof(NeededAttribute)) && IsNothing(member))
            yield return " is missing.";
    }

    static bool IsNothing(object? value) => value is null or "" or AssetRef { IsValid: false } or LocalizedString { IsEmpty: true } or IList { Count: 0 }
        || value is ValueType && value.Equals(RuntimeHelpers.GetUninitializedObject(value.GetType()));

    void Know(Guid guid, Place where, Type type)
    {
        if (guid == Guid.Empty)
            mistakes.Add($"{where} is missing: saves couldn't refer to it. A new one is {Guid.NewGuid()}.");
        else if (!known.TryAdd(guid, (where, type)))
            mistakes.Add($"{where} is the same as that of {known[guid].Where}. A new one is {Guid.NewGuid()}.");
    }

    void CheckReferences()
    {
        foreach (IGrouping<Guid, (Guid Guid, Place Where, string Field)> lost in references.Where(reference => !known.ContainsKey(reference.Guid))
            .GroupBy(static reference => reference.Guid))
            mistakes.Add($"{lost.First().Where}: {LeadsNowhere}{lost.Key}{(lost.Count() > 1 ? $", and it stands in {lost.Count() - 1} more places" : "")}.");
        foreach ((Guid guid, Place where, string field) in references)
        {
            if (known.TryGetValue(guid, out (Place Where, Type Type) found) && pointers.TryGetValue(field, out Type? kind) && !found.Type.IsAssignableTo(kind))
                mistakes.Add($"{where}: the Guid {guid} belongs to a {found.Type.Name}, not to a {kind.Name}.");
        }
    }

    IEnumerable<string> Pictures => field ??= [.. Directory.EnumerateFiles(Path.Combine(contentFolder, "art"), "*.svg", SearchOption.AllDirectories)
        .Select(file => Path.GetRelativePath(Path.Combine(contentFolder, "art"), file)[..^".svg".Length])];

    /// <summary>Nobody would ever meet a guest without a seat.</summary>
    void CheckGuests()
    {
        string hall = File.ReadAllText(Path.Combine(contentFolder, "forms", "HallScene.ui"));
        foreach (DialogConfig guest in seen.OfType<DialogConfig>())
        {
            bool isSeated = hall.Contains($"fig {guest.Key} ") || seen.OfType<CreateNpcInBar>().Any(comes => comes.DialogKey == guest.Key)
                || seen.OfType<HeroConfig>().Any(hero => hero.HallTemplateName == guest.Key);
            if (!isSeated)
                mistakes.Add($"{new Place(catalogue.FileOf(guest), nameof(guest.Key))}: \"{guest.Key}\" has no seat in content/forms/HallScene.ui.");
        }
    }

    /// <summary>One without its page would be missing in the list of events.</summary>
    void CheckFestivals()
    {
        foreach (BaseActivityConfig festival in seen.OfType<BaseActivityConfig>().Where(festival => festival.UIFormClassName != ""
            && !File.Exists(Path.Combine(contentFolder, "forms", festival.UIFormClassName + ".ui"))))
        {
            mistakes.Add($"{new Place(catalogue.FileOf(festival), nameof(festival.UIFormClassName))}: there is no form \"{festival.UIFormClassName}\" in "
                + "content/forms.");
        }
    }

    /// <summary>The grounds, which are read only when somebody goes there.</summary>
    void CheckMaps()
    {
        string folder = Path.Combine(contentFolder, "maps");
        foreach (string file in Directory.GetFiles(folder, "*.json").Order(StringComparer.Ordinal))
        {
            try
            {
                BattleMap map = BattleMap.Read(contentFolder, Path.GetFileNameWithoutExtension(file));
                Walk(map, new Place(file, ""));
                mistakes.AddRange(map.Mistakes.Select(mistake => $"{file}: {mistake}"));
            }
            catch (ConfigException error)
            {
                mistakes.Add(error.Message);
            }
        }
        foreach (MapConfig map in seen.OfType<MapConfig>().Where(map => map.Scene != "" && !File.Exists(Path.Combine(folder, map.Scene + ".json"))))
            mistakes.Add($"{new Place(catalogue.FileOf(map), nameof(map.Scene))}: there is no ground \"{map.Scene}\" in content/maps.");
        HashSet<Guid> opened = [.. seen.OfType<MapRewardConfig>().Select(static reward => reward.MapGuid)];
        foreach (MapConfig map in seen.OfType<MapConfig>().Where(static map => !map.Ignore).OrderBy(static map => map.MapIndex).Skip(1)
            .Where(map => map.LockStateConfig is not VictoryUnlockStateConfig && !opened.Contains(map.Guid)))
        {
            mistakes.Add($"{new Place(catalogue.FileOf(map), nameof(map.Guid))}: nobody can ever go there. A VictoryUnlockStateConfig opens it, or another "
                + "map's CompletionReward: "
                + $$"""{ "$type": "MapRewardConfig", "MapGuid": "{{map.Guid}}" }.""");
        }
    }

    [GeneratedRegex("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}")]
    private static partial Regex AnyGuid();
}
