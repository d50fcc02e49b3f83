namespace Vornhald.UI;

/// <summary>Where to go tonight, and at which tide: both are chosen by themselves, so that one press suffices.</summary>
public abstract class MapUIForm : BaseUIForm
{
    MapStageGroupUIGroup m_MapStageGroup;
    MapScrollView m_ScrollViewMapScrollView;
    Button m_btnLeftButton;
    Button m_btnRIghtButton;
    Button m_btnChooseButton;
    [At("Wnd/TopBar/Return")] Button m_btnReturnButton;
    RichText m_NameRichText;
    RichText m_DescRichText;
    CanvasGroup m_WordsCanvasGroup;
    [At("Wnd/Bg/SelectMapGroup/Below")] CanvasGroup m_BelowCanvasGroup;
    [At("Wnd/Bg/SelectMapGroup/Beside")] CanvasGroup m_BesideCanvasGroup;
    RectTransform m_TidesRectTransform;
    RichText m_TideWordsRichText;
    [At("Wnd/Bg/SelectMapGroup/Below/Host")] SceneObject m_Host;
    /// <summary>The captain in a broad window, who stands where the first place, or the last, has no neighbour.</summary>
    [At("Wnd/Bg/SelectMapGroup/Beside/Host_{0}")] SceneObject[] m_Hosts;
    RectTransform m_SelectMapGroupRectTransform;
    WatchEntranceUIGroup m_ChaoticSpaceBackground;
    FestivalEntranceUIGroup m_TaruNetworkBackground;
    RectTransform m_DifficultWarningRectTransform;

    const string LastTideKey = "LastTide";
    MapNight? chosen;
    bool goesOut;

    /// <summary>The look of the one button that matters most.</summary>
    internal ButtonLook? MainLook => m_btnChooseButton.Look;
    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => new()
    {
        Appear = "MapUIForm_Open", Disappear = "MapUIForm_Disappear", OpenSound = null, CloseSound = null, Release = true, LetsThrough = false,
    };

    public override void OnInit()
    {
        base.OnInit();
        m_btnReturnButton.Do(Return);
        m_btnLeftButton.Click += () => Step(m_ScrollViewMapScrollView.SelectPrevCell());
        m_btnRIghtButton.Click += () => Step(m_ScrollViewMapScrollView.SelectNextCell());
        m_ScrollViewMapScrollView.OnClickMap = map => OnClickMap(map).Forget();
        m_ScrollViewMapScrollView.Selected += ShowWords;
        m_btnChooseButton.Do(SetOut);
        foreach (SceneObject tide in m_TidesRectTransform.Object.Children)
        {
            tide.Find("Choose")!.Get<Button>()!.Click += () =>
            {
                Sounds.Play(Sounds.Tab);
                Choose(new MapNight(m_ScrollViewMapScrollView.Map!, ModeOf(tide)));
            };
        }
    }

    /// <summary>Hides the words and the host while the strip turns, as other places pass behind them.</summary>
    public override void OnUpdate()
    {
        base.OnUpdate();
        bool isTaught = UIComponent.Current.Has<BeginnerUIForm>(); // lessons are told by the host himself, who can't be here twice
        m_WordsCanvasGroup.Alpha = Math.Max(0, 1 - 3 * m_ScrollViewMapScrollView.Astray);
        m_BesideCanvasGroup.Alpha = isTaught ? 0 : m_WordsCanvasGroup.Alpha;
        m_BelowCanvasGroup.Alpha = isTaught ? 0 : 1;
        m_Host.Active = !m_TaruNetworkBackground.SceneObject.Active && !m_ChaoticSpaceBackground.SceneObject.Active; // he stands where they would
    }

    /// <summary>The button that leads on to the next place on that side.</summary>
    internal override Button? Beside(float side) => m_MapStageGroup.SceneObject.Active ? null : side < 0 ? m_btnLeftButton : m_btnRIghtButton;

    static bool IsOpen(MapConfig map) => Account.Instance.MapData.GetMapItemData(map.Guid) != null;
    /// <summary>Whether an achievement has opened the place, which is paid out when it is asked for.</summary>
    static bool IsEarned(MapConfig map) => map.LockStateConfig is AchievementUnlockStateConfig;

    static MapMode ModeOf(SceneObject tide) => Enum.Parse<MapMode>(tide.Name);

