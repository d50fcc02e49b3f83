namespace Vornhald.Battle.Director;

// A night that goes on in the middle of a round: what has passed of it doesn't come again, and whoever is great stays.
public sealed partial class EnemySpawnComponent
{
    const float SecondsBetweenSaves = 30;

    /// <summary>Battle time since the round began.</summary>
    float roundTime;
    /// <summary>So much of the first round was over before the game was closed.</summary>
    float missed;
    float lastSave;

    /// <summary>Bosses and the chaser of a run, with their variants.</summary>
    readonly List<(Entity Creature, Guid Variant)> greatOnes = [];
    /// <summary>Of the night before it was interrupted; their groups don't send others in their place.</summary>
    readonly List<(Entity Creature, Guid Variant)> returned = [];

    /// <summary>Chests that he has picked up, until he has chosen. The number tells what he had gained before.</summary>
    readonly List<(Rarity Rarity, int Gains)> openChests = [];

    /// <summary>
    /// Writes down how it stands in the middle of a round: after what can't be done again, every half minute, and when the
    /// player leaves.
    /// </summary>
    public void SaveMoment()
    {
        if (!Start || isInStore || Snapshot is not { m_IsValid: true, m_IsOver: false } snapshot || Recording == null)
            return;
        Record(snapshot, Round, roundTime);
        Save(snapshot);
    }

    void PassMoment()
    {
        roundTime += Battle.Clock.Delta;
        if (Time - lastSave >= SecondsBetweenSaves)
            SaveMoment();
    }

    int GainsSoFar => Snapshot?.m_BattleSnapshotEvents.Count ?? 0;

    /// <summary>The chest is his until he has something out of it.</summary>
    public async Task Unpack(Rarity rarity, Func<Task> open)
    {
        (Rarity, int) chest = (rarity, GainsSoFar);
        openChests.Add(chest);
        try
        {
            await open();
        }
        finally
        {
            openChests.Remove(chest);
        }
    }

    IEnumerable<BattleTreasureChestDetail> ChestsInHand => openChests.Where(chest => chest.Gains == GainsSoFar)
        .Select(static chest => new BattleTreasureChestDetail { m_Rarity = chest.Rarity, m_Pos = new Vector3(PlayerPos, 0) });

    void RememberGreat(Entity creature, Guid variant)
    {
        if (World.Has<Boss>(creature) || World.Has<SmallBoss>(creature) || World.Has<ParkourEnemy>(creature))
            greatOnes.Add((creature, variant));
    }

    List<GreatCreature> RecordGreat()
    {
        greatOnes.RemoveAll(static great => !Fights(great.Creature));
        return greatOnes.ConvertAll(static great =>
        {
            Value hp = World.Get<HPData>(great.Creature).Hp;
            return new GreatCreature
            {
                m_Variant = great.Variant, m_Pos = World.Get<Translation>(great.Creature).XY, m_Hp = hp.FillAmount, m_Life = World.Get<LifeData>(great.Creature).Timer,
            };
        });
    }

    void ReturnGreat(List<GreatCreature> great)
    {
        foreach (GreatCreature old in great)
        {
            Entity creature = GenerateEnemy(old.m_Variant, old.m_Pos, new LockPlayEnemySpawnDir { UpdatePlayerPos = true }, ratio: 1);
            if (creature.IsNull)
                continue;
            returned.Add((creature, old.m_Variant));
            World.Get<LifeData>(creature).Timer = old.m_Life;
            Battle.Start(async left =>
            {
                await Wait.Frames(2, left); // in an endless run he grows first
                ref Value hp = ref World.Get<HPData>(creature).Hp;
                hp.CurrentValue = hp.MaxValue.Value * old.m_Hp;
            });
        }
    }

    /// <summary>Those of the sub-group who are there already, and nobody for each who has come and gone.</summary>
    void AddThosePast(EnemySubGroupConfig subGroup, List<Entity> creatures, int count, float past)
    {
        foreach ((Entity Creature, Guid Variant) back in returned.FindAll(back => subGroup.EnemyParams.Exists(param => param.DataGuid == back.Variant)))
        {
            returned.Remove(back);
            creatures.Add(back.Creature);
        }
        float late = past - subGroup.Delay;
        int gone = late <= 0 ? 0 : subGroup.RefreshType == EnemySpawnRefreshType.Instant || late >= subGroup.RefreshTime ? count : (int)(count * late / subGroup.RefreshTime);
        while (creatures.Count < gone)
            creatures.Add(Entity.Null);
    }
}
