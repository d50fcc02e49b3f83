namespace Vornhald.UI;

/// <summary>A look of a hero, as large as it gets.</summary>
public sealed class SkinPreviewUIFrom : BaseUIForm<HeroSkinConfig>
{
    Figure m_SkinImageFigure;
    RichText m_SkinHeroNameRichText;
    RichText m_SkinTitleRichText;
    RichText m_JokeRichText;
    Button m_ExitSkinButton;

    protected override bool EnableBlurBackground => false;

    public override void OnInit()
    {
        base.OnInit();
        m_ExitSkinButton.Do(Close);
    }

    public override void OnOpen()
    {
        base.OnOpen();
        HeroSkinConfig skin = Given;
        m_SkinImageFigure.Show(skin.Poster);
        m_SkinHeroNameRichText.Text = Text(skin.Name);
        m_SkinTitleRichText.Text = Text(skin.SkinName);
        m_JokeRichText.Text = Text(skin.Desc);
    }
}
