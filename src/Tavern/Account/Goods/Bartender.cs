namespace Vornhald.PlayerData;

/// <summary>What becomes of things that are poured together.</summary>
public static class Bartender
{
    public const int FewestUnits = 2, MostUnits = 3, MostDrinks = 2;

    static BartendingEffectLibraryDatabase Libraries => Database.Get<BartendingEffectLibraryDatabase>();
    static BartendingData Data => Account.Instance.BartendingData;

    public static List<BartendPossessEffectData> Held => Data.PossessBartendPossessEffectiveDataList;
    /// <summary>Nothing stands ready for the night, and the shelf holds enough for a drink.</summary>
    public static bool CanMix => Held.Count == 0 && Account.Instance.MaterialPackData.Materials
        .Where(static owned => Content.Materials.Find(owned.Key) is BartendingRawMaterial).Sum(static owned => owned.Value.Count) >= FewestUnits;
    /// <summary>The recipes that can be mixed. Those of the truck aren't told to anybody.</summary>
    public static IReadOnlyList<BartendingFormula> Recipes =>
        [.. Content.Recipes.Values.Where(static recipe => !recipe.Ignore && recipe.BartendingFormulaItems.Count > 0)];

    public static IEnumerable<Guid> Units(BartendingFormula recipe) =>
        recipe.BartendingFormulaItems.SelectMany(static line => Enumerable.Repeat(line.RawMaterialGuid, line.MaxCount));

    /// <summary>Nobody is sent to an empty shelf.</summary>
    public static void StockFirstShelf()
    {
        if (Data.HasFirstShelf)
            return;
        Data.HasFirstShelf = true;
        foreach (BartendingFormulaItem bottle in Content.Recipes.FirstShelf)
            Account.Instance.MaterialPackData.AddMaterial(bottle.RawMaterialGuid, bottle.MaxCount);
        Host.Current.SaveAccount();
    }

    static List<BartendingEffectItemData> Effects(EffectLibraryType type) =>
        Libraries.Values.LastOrDefault(library => library.EffectLibraryType == type)?.BartendingEffectItemDatas ?? [];

    /// <summary>
    /// One that says nothing about what another effect of the drink is about already: nobody wants to be faster and slower.
    /// None when all do.
    /// </summary>
    static BartendingEffectItemData? Draw(EffectLibraryType type, IEnumerable<Guid> others)
    {
        HashSet<object> taken = [.. Enum.GetValues<EffectLibraryType>().SelectMany(Effects).Where(effect => others.Contains(effect.Guid)).SelectMany(Subjects)];
        BartendingEffectItemData[] left = [.. Effects(type).Where(effect => !Subjects(effect).Any(taken.Contains))];
        return left.Length == 0 ? null : left.PickOne();
    }

    static IEnumerable<object> Subjects(BartendingEffectItemData effect) => effect.LiquorStatEntries
        .SelectMany(static level => level.LiquorStatEntries.Select(static entry => (object)entry.GetType())
        .Concat(level.LiquorStatModifiers.Select(static modifier => (object)modifier.StatType)));

    static (float Attack, float Survive, float Negative) CalcSinglePoint(Guid material)
    {
        LiquorMaterialEffectItem effect = (Content.Materials.Find(material) as BartendingRawMaterial)?.LiquorMaterialEffectItem ?? new();
        int kind = effect.RandomTypeAddition > 0 ? Luck.Dice.Next(3) : -1;
        float Extra(int own) => kind == own ? effect.RandomTypeAddition : 0;
        return (effect.AttackAddition + Extra(0), effect.SurviveAddition + Extra(1), effect.NegativeAddition + Extra(2));
    }

    /// <summary>How strong an effect becomes with so many points, and how many of its kind there are.</summary>
    public static (int Level, int Count) CalcLevel(EffectLibraryType type, float point, params ReadOnlySpan<int> thresholds)
    {
        if (point == 0)
            return (0, 0);
        (int level, int count, int last) = (0, 0, 0);
        foreach (int threshold in thresholds)
        {
            if (threshold == 0)
                continue;
            if (last > point)
                break;
            (level, count, last) = (level + 1, 1, threshold);
        }
        if (type == EffectLibraryType.Negative && last == thresholds[^1])
            (level, count) = (level - 1, 2);
        return (level, point < 0 ? 0 : count);
    }

    /// <summary>The recipe that wants exactly this and nothing else.</summary>
    public static BartendingFormula? GetFormula(IReadOnlyList<Guid> units)
    {
        Dictionary<Guid, int> poured = units.CountBy(static unit => unit).ToDictionary();
        return Recipes.FirstOrDefault(recipe => recipe.BartendingFormulaItems.Count == poured.Count
            && recipe.BartendingFormulaItems.TrueForAll(line => poured.GetValueOrDefault(line.RawMaterialGuid) == line.MaxCount));
    }

    /// <summary>The units are gone afterwards, whatever it has become. Null when there is no hand left to hold it.</summary>
    public static BartendPossessEffectData? Blend(IReadOnlyList<Guid> units)
    {
        if (units.Count < FewestUnits || Held.Count >= MostDrinks)
            return null;
        Account.Instance.AddTaskProgress("Bartending", 1);
        BartendingFormula? recipe = GetFormula(units);
        BartendPossessEffectData drink = recipe == null ? Mix(SpawnEffect(units)) : Recipe(recipe);
        foreach (Guid unit in units)
            Account.Instance.MaterialPackData.RemoveMaterial(unit, 1);
        if (recipe != null && Data.BartendingFormulaItemDatas.Add(recipe.Guid))
            Account.Instance.AddTaskProgress("Formula", 1);
        return Keep(drink);
    }

