namespace Vornhald.UI;

/// <summary>
/// What lies over the hall between battles: the purse, the ways to other screens, and the button that leads out, wherever the hero stands.
/// </summary>
public sealed partial class HallUIForm : UIFormBase
{
    Button m_FunctionButton;
    [At("FunctionArea/Function/Face/Text")] RichText m_FunctionTextRichText;
    RichText m_MoneyRichText;
    RichText m_BindDiamondRichText;
    Image m_HeroIconImage;
    RichText m_HeroNameRichText;

    Animator Animator => SceneObject.Get<Animator>()!;
    public override bool CoversOthers => false;
    /// <summary>Whether what waits for him hasn't been told yet.</summary>
    internal bool IsGreeting { get; private set; } = true;

    public override void OnInit()
    {
        base.OnInit();
        UIComponent.Current.Overlay<SideTips>().Forget();
        UIComponent.Current.Overlay<WayOut>().Forget();
        BindButtons();
        m_FunctionButton.Do(GoOut);
        InEachLanguage(() => m_FunctionTextRichText.Text = Ls("Function.Quendrel"));
        SupplyBoxes.TakeTurns();
        Show(Account.Instance.Coin, m_MoneyRichText);
        m_BindDiamondRichText.Object.Parent!.Active = Openings.IsOpen<SupplyBoxUIForm>();
        Show(Account.Instance.BindDiamond, m_BindDiamondRichText);
        InEachLanguage(ShowHero);
        RegisterUIMessageReceiver(TavernNews.DrinksChanged, ShowDrinks);
        RegisterUIMessageReceiver(TavernNews.DayBegan, BeginDay);
        ShowDrinks();
    }

    /// <summary>Shows the hero again, also after another one or another look was chosen.</summary>
    public void ShowHero()
    {
        m_HeroNameRichText.Text = Text(Account.Instance.CurrentHero?.Name ?? default);
        Bind.Sprite(this, m_HeroIconImage, Account.Instance.CurrentHeroSkin?.Portrait ?? default);
    }

    /// <summary>Follows a purse as long as the form lives.</summary>
    void Show(LongVariable purse, RichText label)
    {
        void Write(long value)
        {
            label.Text = value.InDigits();
            label.Object.Parent!.Active |= value > 0; // his first ones
        }
        Write(purse.Value);
        purse.OnModify += Write;
        WhenReleased(() => purse.OnModify -= Write);
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        ShowMarks();
        if (isMenuOpen)
            LeaveMenu();
    }

    public override void OnOpen()
    {
        base.OnOpen();
        Greet(TakeGifts()).Forget();
    }

    async Task Greet(IEnumerable<Gift> gifts)
    {
        await Animator.Play("HallUIForm");
        bool isInvited = await Lessons.Invite(this);
        IsGreeting = HallScene.Nights > 0;
        if (!IsGreeting)
            return;
        if (!isInvited)
            await Wait.Seconds(Arrival, Released);
        Tell(gifts.Concat(TakeGifts())); // the day may have begun a moment ago
        IsGreeting = false;
        if (!isInvited)
            await TellNews();
    }

    public override void OnClose(Action? closeComplete)
    {
        base.OnClose(closeComplete);
        UIComponent.Current.Release(this);
    }
}
