namespace Vornhald.UI;

/// <summary>The map form as the hall opens it: with the crates that the places may still give today.</summary>
public sealed class MapOverseaUIForm : MapUIForm
{
    static readonly (string Cell, Guid Box)[] boxes =
    [
        ("CasironChest", new("b8d4a982-24c2-478a-b38c-31a0897a9273")), ("MithrilChest", new("8c8bf02d-ba23-4764-a926-2be4c380052e")),
        ("GoldenChest", new("6d5fcd9c-e2e6-4421-8206-d4906c09fdd9")), ("CrystalChest", new("d916b0bd-2b92-4288-8277-fa6f797fd992")),
    ];

    RectTransform m_MaterIalBoxRectTransform;
    RectTransform m_BoxTitleRectTransform;
    [At("Wnd/Bg/SelectMapGroup/Loot/Special")] SceneObject m_Special;
    RewardShowPageUIGroup m_RewardShowPage;

    public RewardShowPageUIGroup RewardShowPage => m_RewardShowPage;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        MaterialPackData materials = Account.Instance.MaterialPackData;
        bool any = false;
        foreach ((string name, Guid guid) in boxes)
        {
            SceneObject cell = m_MaterIalBoxRectTransform.Object.Find(name)!;
            cell.Active = Database.Get<MaterialBaseDatabase>()!.Find(guid) is MaterialBoxMaterial;
            if (!cell.Active)
                continue;
            any = true;
            RichText count = cell.Find("Num")!.Get<RichText>()!;
            count.Text = materials.CanGetBoxCount(guid).InDigits();
            bool locked = name != "CasironChest" && !materials.MaterialBoxItemDatas.Any(box => box.MaterialBoxGuid == guid);
            cell.Find("Lock")!.Active = locked;
            count.Object.Active = !locked;
            cell.Find("Lock")!.Get<Button>()!.Click += () => ShowUnlockInfo(guid);
        }
        m_BoxTitleRectTransform.Object.Active = any;
    }

    /// <summary>Besides crates: an ingredient that grows nowhere else, or not as often.</summary>
    protected override void ShowWords(MapConfig map)
    {
        base.ShowWords(map);
        BartendingRawMaterial? find = MapDropUIForm.Materials(map).ElementAtOrDefault(map.MapIndex % Math.Max(1, MapDropUIForm.Materials(map).Count()));
        m_Special.Active = find != null;
        Bind.Sprite(this, m_Special.Find("Icon")!.Get<Image>()!, find?.IconReference ?? default);
    }

    /// <summary>Which victory opens the crate.</summary>
    static void ShowUnlockInfo(Guid guid)
    {
        if (Database.Get<MaterialBaseDatabase>()!.Find(guid) is not MaterialBoxMaterial box
            || Database.Get<MapDatabase>()!.Find(box.MapGuid) is not { } map)
        {
            return;
        }
        string mode = UIComponent.Current.Texts.Get("EnumLabel", $"MapMode.{box.MapMode}");
        UniversalDialogData.Create(Ls("Unlock"), Ls("UnlockWhenPass", Text(map.Name), mode)).AddCancelBtn();
    }
}

/// <summary>One reward, large, until it is touched.</summary>
public sealed class RewardShowPageUIGroup : UIGroupBase
{
    RewardItem m_RewardItem;
    RichText m_RewardTitleRichText;
    [At("")] Button m_Button;

    public override void OnInit(object? userData)
    {
        base.OnInit(null);
        m_Button.Click += () => Close();
    }

    public void Show(RewardBaseConfig reward)
    {
        Open();
        m_RewardItem.ShowReward(reward);
        m_RewardItem.HideName();
        m_RewardTitleRichText.Text = reward.GetFullName(UIComponent.Current.Texts);
    }
}