    /// <param name="pay">Takes what it costs, which is saved together with it.</param>
    static BartendPossessEffectData Keep(BartendPossessEffectData drink, Action? pay = null)
    {
        Held.Add(drink);
        pay?.Invoke();
        Host.Current.SaveAccount();
        SendUIMessage(TavernNews.DrinksChanged);
        return drink;
    }

    static BartendPossessEffectData Recipe(BartendingFormula recipe) => new() { Guid = recipe.Guid, isFormula = true };
    static BartendPossessEffectData Mix(Dictionary<Guid, (int Level, bool IsPositive)> effects) => new()
    {
        LevelDic = effects.ToDictionary(static effect => effect.Key, static effect => KeyValuePair.Create(effect.Value.Level, effect.Value.IsPositive)),
    };

    static Dictionary<Guid, (int Level, bool IsPositive)> SpawnEffect(IReadOnlyList<Guid> units)
    {
        (float attack, float survive, float negative) = (0, 0, 0);
        foreach (Guid unit in units)
        {
            (float a, float s, float n) = CalcSinglePoint(unit);
            (attack, survive, negative) = (attack + a, survive + s, negative + n);
        }
        if (attack == 0 && survive == 0 && negative > 0)
            attack = 1 + Luck.Dice.NextSingle() * (negative - 1);

        var effects = new Dictionary<Guid, (int, bool)>();
        BartendingEffectLibraryDatabase l = Libraries;
        Add(EffectLibraryType.Positive, CalcLevel(EffectLibraryType.Positive, attack, l.PositiveRange1.X, l.PositiveRange2.X, l.PositiveRange3.X,
            l.PositiveRange4.X));
        Add(EffectLibraryType.Survive, CalcLevel(EffectLibraryType.Survive, survive, l.SurviveRange1.X, l.SurviveRange2.X, l.SurviveRange3.X,
            l.SurviveRange4.X));
        Add(EffectLibraryType.Negative, CalcLevel(EffectLibraryType.Negative, negative, l.NegativeRange1.X, l.NegativeRange2.X, l.NegativeRange3.X,
            l.NegativeRange4.X));
        return effects;

        void Add(EffectLibraryType type, (int Level, int Count) strength)
        {
            for (int i = 0; i < strength.Count && strength.Level >= 1 && Draw(type, effects.Keys) is { } effect; i++)
            {
                effects[effect.Guid] = ((int)effect.LiquorStatEntries[strength.Level - 1].BartEndingEffectLevel, type != EffectLibraryType.Negative);
            }
        }
    }

    /// <summary>Something from under the counter: a known recipe now and then, or a mixture with a downside.</summary>
    public static BartendPossessEffectData? FreeBartend(Action? pay = null)
    {
        if (Held.Count >= MostDrinks)
            return null;
        Account.Instance.AddTaskProgress("DrinkCockTail", 1);
        return Keep(Lucky(), pay);
    }

    /// <summary>A known recipe, or a mixture of good and bad effects, by chance.</summary>
    public static BartendPossessEffectData Lucky()
    {
        int draw = Luck.Dice.Next(100);
        if (draw < 20 && Recipes.Count > 0)
            return Recipe(Recipes.PickOne());
        var effects = new Dictionary<Guid, (int, bool)>();
        EffectLibraryType[] kinds = [EffectLibraryType.Positive, EffectLibraryType.Survive, EffectLibraryType.Negative, EffectLibraryType.Negative];
        foreach (EffectLibraryType kind in kinds[..(draw < 50 ? 3 : 4)])
        {
            if (Draw(kind, effects.Keys) is not { } effect)
                continue;
            int levels = effect.LiquorStatEntries.Count, place = levels > 2 ? Luck.Dice.Next(1, levels - 1) : levels - 1;
            effects[effect.Guid] = ((int)effect.LiquorStatEntries[place].BartEndingEffectLevel, kind != EffectLibraryType.Negative);
        }
        return Mix(effects);
    }

    /// <summary>A drink by the recipe, ready-made. Null when there is no hand left to hold it.</summary>
    public static BartendPossessEffectData? Serve(BartendingFormula recipe, Action? pay = null)
    {
        if (Held.Count >= MostDrinks)
            return null;
        Account.Instance.AddTaskProgress("DrinkCockTail", 1);
        return Keep(Recipe(recipe), pay);
    }

    /// <summary>One more effect for the mixture that is held, or the first of a new one.</summary>
    public static void Stir(BartendingEffectItemData effect, bool isPositive) =>
        (Held.Find(static drink => !drink.isFormula) ?? (Held.Count < MostDrinks ? Keep(Mix([])) : null))?.LevelDic[effect.Guid] = KeyValuePair.Create(1,
        isPositive);

    public static void Cast(BartendPossessEffectData drink)
    {
        Held.Remove(drink);
        Host.Current.SaveAccount();
        SendUIMessage(TavernNews.DrinksChanged);
    }
}
