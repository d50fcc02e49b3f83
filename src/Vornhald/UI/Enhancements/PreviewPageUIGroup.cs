namespace Vornhald.UI;

/// <summary>All that the player has improved, as it works now: for the hero, for weapons, and among the rules.</summary>
public sealed class PreviewPageUIGroup : WindowUIGroup
{
    [At("Window/Kinds/Row/Kind_{0}")] Toggle[] m_Kinds;
    [At("Window/OwnedScrollView")] ScrollRect m_OwnedScrollRect;
    [At("Window/Nothing")] RectTransform m_NothingRectTransform;

    public override void OnInit()
    {
        base.OnInit();
        foreach (Toggle kind in m_Kinds)
            kind.WhenChosen(Refresh);
    }

    protected override void OnOpen() => Refresh();

    void Refresh()
    {
        int chosen = Array.FindIndex(m_Kinds, static kind => kind.IsOn) - 1;
        GlobalEnhancementConfig[] owned = [.. Account.Instance.GlobalEnhancementData.GlobalEnhancementDic
            .Where(kind => chosen < 0 || (int)kind.Key == chosen).SelectMany(static kind => kind.Value)
            .Where(static level => level.Value > 0).Select(static level => GlobalEnhancementData.GetGlobalEnhancementType(level.Key).Config)
            .OfType<GlobalEnhancementConfig>()];
        m_NothingRectTransform.Object.Active = owned.Length == 0;
        EnhancementOwnedItem.Fill(this, m_OwnedScrollRect.Content!, owned).Forget();
    }
}

/// <summary>One improvement with what it does at its level.</summary>
public sealed class EnhancementOwnedItem : Cell<GlobalEnhancementConfig>
{
    Image m_IconImage;
    RichText m_NameRichText;
    RichText m_EffectRichText;

    public override void OnInit()
    {
        base.OnInit();
        GlobalEnhancementConfig improvement = Given;
        Bind.Sprite(this, m_IconImage, improvement.IconReference);
        m_NameRichText.Text = Text(improvement.Name);
        m_EffectRichText.Text = Text(improvement.GetLevelDesc(Account.Instance.GlobalEnhancementData.GetLevel(improvement.Guid)));
    }
}
