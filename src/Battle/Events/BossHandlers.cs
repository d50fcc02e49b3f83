namespace Vornhald.Battle.Events;

/// <summary>The battle holds its breath while the view shows the new boss.</summary>
sealed class OnBossCreateEventDispatcher : BaseEcsEventDispatcher<OnBossCreate>
{
    const double ShowSeconds = 3, ReturnSeconds = 1;

    protected override void Invoke(OnBossCreate arg)
    {
        LimitTime(arg.BossEntity);
        Battle.Start(left => Enter(arg.BossEntity, new(arg.Pos.X, arg.Pos.Y), left));
    }

    /// <summary>Every loop of an endless run leaves less time for the same boss.</summary>
    void LimitTime(Entity entity)
    {
        var director = Battle.Services.EnemySpawn;
        if (!director.IsEndless || !Battle.World.TryGet(entity, out EndlessBoss endless) || !Battle.World.Has<Boss>(entity))
            return;
        ref var boss = ref Battle.World.Get<Boss>(entity);
        boss.EndGameTime =
            Math.Max(boss.EndGameTime - endless.LoopReduceTime * director.EndlessLoopRound, endless.EndGameMinTime);
    }

    async Task Enter(Entity boss, Vector2 place, CancellationToken left)
    {
        await TimeSystem.WaitResume(left);
        await TimeSystem.PauseFor(() => Show(boss, place, left));
        if (Battle.World.Has<SpriteSheetAnimationData>(boss))
            Battle.World.Get<SpriteSheetAnimationData>(boss).UpdateMode = UpdateMode.GameTime;
    }

    async Task Show(Entity boss, Vector2 place, CancellationToken left)
    {
        ICenterControlComponent center = Battle.Services.CenterControlComponent;
        Battle.News.BossCame?.Invoke(boss);
        center.FollowPlayer = false;
        Battle.Night?.Screens.ShowDirection(false);
        center.Position = place;
        try
        {
            Battle.Services.AudioEvent.StartEvent("event:/PlayerEffect/Battle-BossDebut");
            await Wait.Seconds(ShowSeconds, left);
        }
        finally
        {
            center.FollowPlayer = true;
        }
        Battle.Night?.Screens.ShowDirection(true);
        await Wait.Seconds(ReturnSeconds, left);
    }
}

sealed class ShakeCameraEventDispatcher : BaseEcsEventDispatcher<ShakeCameraEvent>
{
    protected override void Invoke(ShakeCameraEvent arg)
    {
        Battle.Services.CameraControl.ShakeCamera(arg.ShakeIntensity, arg.ShakeTime);
        Battle.Services.AudioEvent.StartEvent("event:/Battle/Stomp");
    }
}

/// <summary>Whoever flees is gone as soon as nobody sees it.</summary>
sealed class EscapeEventDispatcher : BaseEcsEventDispatcher<EscapeEvent>
{
    protected override void Invoke(EscapeEvent arg)
    {
        Vector2 field = Battle.Services.CameraControl.Field + new Vector2(2 * Places.Unseen);
        var place = new Vector2(arg.EnemyPos.X, arg.EnemyPos.Y);
        if (!EcsMath.IsInView(place, Battle.Services.CenterControlComponent.Position, field.X, field.Y))
        {
            Battle.World.Add<DropComplete>(arg.Entity); // with all that he has
            Battle.World.Add<NoStatistics>(arg.Entity); // nobody has felled him
            Battle.World.Add<Dead>(arg.Entity);
        }
    }
}
