namespace Tests.Config;

public class StoryRulesTests
{
    static readonly Guid story = new("00000000-0000-0000-0000-000000000001");

    static StoryStageConfig Stage(int number, string speaks, string awaited) => new()
    {
        StageIndex = number, EffectList = [new OpenNpcDialog { NpcKey = speaks }],
        ConditionList = [new FinishAllDialogCondition { StoryGuid = story, DialogKeyList = [awaited] }],
    };

    /// <summary>One misspelt word would keep a story from its end, and nothing else would tell.</summary>
    [Theory]
    [InlineData(1, "Cook", "Cook", 2, "")]
    [InlineData(1, "Cok", "Cook", 2, "no guest has this Key. Is it Cook?")]
    [InlineData(1, "Cook", "Maid", 2, "waits for a word with \"Maid\"")]
    [InlineData(0, "Cook", "Cook", 2, "2 stages have the StageIndex 0")]
    [InlineData(4, "Cook", "Cook", 2, "after the FinishStageIndex 2")]
    [InlineData(1, "Cook", "Cook", 3, "needs a stage 0 and its last stage")]
    public void What_keeps_a_story_from_its_end_is_told(int number, string speaks, string awaited, int end, string told)
    {
        List<StoryStageConfig> stages = [Stage(0, "Maid", "Maid"), Stage(number, speaks, awaited), new() { StageIndex = 2 }];
        var mistakes = new List<string>();
        StoryRules.Check(new StoryConfig { Guid = story, FinishStageIndex = end, StoryStageList = stages }, ["Cook", "Maid"],
            (isSo, otherwise) => mistakes.AddRange(isSo ? [] : [otherwise]));
        Assert.Equal(told != "", mistakes.Exists(mistake => mistake.Contains(told)));
    }
}
