namespace Vornhald.UI;

/// <summary>
/// All there is to say about a weapon: its numbers as they are now, its parts and its blessings. Whoever holds a finger
/// on the weapon can't scroll, so the page moves by itself.
/// </summary>
public sealed class EquipmentDetailPanel : Cell<WeaponDetail>
{
    const float ScrollShare = 0.1f, HoldSeconds = 1;

    ScrollRect m_ScrollView;
    RichText m_TextRichText;
    float readSeconds, scrolledTo;

    /// <summary>The text moves by itself for as long as the weapon is held. Afterwards the reader moves it.</summary>
    public bool MovesByItself { get; set; } = true;
    /// <summary>Blessings that are offered for it now.</summary>
    public IReadOnlyList<BlessPart> Cards { get; set; } = [];

    protected override void OnOpen()
    {
        WeaponDetail weapon = Given;
        if (BattleContext.Current is not { } battle)
            return;
        WeaponLogicVariableBase recipe = weapon.WeaponConfig.WeaponLogicVariable!;
        var lines = new List<string> { $"<size=44><b>{Text(weapon.Name)}</b></size>", Text(weapon.SuperEquipmentConfig?.Desc ?? recipe.Desc),
            Text(recipe.DataDesc, weapon.GetArguments(battle.World)) };
        if (EvolutionLabels.Of(weapon) is not "" and { } goal)
            lines.Add(goal);
        lines.AddRange(EvolutionLabels.Ahead(weapon, Cards));
        if (weapon.WeaponParts.Count > 0)
            lines.Add(Heading("Battle.Parts"));
        lines.AddRange(weapon.WeaponParts.GroupBy(static part => part.PartConfig)
            .Select(static part => Text(part.Key.Desc) + Copies(part.Count(), HeroGains.MostCopies)));
        if (weapon.BlessParts.Count > 0)
            lines.Add(Heading("Battle.Blessings"));
        lines.AddRange(weapon.BlessParts.GroupBy(static bless => Text(bless.Desc))
            .Select(static bless => bless.Key + Copies(bless.Count(), most: int.MaxValue)));
        m_TextRichText.Text = TextMarks.ReplaceHighlight(string.Join('\n', lines));
        m_ScrollView.Offset = Vector2.Zero;
        readSeconds = scrolledTo = 0;
    }

    static string Heading(string key) => TextMarks.Highlighted(Ls(key));

    static string Copies(int count, int most) => count < 2 ? ""
        : " " + TextMarks.Highlighted(count >= most ? $"x{count} {Ls("Battle.Most")}" : $"x{count}");

    public override void OnUpdate()
    {
        base.OnUpdate();
        bool isMoved = m_ScrollView.Offset.Y != scrolledTo; // by the reader, who knows better
        if (!SceneObject.ActiveInTree || !MovesByItself || isMoved || (readSeconds += Time.UnscaledDelta) < HoldSeconds)
            return;
        float goal = m_ScrollView.Offset.Y + ScrollShare * m_ScrollView.Rect.Size.Y * Time.UnscaledDelta;
        m_ScrollView.Offset = new Vector2(0, Math.Min(goal, m_ScrollView.Excess.Y));
        scrolledTo = m_ScrollView.Offset.Y;
    }
}
