namespace Vornhald.Battle.Director;

/// <summary>What the player's stories bring into a battle.</summary>
sealed class StoryGuests(NightCourse night) : NightPart(night)
{
    const float StoryDelay = 1;

    /// <summary>What his stories do here. On his first night the hero learns to walk, and nothing of theirs lies in his way.</summary>
    EffectBaseConfig[] Effects => Battle.Loadout.Nights == 0 || Night.IsForBoards ? [] : [.. Battle.Loadout.Stories
        .SelectMany(static story => Content.Stories.Find(story.Key)?.GetBeforeStoryStageConfig(story.Value)?.EffectList ?? [])];

    /// <summary>Stories may bring creatures that the waves don't know.</summary>
    public List<EnemyParam> Invite()
    {
        Guid here = Night.Map.Guid;
        var creatures = new List<EnemyParam>();
        foreach (EffectBaseConfig effect in Effects)
        {
            if (effect is SpawnEnemyInMap guests && guests.MapGuid == here)
            {
                creatures.AddRange(guests.EnemyGroupConfig.EnemyParams);
                Battle.Start(left => Come(guests, left));
            }
            else if (effect is CreateEnemyItemOnMap bait && bait.MapGuid == here)
            {
                creatures.AddRange(bait.EnemyGroupConfig.EnemyParams);
                if (Night.Diary.Snapshot?.m_Deeds.StoryFinds.ContainsKey(bait.StoryGuid) != true)
                    PutItem(bait.ParticleId, bait.CreatePos,
                        new StoryEnemyItem { StoryGuid = bait.StoryGuid, EnemySpawnStageIndex = bait.EnemySpawnStageIndex });
            }
        }
        return creatures;
    }

    async Task Come(SpawnEnemyInMap guests, CancellationToken left)
    {
        float past = Math.Max(0, Night.Diary.Snapshot!.m_Time - StoryDelay); // an interrupted night has had those who came before
        await Wait.Until(() => Night.IsRunning, left);
        await Wait.Seconds(StoryDelay, left);
        await Night.Groups.StartSpawnGroups(guests.EnemyGroupConfig, left, past);
    }

    public void PutItems()
    {
        foreach (CreateItemOnMap effect in Effects.OfType<CreateItemOnMap>().Where(effect => effect.MapGuid == Night.Map.Guid))
        {
            if (Battle.Frame.Find<GroundLoot>()?.CollectionList.Contains(effect.CollectionGuid) != true
                && Database.Get<CollectionDatabase>().Find(effect.CollectionGuid) is { } item)
                PutItem(item.ParticleId, effect.CreatePos, new StoryItem { CollectionGuid = item.Guid });
        }
    }

    /// <summary>
    /// Puts a thing on the ground for good: wherever the hero is on a map that repeats, and where he goes on after an interruption, it
    /// lies near him.
    /// </summary>
    void PutItem<T>(SpriteSheetParticleValue look, Vector2 place, T content) where T : struct =>
        World.Add<MapItem>(Battle.Particles.CreatePickup(World, look, place, content, usePlayerPickRange: false));

    /// <summary>The hero has found what a story left for him: it goes on, and its creatures come.</summary>
    public async Task ClaimStoryItem(Guid story, int stage, CancellationToken left)
    {
        Night.Diary.Snapshot!.m_Deeds.StoryFinds[story] = stage;
        StoryStageConfig? found = Content.Stories.Find(story)?.StoryStageList.Find(entry => entry.StageIndex == stage);
        foreach (CreateEnemyItemOnMap effect in found?.EffectList.OfType<CreateEnemyItemOnMap>() ?? [])
            await Night.Groups.StartSpawnGroups(effect.EnemyGroupConfig, left);
    }
}
