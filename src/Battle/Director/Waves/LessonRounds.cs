namespace Vornhald.Battle.Director;

/// <summary>The waves of the guided first night, each with its task.</summary>
sealed class LessonRounds(NightCourse night) : NightPart(night)
{
    /// <summary>A round ends when its task is done; who can't do it is helped, so that nobody is ever stuck in a lesson.</summary>
    public async Task BeginnerSpawnEnemy(CancellationToken left)
    {
        FirstNight.Begin(Battle);
        List<NightTask> tasks = Database.Get<LessonDatabase>().Tasks;
        List<EnemyGroupConfig> groups = Night.Rounds.Waves.EnemyGroupConfigs;
        for (int round = 0; round < tasks.Count; round++)
        {
            NightTask task = tasks[round];
            using var taught = CancellationTokenSource.CreateLinkedTokenSource(left);
            EnemyGroupConfig group = groups[Math.Min(round, groups.Count - 1)];
            Night.Rounds.Begin(round);
            Night.Scenes.PlayMusic(group.StageIndex);
            Night.Screens.Teach(task);
            task.Begin(Battle);
            Night.Groups.StartSpawnGroups(group, taught.Token).Forget();
            if (!await Passes(task, left))
            {
                task.Help(Battle);
                await Passes(task, left);
            }
            taught.Cancel();
        }
        Night.Screens.Teach(null);
    }

    /// <summary>Waits until he has done it. False when the task's patience is at an end.</summary>
    async Task<bool> Passes(NightTask task, CancellationToken left)
    {
        for (float waited = 0; waited < task.Patience; waited += Battle.PassedInFrame)
        {
            await Wait.Frame(left);
            if (task.IsDone(Battle) && !Battle.Clock.IsPaused)
                return true;
        }
        return false;
    }
}
