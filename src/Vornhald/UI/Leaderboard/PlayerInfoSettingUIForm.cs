namespace Vornhald.UI;

/// <summary>What others see of the player: his name, his card, and whether they may look into his bag.</summary>
public sealed class PlayerInfoSettingUIForm : BaseUIForm
{
    [At("InfoBackground")] InfoBackgroundUIGroup m_Info;
    [At("EditNameBackground")] EditNameBackgroundUIGroup m_EditName;
    [At("SwitchCardBackground")] SwitchCardBackgroundUIGroup m_SwitchCard;

    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    internal static LeaderBoardData Boards => Account.Instance.LeaderBoardData;

    public override void OnInit()
    {
        base.OnInit();
        ShowInfo();
    }

    internal void ShowInfo() => Show(m_Info);
    internal void EditName() => Show(m_EditName);
    internal void SwitchCard() => Show(m_SwitchCard);

    void Show(UIGroupBase page)
    {
        foreach (UIGroupBase other in (UIGroupBase[])[m_Info, m_EditName, m_SwitchCard])
        {
            if (other != page)
                other.Close();
        }
        page.Open();
    }
}

public sealed class InfoBackgroundUIGroup : UIGroupBase
{
    [At("Content/NameContent/Name")] RichText m_NameRichText;
    [At("Content/NameContent/Name/EditName")] Button m_EditNameButton;
    [At("Content/PlayerCardContent/Switch")] Button m_SwitchButton;
    [At("Content/PlayerCardContent/Switch/Card")] PlayerCardArt m_Card;
    Toggle m_VisibleToggle;
    Toggle m_InvisibleToggle;
    Button m_HonorRoomButton;
    [At("Content/HonorRoom/Desc")] RichText m_MedalsRichText;
    Button m_ReturnButton;

    PlayerInfoSettingUIForm Form => (PlayerInfoSettingUIForm)Parent;
    static LeaderBoardData Boards => PlayerInfoSettingUIForm.Boards;

    public override void OnInit()
    {
        base.OnInit();
        m_EditNameButton.Click += Form.EditName;
        m_SwitchButton.Click += Form.SwitchCard;
        m_HonorRoomButton.Click += static () => UIComponent.Current.Open<LeaderBoardHonorShowroomUIForm>();
        m_ReturnButton.Do(Leave);
        Options.Bind([m_VisibleToggle, m_InvisibleToggle], [true, false], static () => Boards.SelfConfigVisible, static _ => { });
    }

    protected override void OnOpen()
    {
        base.OnOpen();
        m_NameRichText.Text = Boards.PlayerName ?? "";
        m_MedalsRichText.Text = Ls("Profile.MedalCount", Boards.MedalDataList.Count);
        m_Card.Show(Database.Get<PlayerCardDatabase>().Find(Boards.SelectPlayerCard));
    }

    /// <summary>The choice counts once the game server has taken it.</summary>
    async Task Leave()
    {
        bool visible = m_VisibleToggle.IsOn;
        await Form.Close();
        if (visible == Boards.SelfConfigVisible)
            return;
        if (await GameHost.Current.Server.Ask("setSelfConfigVisible", ("userId", Account.Instance.UserId), ("visible", visible ? "True" : "False")) == 0)
        {
            Boards.SelfConfigVisible = visible;
            GameHost.Current.SaveAccount();
        }
        else
            RightTips.ShowTips(Ls("Watch.NoAnswer")); // he is elsewhere by now
    }
}

/// <summary>Another name costs nothing. It counts once the game server has accepted it.</summary>
public sealed class EditNameBackgroundUIGroup : UIGroupBase
{
    InputField m_NameInputFieldInputField;
    [At("Content/NameInputField/ErrorTip")] RichText m_ErrorTipRichText;
    [At("Content/Plate/Preview")] RichText m_PreviewRichText;
    [At("Content/Frame/Card")] PlayerCardArt m_Card;
    Button m_ConfirmButton;
    Button m_CancelButton;

    PlayerInfoSettingUIForm Form => (PlayerInfoSettingUIForm)Parent;

