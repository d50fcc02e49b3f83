namespace Vornhald.UI;

/// <summary>The storeroom: everything that isn't money, a weapon or a friend.</summary>
public sealed class RepositoryUIForm : PageUIForm
{
    [At("MenuBar/Row/All")] Toggle m_AllToggle;
    [At("MenuBar/Row/Expendables")] Toggle m_ExpendablesToggle;
    [At("MenuBar/Row/Materials")] Toggle m_MaterialsToggle;
    [At("MenuBar/Row/Others")] Toggle m_OthersToggle;
    [At("RepoScrollView/Content")] VirtualGrid m_Items;
    [At("RepoScrollView/Content/RepoItem")] Template m_ItemTemplate;
    RectTransform m_EmptyRectTransform;
    RepoItemDetailPanelUIGroup m_RepoItemDetailPanel;
    MaterialBase[] shown = [];

    /// <summary>Something waits to be unpacked, or somebody to be let out.</summary>
    public static bool HasNews =>
        Account.Instance.MaterialPackData.Materials.Keys.Any(static kind => IsWaiting(Content.Materials.Find(kind)));

    /// <summary>The hall points to it for as long as it lies here, and so does its cell.</summary>
    internal static bool IsWaiting(MaterialBase? thing) => thing is CrateMaterial or OptionalHeroPetMaterial;

    public override void OnInit()
    {
        base.OnInit();
        foreach ((Toggle tab, RepositoryItemType? type) in Tabs)
            tab.WhenChosen(() => LoadItem(type));
        m_Items.MakeCell = () => UIGroups.Add<RepoItem>(m_ItemTemplate.Make(m_Items.Object), parent: this);
        Claim.Unpack();
        LoadItem(null);
    }

    internal MaterialBase this[int place] => shown[place];

    (Toggle Tab, RepositoryItemType? Type)[] Tabs =>
    [
        (m_AllToggle, null), (m_ExpendablesToggle, RepositoryItemType.Expendable),
        (m_MaterialsToggle, RepositoryItemType.Material), (m_OthersToggle, RepositoryItemType.Other),
    ];

    /// <summary>The rarest first.</summary>
    void LoadItem(RepositoryItemType? type)
    {
        MaterialBaseDatabase materials = Content.Materials;
        var owned = from entry in Account.Instance.MaterialPackData.Materials
                    let material = materials.Find(entry.Key)
                    where material != null && (type == null || material.GetRepositoryItemType() == type)
                    orderby material.PropRarity descending, material.GetRepositoryItemType(), entry.Value.Count
                    select material;
        shown = [.. owned];
        m_EmptyRectTransform.Object.Active = shown.Length == 0;
        m_Items.Count = shown.Length;
    }

    public void OpenItemDetail(MaterialBase material) => m_RepoItemDetailPanel.Open(material);

    /// <summary>Shows the list anew after something was used up.</summary>
    public void Refresh() => LoadItem(Tabs.First(static entry => entry.Tab.IsOn).Type);

    public override void OnClose(Action? closeComplete)
    {
        base.OnClose(closeComplete);
        foreach (MaterialItemData owned in Account.Instance.MaterialPackData.Materials.Values)
            owned.IsNew = false;
    }

    /// <summary>False when it stays.</summary>
    internal static Task<bool> Use(ExpendableMaterial material, int count)
    {
        switch (material)
        {
            case CannedCocktailExpendableMaterial can:
                return Task.FromResult(OpenCan(can, count));
            case OptionalHeroPetMaterial chest:
                return OptionalHeroPetUIForm.Ask(chest, false);
            case FragmentsExpendableMaterial fragments:
                return ServantTraitUIForm.Ask(fragments, false);
            case CrateMaterial crate:
                crate.Use(count);
                return Task.FromResult(true);
            default:
                throw new ArgumentException($"Nobody knows how to use {material.Name}.", nameof(material));
        }
    }

    /// <summary>A drink out of a can is a drink for tonight like any other.</summary>
    static bool OpenCan(CannedCocktailExpendableMaterial can, int count)
    {
        if (Bartender.Held.Count >= Bartender.MostDrinks)
        {
            UniversalDialogData.Create(Ls("UsageFailure"), Ls("DrinkTooMach")).AddBtn(Ls("ReturnBack"));
            return false;
        }
        BartendPossessEffectData? drink = can.IsHighLevel
            ? can.PickFormula() is { } recipe ? Bartender.Serve(recipe, () => can.UseUp(count)) : null
            : Bartender.FreeBartend(() => can.UseUp(count));
        if (drink != null)
            BartendingLiquorUIForm.Open(drink);
        return drink != null;
    }
}

/// <summary>One material of the storeroom.</summary>
public sealed class RepoItem : UIGroupBase, IScrollCell
{
    [At("")] Button m_SelectButton;
    RewardItem m_RewardItem;
    [At("Name")] RichText m_NameRichText;
    RectTransform m_NewTipRectTransform;

    RepositoryUIForm Form => (RepositoryUIForm)Parent;
    MaterialBase material = null!;

    SceneObject IScrollCell.Object => SceneObject;

    public override void OnInit()
    {
        base.OnInit();
        m_RewardItem.SceneObject.GetOrAdd<CanvasGroup>().BlocksRaycasts = false; // the whole cell is pressed
        m_SelectButton.Click += () =>
        {
            Account.Instance.MaterialPackData.DisableMaterialIsNew(material.Guid);
            m_NewTipRectTransform.Object.Active = RepositoryUIForm.IsWaiting(material);
            Form.OpenItemDetail(material);
        };
    }

    public void UpdateContent(int index)
    {
        material = Form[index];
        m_RewardItem.ShowReward(new MaterialRewardConfig(material.Guid, Account.Instance.MaterialPackData.GetMaterialCount(material.Guid)));
        m_RewardItem.HideName();
        m_NameRichText.Text = Text(material.Name);
        m_NewTipRectTransform.Object.Active = RepositoryUIForm.IsWaiting(material) || material is ExpendableMaterial { HasUse: true }
            && Account.Instance.MaterialPackData.GetMaterialItemData(material.Guid)?.IsNew == true;
    }

    public void UpdatePosition(float position) { }
}
