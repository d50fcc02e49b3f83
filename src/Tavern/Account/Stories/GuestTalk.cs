namespace Vornhald.PlayerData;

/// <summary>What a guest of the hall wants to say tonight: the next part of a story, how the last night went, or just talk.</summary>
/// <param name="Index">Of the dialog in its list. For a story 2 is something special, 1 something new, and 0 something from before.</param>
public sealed record GuestTalk(string Key, DialogType Type, int Index)
{
    const float SmallTalk = 0.3f;

    Guid story;

    static DialogData Dialogs => Account.Instance.DialogData;
    static StoryData Stories => Account.Instance.StoryData;

    DialogConfig? Config => Database.Get<DialogDatabase>().FindByKey(Key);

    /// <summary>Null when he has nothing to say.</summary>
    public static GuestTalk? Choose(string key)
    {
        int story = Stories.IsNpcHasStoryDialog(key);
        if (Database.Get<DialogDatabase>().FindByKey(key) is not { } config || !Dialogs.NpcDialogDic.TryGetValue(key, out List<DialogType>? waiting))
            return story < 0 ? null : new(key, DialogType.Story, story);
        bool isNew = waiting.Contains(DialogType.FirstMeet);
        if (Luck.Dice.NextDouble() < Dialogs.WeightDic[key].ActivityDialogWeight() && story < 0 && !isNew
            && Dialogs.WeightDic[key].GetRandomActivityDialog() != null)
        {
            return new(key, DialogType.Festival, 0);
        }
        waiting.RemoveAll(type => config.GetDialogList(type).Count == 0);
        if (waiting.Count == 0 && Luck.Dice.NextDouble() < SmallTalk)
            waiting.Add(DialogType.Chat);
        if (isNew)
            return new(key, DialogType.FirstMeet, 0);
        if (story >= 0)
            return new(key, DialogType.Story, story);
        if (waiting.Count == 0)
            return null;
        DialogType type = waiting.PickOne();
        int index = Dialogs.GetRandomDialogIndex(key, type);
        return index < 0 ? null : new(key, type, index);
    }

    /// <summary>Gives what he says, and forgets whatever else he wanted to say.</summary>
    public Flowchart? Begin()
    {
        (story, int stage) = Type == DialogType.Story ? Stories.GetStoryDialogConfig(Key, isCrossStage: Index == 0) : default;
        Flowchart? told = Type switch
        {
            DialogType.Story => Content.Stories.Find(story)?.GetNpcStoryDialogAsset(stage, Key),
            DialogType.Festival => OfFestival(),
            _ => Config!.GetDialogList(Type)[Index],
        };
        if (told != null)
            Dialogs.ClearDialog(Key);
        return told;
    }

    /// <summary>The player has heard it.</summary>
    public void End(Flowchart told)
    {
        if (Type != DialogType.Story)
        {
            Dialogs.ReduceWeight(Key, Type, Index, told.Once);
            return;
        }
        if (Index == 0)
            Stories.RemoveCrossStageDialog(story, Key);
        else
            Stories.AddDialogProgress(story, Key);
        Stories.CheckStoryProgress(EffectScene.Hall, invokeEffect: true);
    }

    /// <summary>What a guest says about a festival he says once before everything else about it.</summary>
    Flowchart? OfFestival()
    {
        if (Dialogs.WeightDic[Key].GetRandomActivityDialog() is not (var festival, var index) || index < 0)
            return null;
        ActivityDialogConfig? config = Config!.ActivityList.Find(entry => entry.ActivityGuid == festival);
        ActivityDialogData said = Dialogs.WeightDic[Key].GetActivityDialogData(festival)!;
        if (!said.FirstMeet)
        {
            said.FinishFirstMeet();
            return config?.FirstDialog;
        }
        said.FinishDialog(index);
        return config?.DialogList[index];
    }
}
