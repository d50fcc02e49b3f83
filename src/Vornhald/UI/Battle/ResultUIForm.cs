namespace Vornhald.UI;

/// <summary>How the night ended, what it brought, and the way home.</summary>
public sealed class ResultUIForm : BaseUIForm<BattleSettlement>
{
    const int Jokes = 6;
    const float CountSeconds = 0.7f, RewardDelay = 0.08f, Fallen = 84, Lower = 76;

    RichText m_TitleRichText;
    Image m_TitleContentImage;
    [At("TitleContent")] SpriteList m_Ribbons;
    RichText m_PlaceRichText;
    RichText m_JokeRichText;
    Image m_RaysImage;
    Image m_StageImage;
    Figure m_HeroFigure;
    RichText m_HeroNameRichText;
    [At("HeroPanel/Hp/Value")] RichText m_HpRichText;
    [At("HeroPanel/RestoreHp/Value")] RichText m_RestoreHpRichText;
    [At("HeroPanel/Defence/Value")] RichText m_DefenceRichText;
    [At("Panel/Facts")] SceneObject m_Facts;
    [At("Panel/ExpBar")] ResultExpBar m_ExpBar;
    [At("Panel/RewardScrollView/Content")] RectTransform m_RewardsRectTransform;
    RectTransform m_WeaponsRectTransform;
    [At("Panel/Weapons/Row_{0}")] ResultWeaponRow[] m_Rows;
    RichText m_WarningRichText;
    RichText m_NothingRichText;
    RichText m_TwiceRichText;
    Button m_AdsButton;
    [At("Panel/Ads/Label")] RichText m_DoubleRichText;
    Button m_AgainButton;
    Button m_ConfirmButton;

    BattleSettlement? settlement;

    protected override FormMotion Motion => new() { Release = true };

    /// <summary>Settles the running battle, unless it is over already: then it is as it ended.</summary>
    public static void Show(BattleResult result)
    {
        EnemySpawnComponent director = GameHost.Current.Stage.Director;
        if (director.WriteEnd(result))
            Show(director.Snapshot!);
    }

    /// <summary>Ends an interrupted night with which the player doesn't go on after a new start.</summary>
    public static void GiveUp(BattleSnapshot night)
    {
        (night.m_IsOver, night.m_Result) = (true, BattleSettlement.LeftBy(night.m_MapMode));
        Show(night);
    }

    /// <summary>Counts the night and shows what it brought. Nobody can go on with it afterwards.</summary>
    public static void Show(BattleSnapshot night)
    {
        if (FirstNight.IsOn)
            FirstNightRoad.Leave().Forget();
        else if (BattleSettlement.Book(night, night.m_Result) is { } settlement)
        {
            GameHost.Current.Stage.Director.BattleFinish();
            ResultUIForm.Open(settlement);
        }
    }

    public override void OnInit()
    {
        base.OnInit();
        m_AdsButton.Do(() => settlement!.LostStake > 0 ? AskForStake() : Double());
        m_ConfirmButton.Do(() => Leave(GameHost.Current.LeaveBattle));
        m_AgainButton.Do(() => Leave(GoAgain));
    }

    /// <summary>Whoever was on watch goes back to its boards first: they may have closed, and they say how he stands.</summary>
    async Task GoAgain()
    {
        GameHost game = GameHost.Current;
        (MapConfig map, MapMode mode) = (settlement!.Map!, settlement.Mode);
        if (mode is MapMode.Standard or MapMode.Wild)
        {
            await game.LeaveBattle();
            ChaoticSpaceUIForm.Visit().Forget();
            return;
        }
        if (IsShut(map)) // since he came back
        {
            await game.LeaveBattle();
            RightTips.ShowTips(Ls("Festival.NightOver"));
            return;
        }
        NextPlace.Remember(map); // a first victory there has led him on
        await game.Stage.Leave();
        if (Videos.AreShown) // there is no hall to be asked in
            await game.EnterBattle(map, mode);
        else
            await TimeLimitedReinforcementUIForm.Offer(() => game.EnterBattle(map, mode), mode, map);
    }

    /// <summary>The festival that had its night there is over.</summary>
    static bool IsShut(MapConfig map) => Account.Instance.ActivityData.FindNight(map.Guid) is { IsOn: false };

    /// <summary>Leads out once, whatever else is pressed while the wave comes.</summary>
    async Task Leave(Func<Task> where)
    {
        SetBackgroundRaycastTarget(false);
        await Transition.Show();
        await where();
        await Transition.Hide();
    }