    public override void OnInit()
    {
        base.OnInit();
        m_CancelButton.Click += Form.ShowInfo;
        m_ConfirmButton.Do(Rename);
        m_NameInputFieldInputField.ValueChanged += name =>
        {
            m_PreviewRichText.Text = TextMarks.Plain(name);
            m_ErrorTipRichText.Object.Active = false;
        };
    }

    protected override void OnOpen()
    {
        base.OnOpen();
        m_NameInputFieldInputField.Text = m_PreviewRichText.Text = PlayerInfoSettingUIForm.Boards.PlayerName ?? "";
        m_NameInputFieldInputField.Enter();
        m_Card.Show(Database.Get<PlayerCardDatabase>().Find(PlayerInfoSettingUIForm.Boards.SelectPlayerCard));
    }

    async Task Rename()
    {
        if (m_NameInputFieldInputField.Text.Trim() == PlayerInfoSettingUIForm.Boards.PlayerName)
        {
            Form.ShowInfo(); // he has that one already
            return;
        }
        if (!await Signature.Write(m_NameInputFieldInputField, m_ErrorTipRichText))
            return;
        SendUIMessage(UIMessageKey.SyncPlayerCard);
        if (SceneObject.IsAlive())
            Form.ShowInfo();
    }
}

/// <summary>All cards there are; the player shows himself with one of his own.</summary>
public sealed class SwitchCardBackgroundUIGroup : UIGroupBase
{
    [At("Cards")] ToggleGroup m_CardsToggleGroup;
    [At("Cards/CardView")] ScrollRect m_CardViewScrollRect;
    Button m_ConfirmButton;
    Button m_CancelButton;
    List<PlayerCardItem> cards = [];

    PlayerInfoSettingUIForm Form => (PlayerInfoSettingUIForm)Parent;

    public override void OnInit()
    {
        base.OnInit();
        m_CancelButton.Click += Form.ShowInfo;
        m_ConfirmButton.Do(Choose);
    }

    protected override async void OnOpen()
    {
        base.OnOpen();
        cards = await PlayerCardItem.Fill(this, m_CardViewScrollRect.Content!, Database.Get<PlayerCardDatabase>().Values, card =>
        {
            card.Toggle.Group = m_CardsToggleGroup;
            card.Toggle.SetWithoutNotify(card.Config.Guid == PlayerInfoSettingUIForm.Boards.SelectPlayerCard);
        });
    }

    async Task Choose()
    {
        if (cards.Find(static card => card.Toggle.IsOn) is { } chosen)
        {
            if (await GameHost.Current.Server.Ask("setPlayerCard", ("userId", Account.Instance.UserId), ("playerCardGuid", chosen.Config.Guid.ToString())) != 0)
            {
                RightTips.ShowTips(Ls("Watch.NoAnswer"));
                return;
            }
            PlayerInfoSettingUIForm.Boards.SelectPlayerCard = chosen.Config.Guid;
            GameHost.Current.SaveAccount();
            SendUIMessage(UIMessageKey.SyncPlayerCard);
        }
        if (SceneObject.IsAlive())
            Form.ShowInfo();
    }
}

/// <summary>A card to choose, or one that still has to be won.</summary>
public sealed class PlayerCardItem : Cell<PlayerCardConfig>
{
    [At("")] public Toggle Toggle;
    [At("Card")] PlayerCardArt m_Art;
    [At("Border/NameBackground/Name")] RichText m_NameRichText;
    [At("Border/NameBackground/Desc")] RichText m_DescRichText;
    [At("Border/Lock")] RectTransform m_LockRectTransform;
    [At("Border/New")] RectTransform m_NewRectTransform;

    internal PlayerCardConfig Config { get; private set; } = null!;

    public override void OnInit()
    {
        base.OnInit();
        Config = Given;
        m_Art.Show(Config);
        (m_NameRichText.Text, m_DescRichText.Text) = (Text(Config.Name), Text(Config.Desc));
        PlayerCardData? own = PlayerInfoSettingUIForm.Boards.PlayerCardDataList.Find(card => card.Guid == Config.Guid);
        Toggle.Interactable = own != null;
        m_LockRectTransform.Object.Active = own == null;
        m_NewRectTransform.Object.Active = own is { IsNew: true };
        if (own != null)
            Toggle.WhenChosen(() => m_NewRectTransform.Object.Active = own.IsNew = false);
    }
}
