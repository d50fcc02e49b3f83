namespace Vornhald.UI;

/// <summary>What a hero tells about himself. Each breakthrough brings a chapter.</summary>
public sealed class HeroStoryPanelUIGroup : WindowUIGroup<HeroItemData>
{
    [At("Window/HeroName")] RichText m_HeroNameRichText;
    [At("Window/StoryScrollView")] ScrollRect m_StoryScrollViewScrollRect;

    protected override void OnOpen()
    {
        HeroItemData hero = Given;
        HeroConfig config = Content.Heroes.Find(hero.Guid)!;
        m_HeroNameRichText.Text = Text(config.Name);
        OverseasHeroStoryItem.Fill(this, m_StoryScrollViewScrollRect.Content!,
            Enumerable.Range(0, config.LevelDetailDescs.Count + 1).Select(index => (hero, index))).Forget();
    }
}

public sealed class OverseasHeroStoryItem : Cell<(HeroItemData, int)>
{
    RichText m_StoryTextRichText;
    RichText m_LockTextRichText;

    public override void OnInit()
    {
        base.OnInit();
        (HeroItemData hero, int index) = Given;
        HeroConfig config = Content.Heroes.Find(hero.Guid)!;
        bool locked = hero.Breakthroughs < index;
        m_StoryTextRichText.Object.Active = !locked;
        m_LockTextRichText.Object.Active = locked;
        m_StoryTextRichText.Text = locked ? "" : Text(index == 0 ? config.StoryText : config.LevelDetailDescs[index - 1].SecretStory);
        m_LockTextRichText.Text = locked ? Ls("LevelUnlock", index) : "";
    }
}
