namespace Vornhald.Config;

/// <summary>Somebody speaks: a guest by his key, or "Hero", whoever that is tonight.</summary>
public sealed class Say : StoryCommand
{
    public string Who = "";
    [Needed] public LocalizedString Text;
}

/// <summary>The player answers, and that decides how it goes on.</summary>
public sealed class Ask : StoryCommand
{
    [Needed] public List<StoryAnswer> Answers = [];

    public override IEnumerable<string> LeadsTo => Answers.Select(static answer => answer.Block);
    public override string? Execute(int answer) => Answers[answer].Block;
}

public sealed class StoryAnswer
{
    [Needed] public LocalizedString Text;
    public string Block = "";
}

/// <summary>Goes on with another block, if a condition is set only when it is met.</summary>
public sealed class GoOn : StoryCommand
{
    public ConditionBaseConfig? Condition;
    public string Block = "";

    public override IEnumerable<string> LeadsTo => [Block];
    public override string? Execute(int answer) => Condition?.GetConditionFinish() == false ? null : Block;
}

/// <summary>Does what a stage of a story could do, too.</summary>
public sealed class InvokeEffect : StoryCommand
{
    public required EffectBaseConfig Effect;

    public override string? Execute(int answer)
    {
        Effect.InvokeEffect(EffectScene.Hall);
        return null;
    }
}

/// <summary>Moves a guest's figure.</summary>
public sealed class PlaySkeletonAnim : StoryCommand
{
    public string Who = "", AnimationName = "";
    public float Seconds = 1;
    public bool WaitUntilFinished = true;
}

/// <summary>
/// Something to drink for the next night. Who has two already puts the second one down for it. It is saved when the talk is over:
/// one that is cut short begins anew.
/// </summary>
public sealed class DrinkLiquor : StoryCommand
{
    /// <summary>The recipe of the drink.</summary>
    public Guid LiquorGuid;

    public override string? Execute(int answer)
    {
        AddBartendData(Account.Instance, LiquorGuid);
        return null;
    }

    public static void AddBartendData(Account account, Guid recipe)
    {
        List<BartendPossessEffectData> held = account.BartendingData.PossessBartendPossessEffectiveDataList;
        if (held.Exists(drink => drink.Guid == recipe))
            return;
        if (held.Count > 1)
            held.RemoveAt(1);
        held.Add(new BartendPossessEffectData { Guid = recipe, isFormula = true });
        SendUIMessage(TavernNews.DrinksChanged);
    }
}

/// <summary>Something swims up from below, stays for a moment and is gone. That ends a stage of a story.</summary>
public sealed class FishMoveTo : StoryCommand
{
    [Needed] public AssetRef FishObj;
    /// <summary>The place where it stays, from the middle of the screen.</summary>
    public Vector2 TargetPos;
    public Guid StoryGuid;

    public override string? Execute(int answer)
    {
        Account.Instance.StoryData.UpdateStoryStage(StoryGuid);
        Account.Instance.StoryData.InvokeStoryStageEffect(EffectScene.Hall);
        return null;
    }
}

/// <summary>The guests think again, after a moment, about what they have to say.</summary>
public sealed class RefreshStoryDialog : StoryCommand
{
    /// <summary>All that they may say is chosen anew, not only what belongs to stories.</summary>
    public bool AllType;

    public override string? Execute(int answer)
    {
        new RefreshDialog { AllType = AllType }.InvokeEffect(EffectScene.Hall);
        return null;
    }
}
