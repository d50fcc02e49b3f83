namespace Vornhald.UI;

/// <summary>A material: what it is for, where it comes from, and for some of them the button that uses it.</summary>
public sealed class RepoItemDetailPanelUIGroup : WindowUIGroup<MaterialBase>
{
    const float Width = 920, HeightToRead = 780, HeightToUse = 960, HeightToCount = 1160;

    [At("Window")] RectTransform m_WindowRectTransform;
    [At("Window/RewardItem")] RewardItem m_RewardItem;
    [At("Window/Name")] RichText m_NameRichText;
    [At("Window/HoldCount")] RichText m_HoldCountRichText;
    [At("Window/Desc")] RichText m_DescRichText;
    [At("Window/GetWay")] RichText m_GetWayRichText;
    [At("Window/SelectCountArea")] RectTransform m_SelectCountAreaRectTransform;
    [At("Window/SelectCountArea/SelectedCount")] RichText m_SelectedCountRichText;
    [At("Window/SelectCountArea/ReduceMany")] Button m_ReduceManyButton;
    [At("Window/SelectCountArea/Reduce")] Button m_ReduceButton;
    [At("Window/SelectCountArea/Add")] Button m_AddButton;
    [At("Window/SelectCountArea/AddMany")] Button m_AddManyButton;
    [At("Window/Use")] Button m_UseButton;

    MaterialBase material = null!;
    RepositoryUIForm Form => (RepositoryUIForm)Parent;
    int count;

    static MaterialPackData Pack => Account.Instance.MaterialPackData;

    public override void OnInit()
    {
        base.OnInit();
        m_ReduceManyButton.Click += () => Choose(1);
        m_ReduceButton.Repeat(() => Choose(count - 1));
        m_AddButton.Repeat(() => Choose(count + 1));
        m_AddManyButton.Click += () => Choose(int.MaxValue);
        m_UseButton.Do(Use);
    }

    protected override void OnOpen()
    {
        material = Given;
        m_RewardItem.ShowReward(new MaterialRewardConfig(material.Guid, 1));
        m_RewardItem.HideNameAndNum();
        m_RewardItem.StandAside(); // it would only say the same once more
        m_NameRichText.Text = Text(material.Name);
        m_DescRichText.Text = Text(material.Desc);
        m_HoldCountRichText.Text = Ls("Repository.Hold", Pack.GetMaterialCount(material.Guid).InDigits());
        m_GetWayRichText.Text = material.GetWay.Count == 0 ? "" : Ls("Repository.GetWay", string.Join(" · ", material.GetWay.Select(way => Text(way))));
        m_UseButton.Object.Active = material is ExpendableMaterial;
        m_UseButton.DimUnless(() => material is ExpendableMaterial { HasUse: true });
        m_SelectCountAreaRectTransform.Object.Active = material is ExpendableMaterial { CanUseComplex: true };
        m_WindowRectTransform.SizeDelta = new Vector2(Width, m_SelectCountAreaRectTransform.Object.Active ? HeightToCount
            : m_UseButton.Object.Active ? HeightToUse : HeightToRead);
        Choose(1);
    }

    void Choose(int wanted)
    {
        count = Math.Clamp(wanted, 1, Math.Clamp(Pack.GetMaterialCount(material.Guid), 1, ExpendableMaterial.MostAtOnce));
        m_SelectedCountRichText.Text = count.InDigits();
    }

    async Task Use()
    {
        if (material is ExpendableMaterial usable && Pack.GetMaterialCount(material.Guid) >= count)
            await RepositoryUIForm.Use(usable, count);
        if (!SceneObject.IsAlive())
            return; // he has left meanwhile
        Form.Refresh();
        await Leave();
    }
}
