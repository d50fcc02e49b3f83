using Vornhald.OuterSystem;

namespace Vornhald.UI;

/// <summary>
/// A new level: one of the hero's weapons, and what it may become. The battle rests meanwhile; whoever opened the form
/// lets it go on.
/// </summary>
public sealed class LevelUpChooseUIForm : BaseUIForm
{
    const int Offers = 4, TicketRefreshes = 3;

    RichText m_TitleRichText;
    Image m_WeaponIconImage;
    RichText m_NameRichText;
    [At("Panel/Slots/Slot_{0}")] Image[] m_Slots;
    [At("Panel/Content/Cards")] RectTransform m_ContentRectTransform;
    CanvasGroup m_ContentCanvasGroup;
    Button m_RefreshButton;
    [At("Panel/Buttons/Refresh/Label")] RichText m_LabelRichText;

    readonly List<WeaponDetail> order = [];
    int weaponIndex, freeRefreshes, ticketRefreshes;
    bool usedTicket;

    protected override bool EnableVolume => true;
    protected override FormMotion Motion => new() { OpenSound = "event:/UI/Effect/UpgradePanel", Release = true };

    static OuterSystem.PlayerControllerSystem Gains => BattleContext.Current!.Frame.Find<OuterSystem.PlayerControllerSystem>()!;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_RefreshButton.Click += Refresh;
    }

    public override void OnOpen(object? userData)
    {
        base.OnOpen(userData);
        BattleContext battle = BattleContext.Current!;
        Entity hero = battle.Services.CenterControlComponent.GetPlayerEntity;
        m_TitleRichText.Text = userData is LevelUpType.EndlessProp ? Ls("LevelUp.Found") : Ls("LevelUp.Level", Gains.Level);
        freeRefreshes = battle.World.TryGet(hero, out MechanicsData mechanics) ? mechanics.FreshCount : 0;
        ticketRefreshes = TicketRefreshes;
        ShuffleWeapons();
        ShowOffers().Forget();
    }

    /// <summary>A weapon that has got much so far is a little more likely to get the next.</summary>
    void ShuffleWeapons()
    {
        order.Clear();
        order.AddRange(Gains.WeaponDictionary.Where(Gains.CanAddPart));
        bool all = order.Count == Gains.WeaponCount;
        for (int i = order.Count - 1; i > 0; i--)
        {
            int other = Random.Shared.Next(i + 1);
            (order[i], order[other]) = (order[other], order[i]);
        }
        if (!all || order.Count < 2 || BattleContext.Current!.Services.EnemySpawn.IsEndless)
            return;
        WeaponDetail favourite = order.MaxBy(Weight)!;
        WeaponDetail first = GameUtility.WeightToProbability(order, weapon => weapon == favourite ? 2 : 1, Random.Shared)!;
        order.Remove(first);
        order.Insert(0, first);

        static int Weight(WeaponDetail weapon) => weapon.WeaponParts.Count + weapon.BlessParts.Count;
    }

    async Task ShowOffers()
    {
        if (order.Count == 0)
        {
            await Close(); // nothing can be added to anything any more
            return;
        }
        WeaponDetail weapon = order[weaponIndex % order.Count];
        Bind.Sprite(this, m_WeaponIconImage, EquipmentItem.Icon(weapon), fadeSeconds: 0);
        m_NameRichText.Text = Text(weapon.WeaponConfig.Name);
        PartBase[] held = [.. weapon.WeaponParts, .. weapon.BlessParts];
        for (int i = 0; i < m_Slots.Length; i++)
            Bind.Sprite(this, m_Slots[i], i < held.Length ? UpgradePartItem.Icon(held[i]) : default, fadeSeconds: 0);
        ShowRefresh();
        m_ContentCanvasGroup.Alpha = 0;
        List<PartBase> offers = Gains.GetWeaponPartSelectList(weapon, Offers);
        if (offers.Count == 0)
        {
            await Close();
            return;
        }
        List<UpgradePartItem> cells = await Cells.Fill<UpgradePartItem>(this, m_ContentRectTransform, offers);
        foreach (UpgradePartItem cell in cells)
            cell.Button.Click += () => Take(weapon, cell, cells);
        m_ContentCanvasGroup.Interactable = true;
        m_ContentCanvasGroup.Fade(1, 0.25f).Forget();
    }

    /// <summary>The first pick shuts the whole form, so that nothing is taken twice.</summary>
    void Take(WeaponDetail weapon, UpgradePartItem chosen, List<UpgradePartItem> cells)
    {
        if (!m_ContentCanvasGroup.Interactable)
            return;
        m_ContentCanvasGroup.Interactable = m_RefreshButton.Interactable = false;
        foreach (UpgradePartItem cell in cells)
            cell.Button.Interactable = false;
        Sounds.Play(Sounds.Click);
        Gains.AddPartItem(weapon, chosen.Part!);
        Close().Forget();
    }

    void ShowRefresh()
    {
        long tickets = Account.Instance.RefreshTicket.Value;
        bool free = freeRefreshes > 0;
        m_RefreshButton.Object.Active = free || ticketRefreshes > 0 && tickets > 0;
        m_RefreshButton.Interactable = true;
        m_LabelRichText.Text = free ? Ls("SwitchWeapon", freeRefreshes) : Ls("SwitchWeapon.Ticket", tickets);
    }

    void Refresh()
    {
        if (!m_ContentCanvasGroup.Interactable)
            return;
        Sounds.Play("event:/UI/Button/Button-RefreshTask");
        if (freeRefreshes > 0)
        {
            freeRefreshes--;
        }
        else if (ticketRefreshes > 0 && Account.Instance.RefreshTicket.Value > 0)
        {
            Account.Instance.RefreshTicket.Modify(-1);
            ticketRefreshes--;
            usedTicket = true;
        }
        else
        {
            return;
        }
        m_ContentCanvasGroup.Interactable = false;
        weaponIndex++;
        ShowOffers().Forget();
    }

    public override void OnClose(object? userData, Action? closeComplete)
    {
        base.OnClose(userData, closeComplete);
        if (usedTicket)
            GameHost.Current.SaveAccount();
    }
}