    async Task SetOut()
    {
        if (m_ScrollViewMapScrollView.Map is not { } map)
            return;
        if (!IsOpen(map) && !IsEarned(map))
        {
            Sounds.Play(Sounds.Tab);
            await m_ScrollViewMapScrollView.SelectLastOpen();
            return;
        }
        if (!IsOpen(map) && !Unlock(map, isAsked: true))
            return;
        if (chosen?.Map != map)
            ShowWords(map); // it has opened just now
        if (chosen == null)
            return;
        GameHost.Current.Preferences.Set(LastTideKey, (int)chosen.Mode);
        await chosen.Enter(GoOut);
    }

    static void Step(Task step)
    {
        Sounds.Play(Sounds.Tab);
        step.Forget();
    }

    protected virtual void ShowWords(MapConfig map)
    {
        m_NameRichText.Text = Text(map.Name);
        bool isOpen = IsOpen(map);
        m_DescRichText.Text = isOpen ? Text(map.MapShortDesc) : WayTo(map);
        m_TidesRectTransform.Object.Active = isOpen;
        m_btnChooseButton.Object.SetLabel(!isOpen && !IsEarned(map) ? Ls("Map.BackTo", Text(m_ScrollViewMapScrollView.LastOpen.Name))
            : UIComponent.Current.Texts.Get("Forms", isOpen ? "Map.Enter" : "Map.Choose"));
        m_TideWordsRichText.Text = "";
        chosen = null;
        foreach (SceneObject host in (SceneObject[])[m_Host, .. m_Hosts])
            host.Find("Words")!.Get<RichText>()!.Text = isOpen ? Text(map.MapDetailedDesc) : UIComponent.Current.Texts.Get("Forms", "Host.Map");
        (bool isFirst, bool isLast) = (m_ScrollViewMapScrollView.IsSelected(0), m_ScrollViewMapScrollView.IsSelected(^1));
        (m_btnLeftButton.Object.Active, m_btnRIghtButton.Object.Active) = (!isFirst, !isLast);
        (m_Hosts[0].Active, m_Hosts[1].Active) = (isFirst, isLast);
        if (!isOpen)
            return;
        MapNight[] open = [.. m_TidesRectTransform.Object.Children.Select(tide => new MapNight(map, ModeOf(tide)))
            .Where(static night => night is { Exists: true, IsOpen: true })];
        var last = (MapMode)GameHost.Current.Preferences.Get(LastTideKey, 0);
        Choose(Array.Find(open, static night => night.IsNext) ?? Array.Find(open, night => night.Mode == last)
            ?? Array.FindLast(open, static night => night.Mode != MapMode.Endless));
    }

    /// <summary>What he hasn't won yet, or else what he went out for last, until he says otherwise.</summary>
    void Choose(MapNight? night)
    {
        if (night is { IsOpen: false })
        {
            RightTips.ShowTips(night.WayThere);
            return;
        }
        chosen = night;
        foreach (SceneObject tide in m_TidesRectTransform.Object.Children)
            ShowTide(tide, new MapNight(m_ScrollViewMapScrollView.Map!, ModeOf(tide)));
        m_TideWordsRichText.Text = night?.Words ?? "";
    }

    /// <summary>Won with its best time, open, or closed.</summary>
    void ShowTide(SceneObject tide, MapNight night)
    {
        tide.Active = night.Exists && (night.IsOpen || night.Mode != MapMode.Endless);
        tide.Find("View/Shade")!.Active = !night.IsOpen;
        tide.Find("Chosen")!.Active = night.Mode == chosen?.Mode;
        tide.Find("Won")!.Active = night.IsWon;
        tide.Find("Name")!.Get<RichText>()!.Text = night.ModeName;
        tide.Find("Time")!.Get<RichText>()!.Text = night.BestSeconds > 0 ? $"<sprite name=clock> {night.BestSeconds.AsClock()}"
            : night.IsWon || !night.IsOpen || night.Mode == MapMode.Endless ? "" : TextMarks.Highlighted(Ls("Map.NotWon"));
    }

