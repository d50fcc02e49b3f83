namespace Vornhald.UI;

/// <summary>What a hero tells about himself. Each breakthrough brings a chapter.</summary>
public sealed class HeroStoryPanelUIGroup : WindowUIGroup
{
    [At("Window/HeroName")] RichText m_HeroNameRichText;
    [At("Window/StoryScrollView")] ScrollRect m_StoryScrollViewScrollRect;

    protected override void OnOpen(object? userData)
    {
        var hero = (HeroItemData)userData!;
        HeroConfig config = Database.Get<HeroDatabase>()!.Find(hero.Guid)!;
        m_HeroNameRichText.Text = Text(config.Name);
        Cells.Fill<OverseasHeroStoryItem>(this, m_StoryScrollViewScrollRect.Content!,
            Enumerable.Range(0, config.LevelDetailDescs.Count + 1).Select(object (index) => (hero, index))).Forget();
    }
}

public sealed class OverseasHeroStoryItem : UIGroupBase
{
    RichText m_StoryTextRichText;
    RichText m_LockTextRichText;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        if (userData is not (HeroItemData hero, int index))
            return;
        HeroConfig config = Database.Get<HeroDatabase>()!.Find(hero.Guid)!;
        bool locked = hero.HeroInfluenceLevel < index;
        m_StoryTextRichText.Object.Active = !locked;
        m_LockTextRichText.Object.Active = locked;
        m_StoryTextRichText.Text = locked ? "" : Text(index == 0 ? config.StoryText : config.LevelDetailDescs[index - 1].SecretStory);
        m_LockTextRichText.Text = locked ? Ls("LevelUnlock", index) : "";
    }
}
