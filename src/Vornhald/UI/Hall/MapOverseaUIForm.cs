namespace Vornhald.UI;

/// <summary>The map form as the hall opens it: with the crates that the places may still give today.</summary>
public sealed class MapOverseaUIForm : MapUIForm
{
    /// <summary>A cell for each rarity, from the commonest on.</summary>
    static readonly string[] cells = ["CasironChest", "MithrilChest", "GoldenChest", "CrystalChest"];

    RectTransform m_MaterIalBoxRectTransform;
    RectTransform m_BoxTitleRectTransform;
    [At("Wnd/Bg/SelectMapGroup/Loot/Special")] SceneObject m_Special;
    RewardShowPageUIGroup m_RewardShowPage;

    public RewardShowPageUIGroup RewardShowPage => m_RewardShowPage;

    public override void OnInit()
    {
        base.OnInit();
        MaterialPackData materials = Account.Instance.MaterialPackData;
        List<MaterialBoxMaterial> boxes = Content.Materials.GetMaterials<MaterialBoxMaterial>();
        for (int rarity = 0; rarity < cells.Length; rarity++)
        {
            SceneObject cell = m_MaterIalBoxRectTransform.Object.Find(cells[rarity])!;
            MaterialBoxMaterial? box = boxes.Find(box => (int)box.PropRarity == rarity);
            cell.Active = box != null;
            if (box == null)
                continue;
            RichText count = cell.Find("Num")!.Get<RichText>()!;
            int left = materials.CanGetBoxCount(box.Guid);
            count.Text = left.InDigits();
            bool locked = !materials.MaterialBoxItemDatas.Any(open => open.MaterialBoxGuid == box.Guid);
            cell.Active = locked || left > 0;
            cell.Find("Lock")!.Active = locked;
            count.Object.Active = !locked;
            cell.Find("Lock")!.Get<Button>()!.Click += () => ShowUnlockInfo(box);
        }
        m_BoxTitleRectTransform.Object.Active = boxes.Count > 0;
    }

    /// <summary>Besides crates: one of the ingredients that are found there, and next door another one.</summary>
    protected override void ShowWords(MapConfig map)
    {
        base.ShowWords(map);
        BartendingRawMaterial[] finds = [.. MapDropUIForm.Materials(map)];
        BartendingRawMaterial? find = finds.Length == 0 ? null : finds[map.MapIndex % finds.Length];
        m_Special.Active = find != null;
        Bind.Sprite(this, m_Special.Find("Icon")!.Get<Image>()!, find?.IconReference ?? default);
    }

    /// <summary>Tells which victory opens the crate.</summary>
    static void ShowUnlockInfo(MaterialBoxMaterial box)
    {
        string mode = UIComponent.Current.Texts.Get("EnumLabel", $"MapMode.{box.MapMode}");
        RightTips.ShowTips(Ls("UnlockWhenPass", Text(Content.Maps.Find(box.MapGuid)?.Name ?? default).WithinSentence(), mode));
    }
}

/// <summary>One reward, large, until it is touched.</summary>
public sealed class RewardShowPageUIGroup : UIGroupBase
{
    RewardItem m_RewardItem;
    RichText m_RewardTitleRichText;
    [At("")] Button m_Button;

    public override void OnInit()
    {
        base.OnInit();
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
