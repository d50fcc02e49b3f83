namespace Vornhald.Config;

/// <summary>A guest comes to the hall.</summary>
public sealed partial class CreateNpcInBar : EffectBaseConfig
{
    public string DialogKey = "";
    public AssetRef HallTemplate;
    public Vector3 HallPos;

    public override void InvokeEffect(EffectScene scene)
    {
        if (scene == EffectScene.Hall)
            SendUIMessage(TavernNews.GuestCame, this);
    }
}

public sealed class HideNpcInBar : EffectBaseConfig
{
    public string DialogKey = "";

    public override void InvokeEffect(EffectScene scene)
    {
        if (scene == EffectScene.Hall)
            SendUIMessage(TavernNews.GuestLeft, DialogKey);
    }
}

/// <summary>A guest has something to say. The story is asked for it; here only what outlasts the stage is written down.</summary>
public sealed class OpenNpcDialog : EffectBaseConfig
{
    /// <summary>The guest talks to these heroes, or to all where none is named, and never to the second ones.</summary>
    public List<Guid> HeroList = [], BesidesHeroList = [];
    [Needed] public string NpcKey = "";
    [Needed] public ConfigRef<Flowchart> DialogSceneObject;
    public bool IsCrossStage, IsSpecial;
    public Guid StoryGuid;

    internal bool Admits(Guid hero) => (HeroList.Count == 0 || HeroList.Contains(hero)) && !BesidesHeroList.Contains(hero);

    public override void InvokeEffect(EffectScene scene)
    {
        if (IsCrossStage && Account.Instance.StoryData.Find(StoryGuid) is { } story)
            Content.Stories.Find(StoryGuid)?.AddCrossStageDialog(story.ItemStageIndex);
    }
}

public sealed class RemoveDialog : EffectBaseConfig
{
    public Guid StoryGuid;

    public override void InvokeEffect(EffectScene scene)
    {
        SendUIMessage(TavernNews.TalksEnded);
        Account.Instance.StoryData.ClearCrossStageDialog(StoryGuid);
    }
}

public sealed class RefreshDialog : EffectBaseConfig
{
    public bool AllType;

    public override void InvokeEffect(EffectScene scene)
    {
        if (scene == EffectScene.Hall)
            Later().Forget();
    }

    async Task Later()
    {
        await Wait.Seconds(1);
        SendUIMessage(TavernNews.TalksChanged, !AllType);
    }
}

public sealed class RefreshHallNpc : EffectBaseConfig
{
    public override void InvokeEffect(EffectScene scene)
    {
        if (scene == EffectScene.Hall)
            SendUIMessage(TavernNews.SeatsChanged);
    }
}

/// <summary>Looks soon whether the story can go on.</summary>
public sealed class RefreshStageIndex : EffectBaseConfig
{
    public override void InvokeEffect(EffectScene scene)
    {
        if (scene == EffectScene.Hall)
            Later().Forget();
    }

    static async Task Later()
    {
        await Wait.Seconds(0.5);
        Account.Instance.StoryData.CheckStoryProgress(EffectScene.Hall, invokeEffect: true);
    }
}

public sealed class AddHero : EffectBaseConfig
{
    public Guid HeroGuid;

    public override void InvokeEffect(EffectScene scene) => Account.Instance.HeroData.AddHero(HeroGuid);
}

public sealed class StartNewStory : EffectBaseConfig
{
    public Guid StoryGuid;

    public override void InvokeEffect(EffectScene scene) => Account.Instance.StoryData.StartNewStory(StoryGuid);
}

public sealed class StopStory : EffectBaseConfig
{
    public Guid StoryGuid;

    public override void InvokeEffect(EffectScene scene) => Account.Instance.StoryData.StopStory(StoryGuid);
}

/// <summary>The stage lasts until another story has left one of its own.</summary>
public sealed class WaitStory : EffectBaseConfig
{
    /// <summary>The story that this one waits for.</summary>
    public Guid Guid;
    public int StageIndex;

    public bool CanContinue => Account.Instance.StoryData.Find(Guid) is { } other && other.ItemStageIndex != StageIndex;
    public override void InvokeEffect(EffectScene scene) { }
}
