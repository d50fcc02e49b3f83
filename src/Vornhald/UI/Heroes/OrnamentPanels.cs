namespace Vornhald.UI;

/// <summary>An ornament before and after, and what it takes.</summary>
public sealed class OrnamentUpgradePanelUIGroup : WindowUIGroup<OrnamentItemData>
{
    OrnamentBar m_OriginOrnamentBar;
    OrnamentBar m_TargetOrnamentBar;
    RectTransform m_NeedMaterialScorllViewRectTransform;
    [At("Window/ComfirmButton")] Button m_ComfirmButton;

    OrnamentItemData ornament = null!;

    public override void OnInit()
    {
        base.OnInit();
        m_ComfirmButton.Click += () =>
        {
            if (!OrnamentWork.Upgrade(ornament))
                return;
            Sounds.Play("event:/UI/Button/Button-UnlockSuccess");
            Close();
            ((OrnamentManageUIForm)Parent).RefreshMainPanel(chosen: Account.Instance.OrnamentData.OrnamentItemList[^1]); // so that one can go on
        };
    }

    protected override void OnOpen()
    {
        ornament = Given;
        OrnamentConfig config = ornament.GetOrnamentConfig()!;
        m_OriginOrnamentBar.Show(config);
        m_TargetOrnamentBar.Show(config.GetUpgradeTarget()!);
        ItemNeeds needs = config.GetOrnamentUpgradeMaterial()!;
        m_ComfirmButton.DimUnlessAffordable(new Price(needs));
        CommonMaterialItem.Fill(this, m_NeedMaterialScorllViewRectTransform, CommonMaterialItem.Costs(needs)).Forget();
    }
}

/// <summary>What would be left of an ornament.</summary>
public sealed class OrnamentDecomposePanelUIGroup : WindowUIGroup<OrnamentItemData>
{
    OrnamentBar m_DecomposeOrnamentBar;
    RectTransform m_DecomposeGetMaterialScorllViewRectTransform;
    [At("Window/Buttons/CancelButton")] Button m_CancelButton;
    [At("Window/Buttons/ComfirmButton")] Button m_ComfirmButton;

    OrnamentItemData ornament = null!;

    public override void OnInit()
    {
        base.OnInit();
        m_CancelButton.Do(Leave);
        m_ComfirmButton.Click += () =>
        {
            OrnamentWork.Decompose([ornament]);
            Close();
            ((OrnamentManageUIForm)Parent).RefreshMainPanel();
        };
    }

    protected override void OnOpen()
    {
        ornament = Given;
        m_DecomposeOrnamentBar.Show(ornament.GetOrnamentConfig()!);
        RewardItem.Fill(this, m_DecomposeGetMaterialScorllViewRectTransform, OrnamentWork.Remains([ornament]), static cell => cell.HideName()).Forget();
    }
}

/// <summary>The choice of ornaments to take apart together.</summary>
public sealed class OrnamentBatchListUIGroup : WindowUIGroup
{
    OrnamentBatchKind m_DecomposeRepeat;
    OrnamentBatchKind m_DecomposeNormal;
    OrnamentBatchKind m_DecomposeRare;
    OrnamentBatchKind m_DecomposeEpic;
    OrnamentBatchKind m_DecomposeLegend;

    protected override void OnOpen()
    {
        OrnamentData data = Account.Instance.OrnamentData;
        m_DecomposeRepeat.Show(data.Doubles(), Choose);
        m_DecomposeNormal.Show(data.OfRarity(OrnamentConfig.OrnamentRarity.White), Choose);
        m_DecomposeRare.Show(data.OfRarity(OrnamentConfig.OrnamentRarity.Blue), Choose);
        m_DecomposeEpic.Show(data.OfRarity(OrnamentConfig.OrnamentRarity.Purple), Choose);
        m_DecomposeLegend.Show(data.OfRarity(OrnamentConfig.OrnamentRarity.Gold), Choose);
    }

    void Choose(List<OrnamentItemData> ornaments)
    {
        Close();
        ((OrnamentManageUIForm)Parent).OpenBatch(ornaments);
    }
}

public sealed class OrnamentBatchKind : UIGroupBase
{
    [At("")] Button m_KindButton;
    RichText m_CountRichText;

    public void Show(List<OrnamentItemData> ornaments, Action<List<OrnamentItemData>> choose)
    {
        m_CountRichText.Text = ornaments.Count.InDigits();
        m_KindButton.Interactable = ornaments.Count > 0;
        m_KindButton.ClearClicks();
        m_KindButton.Click += () => choose(ornaments);
    }
}

/// <summary>All that go, and what is left of them. A press takes one out again.</summary>
public sealed class BatchDecomposePanelUIGroup : WindowUIGroup<List<OrnamentItemData>>, IOrnamentList
{
    RichText m_DecomposeCountTipRichText;
    [At("Window/BatchDecomposeGridView/Content")] VirtualGrid m_Cells;
    [At("Window/BatchDecomposeGridView/Content/OrnamentItemCell")] Template m_CellTemplate;
    RectTransform m_DecomposeGetMaterialRectTransform;
    [At("Window/Buttons/CancelButton")] Button m_CancelButton;
    [At("Window/Buttons/ComfirmButton")] Button m_ComfirmButton;

    List<OrnamentItemData> ornaments = [];

    public IReadOnlyList<OrnamentItemData> Ornaments => ornaments;
    OrnamentItemData? IOrnamentList.Selected => null;

    public override void OnInit()
    {
        base.OnInit();
        m_Cells.MakeCell = () => UIGroups.Add<OrnamentItemCell>(m_CellTemplate.Make(m_Cells.Object), parent: this);
        m_CancelButton.Do(Leave);
        m_ComfirmButton.Click += Confirm;
    }

    protected override void OnOpen()
    {
        ornaments = Given;
        CalculateDecomposeReward();
    }

    void IOrnamentList.Press(OrnamentItemData ornament)
    {
        ornaments.Remove(ornament);
        if (ornaments.Count == 0)
            Leave().Forget();
        else
            CalculateDecomposeReward();
    }

    void CalculateDecomposeReward()
    {
        m_Cells.Count = ornaments.Count;
        m_DecomposeCountTipRichText.Text = TextMarks.ReplaceHighlight(Ls("Ornaments.Go", ornaments.Count));
        RewardItem.Fill(this, m_DecomposeGetMaterialRectTransform, OrnamentWork.Remains(ornaments), static cell => cell.HideName()).Forget();
    }

    /// <summary>Nobody loses a golden one by a hasty press.</summary>
    void Confirm()
    {
        int golden = ornaments.Count(static item => item.GetOrnamentConfig()?.Rarity == OrnamentConfig.OrnamentRarity.Gold);
        if (golden == 0)
            Decompose();
        else
            UniversalDialogData.Create(Ls("Ornaments.Sure"), Ls("Ornaments.SureText", golden))
                .AddWarningBtn(Ls("Ornaments.Apart"), Decompose, countDown: 0).AddCancelBtn();
    }

    void Decompose()
    {
        OrnamentWork.Decompose(ornaments);
        Close();
        ((OrnamentManageUIForm)Parent).RefreshMainPanel();
    }
}
