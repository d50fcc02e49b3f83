using TaskStatus = Vornhald.PlayerData.TaskStatus;

namespace Vornhald.Game;

/// <summary>
/// What a night was worth, and what it leaves in the account. However it ended, it goes through one door, once;
/// screens only show what comes out.
/// </summary>
public sealed partial class BattleSettlement
{
    const float VictoryTalk = 0.2f, DefeatTalk = 0.05f;

    readonly BattleSnapshot night;
    readonly HashSet<RewardBaseConfig> once = [];

    BattleSettlement(BattleSnapshot night, BattleResult result)
    {
        (this.night, Result) = (night, result);
        Map = Content.Maps.Find(night.m_MapGuid);
        Coins = NightPay.Coins(night, IsVictory).All;
        LostStake = Deeds.Stake;
        Fame = NightPay.Fame(night, IsVictory);
        HasDrunk = Mode != MapMode.Wild && night.m_LiquorPossessEffectData.Count > 0;
        Weapons = [.. night.ShowWeapons(Map).Select(Work)];
    }

    NightDeeds Deeds => night.m_Deeds;

    /// <summary>None when the game has it no longer.</summary>
    public MapConfig? Map { get; }
    public MapMode Mode => night.m_MapMode;
    public HeroConfig? Hero => Content.Heroes.Find(night.m_HeroGuid);
    public HeroSkinConfig? Look => Hero?.FindSkin(night.m_HeroSkinGuid);
    public BattleResult Result { get; }
    public bool IsVictory => Result == BattleResult.Victory;
    /// <summary>Whether the hero went home on his own feet.</summary>
    public bool HasGivenUp => Result == BattleResult.Defeat && night.m_Hp > 0;
    /// <summary>Whether he turned back before anything had happened, which is no defeat that needs comfort.</summary>
    bool HasTurnedBack => HasGivenUp && Seconds < 60;
    public bool IsEndless => Mode == MapMode.Endless;
    public float Seconds => night.m_Time;
    public int Kills => Deeds.Kills;
    public int Deaths => Deeds.Deaths;
    public int Level => night.m_Level;
    /// <summary>The rounds of an endless run.</summary>
    public int Rounds => IsEndless ? night.m_TotalEndlessRound : 0;
    public int Coins { get; }
    /// <summary>What went into the purse.</summary>
    public int Pay => Rewards.OfType<CoinRewardConfig>().Where(coins => !once.Contains(coins)).Sum(static coins => coins.RewardCoin);
    /// <summary>What was bet on a loop that he didn't survive.</summary>
    public int LostStake { get; private set; }
    public void ForgetStake() => LostStake = 0;
    public int Fame { get; }
    public bool HasDrunk { get; }
    /// <summary>What was mixed for the night is gone with it. On watch, without end and up the lane nobody touches that.</summary>
    bool EmptiesGlasses => Mode is not (MapMode.Standard or MapMode.Wild or MapMode.Endless) && Map is not ParkourMapConfig;
    public bool HasEmptiedGlasses => HasDrunk && EmptiesGlasses;
    /// <summary>He was under the effect of a drink, or on a run: then not all that he did counts.</summary>
    internal bool CountsLess => HasDrunk || Map is ParkourMapConfig;
    /// <summary>What is left of the hero: nothing of whoever fell.</summary>
    public (float Hp, float Recovery, float Defence) HeroStats => (Math.Max(0, night.m_Hp), Deeds.HpRecovery, Deeds.Defence);
    /// <summary>None for a hero who was only on trial.</summary>
    public HeroLesson? Lesson { get; private set; }
    public IReadOnlyList<WeaponWork> Weapons { get; }
    public List<RewardBaseConfig> Rewards { get; } = [];
    public bool IsFirstVictory { get; private set; }
    /// <summary>Comes when the boards have answered; none for nights that don't count there.</summary>
    public Task<IReadOnlyList<BoardPlace>>? Places { get; private set; }

    WeaponWork Work(WeaponDetail weapon)
    {
        BattleSnapshotWeaponDetail? slot = night.m_BattleWeaponDetails.Find(slot => slot.m_Index == weapon.Index);
        (int kills, float seconds) = (slot?.m_KillCount ?? 0, slot?.m_WeaponTime ?? 0);
        return new(weapon, Math.Min(kills, Kills), seconds > 0 ? kills / seconds : 0);
    }

    /// <summary>The result of a night that the player has given up, during it or after the game was closed.</summary>
    public static BattleResult LeftBy(MapMode mode) => mode == MapMode.Endless ? BattleResult.EndlessTaskOver : BattleResult.Defeat;

    /// <summary>Counts a night with which nobody can go on, as it had ended or as if he had given it up.</summary>
    public static BattleSettlement? Book(BattleSnapshot night) => Book(night, night.m_IsOver ? night.m_Result : LeftBy(night.m_MapMode));

