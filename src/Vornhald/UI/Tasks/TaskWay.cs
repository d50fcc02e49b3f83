namespace Vornhald.UI;

/// <summary>Where a task is done. Whoever presses it is led there.</summary>
static class TaskWay
{
    /// <summary>
    /// The pages for tasks that are done at home, by the words that tasks count by. All others count what is done at night.
    /// </summary>
    static readonly Dictionary<string, Type> atHome = new()
    {
        ["Brand"] = typeof(GlobalEnhancementOverSeaUIForm), ["SpendMoney"] = typeof(GlobalEnhancementOverSeaUIForm),
        ["HeroInfluenceUpTo1"] = typeof(OverseasHeroManageUIForm), ["HeroInfluenceUpTo2"] = typeof(OverseasHeroManageUIForm),
        ["Bartending"] = typeof(BartendingUIForm), ["LoginGame"] = typeof(EventUIForm),
    };

    /// <summary>None for a task that only asks for others on its list.</summary>
    public static Type? Of(string key) => atHome.GetValueOrDefault(key)
        ?? (key.StartsWith("NoviceTaskDay", StringComparison.Ordinal) || key == "DailyTaskComplete" ? null : typeof(MapOverseaUIForm));

    /// <summary>One of the tasks for newcomers can only be done there.</summary>
    public static bool IsAskedFor(Type screen)
    {
        Account account = Account.Instance;
        return account.NoviceGuidanceTaskData.NoviceGuidanceTasks.Any(task => Of(task.Key) == screen)
            || account.NoviceTaskData.TaskItemDatas.Any(task => NoviceTaskUIForm.IsOpen(task.Days) && Of(task.Key) == screen);
    }

    /// <summary>A row that can be pressed shows what waits at the end of the way.</summary>
    public static void Lead(UIBase row, Button button, Image sign, Type? screen)
    {
        (button.Interactable, sign.Object.Active) = (screen != null, screen != null);
        if (screen == null)
            return;
        Bind.Sprite(row, sign, HallScene.IconOf(screen));
        foreach (Button explains in row.SceneObject.GetAll<Button>().Where(other => other != button))
            explains.Object.Tag = KeyFocus.Aside; // arrows go from row to row
        button.Click += () => WayOut.GoTo(screen).Forget();
    }
}
