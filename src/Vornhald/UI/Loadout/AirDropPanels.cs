namespace Vornhald.UI;

/// <summary>What a thing does, and in or out with it.</summary>
public sealed class AirDropPropPanelUIGroup : WindowUIGroup<PropBaseConfig>
{
    [At("Window/Label")] RichText m_TitleRichText;
    [At("Window/Table/PropMenuIcon")] Image m_PropMenuIconImage;
    [At("Window/Table/PropMenuIcon/Target")] RectTransform m_TargetRectTransform;
    [At("Window/Table/PropMenuIcon/Target/TargetIcon")] Image m_TargetIconImage;
    [At("Window/PropText")] RichText m_PropTextRichText;
    [At("Window/Count")] RichText m_CountRichText;
    [At("Window/Tip")] RichText m_TipRichText;
    [At("Window/ButtonArrange/ChooseImitationButton")] Button m_ChooseImitationButton;
    [At("Window/ButtonArrange/MenuButton")] Button m_MenuButton;

    PropBaseConfig prop = null!;

    static PropData Luggage => Account.Instance.PropData;
    AirDropUIForm Form => (AirDropUIForm)Parent;
    bool IsInBag => Luggage.CarryPropList.Contains(prop.Guid);

    public override void OnInit()
    {
        base.OnInit();
        m_MenuButton.Do(Carry);
        m_ChooseImitationButton.Click += () =>
        {
            Close();
            Form.OpenImitation(prop);
        };
    }

    protected override void OnOpen()
    {
        prop = Given;
        bool isImitation = prop is ImitationPropConfig;
        m_TitleRichText.Text = Text(prop.Name);
        Bind.Sprite(this, m_PropMenuIconImage, prop.IconReference + "@8", fadeSeconds: 0);
        PropItem.ShowTarget(this, prop, m_TargetRectTransform, m_TargetIconImage);
        m_PropTextRichText.Text = TextMarks.ReplaceHighlight(Text(prop.Desc));
        m_CountRichText.Text = isImitation
            ? Ls("AirDrop.Is", Text(Content.Props.Find(Luggage.Real(prop.Guid))!.Name)) : Ls("AirDrop.Have", Luggage.PropDic[prop.Guid]);
        m_TipRichText.Text = Ls(isImitation ? "AirDropTips1" : "AirDropTips2");
        m_ChooseImitationButton.Object.Active = isImitation;
        m_MenuButton.Interactable = IsInBag || Luggage.CarryPropList.Count < Luggage.AirDropMaxNum;
        m_MenuButton.Object.SetLabel(Ls(IsInBag ? "AirDrop.Out" : m_MenuButton.Interactable ? "AirDrop.In" : "AirDrop.Full"));
    }

    async Task Carry()
    {
        if (IsInBag)
            Form.RemoveCarryProp(prop);
        else if (AirDropUIForm.AddCarryProp(prop))
            Sounds.Play("event:/UI/Button/Button-Hold");
        Form.Refresh();
        await Leave();
    }
}

/// <summary>What an imitation shall be tonight.</summary>
public sealed class AirDropImitationPanelUIGroup : WindowUIGroup<PropBaseConfig>
{
    [At("Window/Table/Icon")] Image m_IconImage;
    [At("Window/Table/Name")] RichText m_NameRichText;
    [At("Window/Table/Desc")] RichText m_DescRichText;
    [At("Window/ImitatableScrollView")] ScrollRect m_ImitatableScrollViewScrollRect;

    List<PropItem> cells = [];

    protected override async void OnOpen()
    {
        PropBaseConfig imitation = Given;
        PropsDatabase props = Content.Props;
        Bind.Sprite(this, m_IconImage, imitation.IconReference + "@6", fadeSeconds: 0);
        m_NameRichText.Text = Text(imitation.Name);
        Tell();
        cells = await PropItem.Fill(this, m_ImitatableScrollViewScrollRect.Content!, props.Values.Where(static prop => prop.Imitatable)
            .Select(target => new PropChoice(target, IsTarget, () => Choose(target), ShowsCount: false)));

        bool IsTarget(PropBaseConfig target) => Account.Instance.PropData.Real(imitation.Guid) == target.Guid;
        void Tell() => m_DescRichText.Text = Ls("AirDrop.Is", Text(props.Find(Account.Instance.PropData.Real(imitation.Guid))!.Name));
        void Choose(PropBaseConfig target)
        {
            ((AirDropUIForm)Parent).SetImitatableProp(imitation, target);
            cells.ForEach(static cell => cell.Refresh());
            Tell();
        }
    }
}