    public override void OnOpen()
    {
        base.OnOpen();
        TimeSystem.Pause();
        settlement = Given;
        m_HeroFigure.Show(settlement.Look?.Figure ?? default);
        m_HeroNameRichText.Text = Text(settlement.Look?.Name ?? settlement.Hero?.Name ?? default);
        ShowOutcome(settlement);
        ShowFacts(settlement);
        m_ExpBar.Show(settlement.Lesson);
        m_WarningRichText.Text = string.Join("  ", settlement.IsFirstVictory ? Ls("Result.FirstVictory") : "",
            settlement.HasEmptiedGlasses ? Ls("BartendWarningDesc") : "").Trim();
        ShowPlaces().Forget();
        ShowRewards();
        ShowDoubling();
    }

    /// <summary>A night that counts for boards tells where he stands on them now.</summary>
    async Task ShowPlaces()
    {
        if (settlement!.Places is { } coming && await coming is { Count: > 0 } places && SceneObject.IsAlive())
            m_WarningRichText.Text = $"{m_WarningRichText.Text}\n{string.Join("    ", places.Select(static one =>
                Ls("Result.Board", one.Board.GetLocName(), one.Place.InDigits(), one.All.InDigits())))}".Trim();
    }

    void ShowOutcome(BattleSettlement night)
    {
        m_TitleRichText.Text = Ls(night.Result switch
        {
            BattleResult.Victory => "Result.Victory",
            BattleResult.Defeat => night.HasGivenUp ? "Result.GivenUp" : "Result.Defeat",
            BattleResult.EndlessTaskOver => "Result.TaskOver",
            _ => "Result.Timeout",
        });
        m_AgainButton.Object.Active = night.Map != null && !IsShut(night.Map);
        m_PlaceRichText.Text = $"{Text(night.Map?.Name ?? default)} - {UIComponent.Current.Texts.Get("EnumLabel", $"MapMode.{night.Mode}")}";
        int joke = Luck.Dice.Next(1, Jokes + 1);
        m_JokeRichText.Text = Ls(night.HasGivenUp ? "Result.HomeEarly" : night.IsVictory ? $"Result.Toast.{joke}"
            : Advice.After(night) ?? $"Result.Excuse.{joke}");
        if (!night.IsVictory) // a victory has been heard
            Sounds.Play("event:/PlayerEffect/Battle-Defeat");
        GameHost.Current.PlayMusic(GameHost.Record);
        m_TitleContentImage.Sprite = m_Ribbons.Sprites[night.IsVictory ? 1 : 0];
        m_TitleRichText.Color = night.IsVictory ? Palette.Ink : Palette.Bone;
        m_RaysImage.Grey = m_StageImage.Grey = night.IsVictory ? 0 : 1;
        bool hasFallen = night.Result == BattleResult.Defeat && !night.HasGivenUp;
        if (hasFallen)
        {
            m_HeroFigure.Rect.Rotation = Fallen; // still asleep on the table
            m_HeroFigure.Rect.AnchoredPosition -= new Vector2(0, Lower);
        }
        m_HeroFigure.Loop(night.IsVictory ? "cheer" : hasFallen ? "asleep" : "idle", night.IsVictory ? 0.9f : 3);
    }

    void ShowFacts(BattleSettlement night)
    {
        Count("Time", (int)night.Seconds, Labels.AsClock);
        Count("Kill", night.Kills);
        Count("Level", night.Level);
        Count("Coin", night.Pay);
        if (night.Pay > 0)
            Sounds.Play("event:/UI/Effect/CountCoins");
        Count("Death", night.Deaths);
        Count("Honor", night.Fame);
        Count("Wave", night.Rounds);
        Count("Lesson", night.Lesson?.Experience ?? 0);
        bool isFamous = night.Fame > 0 || night.Lesson == null;
        m_Facts.Find("Honor")!.Active = !night.IsEndless && isFamous;
        m_Facts.Find("Lesson")!.Active = !night.IsEndless && !isFamous; // who had no frenzy has learnt all the same
        m_Facts.Find("Wave")!.Active = night.IsEndless;
        (float hp, float recovery, float defence) = night.HeroStats;
        ShowLeft(m_HpRichText, MathF.Ceiling(hp), "F0"); // whoever still stands has some
        ShowLeft(m_RestoreHpRichText, recovery, "F1");
        ShowLeft(m_DefenceRichText, defence, "F1");
        int most = night.Weapons.Select(static work => work.Kills).Append(1).Max();
        for (int i = 0; i < m_Rows.Length; i++)
        {
            m_Rows[i].SceneObject.Active = i < night.Weapons.Count;
            if (i < night.Weapons.Count)
                m_Rows[i].Show(night.Weapons[i], most);
        }
    }

    /// <summary>What the hero came home with. Of nothing nothing is said.</summary>
    static void ShowLeft(RichText label, float value, string format)
    {
        label.Text = value.Written(format);
        label.Object.Parent!.Active = MathF.Round(value, 1) != 0;
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (UiRoot.IsBroad)
            SpreadWeapons();
    }

    /// <summary>In a broad window the weapons fill their side of the panel, however few they are.</summary>
    void SpreadWeapons()
    {
        const float Gap = 14;
        var room = new Vector2(892, 530);
        (int columns, float scale, float height) = settlement!.Weapons.Count switch
        {
            <= 1 => (1, 1.8f, 258),
            2 => (1, 1, 258),
            3 => (1, 0.76f, 222),
            _ => (2, 1, 258),
        };
        LayoutGroup grid = m_WeaponsRectTransform.Object.Get<LayoutGroup>()!;
        m_WeaponsRectTransform.Scale = new Vector2(scale);
        m_WeaponsRectTransform.SizeDelta = room / scale;
        (grid.Columns, grid.Spacing) = (columns, new Vector2(Gap));
        grid.CellSize = new Vector2((room.X / scale - Gap * (columns - 1)) / columns, height);
    }

    void Count(string fact, int goal, Func<int, string>? write = null)
    {
        RichText label = m_Facts.Find(fact)!.Find("Value")!.Get<RichText>()!;
        write ??= static count => count.InDigits();
        Tween.Run(label, nameof(Count), 0, goal, CountSeconds, value => label.Text = write((int)MathF.Round(value))).Forget();
    }

    /// <summary>Lets the rewards come up one after the other.</summary>
    internal void ShowRewards()
    {
        const int Few = 4, Cell = 136, LargeCell = 168;
        int place = 0;
        m_NothingRichText.Object.Active = settlement!.Rewards.Count == 0;
        bool areFew = settlement.Rewards.Count <= Few;
        float size = areFew ? 1.2f : 1;
        LayoutGroup grid = m_RewardsRectTransform.Object.Get<LayoutGroup>()!;
        grid.CellSize = new Vector2(areFew ? LargeCell : Cell);
        // More than two rows need smaller pictures, or the last one would be cut.
        (grid.Columns, float scale) = settlement.Rewards.Count switch { <= 12 => (6, 1), <= 16 => (8, 0.8f), _ => (9, 0.66f) };
        m_RewardsRectTransform.Scale = new Vector2(scale);
        grid.Spacing = new Vector2(areFew ? 56 : 16, 16);
        // A single row lies so low that a note about crates has room above it.
        grid.Padding = new SkiaSharp.SKRect(0, areFew ? 76 : settlement.Rewards.Count <= grid.Columns ? 92 : 2, 0, 2);
        RewardItem.Fill(this, m_RewardsRectTransform, settlement.Rewards, cell =>
        {
            cell.HideName();
            cell.StandAside();
            cell.Transform.Scale = Vector2.Zero;
            cell.Transform.Zoom(size, 0.3f, Ease.BackOut, delay: 0.3f + RewardDelay * place++).Forget();
        }).Forget();
    }

    /// <summary>
    /// First victories and the first nights of a day have paid twice by themselves, others do for a ticket. With videos each of them is
    /// asked for. Endless ones have paid enough.
    /// </summary>
    void ShowDoubling()
    {
        int left = Account.Instance.DoubleCoinCount;
        long tickets = Account.Instance.DoubleCoinTicket.Value;
        m_TwiceRichText.Object.Active = settlement!.IsDoubled;
        m_TwiceRichText.Text = settlement.IsOneOfToday ? Ls("Result.Twice", Account.DoublesPerDay - left, Account.DoublesPerDay)
            : Ls(settlement.IsFirstVictory ? "Result.TwiceFirst" : "ResultUI.DoubleCoin");
        if (settlement.LostStake > 0 && Videos.AreShown)
        {
            m_AdsButton.Object.Active = true;
            m_DoubleRichText.Text = Videos.Label(AdPlaceId.ContractReturn, Ls("ResultUI.ReturnContract"));
            return;
        }
        m_AdsButton.Object.Active = settlement.CanDouble && (tickets > 0 || Videos.AreShown && left > 0);
        if (m_AdsButton.Object.Active && tickets == 0)
            Reports.AdExposed(AdPlaceId.ResultDoubleCoin);
        m_DoubleRichText.Text = tickets > 0 ? $"{Ls("ResultUI.DoubleCoin")} <sprite name=ticket> {tickets}"
            : $"{Videos.Sign}{Ls("ResultUI.DoubleCoin")} {left}/{Account.DoublesPerDay}";
    }

    /// <summary>The bet of an endless run is lost with it. Only a video brings it back, once.</summary>
    async Task AskForStake()
    {
        m_AdsButton.Interactable = false;
        if (!await Videos.Watch(AdPlaceId.ContractReturn))
            return;
        IReadOnlyList<RewardBaseConfig> stake = Claim.Pay([new CoinRewardConfig(settlement!.LostStake)], settlement.ForgetStake, popup: false);
        ShowDoubling();
        (await RewardUIForm.OpenAsync(stake)).SetTitle("ResultUI.ReturnContract");
    }

    async Task Double()
    {
        if (Account.Instance.DoubleCoinTicket.Value > 0)
            Account.Instance.ModifyDoubleCoinTicket(-1);
        else if (await Videos.Watch(AdPlaceId.ResultDoubleCoin, new AssetGet("金币", "7", settlement!.Coins)))
            settlement!.UseOneOfToday(Account.Instance);
        else
            return;
        List<RewardBaseConfig> again = settlement!.Double();
        RewardUIForm.Open(((IEnumerable<RewardBaseConfig>)again, true));
        Count("Coin", settlement.Pay);
        ShowRewards();
        ShowDoubling();
    }
}

