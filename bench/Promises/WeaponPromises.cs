using System.Text.RegularExpressions;

namespace Bench.Promises;

/// <summary>What weapons become, and what parts do for them.</summary>
static class WeaponPromises
{
    static IEnumerable<(string Name, WeaponConfig Weapon)> Weapons => WeaponBalance.Names.Zip(Database.Get<WeaponDatabase>().Values);
    static WeaponEvoType[] Forms(WeaponConfig weapon) => [.. Enum.GetValues<WeaponEvoType>().Where(colour => weapon.GetSuperEquipmentConfig(colour) != null)];

    /// <summary>Each weapon as it is found, and in its colours.</summary>
    public static IEnumerable<(string Name, WeaponConfig Weapon, WeaponEvoType Colour)> Forms() =>
        from one in Weapons
        from colour in Forms(one.Weapon).Prepend(WeaponEvoType.Basic)
        select ($"{one.Name}.{colour}", one.Weapon, colour);

    /// <summary>The one that suits its text best.</summary>
    public static Scene SceneOf(PartConfig part) => Scenes(PromiseBook.Say(part.Desc)).Last();

    public static IEnumerable<Promise> Colours() =>
        from one in Weapons
        from colour in Forms(one.Weapon)
        let text = PromiseBook.Say(one.Weapon.GetSuperEquipmentConfig(colour)!.Desc)
        // At night it is held as its text says.
        let night = new Waves(one.Weapon, colour) { Steer = Scenes(text).Contains(Scene.Swings) ? Scene.Swings.Steer : null }
        from scene in Scenes(text)
        let promise = Promise.Of($"{one.Name}.{colour}", text, new Field(scene, one.Weapon) { Colour = colour },
            static field => field with { Colour = WeaponEvoType.Basic })
        select promise with { Nights = (night.Often, night.Often with { Colour = WeaponEvoType.Basic }) };

    public static IEnumerable<Promise> Parts() => Weapons.SelectMany(static one => PartsOn(one.Weapon, WeaponEvoType.Basic, one.Name));

    public static IEnumerable<Promise> ColouredParts() =>
        from one in Weapons
        from colour in Forms(one.Weapon)
        from promise in PartsOn(one.Weapon, colour, $"{one.Name}.{colour}")
        select promise;

    /// <summary>Whether parts are worth having where they are offered.</summary>
    public static IEnumerable<Promise> Offers() =>
        from one in Weapons
        from colour in Forms(one.Weapon).Prepend(WeaponEvoType.Basic)
        from part in one.Weapon.OverseasPartConfigs
        where part.Suits(colour)
        let text = PromiseBook.Say(part.Desc)
        let night = Nights(one.Weapon, colour, text)
        let tried = night with { Part = part }
        select new Promise($"{one.Name}.{colour}.{part.Name.Subject}", text, tried, night) { Nights = (tried.Often, night.Often) };

    /// <summary>Ever shorter pauses, ever more shots, and both: more of it must never bring less.</summary>
    public static IEnumerable<Promise> Boosts()
    {
        float[] pauses = [0, 0.15f, 0.3f, 0.4f, 0.45f, 0.55f, 0.7f];
        int[] shots = [0, 1, 2, 4, 6, 10];
        (float Sooner, int Shots)[][] ways =
            [[.. pauses.Select(static pause => (pause, 0))], [.. shots.Select(static more => (0f, more))], [.. pauses.Zip(shots)]];
        return
            from form in Forms()
            from way in ways
            from step in way.Zip(way.Skip(1))
            let less = new Field(Scene.Usual, form.Weapon) { Colour = form.Colour, HasBystanders = false, Boost = step.First }
            let more = less with { Boost = step.Second }
            let promise = Promise.Of(form.Name, "More of it never brings less", more, _ => less)
                .Also($"pauses -{more.Boost.Sooner:0%}, shots +{more.Boost.Shots}")
            select promise with { Nights = (more with { Scene = Scene.Still }, less with { Scene = Scene.Still }) }; // where it doesn't matter when he turns
    }

    /// <summary>Who needn't fetch what lies about fights less, so there everybody walks the same way.</summary>
    static Waves Nights(WeaponConfig weapon, WeaponEvoType colour, string text) =>
        new(weapon, colour) { Steer = Regex.IsMatch(text, "gems|drop") ? Evening.Square : null };

    static IEnumerable<Promise> PartsOn(WeaponConfig weapon, WeaponEvoType colour, string name) =>
        from part in weapon.OverseasPartConfigs
        where part.Suits(colour)
        let text = PromiseBook.Say(part.Desc)
        let counted = part.Resonator is { } pair ? weapon.FindPart(pair.Value.PartGuid) : null
        select Promise.Of($"{name}.{part.Name.Subject}", text,
            new Field(Scenes(text).Last(), weapon) { Colour = colour, Part = part, Counted = counted }, static field => field with { Part = null })
            with
        { Nights = ((Nights(weapon, colour, text) with { Part = part }).Often, Nights(weapon, colour, text).Often) };

    /// <summary>The usual one, and those that suit the text better.</summary>
    static IEnumerable<Scene> Scenes(string text)
    {
        yield return Scene.Usual;
        foreach (var (words, scene) in occasions)
        {
            if (Regex.IsMatch(text, words))
                yield return scene;
        }
    }

    static readonly (string Words, Scene Scene)[] occasions =
    [
        ("alone|few|farther|far away|fetch|bring", Scene.Sparse), ("walk|you run|carries|as you steer", Scene.Walks), ("less health", Scene.Wounded),
        ("circles|round you", Scene.Circles), ("Swing it", Scene.Swings), ("lamp", Scene.Lonely), ("stay out", Scene.Alone), ("tand still|stand", Scene.Still),
        (@"\b[Kk]ill|dies|victim|eaten|fallen", Scene.Fall),
        ("every 60 kills", Scene.Later), ("without a victim", Scene.Sparse), ("n a frenzy", Scene.Frenzy), ("elite|boss", Scene.Elites),
    ];
}
