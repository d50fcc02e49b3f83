using Engine.Data;

namespace Bench.Promises;

/// <summary>
/// Plays every two parts that a weapon can have, in each of its colours. It names those of which one brings nothing beside the
/// other, or harm, and those that make the weapon several times as strong as other pairs do. Harm is a fault, the others are
/// questions for whoever knows the parts.
/// </summary>
static class PartPairs
{
    public const string Usage = "[bow bell.Red]";

    const float Seconds = 10, Closer = 40;
    /// <summary>What seems wrong has to be so in as many other fights.</summary>
    const int CloserLooks = 2;
    /// <summary>Who gains less by a part isn't asked for more beside another one, as chance alone may take it.</summary>
    const double Least = 0.1;
    /// <summary>The share of what a part brings by itself below which it brings nothing.</summary>
    const double Hardly = 0.2;
    /// <summary>How much less damage is harm, unless it is just as much less without the other part.</summary>
    const double Harmful = 0.93, Unlike = 0.85;
    const double SeveralTimes = 3;
    const string Damage = "damage a second", Lost = "health lost a second", Harm = "does harm";
    /// <summary>What changes with every step that creatures take.</summary>
    static readonly HashSet<string> vague =
    [
        Lost, "hurts of the hero a second", "way of the hero a second", "falls a second", "drawn a second", "fallen a second", "fetched a second",
        "coins a second", "worth of new coins a second", "hits a second", "reach of shots",
    ];

    /// <summary>A weapon in one of its colours.</summary>
    sealed record Form(string Name, WeaponConfig Weapon, WeaponEvoType Colour)
    {
        public Pair[] Pairs { get; } = [.. PairsOf([.. Weapon.OverseasPartConfigs.Where(part => !part.IgnoreSelect && part.Suits(Colour))])];

        static IEnumerable<Pair> PairsOf(PartConfig[] parts) =>
            from i in Enumerable.Range(0, parts.Length)
            from j in Enumerable.Range(i, parts.Length - i)
            where (IsOffered(parts[i], parts[j]) || IsOffered(parts[j], parts[i]))
                && (i == j ? !parts[i].IsResonator : !parts[i].IsUnique || !parts[j].IsUnique)
            select new Pair(parts[i], parts[j]);

        static bool IsOffered(PartConfig part, PartConfig beside) => !part.MutexPartConfigs.Contains(beside.Guid);

        /// <summary>Where the first has something to do, or else the second.</summary>
        Field For(PartConfig part, PartConfig beside)
        {
            Scene scene = WeaponPromises.SceneOf(part);
            return new Field(scene == Scene.Usual ? WeaponPromises.SceneOf(beside) : scene, Weapon)
            {
                Colour = Colour, HasBystanders = false,
                Counted = (part.Resonator ?? beside.Resonator) is { } pair ? Weapon.FindPart(pair.Value.PartGuid) : null,
            };
        }

        public IEnumerable<Question> Ask(Pair pair) =>
            from part in new[] { pair.First, pair.Second }.Distinct()
            let beside = part == pair.First ? pair.Second : pair.First
            where IsOffered(part, beside)
            select Ask(pair, part, beside);

        Question Ask(Pair pair, PartConfig part, PartConfig beside)
        {
            Field field = For(part, beside);
            return new(part, beside, field, field with { Part = part }, field with { Part = beside }, field with { Beside = pair.First, Part = pair.Second });
        }

        /// <summary>Nights that show what the part in question is worth: some without it, some with it.</summary>
        public Trial[] Nights(Question question) => [Night(null).Often with { Beside = question.Beside }, Night(new(question.Beside, question.Part)).Often];

        public Waves Night(Pair? pair) => new(Weapon, Colour, pair?.Second) { Beside = pair?.First };
    }

    sealed record Pair(PartConfig First, PartConfig Second);

    /// <summary>What a part brings by itself, and what beside the other.</summary>
    sealed record Question(PartConfig Part, PartConfig Beside, Field None, Field Alone, Field Other, Field Both)
    {
        public Trial[] Trials => [None, Alone, Other, Both];

        public Question Again(uint seed)
        {
            Field In(Field field) => field with { Seed = seed };
            return new(Part, Beside, In(None), In(Alone), In(Other), In(Both));
        }
    }

    /// <summary>Gives how many do harm.</summary>
    public static int Print(string[] words)
    {
        Form[] all = [.. WeaponPromises.Forms().Select(static form => new Form(form.Name, form.Weapon, form.Colour))];
        foreach (string word in words.Where(word => !Array.Exists(all, form => IsMeant(form, word))))
            throw new WrongWordException($"There is no weapon \"{word}\".{Spelling.Hint(word, all.Select(static form => form.Name))}");
        Form[] forms = [.. all.Where(form => words.Length == 0 || Array.Exists(words, word => IsMeant(form, word)))];
        int found = 0, harmful = 0;
        foreach (Form[] some in forms.GroupBy(static form => form.Weapon).Select(static weapon => weapon.ToArray()))
        {
            string[][] faults = Judge(some);
            found += faults.Sum(static few => few.Length);
            harmful += faults.Sum(static few => few.Count(static fault => fault.Contains(Harm)));
            foreach (var (form, few) in some.Zip(faults))
                Console.WriteLine(string.Join("\n  ", few.Prepend($"{form.Name}: {form.Pairs.Length} pairs")));
        }
        Console.WriteLine($"{found} of {forms.Sum(static form => form.Pairs.Length)} are worth a look, {harmful} of them do harm");
        return harmful;
    }