/// <summary>Better crates, for coins and materials.</summary>
public sealed class AirDropUpGradePageUIGroup : WindowUIGroup<AirDropUpGradeType>
{
    [At("Window/Label")] RichText m_TitleRichText;
    [At("Window/Table/Icon")] Image m_IconImage;
    [At("Window/Table/From")] RichText m_FromRichText;
    [At("Window/Table/To")] RichText m_ToRichText;
    [At("Window/Desc")] RichText m_DescRichText;
    [At("Window/Panel")] RectTransform m_PanelRectTransform;
    [At("Window/UpGrade_Confirm")] Button m_ConfirmButton;

    AirDropUpGradeType kind;

    static PropData Luggage => Account.Instance.PropData;
    static PropsDatabase Props => Content.Props;

    public static int Level(AirDropUpGradeType kind) => kind switch
    {
        AirDropUpGradeType.Cd => Luggage.AirDropColdLevel,
        AirDropUpGradeType.Distance => Luggage.AirDropDistanceLevel,
        _ => Luggage.AirDropMaxNum,
    };

    /// <summary>What each step costs.</summary>
    public static List<ItemNeeds> Costs(AirDropUpGradeType kind) => kind switch
    {
        AirDropUpGradeType.Cd => Props.AirDropCDMaterial,
        AirDropUpGradeType.Distance => Props.AirDropDisMaterial,
        _ => Props.AirDropFieldMaterial,
    };

    /// <summary>What the next step costs; null after the last.</summary>
    public static ItemNeeds? Cost(AirDropUpGradeType kind) => Costs(kind).ElementAtOrDefault(Level(kind) - 1);

    public static string Tell(AirDropUpGradeType kind, int level) => kind switch
    {
        AirDropUpGradeType.Cd => Ls("AirDrop.Seconds", Props.AirDropCdLevelList[level - 1].X),
        AirDropUpGradeType.Distance => Ls("AirDrop.Metres", Props.AirDropDistanceLevelList[level - 1].X),
        _ => Ls("AirDrop.Places", level),
    };

    static string Desc(AirDropUpGradeType kind) => Text((kind switch
    {
        AirDropUpGradeType.Cd => Props.AirDropCDDesc,
        AirDropUpGradeType.Distance => Props.AirDropDisDesc,
        _ => Props.AirDropFieldDesc,
    })[Level(kind) - 1]);

    public override void OnInit()
    {
        base.OnInit();
        m_ConfirmButton.Do(UpGrade);
    }

    protected override void OnOpen()
    {
        kind = Given;
        m_TitleRichText.Text = Ls("AirDrop." + kind);
        Bind.Sprite(this, m_IconImage, kind switch
        {
            AirDropUpGradeType.Cd => "ui/icons/clock",
            AirDropUpGradeType.Distance => "ui/icons/boot",
            _ => "ui/icons/box",
        }, fadeSeconds: 0);
        m_FromRichText.Text = Tell(kind, Level(kind));
        m_ToRichText.Text = Tell(kind, Level(kind) + 1);
        m_DescRichText.Text = Desc(kind);
        CommonMaterialItem.Fill(this, m_PanelRectTransform, CommonMaterialItem.Costs(Cost(kind)!)).Forget();
        m_ConfirmButton.DimUnlessAffordable(new Price(Cost(kind)!));
    }

    async Task UpGrade()
    {
        Action raise = kind switch
        {
            AirDropUpGradeType.Cd => Luggage.CdLevelUp,
            AirDropUpGradeType.Distance => Luggage.DistanceLevelUp,
            _ => Luggage.UnLockAirDropField,
        };
        if (!Deal.Run(new Price(Cost(kind)!), [], raise))
            return;
        Sounds.Play("event:/UI/Button/Button-UnlockSuccess");
        ((AirDropUIForm)Parent).Refresh();
        await Leave();
    }
}
