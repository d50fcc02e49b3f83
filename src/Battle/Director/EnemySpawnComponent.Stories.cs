namespace Vornhald.Battle.Director;

// What the player's stories bring into a battle.
public sealed partial class EnemySpawnComponent : IStoryStage
{
    const double StoryDelay = 1;

    /// <summary>Stories may bring creatures that the waves don't know.</summary>
    HashSet<EnemyParam> LoadStoryEnemies()
    {
        var load = new StoryEnemies(loader.MapConfig!.Guid, []);
        TellStories(load);
        return load.Enemies;
    }

    /// <summary>On his first night the hero learns to walk; nothing of theirs lies in his way.</summary>
    void TellStories(object userData)
    {
        if (Account.Instance.StatisticsData.Nights == 0)
            return;
        StoryStages.Add(this);
        try
        {
            Account.Instance.StoryData.InvokeStoryStageEffect(EffectScene.Game, userData);
        }
        finally
        {
            StoryStages.Remove(this); // or all they bring would come twice from then on
        }
    }

    void IStoryStage.SpawnEnemies(SpawnEnemyInMap effect) => Battle.Start(async left =>
    {
        if (Snapshot is { m_Time: > 0 }) // an interrupted night has had them
            return;
        await Wait.Until(() => Start, left);
        await Wait.Seconds(StoryDelay, left);
        await StartSpawnGroups(effect.EnemyGroupConfig, left);
    });

    void IStoryStage.CreateEnemyItem(CreateEnemyItemOnMap effect)
    {
        if (Snapshot?.m_Deeds.StoryFinds.ContainsKey(effect.StoryGuid) != true)
            PutStoryItem(effect.ParticleId, effect.CreatePos, new StoryEnemyItem { StoryGuid = effect.StoryGuid, EnemySpawnStageIndex = effect.EnemySpawnStageIndex });
    }

    void IStoryStage.CreateItem(CreateItemOnMap effect)
    {
        if (Ground?.CollectionList.Contains(effect.CollectionGuid) != true && Database.Get<CollectionDatabase>()?.Find(effect.CollectionGuid) is { } item)
            PutStoryItem(item.ParticleId, effect.CreatePos, new StoryItem { CollectionGuid = item.Guid });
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
