namespace Vornhald.UI;

/// <summary>A place on the bench. What lies there goes back to the shelf when it is touched.</summary>
public sealed class BenchSlot : UIGroupBase
{
    [At("")] Button m_SlotButton;
    Image m_IconImage;
    RichText m_NameRichText;
    Action? takeBack;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_SlotButton.Click += () => takeBack?.Invoke();
    }

    public void Show(BartendingUIForm form, int place, MaterialBase? material)
    {
        takeBack = material == null ? null : () => form.TakeBack(place);
        Bind.Sprite(this, m_IconImage, material?.IconReference ?? default, fadeSeconds: 0);
        m_NameRichText.Text = material == null ? "" : Text(material.Name);
    }
}

/// <summary>An ingredient on the shelf.</summary>
public sealed class BartendMateralItem : UIGroupBase
{
    [At("")] Button m_ItemButton;
    Image m_IconImage;
    RichText m_NameRichText;
    RichText m_CountRichText;
    RectTransform m_NewIconRectTransform;

    BartendingRawMaterial material = null!;
    BartendingUIForm form = null!;

    public override void BindParent(UIBase parent) => form = (BartendingUIForm)parent;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        if (userData is not BartendingRawMaterial shown)
            return;
        material = shown;
        m_NameRichText.Text = Text(material.Name);
        Bind.Sprite(this, m_IconImage, material.IconReference);
        MaterialPackData pack = Account.Instance.MaterialPackData;
        m_NewIconRectTransform.Object.Active = pack.GetMaterialItemData(material.Guid)?.IsNew == true;
        pack.DisableMaterialIsNew(material.Guid);
        m_ItemButton.Click += () => form.Place(material.Guid);
    }

    public void Refresh()
    {
        int left = Account.Instance.MaterialPackData.GetMaterialCount(material.Guid) - form.Placed(material.Guid);
        m_CountRichText.Text = left.ToString(UIComponent.Current.Texts.Culture);
        m_IconImage.Grey = left > 0 ? 0 : 1;
    }
}

/// <summary>A recipe that the player has found. It can be mixed without looking for the bottles.</summary>
public sealed class BartendForfumaItem : UIGroupBase
{
    Image m_IconImage;
    RichText m_NameRichText;
    RichText m_DescRichText;
    RichText m_NeedsRichText;
    Toggle m_CollectToggle;
    Button m_MixButton;

    BartendingUIForm form = null!;

    public override void BindParent(UIBase parent) => form = (BartendingUIForm)parent;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        if (userData is not BartendingFormula recipe)
            return;
        Account account = Account.Instance;
        Bind.Sprite(this, m_IconImage, recipe.IconReference);
        m_NameRichText.Text = Text(recipe.Name);
        m_DescRichText.Text = Text(recipe.Desc);
        m_NeedsRichText.Text = string.Join("  ", recipe.BartendingFormulaItems.Select(line =>
            $"{Text(Database.Get<MaterialBaseDatabase>()!.Find(line.RawMaterialGuid)!.Name)} {account.MaterialPackData.GetMaterialCount(line.RawMaterialGuid)}/{line.MaxCount}"));
        HashSet<Guid> collected = account.BartendingData.BartendingCollectFormulaItemDatas;
        m_CollectToggle.SetWithoutNotify(collected.Contains(recipe.Guid));
        m_CollectToggle.ValueChanged += on =>
        {
            Sounds.Play(on ? "event:/UI/Button/Button-Enable" : "event:/UI/Button/Button-Disable");
            if (on)
                collected.Add(recipe.Guid);
            else
                collected.Remove(recipe.Guid);
            GameHost.Current.SaveAccount();
        };
        m_MixButton.Interactable = Mixing.CanHold
            && recipe.BartendingFormulaItems.TrueForAll(line => account.MaterialPackData_CanConsume(line.RawMaterialGuid, line.MaxCount));
        m_MixButton.Click += () => form.Mix([.. recipe.BartendingFormulaItems
            .SelectMany(static line => Enumerable.Repeat(line.RawMaterialGuid, line.MaxCount))]);
    }
}
