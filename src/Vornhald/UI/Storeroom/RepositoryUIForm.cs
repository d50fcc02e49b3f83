namespace Vornhald.UI;

/// <summary>The storeroom: all that the player has put away.</summary>
public sealed class RepositoryUIForm : BaseUIForm
{
    [At("TopBar/Return")] Button m_ExitButton;
    [At("MenuBar/Row/Tab_{0}")] Toggle[] m_Tabs;
    ScrollRect m_RepoScrollViewScrollRect;
    RectTransform m_NothingRectTransform;
    RepoItemDetailPanelUIGroup m_RepoItemDetailPanel;

    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_ExitButton.Do(Close);
        foreach (Toggle tab in m_Tabs)
        {
            tab.ValueChanged += on =>
            {
                if (!on)
                    return;
                Sounds.Play("event:/UI/Button/Button-Tab");
                LoadItem();
            };
        }
        LoadItem();
    }

    /// <summary>The rarest first; the first tab shows all kinds.</summary>
    public void LoadItem()
    {
        int tab = Array.FindIndex(m_Tabs, static tab => tab.IsOn) - 1;
        MaterialBase[] owned = [.. Account.Instance.MaterialPackData.Materials.Keys
            .Select(static guid => Database.Get<MaterialBaseDatabase>()!.Find(guid)).OfType<MaterialBase>()
            .Where(material => tab < 0 || (int)material.GetRepositoryItemType() == tab)
            .OrderByDescending(static material => material.PropRarity).ThenBy(static material => material.GetRepositoryItemType())
            .ThenBy(static material => Account.Instance.MaterialPackData.GetMaterialCount(material.Guid))];
        m_NothingRectTransform.Object.Active = owned.Length == 0;
        Cells.Fill<RepoItem>(this, m_RepoScrollViewScrollRect.Content!, owned).Forget();
    }

    public void OpenItemDetail(MaterialBase material) => m_RepoItemDetailPanel.Open(material);

    public override void OnClose(object? userData, Action? closeComplete)
    {
        foreach (Guid material in Account.Instance.MaterialPackData.Materials.Keys)
            Account.Instance.MaterialPackData.DisableMaterialIsNew(material);
        base.OnClose(userData, closeComplete);
    }
}

public sealed class RepoItem : UIGroupBase
{
    [At("")] Button m_SelectButton;
    RewardItem m_RewardItem;
    RichText m_NameRichText;
    RectTransform m_NewTipRectTransform;

    RepositoryUIForm form = null!;

    public override void BindParent(UIBase parent) => form = (RepositoryUIForm)parent;

    public override void OnInit(object? userData)
    {
        base.OnInit(null);
        var material = (MaterialBase)userData!;
        MaterialItemData? owned = Account.Instance.MaterialPackData.GetMaterialItemData(material.Guid);
        m_RewardItem.ShowReward(new MaterialRewardConfig(material.Guid, owned?.Count ?? 0));
        m_RewardItem.HideName();
        m_NameRichText.Text = Text(material.Name);
        m_NewTipRectTransform.Object.Active = owned?.IsNew == true;
        m_SelectButton.Click += () =>
        {
            Sounds.Play(Sounds.Click);
            Account.Instance.MaterialPackData.DisableMaterialIsNew(material.Guid);
            m_NewTipRectTransform.Object.Active = false;
            form.OpenItemDetail(material);
        };
    }
}

/// <summary>One thing of the storeroom: what it is, where it comes from, and what it does.</summary>
public sealed class RepoItemDetailPanelUIGroup : WindowUIGroup
{
    [At("Window/Icon")] Image m_IconImage;
    [At("Window/Name")] RichText m_NameRichText;
    [At("Window/HoldCount")] RichText m_HoldCountRichText;
    [At("Window/Desc")] RichText m_DescRichText;
    [At("Window/GetWay")] RichText m_GetWayRichText;
    [At("Window/CountArea")] RectTransform m_CountAreaRectTransform;
    [At("Window/CountArea/SelectedCount")] RichText m_SelectedCountRichText;
    [At("Window/CountArea/Reduce")] Button m_ReduceButton;
    [At("Window/CountArea/Add")] Button m_AddButton;
    [At("Window/CountArea/AddMany")] Button m_AddManyButton;
    [At("Window/Use")] Button m_UseButton;

    RepositoryUIForm form = null!;
    MaterialBase material = null!;
    int count;

    int Owned => Account.Instance.MaterialPackData.GetMaterialCount(material.Guid);

    public override void BindParent(UIBase parent) => form = (RepositoryUIForm)parent;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_ReduceButton.Click += () => Choose(count - 1);
        m_AddButton.Click += () => Choose(count + 1);
        m_AddManyButton.Click += () => Choose(Owned);
        m_UseButton.Do(Use);
    }

    protected override void OnOpen(object? userData)
    {
        material = (MaterialBase)userData!;
        Bind.Sprite(this, m_IconImage, material.IconReference);
        m_NameRichText.Text = Text(material.Name);
        m_DescRichText.Text = Text(material.Desc);
        m_HoldCountRichText.Text = Ls("Repo.Hold", Owned);
        m_GetWayRichText.Text = string.Join('\n', material.GetWay.Select(static way => "- " + GameUtility.ReplaceHighlight(Text(way))));
        m_UseButton.Object.Active = material is ExpendableMaterial;
        m_CountAreaRectTransform.Object.Active = material is ExpendableMaterial { CanUseComplex: true };
        Choose(1);
    }

    void Choose(int wanted)
    {
        Sounds.Play("event:/UI/Button/Button-Enable");
        count = Math.Clamp(wanted, 1, Math.Max(1, Owned));
        m_SelectedCountRichText.Text = count.ToString(UIComponent.Current.Texts.Culture);
        m_ReduceButton.Interactable = count > 1;
        m_AddButton.Interactable = m_AddManyButton.Interactable = count < Owned;
    }

    /// <summary>Gone only when it was really used.</summary>
    async Task Use()
    {
        if (material is not ExpendableMaterial usable || Owned < count)
            return;
        Sounds.Play(Sounds.Click);
        if (await usable.Use(count))
            Account.Instance.MaterialPackData.RemoveMaterial(material.Guid, count);
        GameHost.Current.SaveAccount();
        form.LoadItem();
        Close();
    }
}
