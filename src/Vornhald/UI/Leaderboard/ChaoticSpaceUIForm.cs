namespace Vornhald.UI;

/// <summary>The Watch: tonight's place, both kinds of nights that boards count, how the player stands, and the way out.</summary>
public sealed class ChaoticSpaceUIForm : PageUIForm
{
    /// <summary>How many nights out come before the Watch opens.</summary>
    public const int FirstNight = 20;
    /// <summary>Who goes out later can't be back in time.</summary>
    static readonly TimeSpan shortest = TimeSpan.FromMinutes(20);
    const string InOrder = "ControlAirDrop";

    RichText m_SeasonNameRichText;
    RichText m_txtTitleNameShadowRichText;
    Image m_imgIconTop_rightImage;
    RichText m_CountdownRichText;
    Button m_StandardModeButton;
    Button m_WildModeButton;
    Button m_LeaderBoardButton;
    Button m_EnterButton;
    RectTransform m_ScoreRecordRectTransform;
    Toggle m_ControlAirDropOnToggle;
    Toggle m_ControlAirDropOffToggle;
    RectTransform m_LongCountsRectTransform;
    CanvasGroup m_WildRuleCanvasGroup;
    [At("WildRule/Drink1")] LiquorItem m_Drink1;
    [At("WildRule/Drink2")] LiquorItem m_Drink2;
    RichText m_Name1RichText;
    RichText m_Name2RichText;
    RewardItem m_DailyRewardItem;
    Image m_DailyRewardAlreadyClaimImage;
    RectTransform m_DifficultWarningRectTransform;
    MapMode mode = MapMode.Standard;
    Shown shownSeconds;
    bool isExpired;

    static LeaderBoardData Boards => Account.Instance.LeaderBoardData;
    static LeaderBoardRule Rule => Boards.CurrentLeaderBoardRule!;
    static MapConfig? Map => Content.Maps.Find(Rule.MapData?.MapId ?? "");

    /// <summary>Whoever has chosen the other kind of nights doesn't want to go out for the first one.</summary>
    protected internal override void GoOnFrom(PageUIForm before) => Choose(((ChaoticSpaceUIForm)before).mode);

    /// <summary>
    /// From wherever the player comes: he signs first, and hears why when he can't take part. Once he looks at something else,
    /// a late answer is none of his business.
    /// </summary>
    public static async Task Visit()
    {
        if (!Openings.IsOpen<ChaoticSpaceUIForm>())
        {
            RightTips.ShowTips(Ls("Watch.Locked", HallScene.Nights));
            return;
        }
        UIFormBase? from = UIComponent.Current.Top;
        bool isTooOld = await LeaderBoardTypeData.IsTooOld(GameHost.Current.Server, GameHost.Current.Channel) == true;
        bool isAnswered = isTooOld || await Boards.QueryLeaderBoardData() && Map != null;
        if (UIComponent.Current.Top != from)
            return;
        if (isTooOld)
            await Dialogs.Tell(Ls("Tip"), Ls("ServerErrorCode17"));
        else if (!isAnswered)
            await Dialogs.Tell(Ls("Tip"), Ls("Watch.NoAnswer"));
        else if (Rule.Maintenance && !ChannelSetting.Current.BuildForTest)
            await Dialogs.Tell(Ls("Tip"), Ls("Watch.Maintenance"));
        else if (string.IsNullOrEmpty(Boards.PlayerName))
            UIComponent.Current.Open<EnterChaoticSpaceUIForm>();
        else
            UIComponent.Current.Open<ChaoticSpaceUIForm>();
    }

    public override void OnInit()
    {
        base.OnInit();
        Boards.LastSawMapId = Rule.MapData?.MapId;
        (m_SeasonNameRichText.Text, m_txtTitleNameShadowRichText.Text) = (Ls("Watch.SeasonOf", Rule.SeasonNo, BoardNames.OfSeason(Rule.SeasonName)),
            Text(Map!.Name));
        Bind.Sprite(this, m_imgIconTop_rightImage, Map.IconReference);
        IReadOnlyList<BartendPossessEffectData> drinks = RankedDrinks.Of(Rule);
        Pour(m_Drink1, m_Name1RichText, drinks.ElementAtOrDefault(0));
        Pour(m_Drink2, m_Name2RichText, drinks.ElementAtOrDefault(1));
        m_StandardModeButton.Click += () => Choose(MapMode.Standard);
        m_WildModeButton.Click += () => Choose(MapMode.Wild);
        m_LeaderBoardButton.Click += static () => UIComponent.Current.Open<LeaderBoardUIForm>();
        Options.Bind([m_ControlAirDropOnToggle, m_ControlAirDropOffToggle], [1, 0], static () => GameHost.Current.Preferences.Get(InOrder, 1),
            static on => GameHost.Current.Preferences.Set(InOrder, on));
        m_EnterButton.Do(Enter);
        m_DailyRewardItem.ShowReward(new BindDiamondRewardConfig { BindDiamondNum = BattleSettlement.EyesOfTheDay });
        m_DailyRewardItem.HideName();
        m_DailyRewardAlreadyClaimImage.Object.Active = Boards.ClaimTodayReward;
        if (Boards.ClaimTodayReward)
            m_DailyRewardItem.MaskReward();
        Choose(mode);
        Boards.UploadHonor().Forget();
    }

