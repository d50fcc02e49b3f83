namespace Vornhald.PlayerData;

/// <summary>
/// How ingredients become a drink. Exactly what a recipe asks for gives that drink; anything else is a mixture, whose effects
/// are drawn by how much fire, calm and regret is in it. Two drinks at most wait for the next battle.
/// </summary>
public static class Mixing
{
    public const int FewestUnits = 2, MostUnits = 3, MostDrinks = 2;
    const int NegativeLimit = 3;

    static Account Account => Account.Instance;
    static BartendingData Bar => Account.BartendingData;
    static BartendingEffectLibraryDatabase Effects => Database.Get<BartendingEffectLibraryDatabase>()!;
    static List<BartendPossessEffectData> Held => Bar.PossessBartendPossessEffectiveDataList;

    public static IEnumerable<BartendingFormula> Recipes => Database.Get<BartendingFormulaDatabase>()!.Values.Where(static recipe => !recipe.Ignore);
    public static bool CanHold => Held.Count < MostDrinks;
    public static bool Holds(BartendingFormula? recipe) => recipe != null && Held.Exists(drink => drink.isFormula && drink.Guid == recipe.Guid);

    /// <summary>The materials of the units, each with exactly the number that the recipe asks for.</summary>
    public static BartendingFormula? FindRecipe(IReadOnlyCollection<Guid> units)
    {
        Dictionary<Guid, int> counts = units.CountBy(static unit => unit).ToDictionary();
        return Recipes.FirstOrDefault(recipe => recipe.BartendingFormulaItems.Count == counts.Count
            && recipe.BartendingFormulaItems.TrueForAll(line => counts.GetValueOrDefault(line.RawMaterialGuid) == line.MaxCount));
    }

    /// <summary>Uses the units up. Null when there is no room for another drink, or the player doesn't have them.</summary>
    public static BartendPossessEffectData? Mix(IReadOnlyCollection<Guid> units)
    {
        if (!CanHold || units.Count < FewestUnits || units.CountBy(static unit => unit).Any(static need => Account.MaterialPackData.GetMaterialCount(need.Key) < need.Value))
            return null;
        foreach (Guid unit in units)
            Account.MaterialPackData.RemoveMaterial(unit, 1);
        Account.AddTaskProgress("Bartending", 1);
        if (FindRecipe(units) is not { } recipe)
            return Hold(Mixture(units));
        if (Bar.BartendingFormulaItemDatas.Add(recipe.Guid))
            Account.AddTaskProgress("Formula", 1);
        return Hold(Of(recipe));
    }

    /// <summary>Whatever the house gives: one of the recipes, or a mixture with one or two regrets.</summary>
    public static BartendPossessEffectData? Draw()
    {
        if (!CanHold)
            return null;
        Account.AddTaskProgress("DrinkCockTail", 1);
        int lot = Random.Shared.Next(100);
        if (lot < 20)
            return Hold(Of(Recipes.ToList().PickOne()));
        var effects = new Dictionary<Guid, (int Level, bool IsPositive)>();
        AddMiddling(effects, EffectLibraryType.Positive);
        AddMiddling(effects, EffectLibraryType.Survive);
        AddMiddling(effects, EffectLibraryType.Negative);
        if (lot >= 50)
            AddMiddling(effects, EffectLibraryType.Negative);
        return Hold(new BartendPossessEffectData { LevelDic = effects });
    }

    public static BartendPossessEffectData Of(BartendingFormula recipe) => new() { Guid = recipe.Guid, isFormula = true };

    public static BartendPossessEffectData? Hold(BartendPossessEffectData drink)
    {
        if (!CanHold)
            return null;
        Held.Add(drink);
        return drink;
    }

    /// <summary>Neither the weakest nor the strongest level.</summary>
    static void AddMiddling(Dictionary<Guid, (int Level, bool IsPositive)> effects, EffectLibraryType kind)
    {
        BartendingEffectItemData effect = EffectsOf(kind).PickOne();
        int place = Random.Shared.Next(1, Math.Max(2, effect.LiquorStatEntries.Count - 1));
        Add(effects, kind, effect, Math.Min(place, effect.LiquorStatEntries.Count - 1));
    }

    static void Add(Dictionary<Guid, (int Level, bool IsPositive)> effects, EffectLibraryType kind, BartendingEffectItemData effect, int place) =>
        effects[effect.Guid] = ((int)effect.LiquorStatEntries[place].BartEndingEffectLevel, kind != EffectLibraryType.Negative);

    static List<BartendingEffectItemData> EffectsOf(EffectLibraryType kind) => Effects.Values.FindLast(library => library.EffectLibraryType == kind)!.BartendingEffectItemDatas;

    static BartendPossessEffectData Mixture(IReadOnlyCollection<Guid> units)
    {
        (float fire, float calm, float regret) = PointsOf(units);
        BartendingEffectLibraryDatabase limits = Effects;
        var effects = new Dictionary<Guid, (int Level, bool IsPositive)>();
        foreach ((EffectLibraryType kind, float points, Int2[] steps) in ((EffectLibraryType, float, Int2[])[])
        [
            (EffectLibraryType.Positive, fire, [limits.PositiveRange1, limits.PositiveRange2, limits.PositiveRange3, limits.PositiveRange4]),
            (EffectLibraryType.Survive, calm, [limits.SurviveRange1, limits.SurviveRange2, limits.SurviveRange3, limits.SurviveRange4]),
            (EffectLibraryType.Negative, regret, [limits.NegativeRange1, limits.NegativeRange2, limits.NegativeRange3, limits.NegativeRange4]),
        ])
        {
            (int level, int count) = LevelOf(kind, points, [.. steps.Select(static step => step.X)]);
            for (int i = 0; i < count; i++)
            {
                BartendingEffectItemData effect = EffectsOf(kind).PickOne();
                Add(effects, kind, effect, Math.Min(level, effect.LiquorStatEntries.Count) - 1);
            }
        }
        return new BartendPossessEffectData { LevelDic = effects };
    }

    /// <summary>Nothing but regret still warms a little.</summary>
    internal static (float Fire, float Calm, float Regret) PointsOf(IReadOnlyCollection<Guid> units)
    {
        float[] points = new float[3];
        foreach (Guid unit in units)
        {
            LiquorMaterialEffectItem adds = (Database.Get<MaterialBaseDatabase>()!.Find(unit) as BartendingRawMaterial)?.LiquorMaterialEffectItem
                ?? throw new ArgumentException($"{unit} is nothing to drink.");
            points[0] += adds.AttackAddition;
            points[1] += adds.SurviveAddition;
            points[2] += adds.NegativeAddition;
            if (adds.RandomTypeAddition > 0)
                points[Random.Shared.Next(3)] += adds.RandomTypeAddition;
        }
        if (points is [0, 0, > 0])
            points[0] = float.Lerp(1, points[2], Random.Shared.NextSingle());
        return (points[0], points[1], points[2]);
    }

    /// <summary>Each step begins the next level. The worst regrets come in pairs instead.</summary>
    internal static (int Level, int Count) LevelOf(EffectLibraryType kind, float points, int[] steps)
    {
        if (points <= 0)
            return default;
        steps = [.. steps.Where(static step => step != 0)];
        int level = Math.Min(1 + steps.Count(step => step <= points), steps.Length);
        return kind == EffectLibraryType.Negative && level > NegativeLimit ? (NegativeLimit, 2) : (level, Math.Min(level, 1));
    }
}
