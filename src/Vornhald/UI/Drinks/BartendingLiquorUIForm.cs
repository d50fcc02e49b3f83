namespace Vornhald.UI;

/// <summary>One drink: what it is called, what it does, and whether it stays.</summary>
public sealed class BartendingLiquorUIForm : BaseUIForm<BartendPossessEffectData>
{
    RichText m_NameRichText;
    RichText m_DetailDescRichText;
    [At("Panel/Icon")] DrinkPicture m_Picture;
    RectTransform m_LastsRectTransform;
    Button m_DrinkButton;
    Button m_CastButton;

    BartendPossessEffectData drink = null!;

    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        m_DrinkButton.Do(Close);
        m_CastButton.Do(async () =>
        {
            if (!await Dialogs.Ask(Ls("Tip"), Ls("Bartend.CastAsk"), Ls("Bartend.Cast")))
                return;
            Bartender.Cast(drink);
            await Close();
        });
    }

    public override void OnOpen()
    {
        base.OnOpen();
        drink = Given;
        bool isHeld = BattleContext.Current == null && Bartender.Held.Contains(drink);
        m_CastButton.Object.Active = m_LastsRectTransform.Object.Active = isHeld;
        if (!isHeld)
            m_DrinkButton.Object.SetLabel(Ls("OK"));
        m_NameRichText.Text = NameOf(drink);
        m_DetailDescRichText.Text = Describe(drink);
        m_Picture.Show(drink);
    }

    /// <summary>A mixture is named after what it does: all but the last as adjectives.</summary>
    public static string NameOf(BartendPossessEffectData drink)
    {
        if (drink.BartendingFormula is { } recipe)
            return Text(recipe.Name);
        BartendingEffectItemData[] effects = [.. drink.EffectLevelDic.Keys];
        if (effects.Length == 0)
            return Ls("Bartend.Water");
        string space = UIComponent.Current.Texts.Locale == "en" ? " " : "";
        var adjectives = effects.Length == 1 ? effects : effects[..^1];
        return string.Concat(adjectives.Select(effect => Text(effect.EffectAdj) + space)) + Text(effects[^1].EffectNoun);
    }

    public static string Describe(BartendPossessEffectData drink) => drink.BartendingFormula is { } recipe
        ? TextMarks.ReplaceHighlight(Text(recipe.Desc))
        : string.Join("\n", drink.EffectLevelDic.Select(static effect =>
            $"<sprite name={Content.Recipes.Trend(effect.Value.Level, effect.Value.IsPositive)}> "
            + $"{TextMarks.ReplaceHighlight(Text(effect.Key.LiquorStatEntries[effect.Value.Level - 1].Desc))}"));
}
