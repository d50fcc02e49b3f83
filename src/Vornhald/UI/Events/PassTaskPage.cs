using TaskStatus = Vornhald.PlayerData.TaskStatus;

namespace Vornhald.UI;

/// <summary>The tasks of the season: of today, of this week, and of all of it.</summary>
public sealed class PassTaskPage : UIGroupBase
{
    [At("TaskTabs/Row/Tab_{0}")] Toggle[] m_Tabs;
    ScrollRect m_TaskScrollViewScrollRect;

    int shown;

    PassOverSeaUIForm Form => (PassOverSeaUIForm)Parent;
    PassOverSeaTaskData[][] Lists => [Known(Form.Season.DayTaskDatas), Known(Form.Season.WeekTaskDatas), Known(Form.Season.SeasonTaskDatas)];
    /// <summary>An update may have taken one back, and then nobody can say what it was.</summary>
    PassOverSeaTaskData[] Known(IEnumerable<PassOverSeaTaskData> tasks) => [.. tasks.Where(task => Form.Season.FindTask(task.Guid) != null)];

    public override void OnInit()
    {
        base.OnInit();
        for (int i = 0; i < m_Tabs.Length; i++)
        {
            int tab = i;
            m_Tabs[i].WhenChosen(() =>
            {
                shown = tab;
                Refresh();
            });
        }
    }

    protected override void OnOpen() => Refresh();

    void Refresh()
    {
        for (int i = 0; i < m_Tabs.Length; i++)
            m_Tabs[i].Object.SetLabel($"{Ls($"Season.Tab{i}")} {Lists[i].Count(static task => task.TaskStatus != TaskStatus.UnComplete)}/{Lists[i].Length}");
        PassOverSeaTaskItem.Fill(this, m_TaskScrollViewScrollRect.Content!,
            Lists[shown].OrderBy(static task => task.TaskStatus switch { TaskStatus.Claim => 1, _ => 0 })).Forget();
    }
}

/// <summary>A task of the season, and the light that it gives.</summary>
public sealed class PassOverSeaTaskItem : Cell<PassOverSeaTaskData>
{
    RichText m_DescRichText;
    RichText m_EXPRichText;
    RichText m_ProgressRichText;
    Image m_FillImage;
    RectTransform m_EXPGetedRectTransform;
    [At("")] CanvasGroup m_RowCanvasGroup;

    public override void OnInit()
    {
        base.OnInit();
        PassOverSeaTaskData task = Given;
        PassTaskItem? config = PassOverSeaUIForm.Current?.FindTask(task.Guid);
        m_DescRichText.Text = Text(config?.TaskDesc ?? default);
        m_EXPRichText.Text = $"{config?.RewardEnergy}";
        ProgressBar.Show(m_FillImage, m_ProgressRichText, task.Progress, task.Target);
        m_EXPGetedRectTransform.Object.Active = task.TaskStatus == TaskStatus.Claim;
        m_RowCanvasGroup.Alpha = task.TaskStatus == TaskStatus.Claim ? 0.6f : 1;
    }
}
