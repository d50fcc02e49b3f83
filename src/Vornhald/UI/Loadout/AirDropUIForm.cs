namespace Vornhald.UI;

/// <summary>What a better crate gets better at.</summary>
public enum AirDropUpGradeType { Cd, Distance, Field }

/// <summary>Supplies from the sky: what the crates bring tonight, how often they come, and how near they land.</summary>
public sealed class AirDropUIForm : PageUIForm
{
    [At("BoxArea/CarryItems/CarryPropItem_{0}")] CarryPropItem[] m_PropItems;
    [At("BoxArea/Levels/AirDropCD")] AirDropLevel m_Cd;
    [At("BoxArea/Levels/AirDropDistance")] AirDropLevel m_Distance;
    ScrollRect m_ItemScrollViewScrollRect;
    [At("Nothing")] RectTransform m_NothingRectTransform;
    [At("Free")] RichText m_FreeRichText;
    [At("Money/Coin")] RichText m_CoinRichText;
    [At("PropPanel")] AirDropPropPanelUIGroup m_PropPanel;
    [At("ImitationChoosePanel")] AirDropImitationPanelUIGroup m_ImitationChoosePanel;
    [At("AirDropUpGradePage")] AirDropUpGradePageUIGroup m_AirDropUpGradePage;

    List<PropItem> cells = [];

    static PropData Luggage => Account.Instance.PropData;
    static PropsDatabase Props => Content.Props;

    public override void OnInit()
    {
        base.OnInit();
        m_Cd.Upgrade = () => OpenUpGrade(AirDropUpGradeType.Cd);
        m_Distance.Upgrade = () => OpenUpGrade(AirDropUpGradeType.Distance);
        Refresh();
        FillProps();
    }

    async void FillProps()
    {
        PropBaseConfig[] owned = [.. Props.Values.Where(static prop => Luggage.PropDic.GetValueOrDefault(prop.Guid) > 0)];
        m_NothingRectTransform.Object.Active = owned.Length == 0;
        cells = await PropItem.Fill(this, m_ItemScrollViewScrollRect.Content!,
            owned.Select(prop => new PropChoice(prop, IsCarried, () => m_PropPanel.Open(prop))));
    }

    static bool IsCarried(PropBaseConfig prop) => Luggage.CarryPropList.Contains(prop.Guid);

    public void Refresh()
    {
        m_CoinRichText.Text = Account.Instance.Coin.Value.InDigits();
        m_FreeRichText.Text = Ls("AirDrop.FreePlaces", Luggage.AirDropMaxNum - Luggage.CarryPropList.Count);
        for (int i = 0; i < m_PropItems.Length; i++)
        {
            if (i < Luggage.AirDropMaxNum)
                m_PropItems[i].SetOpen(Luggage.CarryPropList.Count > i ? Props.Find(Luggage.CarryPropList[i]) : null);
            else
                m_PropItems[i].SetUnlock(i == Luggage.AirDropMaxNum ? AirDropUpGradePageUIGroup.Cost(AirDropUpGradeType.Field) : null);
        }
        m_Cd.Show(AirDropUpGradeType.Cd);
        m_Distance.Show(AirDropUpGradeType.Distance);
        cells.ForEach(static cell => cell.Refresh());
    }

    /// <summary>An empty place is filled from there.</summary>
    public void PointAtProps() => (m_NothingRectTransform.Object.Active ? m_NothingRectTransform : m_ItemScrollViewScrollRect.Rect).Shake().Forget();

    public void OpenUpGrade(AirDropUpGradeType kind) => m_AirDropUpGradePage.Open(kind);
    public void OpenImitation(PropBaseConfig imitation) => m_ImitationChoosePanel.Open(imitation);

    /// <summary>Never two of a kind.</summary>
    public static bool AddCarryProp(PropBaseConfig prop)
    {
        if (!Luggage.IsMissing(prop.Guid))
        {
            RightTips.ShowTips(Ls("CarryListSamePropError1"));
            return false;
        }
        Luggage.AddCarryProp(prop.Guid);
        GameHost.Current.SaveAccount();
        return true;
    }

    public void RemoveCarryProp(PropBaseConfig prop)
    {
        Luggage.RemoveCarryProp(prop.Guid);
        GameHost.Current.SaveAccount();
        Refresh();
    }

    /// <summary>Puts the imitation of a thing into the crate. If the thing itself is there already, the imitation stays at home.</summary>
    public void SetImitatableProp(PropBaseConfig imitation, PropBaseConfig target)
    {
        if (Luggage.ImitationPropDic.ContainsValue(target.Guid))
        {
            RightTips.ShowTips(Ls("CantImitateSameProp"));
            return;
        }
        if (Luggage.CarryPropList.Contains(target.Guid) && Luggage.CarryPropList.Contains(imitation.Guid))
        {
            Luggage.RemoveCarryProp(imitation.Guid);
            RightTips.ShowTips(Ls("CarryListSamePropError1"));
        }
        Luggage.ImitationPropDic[imitation.Guid] = target.Guid;
        GameHost.Current.SaveAccount();
        Refresh();
    }
}

/// <summary>How good the crates are at something, and the way to better ones.</summary>
public sealed class AirDropLevel : UIGroupBase
{
    RichText m_ValueRichText;
    RichText m_LevelRichText;
    Button m_LevelUpButton;
    [At("LevelUpButton/Price")] RichText m_PriceRichText;

    public Action Upgrade { get; set; } = static () => { };

    public override void OnInit()
    {
        base.OnInit();
        m_LevelUpButton.Click += () => Upgrade();
    }

