namespace Vornhald.Battle.Director;

/// <summary>
/// Bosses, elites with their chests, the chaser of a run, and carts to see home. They are still there when an interrupted night goes on.
/// </summary>
sealed class GreatOnes(NightCourse night) : NightPart(night)
{
    /// <summary>What a fallen boss has left when the night goes on from before its end: he takes one more blow.</summary>
    const float LeastHp = 0.001f;

    readonly List<(Entity Creature, Guid Variant)> here = [];
    /// <summary>
    /// Those who were there when the night was interrupted and have come back. Their groups count them, and don't send them a second
    /// time.
    /// </summary>
    readonly List<(Entity Creature, Guid Variant)> returned = [];
    /// <summary>The share of the hit points that those had, until they have it again.</summary>
    readonly Dictionary<Entity, float> former = [];

    public void Remember(Entity creature, Guid variant)
    {
        if (IsGreat(World, creature, World.Get<Enemy>(creature)))
            here.Add((creature, variant));
    }

    public static bool IsGreat(World world, Entity creature, Enemy enemy) => enemy.Elite || world.Has<Boss>(creature)
        || world.Has<SmallBoss>(creature) || world.Has<ParkourEnemy>(creature) || world.Has<GetHurtByEnemyCollision>(creature);

    public List<GreatCreature> Record()
    {
        here.RemoveAll(great => !IsToBeat(great.Creature));
        return here.ConvertAll(great =>
        {
            Value hp = World.Get<HPData>(great.Creature).Hp;
            return new GreatCreature
            {
                m_Variant = great.Variant, m_Pos = World.Get<Translation>(great.Creature).XY,
                m_Hp = former.TryGetValue(great.Creature, out float share) ? share : Math.Max(hp.FillAmount, LeastHp),
                m_Life = World.Get<LifeData>(great.Creature).Timer, m_Values = UnitMemory.Of(World, great.Creature),
            };
        });
    }

    /// <summary>
    /// Outside of endless runs the boss's fall wins the night. Until that is written down he is still to beat: the hero may fall with
    /// him and get up after a new start, and without him nobody could win any more.
    /// </summary>
    bool IsToBeat(Entity creature) => Night.Creatures.Fights(creature) && !World.Has<DropComplete>(creature)
        || !Night.IsEndless && World.Has<Boss>(creature);

    /// <summary>
    /// The creatures who were here when the night was written down. The waves of a new loop needn't name whoever is left of the last
    /// one.
    /// </summary>
    public IEnumerable<EnemyParam> Noted =>
        from variant in Night.Diary.Snapshot is not { } night ? []
            : night.m_GreatCreatures.Select(static great => great.m_Variant).Concat(night.m_Crowds.Select(static crowd => crowd.m_Variant))
        from kind in Content.Enemies.Values
        where kind.Find(variant) != null
        select new EnemyParam { Guid = kind.Guid, DataGuid = variant };

    public void Return(List<GreatCreature> great)
    {
        foreach (GreatCreature old in great)
        {
            Entity creature = Night.Creatures.GenerateEnemy(old.m_Variant, old.m_Pos, new LockPlayEnemySpawnDir { UpdatePlayerPos = true }, ratio: 1);
            if (creature.IsNull)
                continue;
            returned.Add((creature, old.m_Variant));
            World.Get<LifeData>(creature).Timer = old.m_Life;
            UnitMemory.Return(World, creature, old.m_Values);
            former[creature] = old.m_Hp;
            Battle.Start(async left =>
            {
                await Wait.Frames(2, left); // in an endless run he grows first
                ref Value hp = ref World.Get<HPData>(creature).Hp;
                hp.CurrentValue = hp.MaxValue.Value * old.m_Hp;
                former.Remove(creature);
            });
        }
    }

    /// <summary>Hands over who is back from before the interruption, so that the sub-group doesn't send them again.</summary>
    public IEnumerable<Entity> TakeReturned(EnemySubGroupConfig subGroup)
    {
        foreach ((Entity Creature, Guid Variant) back in returned.FindAll(back => subGroup.EnemyParams.Exists(param => param.DataGuid == back.Variant)))
        {
            returned.Remove(back);
            yield return back.Creature;
        }
    }
}
