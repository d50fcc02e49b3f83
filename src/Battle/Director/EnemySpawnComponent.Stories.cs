namespace Vornhald.Battle.Director;

// What the player's stories bring into a battle.
public sealed partial class EnemySpawnComponent
{
    const double StoryDelay = 1;

    /// <summary>On his first night the hero learns to walk; nothing of theirs lies in his way.</summary>
    static EffectBaseConfig[] StoryEffects => Battle.Loadout.Nights == 0 ? [] : [.. Battle.Loadout.Stories
        .SelectMany(static story => Database.Get<StoryDatabase>()?.Find(story.Key)?.GetBeforeStoryStageConfig(story.Value)?.EffectList ?? [])];

    /// <summary>Stories may bring creatures that the waves don't know.</summary>
    List<EnemyParam> LoadStoryEnemies()
    {
        Guid here = loader.MapConfig!.Guid;
        var creatures = new List<EnemyParam>();
        foreach (EffectBaseConfig effect in StoryEffects)
        {
            if (effect is SpawnEnemyInMap guests && guests.MapGuid == here)
            {
                creatures.AddRange(guests.EnemyGroupConfig.EnemyParams);
                Battle.Start(left => SpawnForStory(guests, left));
            }
            else if (effect is CreateEnemyItemOnMap bait && bait.MapGuid == here)
            {
                creatures.AddRange(bait.EnemyGroupConfig.EnemyParams);
                if (Snapshot?.m_Deeds.StoryFinds.ContainsKey(bait.StoryGuid) != true)
                    PutStoryItem(bait.ParticleId, bait.CreatePos, new StoryEnemyItem { StoryGuid = bait.StoryGuid, EnemySpawnStageIndex = bait.EnemySpawnStageIndex });
            }
        }
        return creatures;
    }

    async Task SpawnForStory(SpawnEnemyInMap guests, CancellationToken left)
    {
        if (Snapshot is { m_Time: > 0 }) // an interrupted night has had them
            return;
        await Wait.Until(() => Start, left);
        await Wait.Seconds(StoryDelay, left);
        await StartSpawnGroups(guests.EnemyGroupConfig, left);
    }

    void PutStoryItems()
    {
        foreach (CreateItemOnMap effect in StoryEffects.OfType<CreateItemOnMap>().Where(effect => effect.MapGuid == loader.MapConfig!.Guid))
        {
            if (Ground?.CollectionList.Contains(effect.CollectionGuid) != true && Database.Get<CollectionDatabase>()?.Find(effect.CollectionGuid) is { } item)
                PutStoryItem(item.ParticleId, effect.CreatePos, new StoryItem { CollectionGuid = item.Guid });
        }
    }

    static void PutStoryItem<T>(SpriteSheetParticleValue look, Vector2 place, T content) where T : struct =>
        Battle.Particles.CreatePickup(World, look, place, content, usePlayerPickRange: false);

    /// <summary>The hero has found what a story left for him: it goes on, and its creatures come.</summary>
    public async Task ClaimStoryItem(Guid story, int stage, CancellationToken left)
    {
        Snapshot!.m_Deeds.StoryFinds[story] = stage;
        StoryStageConfig? found = Database.Get<StoryDatabase>()?.Find(story)?.StoryStageList.Find(entry => entry.StageIndex == stage);
        foreach (CreateEnemyItemOnMap effect in found?.EffectList.OfType<CreateEnemyItemOnMap>() ?? [])
            await StartSpawnGroups(effect.EnemyGroupConfig, left);
    }
}
