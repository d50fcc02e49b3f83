using TaskStatus = Vornhald.PlayerData.TaskStatus;

namespace Vornhald.UI;

/// <summary>One map in full: what it is like, and its modes, from which the battle is entered.</summary>
public sealed class MapStageGroupUIGroup : UIGroupBase
{
    Button m_ReturnButton;
    RichText m_txtTitleNameRichText;
    RichText m_txtShortDescRichText;
    RichText m_txtLongDescRichText;
    Image m_imgIconTopImage;
    RectTransform m_OverseaEnterButtonGroupRectTransform;

    Button m_SearchDropButton;

    MapUIForm Form => (MapUIForm)Parent;
    MapConfig? shown;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_ReturnButton.Click += () =>
        {
            Sounds.Play("event:/UI/Button/Button-Close");
            Form.ShowSelectMapGroup();
        };
        m_SearchDropButton.Click += () => UIComponent.Current.Open<MapDropUIForm>(userData: shown);
    }

    protected override void OnOpen(object? userData)
    {
        if (userData is not MapConfig map)
            return;
        shown = map;
        m_txtTitleNameRichText.Text = Text(map.Name);
        m_txtShortDescRichText.Text = Text(map.MapAttrDesc);
        m_txtLongDescRichText.Text = Text(map.MapDetailedDesc);
        Bind.Sprite(this, m_imgIconTopImage, map.IconReference);
        MapItemData? record = Account.Instance.MapData.GetMapItemData(map.Guid);
        foreach (SceneObject entry in m_OverseaEnterButtonGroupRectTransform.Object.Children)
        {
            MapMode mode = Enum.Parse<MapMode>(entry.Name);
            entry.Active = record != null && map.GetEnemyGroupConfigAsset(mode) != null;
            if (entry.Active)
                ShowMode(entry, map, mode, record!);
        }
    }

    void ShowMode(SceneObject entry, MapConfig map, MapMode mode, MapItemData record)
    {
        bool open = record.UnlockMode.HasFlag(mode);
        entry.Find("Mode")!.Get<RichText>()!.Text = UIComponent.Current.Texts.Get("EnumLabel", $"MapMode.{mode}");
        ShowDesc("EnableDesc", open, $"Map.Mode.{mode}");
        ShowDesc("DisableDesc", !open, mode == MapMode.Normal ? "Map.Closed.Normal" : "Map.Closed");
        ShowFirstReward(entry.Find("First")!, map.CompletionReward.GetValueOrDefault(mode), record.FirstRewards.GetValueOrDefault(mode));
        Button enter = entry.Find("Btn")!.Get<Button>()!;
        enter.Interactable = open;
        enter.Object.Find("Lock")!.Active = !open;
        enter.Object.Find("Label")!.Active = open;
        enter.ClearClicks();
        enter.Do(() => EnterBattle(map, mode));

        void ShowDesc(string name, bool isShown, string key)
        {
            entry.Find(name)!.Active = isShown;
            entry.Find(name)!.Get<RichText>()!.Text = Ls(key);
        }
    }

    /// <summary>What the first victory pays. Modes without such a reward show none.</summary>
    void ShowFirstReward(SceneObject first, RewardBaseConfig? reward, TaskStatus status)
    {
        first.Active = reward != null;
        if (reward == null)
            return;
        bool claimed = status == TaskStatus.Claim;
        Bind.Sprite(this, first.Find("Gem")!.Get<Image>()!, reward.GetItemIcon(), fadeSeconds: 0);
        first.Find("RewardNum")!.Get<RichText>()!.Text = reward.GetCount() > 1 ? reward.GetCount().InDigits() : "";
        first.Find("Received")!.Active = claimed;
        Button more = first.Find("Button")!.Get<Button>()!;
        more.Interactable = !claimed;
        more.ClearClicks();
        more.Click += () => (Form as MapOverseaUIForm)?.RewardShowPage.Show(reward);
    }

    static void Report(MapConfig map, MapMode mode) => GameHost.Current.Analytics.Track("dungeon_start",
        ("dungeon_mode", $"{mode}"), ("dungeon_id", map.Name.Key),
        ("hero_name", Database.Get<HeroDatabase>()!.Find(Account.Instance.CurrentHeroGuidWithUnlock)?.Name.Key),
        ("strengthen", GameHost.Current.Stage.Director.SelectTimeLimitedReinforcementConfig?.Name.Key ?? ""));

    async Task EnterBattle(MapConfig map, MapMode mode)
    {
        Sounds.Play("event:/UI/Effect/EnterGame");
        if (mode == MapMode.Endless && !Account.Instance.HasEnterEndlessMode)
        {
            Account.Instance.HasEnterEndlessMode = true;
            if (!await Dialogs.Ask(Ls("EndlessMode"), Ls("FirstEnterEndlessTip"), Ls("EnterQuendrel")))
                return;
        }
        await TimeLimitedReinforcementUIForm.Offer(async () =>
        {
            await Form.Close();
            Report(map, mode);
            await Transition.Show();
            await GameHost.Current.EnterBattle(map, mode);
            await Transition.Hide();
        });
    }
}