    /// <summary>
    /// Counts the night, whichever way it ended. What it brings and the word that it has been counted are saved together, and
    /// only then its book is given up: whenever the game ends, it counts once. None when it has been counted before.
    /// </summary>
    public static BattleSettlement? Book(BattleSnapshot night, BattleResult result)
    {
        GameHost game = GameHost.Current;
        Account account = Account.Instance;
        if (!night.m_IsValid || account.HasSettled(night.m_StartDateTime))
            return null;
        account.ReturnTickets(night);
        var settlement = new BattleSettlement(night, result);
        bool wasAlone = account.IsCompletePlayIndependently;
        settlement.Book(account);
        account.Settle(night);
        BoardScores? scores = null;
        Guard.Each(() => scores = settlement.Scores, App.Current.Log); // what boards can't be told is no reason not to pay
        if (scores != null)
            account.LeaderBoardData.Keep(scores);
        game.AutoCheckSaveAndUpload();
        game.Stage.GiveUpBook(night);
        Unpack();
        if (settlement.Map is not { IsBeginnerMap: false })
            return settlement;
        Guard.Each(() => settlement.Report(account, wasAlone), App.Current.Log);
        Task sent = account.LeaderBoardData.SendNights(scores, WantsToSendAgain);
        settlement.Places = scores?.Places(account.LeaderBoardData, sent);
        (settlement.Places ?? sent).Forget(); // whether or not somebody reads it
        return settlement;
    }

    /// <summary>The first crate waits in the storeroom until he has been there, or has passed by that evening.</summary>
    static void Unpack()
    {
        if (Account.Instance.HasLearnt(LessonKind.Storeroom)
            || Openings.IsOpen<RepositoryUIForm>() && !Openings.IsNew(nameof(RepositoryUIForm)))
            Claim.Unpack();
    }

    void Book(Account account)
    {
        if (Map is { IsBeginnerMap: true })
        {
            Rewards.AddRange(Payout.Give([new CoinRewardConfig(Coins)]));
            account.Learn(LessonKind.FirstNight);
            return;
        }
        RewardBaseConfig[] first = account.IsCompleteBeginnerTutorial ? [.. BattleIncome.GiveFirstBox()] : [];
        account.IsCompletePlayIndependently |= account.IsCompleteBeginnerTutorial;
        account.IsCompleteBeginnerTutorial = account.CommentData.isFromBattleEnd = true;
        if (Map != null)
            Guard.Each(() => BookNight(account, Map, first), App.Current.Log); // else one mistake would offer him the same night at each start
        else
            Rewards.AddRange(first);
        GiveFinds();
        if (CanDouble && !Videos.AreShown)
            PayTwice(account);
        if (EmptiesGlasses)
            account.BartendingData.PossessBartendPossessEffectiveDataList.Clear(); // they last for one battle
    }

    void BookNight(Account account, MapConfig map, RewardBaseConfig[] first)
    {
        var deeds = new DeedCount(this, night, account);
        var report = new BattleReport(map, Mode, IsVictory, Seconds, Deeds.KilledKinds) { Begun = night.m_StartDateTime };
        string mapKey = $"{map.MapIndex}-{Mode}";
        int records = account.CdData.OwnedList.Count;
        Count(account.StatisticsData, mapKey);
        Lesson = HeroLesson.Give(night.m_HeroGuid, report, Deeds.PrestigeAddition);
        Rewards.AddRange(Payout.Gather([.. first, .. BattleIncome.GiveBoxes(report)]));
        if (IsVictory)
        {
            Count(account.StatisticsData, mapKey + "-Win");
            deeds.CountVictory(map);
            WinMap(account, map);
            if (account.CdData.VictoryAddCd(map.Guid) is { } record && account.CdData.FragmentDic.TryGetValue(record.Guid, out int pieces)
                && UIComponent.IsRunning)
                RightTips.Tell(Ls("Named", record.Name.Of(UIComponent.Current.Texts), Ls("Cd.Pieces", pieces, record.Target)));
        }
        account.DialogData.AddDialog(IsVictory ? DialogType.Victory : DialogType.Defeat, IsVictory ? VictoryTalk : DefeatTalk);
        deeds.CountWork();
        BookProps(account);
        account.StoryData.GoOn(Deeds);
        if (Deeds.HasRecord)
            account.CdData.AddPickUpCd(map.Guid);
        Rewards.AddRange(account.CdData.OwnedList.Skip(records).Select(static record => new PickUpRewardConfig { CDGuid = record }));
        if (IsVictory && Mode is MapMode.Standard or MapMode.Wild)
            WinRanked(account);
        if (!HasTurnedBack)
            (account.LastBattleResult, account.LastFoe) = (Result, IsVictory ? Guid.Empty : Deeds.Foe);
        deeds.CountNight(map);
        Rewards.AddRange(BattleIncome.GiveFestivalCoins(report, night.m_ActivityCoin));
    }

