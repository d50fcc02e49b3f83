namespace Vornhald.UI;

/// <summary>
/// Explanations for whoever wants to read again: topics, and what there is to say about each. The way back leads through the topics.
/// </summary>
public sealed class HelpUIForm : BaseUIForm
{
    [At("TopBar/Return")] Button m_ReturnButton;
    [At("TopBar/Label")] RichText m_TitleRichText;
    RectTransform m_MainRectTransform;
    [At("Main/Topics/Content")] RectTransform m_TopicsRectTransform;
    ScrollRect m_EntriesScrollRect;

    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        m_ReturnButton.Do(async () =>
        {
            if (m_MainRectTransform.Object.Active)
                await Close();
            else
                Show(null);
        });
        HelpTopic.Fill(this, m_TopicsRectTransform, Database.Get<LessonDatabase>().Help.Where(IsAboutSomethingOpen),
            cell => cell.Button.Click += () => Show(cell.Topic)).Forget();
    }

    static bool IsAboutSomethingOpen(HelpEntryConfig entry) =>
        entry.Screen == "" || UIForms.Find(entry.Screen) != null && Openings.IsOpen(entry.Screen);

    /// <summary>Null shows them all.</summary>
    void Show(HelpTopicConfig? topic)
    {
        m_MainRectTransform.Object.Active = topic == null;
        m_EntriesScrollRect.Object.Active = topic != null;
        m_TitleRichText.Text = topic == null ? Ls("HelpUI.Help") : Text(topic.Name);
        if (topic == null)
            return;
        m_EntriesScrollRect.Offset = Vector2.Zero;
        HelpEntry.Fill(this, m_EntriesScrollRect.Content!, topic.Entries.Where(IsAboutSomethingOpen)).Forget();
    }
}

public sealed class HelpTopic : Cell<HelpTopicConfig>
{
    [At("")] Button m_Button;
    RichText m_NameRichText;
    [At("Art/Picture_{0}")] Image[] m_Pictures;

    public Button Button => m_Button;
    public HelpTopicConfig Topic { get; private set; } = null!;

    public override void OnInit()
    {
        base.OnInit();
        Topic = Given;
        m_NameRichText.Text = Text(Topic.Name);
        HelpEntry.Show(this, m_Pictures, Topic);
    }
}

public sealed class HelpEntry : Cell<HelpEntryConfig>
{
    RichText m_NameRichText;
    RichText m_WordsRichText;
    [At("Art/Picture_{0}")] Image[] m_Pictures;

    public override void OnInit()
    {
        base.OnInit();
        HelpEntryConfig entry = Given;
        m_NameRichText.Text = Text(entry.Name);
        m_WordsRichText.Text = Text(entry.Words);
        Show(this, m_Pictures, entry);
    }

    /// <summary>A single one stands in the middle.</summary>
    internal static void Show(UIBase owner, Image[] places, HelpEntryConfig entry)
    {
        int first = entry.Pictures.Count == 1 ? places.Length - 1 : 0;
        for (int i = 0; i < places.Length; i++)
            Bind.Sprite(owner, places[i], entry.Pictures.ElementAtOrDefault(i - first), fadeSeconds: 0);
    }
}
