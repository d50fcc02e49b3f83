namespace Vornhald.UI;

/// <summary>The short notice that slides in from the right: the usual answer to a refused action.</summary>
public sealed class RightTips : UIGroupBase
{
    const float InX = 24, OutX = 760, SlideSeconds = 0.5f;

    RectTransform m_ToastRectTransform;
    RichText m_TipsTextRichText;
    bool isShowing;
    float stayTime;

    /// <summary>Heard as an error. The same text again while it shows changes nothing; another one takes its place.</summary>
    public static void ShowTips(string text, float stayTime = 3) => Show(text, stayTime, Sounds.Error).Forget();

    /// <summary>Something good that asks for nothing.</summary>
    public static void Tell(string text, string sound = "event:/UI/Effect/ButtonAppear") => Show(text, 5, sound).Forget();

    static async Task Show(string text, float stayTime, string sound) => (await UIComponent.Current.Overlay<RightTips>()).ShowText(text, stayTime, sound);

    public static void ShowCurrencyNotEnough(CurrencyType currencyType) => ShowTips(Currencies.GetCurrencyName(currencyType) + Ls("CurrencyLess"));

    async void ShowText(string text, float seconds, string sound)
    {
        if (isShowing && m_TipsTextRichText.Text == text)
            return;
        m_TipsTextRichText.Text = text;
        stayTime = seconds;
        Sounds.Play(sound);
        await Slide(isIn: true);
        isShowing = true;
    }

    Task Slide(bool isIn) => m_ToastRectTransform.Slide(isIn ? InX : OutX, isIn, SlideSeconds);

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (!isShowing || (stayTime -= Time.Delta) > 0)
            return;
        isShowing = false;
        Slide(isIn: false).Forget();
    }
}
