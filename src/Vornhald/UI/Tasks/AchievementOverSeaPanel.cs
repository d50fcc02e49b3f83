namespace Vornhald.UI;

/// <summary>Achievements by kind, how many of them are done, and the name that the player has made for himself with them.</summary>
public sealed class AchievementOverSeaPanel : TaskListPanel
{
    static readonly AchievementDataType[] kinds = Enum.GetValues<AchievementDataType>();

    [At("Kinds/Row/Kind_{0}")] Toggle[] m_Kinds;
    RichText m_PlayerTitleRichText;
    [At("Counts/Done_{0}/Badge")] Image[] m_Badges;
    [At("Counts/Done_{0}/Num")] RichText[] m_Nums;
    [At("Counts/All")] RichText m_AllRichText;

    AchievementDataType shown = AchievementDataType.Fight;

    static AchievementData Data => Account.Instance.AchievementData;

    public override void OnInit()
    {
        base.OnInit();
        for (int i = 0; i < kinds.Length; i++)
        {
            AchievementDataType kind = kinds[i];
            AchievementBadge.Show(this, m_Badges[i], i);
            m_Kinds[i].WhenChosen(() =>
            {
                shown = kind;
                Refresh();
            });
        }
    }

    static IEnumerable<(AchievementItemData Entry, AchievementConfig Config)> Of(AchievementDataType kind) =>
        from entry in Data.PlayerAchievementDic[kind]
        let config = Database.Get<AchievementDatabase>().Find(entry.Guid)
        where config is { IsClose: false }
        select (entry, config);

    protected override IEnumerable<TaskView> Tasks() => Views(shown);

    /// <summary>Takes what is due for achievements of all kinds, whichever kind is shown.</summary>
    protected internal override IReadOnlyList<RewardBaseConfig> Collect() => Pay(static () => kinds.SelectMany(Views));

    static IEnumerable<TaskView> Views(AchievementDataType kind) => Of(kind).Select(static deed =>
        new TaskView(deed.Entry, deed.Config.AchievementDesc, deed.Entry.Progress, deed.Config.AchievementTarget, (int)deed.Entry.AchievementStatus,
            () => Data.SetTaskStatus(deed.Entry.Guid, AchievementStatus.Claim))
        {
            Name = deed.Config.Name, Rewards = deed.Config.OverseaRewardList,
            Badge = AchievementBadge.KindOf(deed.Config), IsSecret = deed.Config.Type == AchievementDataType.Hide,
        });

    protected internal override void Refresh()
    {
        base.Refresh();
        m_PlayerTitleRichText.Text = Ls($"PlayerTitle.{shown}{Data.Rank(shown)}");
        Data.ResetNewStatus();
        List<int> done = Data.GetAchievementNum();
        for (int i = 0; i < kinds.Length; i++)
        {
            m_Nums[i].Text = done[i].InDigits();
            var deeds = Of(kinds[i]).ToArray();
            m_Kinds[i].Object.SetLabel($"{Ls("TaskUI." + kinds[i])} "
                + $"{deeds.Count(static deed => deed.Entry.AchievementStatus != AchievementStatus.UnComplete)}/{deeds.Length}");
        }
        m_AllRichText.Text = Ls("TaskUI.Done", done[^2], done[^1]);
    }
}
