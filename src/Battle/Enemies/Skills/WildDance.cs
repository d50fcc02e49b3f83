namespace Vornhald.Battle.Enemies;

/// <summary>Strikes one place again and again.</summary>
public struct WildDance : IUnitLogic
{
    public float Damage;
    [Needed] public float DamageRadius;
    public int DamageCount;
    /// <summary>Seconds before each strike.</summary>
    public float DamageInterval;
    public Vector2 DamagePos;
    public float Duration { get; set; }
}

/// <summary>The stage is the number of strikes so far.</summary>
public struct WildDancing : ISkillStage
{
    public int Stage { get; set; }
    public float Timer { get; set; }
}

sealed class WildDanceLogicSystem : SkillStages<WildDance, WildDancing>
{
    protected override WildDancing? Start(Job j, ref WildDance dance, Entity boss, Vector2 place)
    {
        dance.DamagePos = PlaceOf(j, boss, place, static shadow => shadow.WildDancePos);
        Warn(j, dance.DamagePos, dance.DamageRadius, dance.DamageCount * dance.DamageInterval);
        return new() { Timer = dance.DamageInterval };
    }

    protected override void Go(Job j, ref WildDance dance, ref WildDancing now, Entity boss)
    {
        if (now.Timer >= 0)
            return;
        now.Timer = dance.DamageInterval;
        now.Stage++;
        ShowStrike(j, dance.DamagePos, dance.DamageRadius);
        if (Vector2.Distance(HeroPos, dance.DamagePos) < dance.DamageRadius)
            HurtHero(j, dance.Damage, bySecond: false);
        if (now.Stage >= dance.DamageCount)
            Rest(j, boss);
    }
}
