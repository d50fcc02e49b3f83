namespace Vornhald.Battle.Events;

/// <summary>A curiosity: it belongs to the player once the battle is settled.</summary>
sealed class OnClaimStoryItemEventDispatcher : BaseEcsEventDispatcher<OnClaimStoryItemEvent>
{
    protected override void Invoke(OnClaimStoryItemEvent arg)
    {
        List<Guid> found = Battle.Frame.Find<GroundLoot>()!.CollectionList;
        if (!found.Contains(arg.CollectionGuid))
            found.Add(arg.CollectionGuid);
        Battle.Start(async left =>
        {
            await TimeSystem.WaitResume(left); // one after the other
            await TimeSystem.PauseFor(() => Battle.Night?.Screens.ShowCollection(arg.CollectionGuid) ?? Task.CompletedTask);
        });
    }
}

sealed class OnClaimStoryEnemyItemEventDispatcher : BaseEcsEventDispatcher<OnClaimStoryEnemyItemEvent>
{
    protected override void Invoke(OnClaimStoryEnemyItemEvent arg)
    {
        if (Battle.Night is { } night)
            Battle.Start(left => night.Stories.ClaimStoryItem(arg.StoryGuid, arg.EnemySpawnStageIndex, left));
    }
}

/// <summary>Some stories go on because a creature got away.</summary>
sealed class OnStoryEnemyEscapeEventDispatcher : BaseEcsEventDispatcher<OnStoryEnemyEscape>
{
    protected override void Invoke(OnStoryEnemyEscape arg) =>
        Battle.Night?.Diary.Snapshot?.m_Deeds.StoryEscapes.Add(arg.StoryStageIndex);
}
