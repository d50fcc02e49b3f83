namespace Vornhald.UI;

/// <summary>
/// What lies over the hall between battles: the purse, the ways to other screens, and the button of the place where the hero stands.
/// </summary>
public sealed partial class HallUIForm : UIFormBase
{
    Button m_FunctionButton;
    CanvasGroup m_FunctionAreaCanvasGroup;
    [At("FunctionArea/Function/Face/Icon")] Image m_FunctionIconImage;
    [At("FunctionArea/Function/Face/Text")] RichText m_FunctionTextRichText;
    RichText m_MoneyRichText;
    RichText m_BindDiamondRichText;
    Image m_HeroIconImage;
    RichText m_HeroNameRichText;

    Animator Animator => SceneObject.Get<Animator>()!;
    public override bool CoversOthers => false;

    public override void OnInit()
    {
        base.OnInit();
        UIComponent.Current.Overlay<SideTips>().Forget();
        m_FunctionAreaCanvasGroup.BlocksRaycasts = false;
        BindButtons();
        SupplyBoxes.TakeTurns();
        HearPlaces();
        Show(Account.Instance.Coin, m_MoneyRichText);
        Show(Account.Instance.BindDiamond, m_BindDiamondRichText);
        m_BindDiamondRichText.Object.Parent!.Active = Account.Instance.BindDiamond.Value > 0 || HallScene.Nights >= 6;
        InEachLanguage(ShowHero);
        RegisterUIMessageReceiver(UIMessageKey.ShowLiquorIcon, _ => ShowDrinks());
        ShowDrinks();
    }

    /// <summary>After another hero or another look was chosen, too.</summary>
    public void ShowHero()
    {
        m_HeroNameRichText.Text = Text(Account.Instance.CurrentHero?.Name ?? default);
        Bind.Sprite(this, m_HeroIconImage, Account.Instance.CurrentHeroSkin?.Portrait ?? default);
    }

    /// <summary>Follows a purse as long as the form lives.</summary>
    void Show(LongVariable purse, RichText label)
    {
        void Write(long value) => label.Text = value.InDigits();
        Write(purse.Value);
        purse.OnModify += Write;
        WhenReleased(() => purse.OnModify -= Write);
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        ShowMarks();
    }

    public override async void OnOpen()
    {
        base.OnOpen();
        await Animator.Play("HallUIForm");
        if (!await Lessons.Invite(this))
            await TellNews();
    }

    public void ShowFunctionButton(string name, AssetRef icon, Action? onClick)
    {
        m_FunctionAreaCanvasGroup.BlocksRaycasts = true;
        m_FunctionTextRichText.Text = name;
        Bind.Sprite(this, m_FunctionIconImage, icon, fadeSeconds: 0);
        m_FunctionButton.ClearClicks();
        m_FunctionButton.Click += () =>
        {
            onClick?.Invoke();
            Sounds.Play("event:/UI/Button/Button-Open");
        };
        Sounds.Play("event:/UI/Effect/ButtonAppear");
        Animator.Play("FunctionArea").Forget();
    }

    void HideFunctionButton()
    {
        m_FunctionAreaCanvasGroup.BlocksRaycasts = false;
        Animator.Play("FunctionArea_Disappear").Forget();
    }

    public override void OnClose(Action? closeComplete)
    {
        base.OnClose(closeComplete);
        UIComponent.Current.Release(this);
    }
}
