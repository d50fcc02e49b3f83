namespace Vornhald.UI;

/// <summary>The map as a list of levels: each place at one tide, what is found where, the Watch and the nights without end.</summary>
[FirstEdition]
public sealed class OverseasMapUIForm : BaseUIForm
{
    Button m_ExitButton;
    Button m_MainLevelButton;
    Button m_ResourceButton;
    Button m_ChaosButton;
    Button m_EndlessButton;
    MainLevelUIForm m_MainLevelPanel;
    CommonLevelUIForm m_ResourceLevelPanel;
    OverseasMapDetailPanel m_MapDetailPanel;

    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        m_ExitButton.Do(Close);
        m_MainLevelButton.Click += () => Show(m_MainLevelPanel, m_ResourceLevelPanel);
        m_ResourceButton.Click += () => Show(m_ResourceLevelPanel, m_MainLevelPanel);
        m_ChaosButton.Do(ChaoticSpaceUIForm.Visit);
        MapNight? endless = Nights(MapMode.Endless).FirstOrDefault(static night => night.IsOpen);
        m_EndlessButton.Interactable = endless != null;
        m_EndlessButton.Click += () => m_MapDetailPanel.Open(endless!);
        m_MainLevelPanel.Open();
    }

    static void Show(UIGroupBase panel, UIGroupBase other)
    {
        Sounds.Play(Sounds.Tab);
        other.Close();
        panel.Open();
    }

    internal void Choose(MapNight night) => m_MapDetailPanel.Open(night);

    internal static IEnumerable<MapNight> Nights(MapMode mode) =>
        Content.Maps.OnMap.Select(map => new MapNight(map, mode)).Where(static night => night.Exists);
}

/// <summary>All places that the player knows, at the tide he chooses.</summary>
public sealed class MainLevelUIForm : UIGroupBase
{
    Button m_NormalButton;
    Button m_HardButton;
    Button m_NightMareButton;
    RichText m_NormalClearTextRichText;
    RichText m_HardClearTextRichText;
    RichText m_NightmareClearTextRichText;
    ScrollRect m_LevelScrollViewScrollRect;

    public override void OnInit()
    {
        base.OnInit();
        foreach ((MapMode tide, Button button, RichText won) in ((MapMode, Button, RichText)[])[(MapMode.Easy, m_NormalButton, m_NormalClearTextRichText),
            (MapMode.Normal, m_HardButton, m_HardClearTextRichText), (MapMode.Nightmare, m_NightMareButton, m_NightmareClearTextRichText)])
        {
            MapNight[] nights = [.. OverseasMapUIForm.Nights(tide)];
            button.Object.SetLabel(UIComponent.Current.Texts.Get("EnumLabel", $"MapMode.{tide}"));
            won.Text = Ls("Levels.Won", nights.Count(static night => night.IsWon), nights.Length);
            button.Click += () => List(nights);
        }
    }

    protected override void OnOpen() => List(OverseasMapUIForm.Nights(MapMode.Easy));

    void List(IEnumerable<MapNight> nights) => OverseasLevelItem.Fill(this, m_LevelScrollViewScrollRect.Content!, nights).Forget();
}

/// <summary>A place at a tide.</summary>
public sealed class OverseasLevelItem : Cell<MapNight>
{
    [At("")] Button m_Button;
    RichText m_LevelNameRichText;
    RichText m_FirstClearRewardRichText;
    Image m_MapIconImage;

    public override void OnInit()
    {
        base.OnInit();
        MapNight night = Given;
        m_LevelNameRichText.Text = Text(night.Map.Name);
        RewardBaseConfig? first = night.IsWon ? null : night.Map.CompletionReward.GetValueOrDefault(night.Mode);
        m_FirstClearRewardRichText.Text = first == null ? "" : Ls("Levels.First", first.GetFullName(UIComponent.Current.Texts));
        Bind.Sprite(this, m_MapIconImage, night.Map.IconReference);
        m_Button.Interactable = night.IsOpen;
        m_Button.Click += () => ((OverseasMapUIForm)((MainLevelUIForm)Parent).Parent).Choose(night);
    }
}

/// <summary>The places by what is found there.</summary>
public sealed class CommonLevelUIForm : UIGroupBase
{
    ScrollRect m_ResourceLevelScrollViewScrollRect;

    protected override void OnOpen() =>
        OverseasChapterItem.Fill(this, m_ResourceLevelScrollViewScrollRect.Content!, OverseasMapUIForm.Nights(MapMode.Easy).Select(static night => night.Map))
        .Forget();
}

/// <summary>A place, whose finds a press shows.</summary>
public sealed class OverseasChapterItem : Cell<MapConfig>
{
    [At("")] Button m_ChapterButton;
    RichText m_ChapterNameRichText;

    public override void OnInit()
    {
        base.OnInit();
        MapConfig map = Given;
        m_ChapterNameRichText.Text = Text(map.Name);
        m_ChapterButton.Click += () => MapDropUIForm.Open(map);
    }
}

/// <summary>One place in full, with its tides to step through, and the way out.</summary>
public sealed class OverseasMapDetailPanel : WindowUIGroup<MapNight>
{
    [At("Window/Label")] RichText m_MapNameRichText;
    Image m_MapIconImage;
    RichText m_MapDescRichText;
    RichText m_MapFeatureRichText;
    RichText m_DifficultyRichText;
    RichText m_RewardEnhanceCountRichText;
    Button m_PreDiffButton;
    Button m_NextDiffButton;
    Button m_PreviewDropItemButton;
    Button m_StartBattleButton;

    MapNight night = null!;

    public override void OnInit()
    {
        base.OnInit();
        m_PreDiffButton.Click += () => Step(-1);
        m_NextDiffButton.Click += () => Step(1);
        m_PreviewDropItemButton.Click += () => MapDropUIForm.Open(night.Map);
        m_StartBattleButton.Do(() => night.Enter(((OverseasMapUIForm)Parent).Close));
    }

    protected override void OnOpen() => Show(Given);

    void Step(int by)
    {
        MapNight[] open = [.. Enum.GetValues<MapMode>().Select(mode => new MapNight(night.Map, mode)).Where(static other => other.Exists && other.IsOpen)];
        Show(open[(Array.IndexOf(open, night) + by + open.Length) % open.Length]);
    }

    void Show(MapNight shown)
    {
        night = shown;
        m_MapNameRichText.Text = Text(night.Map.Name);
        m_MapDescRichText.Text = Text(night.Map.MapShortDesc);
        m_MapFeatureRichText.Text = Text(night.Map.MapAttrDesc);
        m_DifficultyRichText.Text = night.ModeName;
        m_RewardEnhanceCountRichText.Text = night.MoreCoins > 0 ? $"<sprite name=coin> +{night.MoreCoins.Written("0%")}" : "";
        Bind.Sprite(this, m_MapIconImage, night.Map.IconReference);
    }
}
