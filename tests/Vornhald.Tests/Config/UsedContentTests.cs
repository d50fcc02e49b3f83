namespace Tests.Config;

public sealed class UsedContentTests
{
    readonly UsedContent content = new(UsedContent.FindRoot());

    static void None(IEnumerable<string> mistakes)
    {
        string all = string.Join('\n', mistakes);
        Assert.True(all == "", all);
    }

    [Fact]
    public void Sounds_that_are_asked_for_exist_are_heard_and_no_others_lie_about() => None(content.SoundMistakes());
    [Fact]
    public void Every_picture_is_used() => None(content.PictureMistakes());
    [Fact]
    public void Layouts_say_nothing_that_nobody_understands_and_have_no_dead_buttons() => None(content.LayoutMistakes());
    /// <summary>A layout with one mistake a line.</summary>
    [Fact]
    public void What_is_misspelt_in_a_layout_is_told_with_its_line()
    {
        string root = Directory.CreateTempSubdirectory("vornhald-").FullName, forms = Path.Combine(root, "content", "forms");
        Directory.CreateDirectory(forms);
        foreach (string linked in new[] { "src", Path.Combine("content", "art") })
            Directory.CreateSymbolicLink(Path.Combine(root, linked), Path.Combine(UsedContent.FindRoot(), linked));
        File.Copy(Path.Combine(UsedContent.FindRoot(), "content", "forms", "styles.ui"), Path.Combine(forms, "styles.ui"));
        File.WriteAllText(Path.Combine(forms, "HelpUIForm.ui"), """
            form HelpUIForm
              img Ground fill sprite=/ground/quey cover
              row Buttons bottom 0,56 x130 strech
                btn Sgin c @quiet
                btn More c @quiet opens=HalpUIForm
                btn Return c @primery
                btn Return c 200x40 @quiet Label.size=20
            """);
        string told = string.Join('\n', new UsedContent(root).LayoutMistakes());
        foreach (string mistake in (string[])["(2): there is no picture \"ground/quey\"", "(3): nobody understands \"strech\". Is it stretch?", "(4): nobody minds the button Sgin.",
            "(5): there is no screen HalpUIForm. Is it HelpUIForm", ":6: There is no style @primery.",
            "(7): Return is 40 high", "(7): Label.size=20 is too small", "HallUIForm.ui is missing for the class HallUIForm."])
            Assert.Contains(mistake, told);
        Assert.DoesNotContain("the button Return", told);
        Directory.Delete(root, recursive: true);
    }

    [Fact]
    public void Texts_that_code_and_layouts_ask_for_exist() => None(content.TextMistakes());
    [Fact]
    public void Numbers_in_a_description_are_those_of_the_thing() => None(content.NumberMistakes());
    [Fact]
    public void All_languages_have_the_same_gaps_tags_and_numbers() => None(content.LanguageMistakes());
    [Fact]
    public void Texts_keep_to_their_guide() => None(content.StyleMistakes());
    [Fact]
    public void Texts_use_the_words_of_the_house() => None(content.WordMistakes());
    [Fact]
    public void Every_task_counts_something() => None(content.TaskMistakes());

    /// <summary>What stays unused stands in <see cref="Unreached"/> with its reason.</summary>
    [Fact]
    public void Whatever_was_built_reaches_a_player()
    {
        Content.Load<MapDatabase>();
        None(new Unreached(UsedContent.FindRoot()).All);
    }
}
