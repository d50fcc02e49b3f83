namespace Vornhald.UI;

/// <summary>The short notice that slides in from the right: the usual answer to a refused action.</summary>
public sealed class RightTips : NoteUIGroup
{
    const float OutX = 760, SlideSeconds = 0.5f, BesidesWords = 132, Widest = 660, Seconds = 5, SecondsPerLine = 2;
    const int MostNews = 3;
    /// <summary>How good ones are heard.</summary>
    public const string News = "event:/UI/Effect/ButtonAppear";

    RichText m_TipsTextRichText;
    bool isShowing;
    float stayTime;
    readonly List<string> news = [];

    protected override float InX => 24;
    protected override float UsualTop => UIComponent.Current.Top is BattleInfoUIForm ? 280 : 420;

    /// <summary>Notes elsewhere wait while this is true: two at once hide too much.</summary>
    internal static bool IsShown => UIComponent.Current.GetOverlay<RightTips>() is { isShowing: true };

    /// <summary>Heard as an error. The same text again while it shows changes nothing; another one takes its place.</summary>
    public static void ShowTips(string text, float stayTime = 3) => Show(tips => tips.ShowText(text, stayTime, Sounds.Error)).Forget();

    /// <summary>Something new that asks for nothing. Several at once are told together.</summary>
    /// <param name="great">What flies from there into the purse.</param>
    public static void Tell(string text, string sound = News, params IReadOnlyList<RewardBaseConfig> great) => Show(tips =>
    {
        tips.Add(text, sound);
        tips.Send(great).Forget();
    }).Forget();

    static async Task Show(Action<RightTips> show) => show(await UIComponent.Current.Overlay<RightTips>());

    /// <param name="lacks">As much as the player would need besides what he has.</param>
    public static void ShowCurrencyNotEnough(Price lacks) =>
        ShowTips(Ls("NoEnoughMaterial", Currencies.GetCurrencyName(lacks.Currency), lacks.Amount.InDigits()));

    void Add(string text, string sound)
    {
        news.Remove(text);
        if (news.Count == MostNews)
            news.RemoveAt(0);
        string all = string.Join('\n', news.Append(text));
        ShowText(all, Seconds + SecondsPerLine * all.Count('\n'), sound, [.. news, text]);
    }

    /// <summary>Sends the pictures of great rewards off as soon as the note is there.</summary>
    async Task Send(IReadOnlyList<RewardBaseConfig> great)
    {
        if (great.Count == 0)
            return;
        await Wait.Seconds(SlideSeconds, Released);
        foreach (RewardBaseConfig reward in great)
            await Windfall.Fly(reward, m_ToastRectTransform.Center);
    }

    async void ShowText(string text, float seconds, string sound, params string[] told)
    {
        if (isShowing && m_TipsTextRichText.Text == text)
            return;
        news.Clear();
        news.AddRange(told);
        m_TipsTextRichText.Text = text;
        Fit(m_TipsTextRichText.PreferredWidth, BesidesWords, Widest);
        stayTime = seconds;
        Sounds.Play(sound);
        await Wait.Frames(1); // until it is as high as its words
        if (!isShowing)
            m_ToastRectTransform.AnchoredPosition = new Vector2(OutX, -FindRoom());
        isShowing = true;
        await Slide(isIn: true);
    }

    Task Slide(bool isIn) => m_ToastRectTransform.Slide(isIn ? InX : OutX, isIn, SlideSeconds);

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (!isShowing || KeepsClear() && (stayTime -= Time.Delta) > 0)
            return;
        isShowing = false;
        news.Clear();
        Slide(isIn: false).Forget();
    }
}
