namespace Vornhald.Battle.Combat;

/// <summary>Credits the kills of the last tick to the weapons that they fell to. What a single shot has killed stands in <see cref="Kills"/>.</summary>
sealed class KillCountSystem : BattleSystem
{
    void Forget(ref KillData count) => count.KillPerFrame = 0;

    protected override void Update()
    {
        base.Update();
        foreach (Kill kill in Battle.Get<Kills>().All)
        {
            if (!World.Has<KillData>(kill.Killer))
                continue;
            ref KillData count = ref World.Get<KillData>(kill.Killer);
            count.KillCount++;
            count.KillPerFrame++;
        }
    }
}
