namespace Vornhald.Battle.Director;

// The waves of the guided first night, each with its task.
public sealed partial class EnemySpawnComponent
{
    /// <summary>A round ends when its task is done; who can't do it is helped, so that nobody is ever stuck in a lesson.</summary>
    async Task BeginnerSpawnEnemy(CancellationToken left)
    {
        FirstNight.Begin(Battle);
        List<NightTask> tasks = Database.Get<LessonDatabase>()!.Tasks;
        for (int round = 0; round < tasks.Count; round++)
        {
            NightTask task = tasks[round];
            using var taught = CancellationTokenSource.CreateLinkedTokenSource(left);
            EnemyGroupConfig group = Waves.EnemyGroupConfigs[Math.Min(round, Waves.EnemyGroupConfigs.Count - 1)];
            BeginRound(round);
            PlayMusic(group.StageIndex);
            screens.Teach(task);
            task.Begin(this);
            StartSpawnGroups(group, taught.Token).Forget();
            if (!await Passes(task, left))
            {
                task.Help(this);
                await Passes(task, left);
            }
            taught.Cancel();
        }
        screens.Teach(null);
    }

    /// <summary>False when his patience is at an end.</summary>
    static async Task<bool> Passes(NightTask task, CancellationToken left)
    {
        for (float waited = 0; waited < task.Patience; waited += Battle.PassedInFrame)
        {
            await Wait.Frame(left);
            if (task.IsDone(Battle) && !Battle.Clock.IsPaused)
                return true;
        }
        return false;
    }

    /// <summary>Enough for the level, in a ring that he can't miss.</summary>
    public void GenerateExpAroundPlayer(int gems, int level)
    {
        const float Radius = 5;
        float worth = MathF.Ceiling((float)Gains.LevelUpNeed(level) / gems);
        for (int i = 0; i < gems; i++)
        {
            Vector2 place = PlayerPos + Radius * EcsMath.ToVector(MathF.Tau * i / gems);
            Puff(place, 1.5f);
            Battle.Particles.CreatePickup(World, Pickup.Gem(worth), place, new Exp { Count = worth });
        }
    }

    /// <summary>Open ground where he is going.</summary>
    public Vector2 Ahead(float distance) => PlaceIn(new RectEnemySpawnShape { a = 3, b = 3 },
        PlayerPos + distance * Services.Control.LastJoyStickValue.Direction(), View);
}