/// <summary>How far the hero has come to his next level.</summary>
public sealed class ResultExpBar : UIGroupBase
{
    const float FillSeconds = 0.6f;

    RichText m_LevelNumRichText;
    Image m_LevelProgressImage;
    RichText m_ExpNumRichText;
    SceneObject m_Levelup;
    SceneObject m_MaxGet;

    /// <summary>Who was only on trial learns nothing.</summary>
    public void Show(HeroLesson? lesson)
    {
        SceneObject.Active = lesson != null;
        if (lesson == null)
            return;
        m_LevelNumRichText.Text = Ls("Battle.Level", lesson.Level);
        // After a new level the rest has begun anew, and before a breakthrough there is no room for more.
        m_ExpNumRichText.Text = lesson.NeedExp == 0 ? Ls("Hero.Max")
            : lesson.IsLevelUp || lesson.Experience == 0 ? $"{lesson.Exp.InDigits()} / {lesson.NeedExp.InDigits()}"
            : $"{lesson.Exp.InDigits()}{TextMarks.Highlighted($" (+{lesson.Experience.InDigits()})")} / {lesson.NeedExp.InDigits()}";
        m_Levelup.Active = lesson.IsLevelUp;
        m_MaxGet.Active = (lesson.IsCut || lesson.IsAtBreakthrough) && !lesson.IsLevelUp;
        if (lesson.IsAtBreakthrough)
            m_MaxGet.Get<RichText>()!.Text = Ls("Result.Breakthrough");
        m_LevelProgressImage.FillAmount = lesson.IsLevelUp ? 0 : lesson.ShareBefore;
        m_LevelProgressImage.Fill(lesson.NeedExp == 0 ? 1 : lesson.Exp / (float)lesson.NeedExp, FillSeconds).Forget();
    }
}

/// <summary>A weapon, how many fell to it, and how fast.</summary>
public sealed class ResultWeaponRow : UIGroupBase
{
    EquipmentItem m_EquipmentItem;
    RichText m_NameRichText;
    RichText m_CountRichText;
    RichText m_RateRichText;
    Image m_FillImage;

    public void Show(WeaponWork work, int most)
    {
        m_EquipmentItem.RefreshData(work.Weapon, showDetail: true);
        m_NameRichText.Text = Text(work.Weapon.Name);
        m_CountRichText.Text = $"<sprite name=skull> {work.Kills.InDigits()}";
        m_RateRichText.Text = Ls("Result.Rate", work.KillsPerSecond);
        m_FillImage.FillAmount = 0;
        m_FillImage.Fill(work.Kills / (float)most, 0.7f).Forget();
    }
}