    /// <summary>"bow" means all its colours.</summary>
    static bool IsMeant(Form form, string word) => $"{form.Name}.".StartsWith($"{word}.", StringComparison.OrdinalIgnoreCase);

    /// <summary>First all in a short fight, then what seems wrong in longer ones, and strength in the waves of real nights.</summary>
    static string[][] Judge(Form[] forms)
    {
        (Form Form, Question Question)[] questions =
            [.. forms.SelectMany(static form => form.Pairs.SelectMany(form.Ask), static (form, question) => (form, question))];
        Dictionary<Trial, Sight> sights = Look(questions, Seconds), closer = sights;
        Pair[][] strong = [.. forms.Select(form => Strongest(form, pair =>
            form.Ask(pair).Max(question => Share(sights[question.None], sights[question.Both], Damage))))];
        questions = [.. questions.Where(one => Doubt(one.Question, sights) != null)];
        for (uint seed = 1; seed <= CloserLooks; seed++)
        {
            questions = [.. questions.Select(one => (one.Form, one.Question.Again(seed)))];
            closer = Look(questions, Closer);
            questions = [.. questions.Where(one => Doubt(one.Question, closer) != null)];
        }
        Dictionary<Trial, Sight> waves = PromiseBook.Look(questions.SelectMany(static one => one.Form.Nights(one.Question)), Seconds);
        questions = [.. questions.Where(one => !IsSettled(Doubt(one.Question, closer)!, [.. one.Form.Nights(one.Question).Select(night => waves[night])]))];
        Dictionary<Trial, Sight> nights = PromiseBook.Look(forms.Zip(strong).Where(static one => one.Second.Length > 1)
            .SelectMany(static one => one.Second.Select(one.First.Night).Prepend(one.First.Night(null))), Seconds);
        return [.. forms.Select((form, i) => questions.Where(one => one.Form == form).Select(one => Doubt(one.Question, closer)!)
            .Concat(TooStrong(form, strong[i], nights)).ToArray())];
    }

    /// <summary>Creatures that stand where they are put may have hidden what a part is worth when they come as they like.</summary>
    static bool IsSettled(string doubt, Sight[] nights) =>
        Share(nights[0], nights[1], Damage) is var atNight && (doubt.Contains(Harm) ? atNight >= Harmful : atNight > 1 + Least);

    static Dictionary<Trial, Sight> Look(IEnumerable<(Form, Question Question)> questions, float seconds) =>
        PromiseBook.Look(questions.SelectMany(static one => one.Question.Trials), seconds);

    /// <summary>The middle one, and all that are several times as strong.</summary>
    static Pair[] Strongest(Form form, Func<Pair, double> strength)
    {
        (Pair Pair, double Times)[] sorted = [.. form.Pairs.Select(pair => (pair, strength(pair))).OrderBy(static one => one.Item2)];
        (Pair middle, double usual) = sorted[sorted.Length / 2];
        return [middle, .. sorted.Where(one => one.Times > SeveralTimes * usual).Select(static one => one.Pair)];
    }

    static IEnumerable<string> TooStrong(Form form, Pair[] strong, Dictionary<Trial, Sight> nights)
    {
        if (strong.Length < 2)
            return [];
        double Times(Pair pair) => Share(nights[form.Night(null)], nights[form.Night(pair)], Damage);
        double usual = Times(strong[0]);
        return strong.Skip(1).Where(pair => Times(pair) > SeveralTimes * usual)
            .Select(pair => $"{Say(pair.First)} and {Say(pair.Second)} make it x{Times(pair):0.0}, and others x{usual:0.0}");
    }

    static string Say(PartConfig part) => part.Name.Subject;

    static double Share(Sight without, Sight with, string name) => with[name] == without[name] ? 1 : with[name] / Math.Max(without[name], 1e-3);

    /// <summary>Damage, or what else it changes most. Two of one kind may only do more of the same.</summary>
    static string Gift(Question question, Sight none, Sight alone) =>
        question.Part == question.Beside || Share(none, alone, Damage) > 1 + Least ? Damage
            : alone.Numbers.Keys.Where(static name => !vague.Contains(name)).MaxBy(name => Math.Abs(Math.Log(Math.Max(Share(none, alone, name), 1e-3))))!;

    static string? Doubt(Question question, Dictionary<Trial, Sight> sights)
    {
        (Sight none, Sight alone, Sight other, Sight both) = (sights[question.None], sights[question.Alone], sights[question.Other], sights[question.Both]);
        double itself = Share(none, alone, Damage), beside = Share(other, both, Damage);
        string pair = $"{Say(question.Part)} beside {Say(question.Beside)}";
        if (beside < Harmful && beside < Unlike * itself && both[Lost] > Harmful * other[Lost])
            return $"{pair} {Harm}: x{beside:0.00} of the damage, and x{itself:0.00} by itself";
        string gift = Gift(question, none, alone);
        double brought = Share(none, alone, gift) - 1, still = Share(other, both, gift) - 1;
        // A part may bring as much as before and still a smaller share, when the other one has made the weapon much stronger.
        return (gift == Damage ? brought : Math.Abs(brought)) > Least && still / Math.Clamp(brought, -1, 1) < Hardly
            && (both[gift] - other[gift]) / (alone[gift] - none[gift]) < Hardly
            ? $"{pair} brings hardly anything: {gift} x{still + 1:0.00}, and x{brought + 1:0.00} by itself" : null;
    }
}
