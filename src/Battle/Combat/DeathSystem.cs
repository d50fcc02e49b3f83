namespace Vornhald.Battle.Combat;

/// <summary>
/// What the dead do: play their end, credit their killers, leave. Some deaths mean more: the hero's loses the battle,
/// a boss's wins it.
/// </summary>
[None<Destroy>]
sealed class DeathSystem : DamageStep
{
    const int DeathAnimation = 2, DropsOfBlood = 5;
    /// <summary>
    /// When the body of a boss has faded, in <see cref="Dead.Time"/>. That runs twice as fast here, as <see cref="DeadJob"/> counts it,
    /// too.
    /// </summary>
    const float EndlessBossFade = 5;
    /// <summary>A drawing without a death doesn't lie about for ever.</summary>
    const float LongestDeath = 5;

    Kills kills = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        kills = Battle.Get<Kills>();
    }

    protected override void OnStop() => kills.Clear(0);

    /// <summary>The last kills count for one tick, too, when the end of the battle is shown.</summary>
    protected override bool Begin()
    {
        if (base.Begin())
            return true;
        kills.Clear(0);
        return false;
    }

    protected override void Update()
    {
        kills.Clear(Count(nameof(DeadJob)));
        Run(nameof(DeadJob));
        kills.Close();
        Run(nameof(EndSkills));
        Run(nameof(PlayerDeadJob));
        Run(nameof(StoryEnemyEscape));
        if (Services.EnemySpawn.IsEndless)
        {
            Run(nameof(EndlessDestroyAfterDeadJob));
            Run(nameof(EndlessBossDeadJob));
        }
        else
        {
            Run(nameof(DestroyAfterDeadJob));
            Run(nameof(BossDeadJob));
        }
        if (Services.EnemySpawn.MapModeIsStandardOrWildOrEndless)
            Run(nameof(BossLifeDataTimeout));
    }

    [None<Player, SelfDestruct, SpawnUnit, FlyingBody>]
    void DeadJob(Job j, ref Dead dead, in LocalToWorld place)
    {
        dead.Time += Dt;
        if (dead.PlayDeadAnim)
            return;
        dead.PlayDeadAnim = true;
        j.PlayAnimation(j.Self, DeathAnimation);
        Particles.Create(j, SpriteSheetParticleValue.BasicMonsterExplode, place.Position + Vector2.UnitY);
        Blood.Spawn(place.Position, DropsOfBlood);
        kills.Put(j.Index, new(dead.Killer, dead.KillerBullet, j.Self));
        if (j.TryGet(dead.Killer, out CoinHarvest harvest))
            Particles.Harvest(j, harvest, DropLuck, place.Position, j.Has<PickUp>(j.Self));
    }

    /// <summary>Ends the skills of a boss who has fallen: nothing strikes, falls, is called or holds the hero any more.</summary>
    [All<Dead>]
    void EndSkills(Job j, in Buf<SkillEntityData> skills)
    {
        foreach (ref readonly SkillEntityData skill in skills.Span)
        {
            j.Add<Disabled>(skill.MainEntity);
            if (j.TryGet(Hero, out Imprison held) && held.Creator == skill.MainEntity)
                j.Remove<Imprison>(Hero);
        }
    }

    [All<Player, Dead>, None<SelfDestruct, SpawnUnit>]
    void PlayerDeadJob(Job j)
    {
        j.Add<Disabled>(j.Self);
        Events.Raise(j, new OnBattleFinish(BattleResult.Defeat));
    }

    [All<Enemy, Escape>, None<Dead>]
    void StoryEnemyEscape(Job j, in StoryEscapeEnemy story)
    {
        Events.Raise(j, new OnStoryEnemyEscape(story.StoryStageIndex));
        j.Remove<StoryEscapeEnemy>(j.Self);
    }

    [None<Player, Boss, SelfDestruct, SpawnUnit, FlyingBody>]
    void DestroyAfterDeadJob(Job j, in Dead dead)
    {
        if (dead.PlayDeadAnim && (j.IsPlayed(DeathAnimation) || dead.Time > LongestDeath))
            j.Add<Destroy>(j.Self);
    }

    [None<Player, Boss, SmallBoss, SelfDestruct, SpawnUnit, FlyingBody>]
    void EndlessDestroyAfterDeadJob(Job j, in Dead dead) => DestroyAfterDeadJob(j, dead);

    /// <summary>The body of the boss stays for the show.</summary>
    [All<Boss>, None<SelfDestruct, SpawnUnit>]
    void BossDeadJob(Job j, ref Dead dead)
    {
        if (dead.HandleDeadEvent)
            return;
        dead.HandleDeadEvent = true;
        Events.Raise(j, new OnBattleFinish(BattleResult.Victory));
    }

    [Any<Boss, SmallBoss>, None<SelfDestruct, SpawnUnit>]
    void EndlessBossDeadJob(Job j, ref Dead dead, ref SpriteColor color)
    {
        dead.Time += Dt;
        color.BasicColor.W = 1 - dead.Time / EndlessBossFade;
        if (!dead.HandleDeadEvent)
        {
            dead.HandleDeadEvent = true;
            Events.Raise(j, new OnEndlessBossKilled(j.Self));
        }
        if (dead.Time > EndlessBossFade)
            j.Add<Destroy>(j.Self);
    }

    /// <summary>Whoever falls in the last moment is beaten: he will be dead in the next tick.</summary>
    [None<Dead>]
    void BossLifeDataTimeout(Job j, in LifeData life, in Boss boss, in HPData hp)
    {
        if (life.Timer > boss.EndGameTime && hp.Hp.CurrentValue > 0)
            Events.Raise(j, new OnBattleFinish(BattleResult.TimeOut));
    }
}
