namespace Vornhald.Battle.Progression;

/// <summary>
/// Two weapons are easy to begin with: who is new finds only these things for them, each so often, and blessings of one
/// colour, so that the weapon evolves.
/// </summary>
/// <param name="OfFirstBattle">Whether it comes before all others. If not, it belongs to the lessons before it.</param>
/// <param name="ComesFirst">The first of the parts is offered until it is taken.</param>
sealed record Lesson(Guid Weapon, bool OfFirstBattle, PartType Blessing, bool ComesFirst, params (Guid Part, int Most)[] Parts)
{
    const int Any = int.MaxValue;

    static readonly Lesson[] all =
    [
        new(new("c6d09ded-c2a5-41dd-a955-daf96f85ae6b"), OfFirstBattle: false, PartType.Green, ComesFirst: false,
            (new("31de3e64-2d0a-4f19-9287-92f768b783fe"), 2), (new("3e8a49ec-1a49-4e49-8850-961a64f47ccb"), Any),
            (new("8a212ebe-77b1-420e-b304-2707fbb11a68"), Any), (new("eccb05bc-a7a1-425f-988a-36fb24289384"), 1)),
        new(new("626942f0-6dd0-4c50-9083-d358bb69af9f"), OfFirstBattle: true, PartType.Blue, ComesFirst: true,
            (new("8a15e7e0-10ae-4723-bc10-ca1fbdd97a06"), 1), (new("148a7dfe-305e-4e3a-b40d-e9c4b38a68b6"), 1),
            (new("2bb5b2f4-48c0-4ed3-9466-85827f799976"), 2), (new("4aeaa74f-bb2c-4f62-a03d-eaed0be9075c"), 2),
            (new("107f9c30-b65e-409d-916b-87c899e9a848"), 2)),
    ];

    /// <summary>Finds the lesson of a weapon; null for all other weapons, and once the player has settled a battle of his own.</summary>
    public static Lesson? Of(WeaponDetail weapon, Loadout own, bool isBeginner) => Array.Find(all, lesson => lesson.Weapon == weapon.WeaponGuid
        && (lesson.OfFirstBattle ? own is { IsTaught: true, HasFoughtAlone: false } : isBeginner));

    public bool Offers(PartConfig part, int held) => Array.Exists(Parts, own => own.Part == part.Guid && held < own.Most);
    public bool IsFirst(PartConfig part) => ComesFirst && part.Guid == Parts[0].Part;
}
