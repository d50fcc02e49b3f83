using SkiaSharp;

namespace Vornhald.UI;

/// <summary>A festival that tells a story: how far it is, what leads on, and what waits at its end.</summary>
public sealed class ActivityStoryUIForm : FestivalUIForm<BaseActivityItemData>
{
    Figure m_PosterFigure;
    RichText m_PartRichText;
    RichText m_StoryDescRichText;
    RichText m_StoryTargetRichText;
    RectTransform m_MarkersRectTransform;
    RectTransform m_RewardsRectTransform;
    [At("TopBar/Label")] RichText m_TitleRichText;

    BaseActivityItemData festival = null!;

    TheShadowOfThePastStoryConfig Config => (TheShadowOfThePastStoryConfig)festival.GetActivityConfig()!;

    public override void OnInit()
    {
        base.OnInit();
        festival = Given;
        m_TitleRichText.Text = Text(Config.Name);
        m_PosterFigure.Show(Config.Poster.IsValid ? Config.Poster + "@4" : default(AssetRef));
        RewardList.Show(this, m_RewardsRectTransform, Config.RewardList).Forget();
        StoryItemData? story = Account.Instance.StoryData.Find(Config.StoryGuid);
        bool isTold = story?.ItemStoryState == StoryState.Finish;
        List<ActivityStoryStageConfig> parts = Config.ActivityStoryStageList;
        int here = Math.Max(0, parts.FindLastIndex(part => part.StoryStageIndex <= story?.ItemStageIndex));
        m_PartRichText.Text = isTold ? "" : Ls("Opera.Step", here + 1, parts.Count);
        m_StoryDescRichText.Text = isTold ? Ls("Opera.Done") : Text(parts[here].StoryStageDesc);
        KillTargetEnemyCondition? hunt = Content.Stories.Find(Config.StoryGuid)?.GetStoryStageConfig(parts[here].StoryStageIndex)?.ConditionList
            .OfType<KillTargetEnemyCondition>().FirstOrDefault();
        m_StoryTargetRichText.Text = isTold ? "" : Text(parts[here].StoryStageTarget) + (hunt == null ? "" : $" ({hunt.Killed}/{hunt.KillCount})");
        StoryMarker.Fill(this, m_MarkersRectTransform, Enumerable.Range(0, parts.Count)
            .Select(part => (part + 1, part == here && !isTold, isTold || part < here))).Forget();
        if (isTold && !Config.IsOver)
            Claim.Take(Config.RewardList, story!.ActivityStoryReceiveReward);
    }
}

/// <summary>A part of the story.</summary>
public sealed class StoryMarker : Cell<(int, bool, bool)>
{
    RectTransform m_HereRectTransform;
    RectTransform m_TickRectTransform;
    RichText m_NumRichText;

    public override void OnInit()
    {
        base.OnInit();
        (int number, bool isHere, bool isDone) = Given;
        m_HereRectTransform.Object.Active = isHere;
        m_TickRectTransform.Object.Active = isDone;
        m_NumRichText.Text = isDone ? "" : number.InDigits();
        m_NumRichText.Color = isHere ? Palette.Ink : SKColors.White;
    }
}
