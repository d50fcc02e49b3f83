namespace Tests.Config;

public sealed class UsedContentTests
{
    readonly UsedContent content = new(UsedContent.FindRoot());

    static void None(IEnumerable<string> mistakes) => Assert.Equal("", string.Join('\n', mistakes));

    [Fact]
    public void Sounds_that_are_asked_for_exist_are_heard_and_no_others_lie_about() => None(content.SoundMistakes());
    [Fact]
    public void Every_picture_is_used() => None(content.PictureMistakes());
    [Fact]
    public void Texts_that_code_and_layouts_ask_for_exist() => None(content.TextMistakes());
    [Fact]
    public void Every_task_counts_something() => None(content.TaskMistakes());
}
