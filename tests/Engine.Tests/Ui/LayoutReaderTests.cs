using Engine.Ui;

namespace Tests.Ui;

public class LayoutReaderTests
{
    [Fact]
    public void Indentation_makes_the_tree_and_words_their_settings()
    {
        LayoutNode form = LayoutReader.Read("""
            form Test
              - a remark
              img Back fill 6 sprite=title/art cover
              rep 0..2 btn Slot_{0} tl {0},-10 90x80 @primary text="Two words"
                anim Hop 0.3 scale 1>2 in 0..0.1 signal=1@0.2
              txt Last b 0,300 #FFC23D off
            """, "Test.ui").Single();

        Assert.Equal(["Back", "Slot_0", "Slot_1", "Slot_2", "Last"], form.Children.Select(child => child.Name));
        Assert.Equal([6, 6, 6, 6], form.Children[0].Numbers("margin", 4)!);
        LayoutNode slot = form.Children[2];
        Assert.Equal(("tl", "1,-10", "90", "80", "Two words", "primary"),
            (slot.Get("anchor"), slot.Get("at"), slot.Get("width"), slot.Get("height"), slot.Get("text"), slot.Styles.Single()));
        LayoutState hop = form.Children[3].States.Single();
        Assert.Equal(new LayoutTrack("", "scale", 1, 2, Ease.In, 0, 0.1f), hop.Tracks.Single());
        Assert.Equal((1, 0.2f), hop.Signals.Single());
        Assert.True(form.Children[4].Has("off"));
    }

    [Theory]
    [InlineData("top 0,-196 x620 40 off | fill 40,196,40,30 east", "fill", null, "40,196,40,30", true)]
    [InlineData("t 5,6 90x80 off | no-off west", "t", "5,6", null, false)]
    public void What_follows_a_bar_counts_in_a_broad_window(string words, string anchor, string? at, string? margin, bool isOff)
    {
        LayoutNode broad = LayoutReader.Read("img A " + words, "A.ui").Single().InBroadWindow();
        Assert.Equal((anchor, at, margin, isOff), (broad.Get("anchor"), broad.Get("at"), broad.Get("margin"), broad.Has("off")));
    }

    [Theory]
    [InlineData("form A\n  btn", 2, "needs a name")]
    [InlineData("  form A", 1, "Begin at the left edge")]
    [InlineData("form A\n\tbtn B", 2, "spaces")]
    [InlineData("form A\n  btn B tp9", 2, "anchor, x,y, WxH")]
    [InlineData("form A\n  btn B #12345", 2, "#RRGGBB")]
    [InlineData("form A\n  rep 3 btn B", 2, "rep 0..5")]
    [InlineData("form A\n  anim Hop 0.3 Panel.glow 0>1", 2, "Known are alpha")]
    [InlineData("form A\n  anim Hop 0.3 Panel.alpha", 2, "from where to where")]
    public void A_mistake_names_its_line_and_the_way_out(string text, int line, string advice)
    {
        LayoutException error = Assert.Throws<LayoutException>(() => LayoutReader.Read(text, "content/forms/A.ui"));
        Assert.StartsWith($"content/forms/A.ui:{line}: ", error.Message);
        Assert.Contains(advice, error.Message);
    }
}
