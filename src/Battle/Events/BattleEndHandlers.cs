namespace Vornhald.Battle.Events;

static class BattleEnd
{
    /// <summary>Whether the boss who ends the night has fallen, though it may still have to be shown.</summary>
    public static bool IsWon(this BattleContext battle) => !battle.Services.EnemySpawn.IsEndless && !battle.World.Query<Boss, Dead>().IsEmpty;
}

/// <summary>The end of a battle: its last show, then the result.</summary>
sealed class DamageSystemOnBattleFinishEventDispatcher : BaseEcsEventDispatcher<OnBattleFinish>
{
    protected override void Invoke(OnBattleFinish arg) => Battle.Start(left => End(arg.BattleResult, left));

    async Task End(BattleResult result, CancellationToken left)
    {
        var director = Battle.Services.EnemySpawn;
        var damage = Battle.Frame.Find<DamageSystem>()!;
        await Wait.Until(() => damage.Enabled, left); // one end is enough, unless a revival resumes the battle
        damage.Enabled = false;
        if (Battle.IsWon())
            result = BattleResult.Victory; // hero and boss may fall in one moment
        if (result == BattleResult.Victory)
            HeroRevival.KeepUp(Battle.World, Battle.Hero);
        if (result == BattleResult.Defeat)
        {
            if (Battle.Frame.Find<NightLedger>() is { } statistics)
                statistics.DeadCount++;
            if (director.LiquorData.DeadLostCoinRatio is > 0 and var share)
                Battle.Gains.ModifyCoinWithOutAddition((int)(Battle.Gains.Coin * -share));
        }
        WriteEnd();
        if (result == BattleResult.Victory)
        {
            director.CloseBattle();
            damage.KillAllEnemy();
            Query falling = Battle.World.Query<Enemy, Destroy>();
            await Wait.Until(() => falling.IsEmpty, left);
            WriteEnd(); // with those who go with the boss: he may close the window while it bursts
        }
        if (Battle.Clock.IsPaused)
            await Wait.Until(() => !Battle.Clock.IsPaused, left); // a gem and the last blow may come in one moment: then he chooses first
        if (Battle.Night is { } night)
            await night.Scenes.PlayEnd(result);
        left.ThrowIfCancellationRequested();
        if (WriteEnd()) // else he has left meanwhile
            Battle.News.Ended?.Invoke(result);

        bool WriteEnd()
        {
            Battle.Frame.Find<PropsSystem>()?.ForceClaimAllMat();
            return director.WriteEnd(result);
        }
    }
}

sealed class OnEndlessBossKilledEventDispatcher : BaseEcsEventDispatcher<OnEndlessBossKilled>
{
    protected override void Invoke(OnEndlessBossKilled arg) =>
        Battle.Start(_ => Battle.Night?.Loops.OnKillEndlessBoss(arg.BossEntity) ?? Task.CompletedTask);
}
