namespace Vornhald.UI;

/// <summary>From where a drink is looked at: fresh from the shaker, in a battle, or in the hall.</summary>
public enum LiquorItemOpenType { OpenIn, PauseUIForm, HallUIForm }

/// <summary>A drink that waits for the next battle, and what it will do. It can still be poured away.</summary>
public sealed class BartendingLiquorUIForm : BaseUIForm
{
    [At("Window/Exit")] Button m_ReturnButton;
    [At("Window/Icon")] Image m_IconImage;
    [At("Window/Name")] RichText m_NameRichText;
    [At("Window/Desc")] RichText m_DescRichText;
    [At("Window/Effects/Effect_{0}")] LiquorEffect[] m_Effects;
    [At("Window/Buttons/Cast")] Button m_CastButton;
    [At("Window/Buttons/Drink")] Button m_DrinkButton;

    BartendPossessEffectData? drink;

    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_ReturnButton.Do(Close);
        m_CastButton.Do(Cast);
        m_DrinkButton.Do(async () =>
        {
            Sounds.Play(Sounds.Click);
            Account.Instance.AddTaskProgress("Drinking", 1);
            GameHost.Current.SaveAccount();
            await Close();
        });
    }

    public override void OnOpen(object? userData)
    {
        base.OnOpen(userData);
        if (userData is not (LiquorItemOpenType from, BartendPossessEffectData shown))
            return;
        drink = shown;
        m_ReturnButton.Object.Active = from != LiquorItemOpenType.OpenIn;
        m_DrinkButton.Object.Active = from == LiquorItemOpenType.OpenIn;
        m_CastButton.Object.Active = from != LiquorItemOpenType.PauseUIForm;
        m_NameRichText.Text = LiquorText.Name(drink);
        m_DescRichText.Text = drink.BartendingFormula is { } recipe ? Text(recipe.Desc) : "";
        KeyValuePair<BartendingEffectItemData, (int Level, bool IsPositive)>[] effects = [.. drink.EffectLevelDic];
        Bind.Sprite(this, m_IconImage, drink.BartendingFormula?.IconReference ?? "ui/icons/mug");
        for (int i = 0; i < m_Effects.Length; i++)
        {
            m_Effects[i].SceneObject.Active = i < effects.Length;
            if (i < effects.Length)
                m_Effects[i].Show(effects[i].Key, effects[i].Value.Level, effects[i].Value.IsPositive);
        }
    }

    async Task Cast()
    {
        Sounds.Play(Sounds.Click);
        if (!await Dialogs.Ask(Ls("Bartend.Cast"), Ls("Bartend.Cast1"), Ls("Confirm")))
            return;
        Account.Instance.BartendingData.PossessBartendPossessEffectiveDataList.Remove(drink!);
        GameHost.Current.SaveAccount();
        SendUIMessage(UIMessageKey.ShowLiquorIcon);
        await Close();
    }
}

/// <summary>One of the things that a mixture does.</summary>
public sealed class LiquorEffect : UIGroupBase
{
    Image m_IconImage;
    RichText m_DescRichText;

    public void Show(BartendingEffectItemData effect, int level, bool isPositive)
    {
        BartendingFormulaDatabase marks = Database.Get<BartendingFormulaDatabase>()!;
        bool isStrong = level > 2;
        Bind.Sprite(this, m_IconImage, isPositive
            ? isStrong ? marks.IncreaseSubstantiallyIconReference : marks.increaseModestlyIconReference
            : isStrong ? marks.DeclineSubstantiallyIconReference : marks.DeclineModestlyIconReference, fadeSeconds: 0);
        m_DescRichText.Text = Text(effect.LiquorStatEntries[Math.Clamp(level, 1, effect.LiquorStatEntries.Count) - 1].Desc);
    }
}

public static class LiquorText
{
    /// <summary>A mixture is called after all that is in it, the last thing as what it is.</summary>
    public static string Name(BartendPossessEffectData drink)
    {
        TextTables texts = UIComponent.Current.Texts;
        if (drink.BartendingFormula is { } recipe)
            return recipe.Name.Of(texts);
        BartendingEffectItemData[] effects = [.. drink.EffectLevelDic.Keys];
        return effects.Length == 0 ? "" : effects[..^1].Aggregate(effects[^1].EffectNoun.Of(texts),
            (name, effect) => UIComponent.Current.ScriptText("Bartend.Mixture", effect.EffectAdj.Of(texts), name));
    }
}
