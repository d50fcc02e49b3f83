namespace Vornhald.Battle.Combat;

/// <summary>Credits the kills of the last tick to weapons and bullets.</summary>
sealed class KillCountSystem : BattleSystem
{
    void Forget(ref KillData count) => count.KillPerFrame = 0;

    protected override void Update()
    {
        base.Update();
        foreach (var kill in Battle.Get<Kills>().All)
        {
            Credit(kill.Killer);
            Credit(kill.Bullet);
        }
    }

    void Credit(Entity killer)
    {
        if (!World.Has<KillData>(killer))
            return;
        ref var count = ref World.Get<KillData>(killer);
        count.KillCount++;
        count.KillPerFrame++;
    }
}