    public override void OnOpen()
    {
        base.OnOpen();
        m_ChaoticSpaceBackground.Show().Forget();
        MapConfig[] maps = Content.Maps.OnMap;
        // One new place an evening: the first that is still closed.
        if (Array.Find(maps, static map => Account.Instance.MapData.GetMapItemData(map.Guid) == null) is { } closed)
            Unlock(closed, isAsked: false);
        m_ScrollViewMapScrollView.UpdateData(maps);
        int[] found = [.. Account.Instance.MapData.MapItemList.Where(static record => record.IsNew)
            .Select(record => Array.FindIndex(maps, map => map.Guid == record.Guid)).Where(static index => index >= 0)];
        m_ScrollViewMapScrollView.Begin(found.Length == 0 ? null : found[0] - 1);
        ShowFound(found).Forget();
    }

    /// <summary>Brings each place that is new to the middle, one after the other.</summary>
    async Task ShowFound(int[] found)
    {
        await Wait.Frame(Released);
        foreach (int index in found)
        {
            await m_ScrollViewMapScrollView.SelectCell(index);
            await Wait.Seconds(0.2, Released);
        }
    }

    /// <summary>Goes back from the modes to the places, and from there to the hall.</summary>
    async Task Return()
    {
        Sounds.Play("event:/UI/Button/Button-Close");
        if (m_MapStageGroup.SceneObject.Active)
            ShowSelectMapGroup();
        else
            await Close();
    }

    async Task OnClickMap(MapConfig map)
    {
        if (Account.Instance.MapData.GetMapItemData(map.Guid) == null && !Unlock(map, isAsked: true))
            return;
        await ShowPlace(map);
    }

    /// <summary>Shows a place in full, with the nights that one can go out there.</summary>
    internal async Task ShowPlace(MapConfig map)
    {
        await Animator.Play("MapUIForm_Switch");
        m_SelectMapGroupRectTransform.Object.Active = false;
        m_MapStageGroup.Open(map);
        m_DifficultWarningRectTransform.Object.Active = Account.Instance.GlobalEnhancementData.GetLevel(GlobalEnhancementConfig.Difficulty) > 0;
    }

    /// <summary>An achievement may have earned the place already; then its reward is claimed now. True when the way is open.</summary>
    static bool Unlock(MapConfig map, bool isAsked)
    {
        Account account = Account.Instance;
        if (map.LockStateConfig is AchievementUnlockStateConfig rule && FindAchievement(rule.Guid) is { } achievement)
        {
            switch (account.AchievementData.GetAchievementProgress(rule.Guid))
            {
                case AchievementStatus.Complete:
                    Claim.Take(achievement.RewardList, () => account.AchievementData.SetTaskStatus(rule.Guid, AchievementStatus.Claim));
                    break;
                case AchievementStatus.UnComplete when isAsked:
                    Dialogs.Tell(Ls("Tip"), Ls("OpenMapNeedUnlockAchievement", Text(achievement.Name))).Forget();
                    return false;
            }
        }
        if (account.MapData.GetMapItemData(map.Guid) != null)
            return true;
        if (isAsked)
            RightTips.ShowTips(WayTo(map));
        return false;
    }

    /// <summary>What a closed place waits for.</summary>
    static string WayTo(MapConfig map) => map.LockStateConfig is VictoryUnlockStateConfig { Map.Value: { } before } way
        ? Ls("Map.WayTo", Text(before.Name), UIComponent.Current.Texts.Get("EnumLabel", $"MapMode.{way.MapMode}")) : Ls("Map.Locked");

    static AchievementConfig? FindAchievement(Guid guid) => Database.Get<AchievementDatabase>().Find(guid);

    public void ShowSelectMapGroup()
    {
        m_MapStageGroup.Close();
        m_SelectMapGroupRectTransform.Object.Active = true;
        Animator.Play("MapUIForm_SwitchBack").Forget();
        m_DifficultWarningRectTransform.Object.Active = false;
    }

    /// <summary>Closes, since a place is chosen. Whoever closes this otherwise stays at home.</summary>
    internal Task GoOut()
    {
        goesOut = true;
        NextPlace.Remember(m_ScrollViewMapScrollView.Map); // who only looks ahead finds his own place again tomorrow
        return Close();
    }

    /// <summary>What the guests wanted to say about the last night is old by now.</summary>
    protected override void OnClosed()
    {
        Account.Instance.DialogData.ClearAllDialog();
        if (!goesOut)
            GameHost.Current.Hall?.Walker.PutDown().Forget();
    }
}