/// <summary>A card with a part or a blessing.</summary>
public sealed class UpgradePartItem : UIGroupBase
{
    static readonly Dictionary<PartType, string> blessingIcons = new()
    {
        [PartType.Red] = "flame", [PartType.Blue] = "moon", [PartType.Green] = "luck", [PartType.Gold] = "star", [PartType.Purple] = "violet",
    };

    [At("")] Button m_Button;
    Image m_FrameImage;
    [At("")] SpriteList m_Frames;
    Image m_IconImage;
    RichText m_NameRichText;
    RichText m_PartDescRichText;
    RichText m_KindRichText;

    public PartBase? Part { get; private set; }
    public Button Button => m_Button;

    public override void OnInit(object? userData)
    {
        base.OnInit(null);
        if (userData is not PartBase part)
            return;
        Part = part;
        Bind.Sprite(this, m_IconImage, Icon(part), fadeSeconds: 0);
        m_FrameImage.Sprite = m_Frames.Sprites[part is WeaponPart weaponPart ? (int)weaponPart.PartConfig.PartRarity : 2];
        m_NameRichText.Text = Text(part.Name);
        m_PartDescRichText.Text = GameUtility.RemoveHighlight(Text(part.Desc));
        m_KindRichText.Text = Ls(part is WeaponPart ? "LevelUp.Part" : "LevelUp.Blessing");
    }

    public static AssetRef Icon(PartBase part) => part switch
    {
        BlessPart bless => "ui/icons/" + blessingIcons[bless.Type],
        { IconReference.IsValid: true } => part.IconReference,
        _ => "ui/icons/part",
    };
}