    static void Pour(LiquorItem glass, RichText name, BartendPossessEffectData? drink)
    {
        glass.SceneObject.Active = drink != null;
        if (drink != null)
            glass.Show(drink);
        name.Text = drink == null ? "" : BartendingLiquorUIForm.NameOf(drink);
    }

    void Choose(MapMode chosen)
    {
        mode = chosen;
        foreach (Button button in (Button[])[m_StandardModeButton, m_WildModeButton])
        {
            bool isOn = button == (mode == MapMode.Wild ? m_WildModeButton : m_StandardModeButton);
            button.Object.Find("On")!.Active = button.Object.Find("Chosen")!.Active = isOn;
            foreach (string line in (string[])["Text", "Rule"])
                button.Object.Find(line)!.Get<RichText>()!.Color = isOn ? Palette.Ink : Palette.Bone;
        }
        m_LongCountsRectTransform.Object.Active = mode != MapMode.Wild;
        m_WildRuleCanvasGroup.BlocksRaycasts = mode == MapMode.Wild;
        m_WildRuleCanvasGroup.Fade(mode == MapMode.Wild ? 1 : 0, 0.3f).Forget();
        m_DifficultWarningRectTransform.Object.Active = mode == MapMode.Wild
            && Account.Instance.GlobalEnhancementData.GetLevel(GlobalEnhancementConfig.Difficulty) > 0;
        ShowStanding().Forget();
    }

    async Task ShowStanding()
    {
        LeaderBoardTypeData[] open = [.. Boards.CurrentLeaderBoardTypeDataList.Where(board => board.MapGuid == Map?.Guid && board.MapMode == mode)];
        await SelfLeaderBoardPreviewItem.Fill(this, m_ScoreRecordRectTransform, open);
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        shownSeconds.CountDown(m_CountdownRichText, Rule.MapData!.EndTime, "<sprite name=clock> ");
        if (isExpired || Rule.MapData!.EndTime > TrustedClock.Now)
            return;
        isExpired = true;
        Dialogs.Tell(Ls("Tip"), Ls("Watch.Over")).Forget();
        // What he has opened from here shows the old boards, too.
        foreach (BaseUIForm old in UIComponent.Current.GetAll().OfType<BaseUIForm>().Where(static form => form is LeaderBoardPlayerDetailUIForm
            or LeaderBoardRewardDetailUIForm or LeaderBoardDetailUIForm or LeaderBoardUIForm or ChaoticSpaceUIForm))
            old.Close().Forget();
    }

    async Task Enter()
    {
        if (TrustedClock.Until(Rule.MapData!.EndTime) < shortest)
        {
            await Dialogs.Tell(Ls("Tip"), Ls("Watch.Closes"));
            return;
        }
        var night = new RankedNight(m_ControlAirDropOnToggle.IsOn, DisableDifficult: true, mode == MapMode.Wild ? RankedDrinks.Of(Rule) : []);
        (MapConfig map, MapMode chosen) = (Map!, mode);
        await TimeLimitedReinforcementUIForm.Offer(async () =>
        {
            MapNight.Report(map, chosen);
            await Transition.Show();
            UIComponent.Current.CloseAll();
            await GameHost.Current.Stage.Enter(map, chosen, night);
            await Transition.Hide();
        }, chosen);
    }
}

/// <summary>How the player stands on one board, and who is next.</summary>
public sealed class SelfLeaderBoardPreviewItem : Cell<LeaderBoardTypeData>
{
    RichText m_RankRichText;
    RichText m_TitleRichText;
    RichText m_NextRichText;
    RichText m_ScoreRichText;

    public override async void OnInit()
    {
        base.OnInit();
        LeaderBoardTypeData board = Given;
        m_TitleRichText.Text = board.GetLocName();
        await Account.Instance.LeaderBoardData.QueryRanking(board.Name);
        if (!SceneObject.IsAlive())
            return;
        (m_ScoreRichText.Text, string rank) = Account.Instance.GetLeaderBoardScoreAndRank(board.Name);
        m_RankRichText.Text = int.TryParse(rank, out int place) ? Ls("Watch.Rank", place) : rank;
        m_NextRichText.Text = Standing.Next(board);
    }
}

/// <summary>The player among the others.</summary>
static class Standing
{
    /// <summary>Who is ahead, and by how much.</summary>
    public static string Next(LeaderBoardTypeData board)
    {
        if (!Account.Instance.LeaderBoardData.LeaderBoardItemDataDic.TryGetValue(board.Name, out List<LeaderBoardItemData>? entries))
            return Ls("Watch.NoAnswer");
        int place = entries.FindIndex(static entry => entry.UserId == Account.Instance.UserId);
        if (place <= 0)
            return Ls(place == 0 ? "Watch.First" : board.Type switch { "time" => "Watch.WinOnce", "honor" => "Watch.NoHonour", _ => "Watch.GoOnce" });
        float gap = MathF.Abs(Score(entries[place - 1]) - Score(entries[place]));
        return Ls("Watch.Ahead", TextMarks.Plain(entries[place - 1].Name), board.Type == "time"
            ? Scores.ConvertToStandardScore("time", gap.ToString(System.Globalization.CultureInfo.InvariantCulture)) : ((int)gap).InDigits());
    }

    static float Score(LeaderBoardItemData entry) =>
        float.TryParse(entry.Score, System.Globalization.CultureInfo.InvariantCulture, out float score) ? score : 0;
}