    public void Show(AirDropUpGradeType kind)
    {
        int level = AirDropUpGradePageUIGroup.Level(kind);
        ItemNeeds? cost = AirDropUpGradePageUIGroup.Cost(kind);
        m_ValueRichText.Text = AirDropUpGradePageUIGroup.Tell(kind, level);
        m_LevelRichText.Text = cost == null ? Ls("AirDrop.Best") : Ls("AirDrop.Level", level, AirDropUpGradePageUIGroup.Costs(kind).Count + 1);
        m_LevelUpButton.Object.Active = cost != null;
        if (cost != null)
            m_LevelUpButton.ShowPrice(new Price(cost), m_PriceRichText);
    }
}

/// <summary>A place in the crate: locked, free, or taken by a thing, which a press takes out.</summary>
public sealed class CarryPropItem : UIGroupBase
{
    [At("")] Button m_SelectButton;
    [At("")] SpriteList m_Frames;
    [At("Bg/AddImage")] RectTransform m_AddImageRectTransform;
    [At("Bg/UnlockImage")] RectTransform m_UnlockImageRectTransform;
    Image m_RarityImage;
    [At("PropImage")] Image m_PropImage;
    [At("PropImage/ImitationTargetPropIconBg")] RectTransform m_TargetRectTransform;
    [At("PropImage/ImitationTargetPropIconBg/ImitationTargetPropIcon")] Image m_TargetImage;
    RichText m_ItemNameRichText;

    PropBaseConfig? prop;
    bool isLocked;

    public override void OnInit()
    {
        base.OnInit();
        m_SelectButton.Do(Press);
    }

    async Task Press()
    {
        var supplies = (AirDropUIForm)Parent;
        if (isLocked)
        {
            supplies.OpenUpGrade(AirDropUpGradeType.Field);
        }
        else if (prop == null)
        {
            supplies.PointAtProps();
        }
        else
        {
            supplies.RemoveCarryProp(prop);
            await Wait.Seconds(UiPointer.Glance, Released); // the next thing has moved up into this place
        }
    }

    public void SetOpen(PropBaseConfig? prop) => Show(prop, locked: false, price: null);

    /// <summary>Shows a place that is still locked. Only the next one has a price.</summary>
    public void SetUnlock(ItemNeeds? price) => Show(null, locked: true, price);

    void Show(PropBaseConfig? prop, bool locked, ItemNeeds? price)
    {
        (this.prop, isLocked) = (prop, locked);
        m_AddImageRectTransform.Object.Active = prop == null && !isLocked;
        m_UnlockImageRectTransform.Object.Active = isLocked;
        m_RarityImage.Object.Active = m_PropImage.Object.Active = prop != null;
        Price due = price == null ? default : new Price(price);
        m_ItemNameRichText.Text = prop != null ? Text(prop.Name) : price != null ? due.Text : Ls(isLocked ? "AirDrop.Later" : "AirDrop.Free");
        m_ItemNameRichText.DimUnlessAffordable(due);
        if (prop == null)
            return;
        m_RarityImage.Sprite = m_Frames.Sprites[(int)prop.PropRarity];
        Bind.Sprite(this, m_PropImage, prop.IconReference + "@4", fadeSeconds: 0);
        PropItem.ShowTarget(this, prop, m_TargetRectTransform, m_TargetImage);
    }
}

/// <summary>A thing to choose: what marks it, and what a press does.</summary>
public sealed record PropChoice(PropBaseConfig Prop, Func<PropBaseConfig, bool> IsChosen, Action Press, bool ShowsCount = true);

/// <summary>A thing from the storeroom, and how many of it are left.</summary>
public sealed class PropItem : Cell<PropChoice>
{
    [At("")] Button m_SelectButton;
    [At("")] SpriteList m_Frames;
    Image m_PropBgImage;
    Image m_PropIconImage;
    [At("PropIcon/ImitationTargetPropIconBg")] RectTransform m_TargetRectTransform;
    [At("PropIcon/ImitationTargetPropIconBg/ImitationTargetPropIcon")] Image m_TargetImage;
    RectTransform m_NumBgRectTransform;
    RichText m_PropNumRichText;
    RectTransform m_UsingImageRectTransform;
    RichText m_PropNameRichText;

    PropChoice choice = null!;

    public override void OnInit()
    {
        base.OnInit();
        choice = Given;
        PropBaseConfig prop = choice.Prop;
        m_SelectButton.Click += () => choice.Press();
        m_PropBgImage.Sprite = m_Frames.Sprites[(int)prop.PropRarity];
        Bind.Sprite(this, m_PropIconImage, prop.IconReference + "@4", fadeSeconds: 0);
        m_PropNameRichText.Text = Text(prop.Name);
        m_NumBgRectTransform.Object.Active = choice.ShowsCount && prop is not ImitationPropConfig;
        m_PropNumRichText.Text = Account.Instance.PropData.PropDic.GetValueOrDefault(prop.Guid).InDigits();
        Refresh();
    }

    public void Refresh()
    {
        m_UsingImageRectTransform.Object.Active = choice.IsChosen(choice.Prop);
        ShowTarget(this, choice.Prop, m_TargetRectTransform, m_TargetImage);
    }

    /// <summary>What an imitation stands for, as a small picture on it.</summary>
    internal static void ShowTarget(UIBase owner, PropBaseConfig prop, RectTransform frame, Image icon)
    {
        frame.Object.Active = prop is ImitationPropConfig;
        if (prop is ImitationPropConfig)
            Bind.Sprite(owner, icon, Content.Props.Find(Account.Instance.PropData.Real(prop.Guid))!.IconReference, fadeSeconds: 0);
    }
}