    /// <summary>Gives what was found, even on a map that the game has no longer.</summary>
    void GiveFinds()
    {
        foreach (Guid item in night.m_CollectionList)
            Give(new CollectionRewardConfig { CollectionGuid = item });
        if (Coins > 0)
            Give(new CoinRewardConfig(Coins));
        foreach (LiquorMaterialRewardConfig found in night.m_MaterialDictionary.Where(static found => found.Value > 0)
            .Select(static found => new LiquorMaterialRewardConfig { MaterialGuid = found.Key, Count = found.Value })
            .OrderBy(static found => found.GetRarity()))
            Give(found);
    }

    void Give(RewardBaseConfig reward)
    {
        Bring(reward);
        Rewards.Add(reward);
    }

    /// <summary>Coins that a night pays twice have been brought home twice, too.</summary>
    void Bring(RewardBaseConfig reward)
    {
        reward.GetReward();
        if (reward is not CoinRewardConfig)
            return;
        foreach (string task in (string[])["Coin", "GoldenCoins"])
            Account.Instance.AddTaskProgress(task, reward.GetCount(), CountsLess);
    }

    /// <summary>Comes once, and so never twice as much of it. What the player has already is exchanged.</summary>
    void GiveOnce(RewardBaseConfig reward)
    {
        List<RewardBaseConfig> given = Payout.Give([reward]);
        Rewards.AddRange(given);
        once.UnionWith(given);
    }

    /// <summary>What was carried into the battle and taken there is used up.</summary>
    void BookProps(Account account)
    {
        foreach (AirDropData prop in Deeds.UsedProps)
        {
            account.AddTaskProgress("PickProps", 1, CountsLess);
            if (prop.From != AirDropFrom.Default)
                continue;
            account.PropData.UseProp(prop.Guid, 1);
            account.AddTaskProgress("AirDrop", 1, CountsLess);
        }
    }

    static void Count(StatisticsData statistics, string key) => statistics.SetStatisticsCount(
        AchievementDataType.Explore, key, statistics.GetStatisticsCount(AchievementDataType.Explore, key) + 1);

    /// <summary>The first victory in each mode pays once.</summary>
    void WinMap(Account account, MapConfig map)
    {
        if (account.FindPlace(map.Guid) is not { } record)
            return;
        record.Win(Mode, (int)Seconds);
        account.MapData.AddEarned();
        if (record.FirstRewards.GetValueOrDefault(Mode) != TaskStatus.Complete || !map.CompletionReward.TryGetValue(Mode, out RewardBaseConfig? reward))
            return;
        record.FirstRewards[Mode] = TaskStatus.Claim;
        GiveOnce(reward);
        IsFirstVictory = true;
        NextPlace.LeadOn(map);
    }

    /// <summary>The eyes for the first ranked victory of a day.</summary>
    public const int EyesOfTheDay = 50;

    void WinRanked(Account account)
    {
        account.AddTaskProgress("ChaosSpaceVictory", 1, CountsLess);
        account.AddTaskProgress($"{Mode}", 1, CountsLess);
        if (account.LeaderBoardData.ClaimTodayReward)
            return;
        account.LeaderBoardData.ClaimTodayReward = true;
        account.AddTaskProgress("ChaosSpaceVictoryFirst", 1, CountsLess);
        GiveOnce(new BindDiamondRewardConfig { BindDiamondNum = EyesOfTheDay });
    }
}

/// <summary>What a weapon did, all in all and in a second.</summary>
public sealed record WeaponWork(WeaponDetail Weapon, int Kills, float KillsPerSecond);

/// <summary>
/// What the hero has learned, and where that has brought him. The day may have had no room for all of it. At the last level he
/// needs nothing more.
/// </summary>
public sealed record HeroLesson(int Experience, bool IsCut, float ShareBefore, int Level, bool IsLevelUp, int Exp, int NeedExp)
{
    /// <summary>Nights teach him nothing more until then.</summary>
    public bool IsAtBreakthrough { get; init; }

    public static HeroLesson? Give(Guid heroGuid, BattleReport battle, float addition)
    {
        if (Account.Instance.HeroData.GetHeroItemData(heroGuid) is not { } hero)
            return null;
        int Need() => Content.Heroes.ExpToLeave(hero.Row);
        (int level, float share) = (hero.FullLevel, Need() is > 0 and int need ? hero.HeroExp / (float)need : 1);
        (int learned, bool isCut) = BattleIncome.TeachHero(hero, battle, addition);
        return new(learned, isCut, share, hero.FullLevel, hero.FullLevel != level, hero.HeroExp, Need()) { IsAtBreakthrough = hero.IsAtBreakthrough };
    }
}
