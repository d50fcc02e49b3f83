namespace Vornhald.UI;

/// <summary>Tells everywhere in the same words how far a weapon is from becoming something greater.</summary>
static class EvolutionLabels
{
    static HeroGains Gains => BattleContext.Current!.Gains;

    /// <summary>Empty for a weapon that won't evolve any more.</summary>
    public static string Of(WeaponDetail weapon) => Gains.GetEvolutionGoal(weapon) is not { } goal ? "" : TextMarks.Highlighted(goal switch
    {
        { Config: null } => Ls("Evolution.Begin", goal.Parts, goal.AllParts, goal.Blessings, goal.AllBlessings),
        { IsReached: true } => Ls(Gains.IsWeaponDue || Gains.GetCanEvoWeaponList().Count > 1 ? "Evolution.WhenFull" : "Evolution.Ready",
            NameOf(goal)), // chests bring weapons first, then evolve one of those that are ready
        _ => Ls("Evolution.Goal", goal.Parts, goal.AllParts, goal.Blessings, goal.AllBlessings, ColorOf(goal), NameOf(goal)),
    });

    /// <summary>What a blessing leads to.</summary>
    public static string Of(WeaponDetail weapon, BlessPart card) => Gains.GetEvolutionGoal(weapon, card) is not { Config: not null } goal ? ""
        : TextMarks.Highlighted(Ls("Evolution.Card", goal.Blessings, goal.AllBlessings, ColorOf(goal), NameOf(goal)));

    /// <summary>Empty while what the weapon is on its way to has a use for the part.</summary>
    public static string Loss(WeaponDetail weapon, PartConfig card) => Gains.GetEvolutionGoal(weapon) is { Config: not null } goal && !card.Suits(goal.Type)
        ? Ls("Evolution.NotWith", NameOf(goal)) : "";

    /// <summary>What the weapon has, and would have no use for where the blessing leads.</summary>
    public static string Loss(WeaponDetail weapon, BlessPart card)
    {
        if (Gains.GetEvolutionGoal(weapon, card) is not { Config: not null } goal)
            return "";
        PartConfig[] idle = [.. weapon.WeaponParts.Select(static part => part.PartConfig).Where(part => !part.Suits(goal.Type)).Distinct()];
        return idle.Length == 0 ? "" : Ls("Evolution.Idle", idle.Length == 1 ? idle[0].Name.Of(UIComponent.Current.Texts)
            : Ls("Evolution.IdleParts", idle.Length));
    }

    /// <summary>What the weapon is on its way to, and where each of these blessings would lead: its name, and what it does.</summary>
    public static IEnumerable<string> Ahead(WeaponDetail weapon, IEnumerable<BlessPart> cards) =>
        cards.Select(card => Gains.GetEvolutionGoal(weapon, card)).Prepend(Gains.GetEvolutionGoal(weapon)).Select(static goal => goal?.Config)
        .OfType<SuperEquipmentConfig>().Distinct()
            .Select(static form => Ls("Named", TextMarks.Highlighted(form.Name.Of(UIComponent.Current.Texts)), form.Desc.Of(UIComponent.Current.Texts)));

    /// <summary>All that it has of all that it needs.</summary>
    public static string Share(WeaponDetail weapon) => Gains.GetEvolutionGoal(weapon) is not { } goal ? ""
        : $"<sprite name=up> {goal.Parts + goal.Blessings}/{goal.AllParts + goal.AllBlessings}";

    static string NameOf(EvolutionGoal goal) => goal.Config!.Name.Of(UIComponent.Current.Texts);
    static string ColorOf(EvolutionGoal goal) => UIComponent.Current.Texts.Get("EnumLabel", $"WeaponEvoType.{goal.Type}");
}
