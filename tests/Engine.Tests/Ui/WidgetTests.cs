using System.Numerics;
using Engine;
using Engine.Data;
using Engine.Ui;

namespace Tests.Ui;

public sealed class WidgetTests : IDisposable
{
    readonly string content = Directory.CreateTempSubdirectory("layouts-").FullName;
    readonly Driver driver;
    readonly LayoutLibrary layouts;

    public WidgetTests()
    {
        Directory.CreateDirectory(Path.Combine(content, "forms"));
        driver = new Driver(content);
        layouts = new LayoutLibrary(content, driver.App.Assets);
    }

    public void Dispose()
    {
        driver.Dispose();
        Directory.Delete(content, recursive: true);
    }

    SceneObject Make(string layout, string styles = "")
    {
        string name = "Test" + Directory.GetFiles(content, "*", SearchOption.AllDirectories).Length;
        File.WriteAllText(Path.Combine(content, "forms", name + ".ui"), layout);
        File.WriteAllText(Path.Combine(content, "forms", "styles.ui"), styles);
        SceneObject made = driver.Finish(layouts.Create(name, driver.Ui.Object));
        driver.Frames();
        return made;
    }

    [Fact]
    public void Anchors_place_a_widget_in_its_parent()
    {
        SceneObject made = Make("""
            rect A fill 40,100
              rect Corner tr -10,-20 100x50
              rect Edge bottom 0,30 x60 20
              rect Inner fill 10,20,30,40
            """);
        (string Name, Vector2 Center, Vector2 Size)[] expected =
        [
            ("Corner", new(980, 1775), new(100, 50)),
            ("Edge", new(540, 160), new(960, 60)),
            ("Inner", new(530, 970), new(960, 1660)),
        ];
        foreach ((string name, Vector2 center, Vector2 size) in expected)
            Assert.Equal((center, size), (made.Find(name)!.Rect().Center, made.Find(name)!.Rect().Size));
    }

    [Fact]
    public void A_button_rests_while_it_works_and_stays_as_its_work_leaves_it()
    {
        Button button = driver.Ui.Object.AddChild("Buy").Add(new Button());
        var delivery = new TaskCompletionSource();
        int bought = 0;
        button.Do(async () =>
        {
            bought++;
            await delivery.Task;
            button.Interactable = bought < 2; // sold out
        });
        driver.Frames();
        Assert.True(button.Press());
        Assert.False(button.Press());
        delivery.SetResult();
        driver.Frames(2);
        Assert.True(button.Press());
        driver.Frames(2);
        Assert.False(button.Press());
        Assert.Equal(2, bought);
    }

    [Fact]
    public void Styles_give_children_first_and_the_line_itself_counts_more()
    {
        SceneObject made = Make("""
            rect A fill
              btn Go @big text=Go Label.size=40
                txt Sub
            """, """
            btn big 300x90 #123456
              txt Label fill size=20 center
            """);
        SceneObject go = made.Find("Go")!;
        Assert.Equal(["Label", "Sub"], go.Children.Select(child => child.Name));
        RichText label = go.Find("Label")!.Get<RichText>()!;
        Assert.Equal(("Go", 40f, TextAlign.Center), (label.Text, label.FontSize, label.Align));
    }

    [Fact]
    public void The_highest_widget_takes_the_pointer_and_groups_may_refuse_it()
    {
        SceneObject made = Make("""
            rect A fill
              btn Low c 400x400 #FF0000
              grp Group fill
                btn High c 200x200 #00FF00
            """);
        string pressed = "";
        Button low = made.Find("Low")!.Get<Button>()!, high = made.Find("Group/High")!.Get<Button>()!;
        low.Click += () => pressed += "low ";
        high.Click += () => pressed += "high ";
        CanvasGroup group = made.Find("Group")!.Get<CanvasGroup>()!;

        driver.Click(new(540, 960));
        group.Interactable = false; // still hides what lies below
        driver.Pass(0.5);
        driver.Click(new(540, 960));
        group.BlocksRaycasts = false;
        driver.Pass(0.5);
        driver.Click(new(540, 960));
        high.Invoke(); // by code it always works
        Assert.Equal("high low high ", pressed);
        Assert.False(high.Press());
    }

    /// <summary>The first press opens, closes or replaces something; the second one was meant for what lay there before.</summary>
    [Theory]
    [InlineData(0.1, 0, 0)]
    [InlineData(0.2, 15, 0)] // no hand is quite still
    [InlineData(0.1, 200, 1)] // elsewhere he has aimed
    [InlineData(0.5, 0, 1)]
    public void Of_two_quick_presses_the_second_means_nothing_that_came_since(double pause, float aside, int pressed)
    {
        int count = 0;
        Button below = driver.Ui.Object.AddChild("Below").Add(new Button()), above = driver.Ui.Object.AddChild("Above").Add(new Button());
        below.Rect.SizeDelta = above.Rect.SizeDelta = new Vector2(600, 600);
        below.Click += () => count++;
        above.Click += () => above.Object.Active = false;
        driver.Frames(2);
        driver.Click(above.Rect.Center);
        driver.Pass(pause);
        driver.Click(below.Rect.Center + new Vector2(aside, 0));
        Assert.Equal(pressed, count);
        driver.Pass(0.5);
        driver.Click(below.Rect.Center);
        driver.Click(below.Rect.Center); // this one he knows
        Assert.Equal(pressed + 2, count);
    }

    [Fact]
    public void A_drag_scrolls_instead_of_pressing_and_springs_back_from_the_end()
    {
        SceneObject made = Make("""
            scroll A c 600x600
              col Content top 0,0 x1500
                btn Row c 600x200 #FF0000
            """);
        int pressed = 0;
        made.Find("Content/Row")!.Get<Button>()!.Click += () => pressed++;
        ScrollRect scroll = made.Get<ScrollRect>()!;
        driver.Drag(new(540, 1200), new(540, 900)); // down, beyond the beginning
        Assert.Equal(0, pressed);
        Assert.True(scroll.Offset.Y < 0);
        driver.Pass(1);
        Assert.InRange(scroll.Offset.Y, -1, 1);
        Time.Scale = 0; // lists of a paused game can be thrown, too
        driver.Drag(new(540, 800), new(540, 1100), steps: 4);
        float released = scroll.Offset.Y;
        driver.Pass(1);
        Assert.InRange(scroll.Offset.Y, released + 10, 900); // thrown, but not out of its content
    }

    /// <summary>A quick mouse tells several steps in a frame.</summary>
    [Theory]
    [InlineData(1, 0, true), InlineData(8, 0, true), InlineData(1, 20, false)]
    public void A_list_flies_on_only_when_the_hand_was_moving_as_it_let_go(int steps, int rest, bool flies)
    {
        ScrollRect scroll = Make("scroll A c 600x600\n  rect Content top 0,0 x5000").Get<ScrollRect>()!;
        driver.Pointer(PointerPhase.Down, new(540, 800));
        for (int step = 1; step <= 8 * steps; step++)
        {
            var place = new Vector2(540, 800 + 30f * step / steps);
            driver.Display.Pending.Enqueue(input => input.Add(new PointerEvent(PointerPhase.Moved, 0, place)));
            if (step % steps == 0)
                driver.Frames();
        }
        driver.Frames(rest);
        float before = scroll.Offset.Y;
        driver.Pointer(PointerPhase.Up, new(540, 1040));
        driver.Pass(1);
        Assert.InRange(scroll.Offset.Y - before, flies ? 200 : 0, flies ? 900 : 5);
    }

    [Fact]
    public void A_page_that_goes_while_it_is_dragged_hears_no_more_of_it()
    {
        PointerListener page = driver.Ui.Object.AddChild("Page").Add(new PointerListener());
        page.Rect().SizeDelta = new Vector2(600, 600);
        int heard = 0;
        page.Dragged += _ => heard++;
        page.Up += _ => heard++;
        driver.Frames(2);
        driver.Pointer(PointerPhase.Down, new(540, 1000));
        driver.Pointer(PointerPhase.Moved, new(540, 900));
        page.Object.Destroy();
        driver.Pointer(PointerPhase.Moved, new(540, 800));
        driver.Pointer(PointerPhase.Up, new(540, 800));
        Assert.Equal(1, heard);
    }

    [Fact]
    public void A_layer_is_drawn_anew_when_the_mask_above_it_grows()
    {
        SceneObject made = Make("""
            rect A l 400x400 mask
              sort Layer l 600x400
                img Picture fill #FF0000
            """);
        driver.Frames(2);
        Assert.Equal(0, driver.Ui.ChangedLayers);
        made.Rect().SizeDelta = new(500, 400);
        driver.Frames();
        Assert.Equal(2, driver.Ui.ChangedLayers);
    }

    [Fact]
    public void A_still_interface_draws_nothing_anew()
    {
        SceneObject made = Make("form A\n  txt Label c 400x100 fitheight text=Hello");
        driver.Frames(2);
        Assert.Equal(0, driver.Ui.ChangedLayers);
        long garbage = GC.GetAllocatedBytesForCurrentThread();
        driver.Ui.Arrange();
        Assert.Equal(garbage, GC.GetAllocatedBytesForCurrentThread());
        made.Find("Label")!.Get<RichText>()!.Text = "Hallo";
        driver.Frames();
        Assert.Equal(1, driver.Ui.ChangedLayers);
        made.Find("Label")!.Active = false;
        driver.Frames();
        Assert.Equal(1, driver.Ui.ChangedLayers);
    }

    /// <summary>Counts how often the picture below the interface is drawn.</summary>
    sealed class Ground : IDrawable
    {
        public int Order => 0;
        public bool HasChanged { get; set; }
        public int Drawn { get; private set; }
        public void Draw(IDisplay display) => Drawn++;
    }

    [Fact]
    public void A_picture_that_stays_the_same_is_not_drawn_again()
    {
        SceneObject made = Make("""
            form A
              btn Button c 400x100
              sort Layer l 600x400
                img Picture fill #FF0000
            """);
        var ground = new Ground();
        driver.App.Draw(ground);
        int Drawn(Action? change = null)
        {
            change?.Invoke();
            int before = ground.Drawn;
            for (int i = 0; i < 5; i++)
                driver.App.Frame(1 / 60.0);
            return ground.Drawn - before;
        }
        Drawn();
        Assert.Equal(0, Drawn());
        Assert.Equal(1, Drawn(() => made.Find("Layer")!.Active = false));
        Assert.Equal(1, Drawn(() => driver.Ui.Keys.Widget = made.Find("Button")!.Get<Selectable>()));
        Assert.Equal(1, Drawn(() => driver.App.Draw(new Ground())));
        Assert.Equal(5, Drawn(() => ground.HasChanged = true));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_comes_below_a_resting_mouse_looks_chosen_unless_the_keys_are_in_use(bool usesKeys)
    {
        driver.Pointer(PointerPhase.Moved, new(540, 960));
        driver.Ui.Keys.IsInUse = usesKeys;
        Selectable button = Make("btn Button c 400x100").Get<Selectable>()!;
        Assert.Equal(!usesKeys, button.IsHovered);
        driver.Pointer(PointerPhase.Moved, new(541, 960));
        Assert.True(button.IsHovered);
    }

    [Fact]
    public void An_input_field_takes_text_composition_and_the_clipboard()
    {
        SceneObject made = Make("input A c 600x84 max=6 placeholder=Name #000000\n  txt Label fill");
        InputField field = made.Get<InputField>()!;
        RichText label = made.Find("Label")!.Get<RichText>()!;
        Assert.Equal("Name", label.Text);
        driver.Click(new(540, 960));
        driver.Type("ab");
        driver.Type("ni", composing: true);
        Assert.Equal(("ab", "ab<u>ni</u>"), (field.Text, label.Text));
        driver.Type("你好");
        driver.Strike(Key.Left);
        driver.Strike(Key.Backspace);
        Assert.Equal("ab好", field.Text);
        driver.Hold(Key.Control);
        driver.Strike(Key.A);
        driver.Strike(Key.C);
        driver.Strike(Key.End);
        driver.Strike(Key.V);
        driver.Strike(Key.V);
        driver.Hold(Key.Control, false);
        Assert.Equal("ab好ab好", field.Text);
        string? ended = null;
        field.EndEdit += text => ended = text;
        driver.Strike(Key.Enter);
        Assert.Equal("ab好ab好", ended);
        field.Text = "<b>x"; // is no markup
        Assert.Equal(4, label.PlainText.Length);
        driver.Click(new(820, 960));
        driver.Type("!");
        Assert.Equal("<b>x!", field.Text);
        field.Leave();
        Assert.False(field.HasFocus);
    }

    [Fact]
    public void A_longer_text_goes_on_until_all_of_it_is_chosen()
    {
        SceneObject made = Make("input A c 600x300 #000000\n  txt Label fill paragraph");
        InputField field = made.Get<InputField>()!;
        field.Text = "ab";
        field.Enter();
        driver.Type("c");
        ChooseAll();
        Assert.Equal("abc", field.Selection);
        driver.Click(new(540, 960));
        Assert.DoesNotContain("<u>", made.Find("Label")!.Get<RichText>()!.Text);
        driver.Type("d");
        Assert.Equal("abcd", field.Text);
        ChooseAll();
        driver.Type("e");
        driver.Strike(Key.Enter); // begins a line; the text isn't done
        driver.Type("f");
        Assert.Equal(("e\nf", true), (field.Text, field.HasFocus));
        driver.Hold(Key.Control);
        driver.Strike(Key.Enter);
        driver.Hold(Key.Control, false);
        Assert.False(field.HasFocus);

        void ChooseAll()
        {
            driver.Hold(Key.Control);
            driver.Strike(Key.A);
            driver.Hold(Key.Control, false);
        }
    }

    /// <summary>Whoever points behind a letter of several signs, or goes there by keys, writes there and not into it.</summary>
    [Theory]
    [InlineData("😀")]
    [InlineData("🇳🇴")]
    [InlineData("👨‍👩‍👧")]
    public void A_field_is_written_and_deleted_by_letters(string letter)
    {
        SceneObject made = Make("input A c 600x84 #000000\n  txt Label fill");
        InputField field = made.Get<InputField>()!;
        RichText label = made.Find("Label")!.Get<RichText>()!;
        field.Text = letter + "b";
        using var layout = new TextLayout(field.Text, label.FontSize, label.IsBold);
        driver.Click(new(240 + layout.Letters[letter.Length].Start, 960));
        driver.Type("a");
        Assert.Equal(letter + "ab", field.Text);
        driver.Strike(Key.Left);
        driver.Strike(Key.Left);
        driver.Type("c");
        Assert.Equal($"c{letter}ab", field.Text);
        driver.Strike(Key.Delete);
        Assert.Equal("cab", field.Text);
        field.MaxLength = letter.Length;
        field.Text = "a" + letter;
        Assert.Equal("a", field.Text);
        driver.Type(letter);
        Assert.Equal("a", field.Text);
    }

    /// <summary>Capitals stand for Hebrew letters. Expected is how a text stands there, from left to right.</summary>
    [Theory]
    [InlineData("DAVID", "DIVAD")]
    [InlineData("DAVID7", "7DIVAD")]
    [InlineData("12DAVID", "DIVAD12")]
    [InlineData("DAVIDxyz", "xyzDIVAD")]
    [InlineData("xyzDAVID", "xyzDIVAD")]
    [InlineData("ANI xyz, VE 1,250.5 + 50%!", "!50% + 1,250.5 EV ,xyz INA")]
    [InlineData("DAVID", "DIVAD has 3 coins", "{0} has 3 coins")]
    [InlineData("DAVID7", "7DIVAD 12:30", "{0} 12:30")]
    [InlineData("DAVID", "DIVAD有3枚", "{0}有3枚")]
    public void Names_may_be_read_from_the_right(string name, string shown, string? around = null)
    {
        string written = Swap(name, 'A', 'א');
        if (around != null)
            written = new TextTables(content, driver).Get("", $"{around}|{around}|{around}", written);
        using var layout = new TextLayout(written, 32, bold: false);
        IEnumerable<char> seen = written.Zip(layout.Letters).Where(static letter => letter.Second.Start != letter.Second.End)
            .OrderBy(static letter => letter.Second.Start + letter.Second.End).Select(static letter => letter.First);
        Assert.Equal(shown, Swap(string.Concat(seen), 'א', 'A'));

        static string Swap(string text, char from, char to) =>
            string.Concat(text.Select(letter => letter >= from && letter < from + 26 ? (char)(letter - from + to) : letter));
    }

    [Fact]
    public void In_a_name_read_from_the_right_keys_and_pointer_go_where_they_point()
    {
        InputField field = Make("input A c 600x84 #000000\n  txt Label fill").Get<InputField>()!;
        field.Text = "דוד";
        driver.Click(new(242, 960)); // its left is its end
        driver.Strike(Key.Backspace);
        driver.Strike(Key.Right);
        driver.Type("ni");
        Assert.Equal("דniו", field.Text);
        driver.Strike(Key.Home);
        driver.Hold(Key.Shift);
        driver.Strike(Key.Left);
        driver.Hold(Key.Shift, false);
        Assert.Equal("ד", field.Selection);
    }

    [Fact]
    public void In_a_line_that_had_to_break_the_cursor_is_seen()
    {
        SceneObject made = Make("input A c 600x84 #000000\n  txt Label fill");
        InputField field = made.Get<InputField>()!;
        field.Text = string.Concat(Enumerable.Repeat("/folder", 15));
        field.Enter();
        driver.Strike(Key.Home);
        Assert.Equal("|" + field.Text, made.Find("Label")!.Get<RichText>()!.PlainText);
    }

    /// <summary>Thai, Hindi, a flag and a family: letters that a font may draw sign by sign.</summary>
    [Theory]
    [InlineData("ที่นี่ร้านเหล้า")]
    [InlineData("कि क्षितिज")]
    [InlineData("🇳🇴 Ola")]
    [InlineData("👨‍👩‍👧 Ola")]
    public void A_text_may_begin_with_a_letter_of_several_signs(string text)
    {
        foreach (TextAlign align in Enum.GetValues<TextAlign>())
        {
            using var free = new TextLayout(text, 32, bold: false);
            using var narrow = new TextLayout(text, 32, bold: false, free.Width - 10, align, free.Width - 10);
            Assert.Equal(2, narrow.Lines);
            Assert.Equal((0, free.Width), (free.Letters[0].Start, free.Letters[^1].End)); // where the cursor of a field stands
            Assert.Equal(free.Letters.Order(), free.Letters);
        }
    }

    [Theory]
    [InlineData("A short one", 400, 60)]
    [InlineData("A label that is rather too long for its one line", 400, 60)]
    [InlineData("Ein Wortungetümohnejedetrennungsmöglichkeit", 300, 60)]
    [InlineData("海水退去的时候，码头上只剩下一只靴子和半句歌词。", 300, 90)]
    public void A_text_is_never_cut(string text, float width, float height)
    {
        SceneObject made = Make($"txt A c {width}x{height} size=32 text=\"{text}\"");
        Vector2 shown = made.Get<RichText>()!.ShownSize;
        Assert.InRange(shown.X, 1, width + 1);
        Assert.InRange(shown.Y, 1, Math.Max(height, 32 * 1.36f) + 1);
    }

    [Theory]
    [InlineData("Fish for whoever comes by, or <link=end>so.</link>")]
    [InlineData("狂热时每倒下一只怪物，就延长 0.1 秒，最多 3 <link=end>秒。</link>")]
    public void No_word_stands_alone_on_the_last_line(string text)
    {
        using var free = new TextLayout(text, 32, bold: false);
        using var narrow = new TextLayout(text, 32, bold: false, free.Width - 10);
        Assert.Equal(2, narrow.Lines);
        Assert.True(narrow.Links[0].Area.Left > 32, $"\"{text}\" leaves its end alone.");
    }

    [Theory]
    [InlineData("我正要赢，<link=rest>只是慢了点。</link>")]
    [InlineData("夜很长。<link=rest>押上金幣，</link>")]
    [InlineData("进度、设置都在<link=rest>一个文件夹里，</link>要带走的话就带走它。")]
    public void Chinese_breaks_where_it_pauses(string text)
    {
        foreach (TextAlign align in Enum.GetValues<TextAlign>())
        {
            using var free = new TextLayout(text, 32, bold: false);
            using var narrow = new TextLayout(text, 32, bold: false, free.Width * 0.9f, align, free.Width * 0.9f);
            Assert.Equal(2, narrow.Lines);
            Assert.Single(narrow.Links); // one for each line
        }
    }

    [Theory]
    [InlineData("Damage +8% <link=all><sprite name=up>\u00A0Speed</link>")]
    [InlineData("伤害 +8% <link=all><sprite name=up>\u00A0快</link>")]
    public void No_line_ends_between_a_sign_and_its_word(string text)
    {
        using var free = new TextLayout(text, 32, bold: false);
        using var narrow = new TextLayout(text, 32, bold: false, free.Width - 10);
        Assert.Equal(2, narrow.Lines);
        Assert.Single(narrow.Links);
    }

    [Fact]
    public void A_slider_follows_the_pointer_unless_it_only_shows_something()
    {
        SceneObject made = Make("""
            rect A fill
              slider Volume c 0,100 400x40
              slider Life c 400x40 disabled
            """);
        driver.Click(new(640, 1060));
        driver.Click(new(640, 960));
        Assert.Equal([0.75f, 0], made.GetAll<Slider>().Select(static slider => slider.Value));
    }

    [Fact]
    public void Replaced_and_killed_tweens_let_their_waiters_go()
    {
        CanvasGroup group = Make("grp A fill").Get<CanvasGroup>()!;
        Task first = group.Fade(0, 10), second = group.Fade(0.5f, 0.1f);
        Assert.True(first.IsCompleted);
        driver.Finish(second);
        Assert.Equal(0.5f, group.Alpha);
        group.Fade(1, 0);
        Assert.Equal(1, group.Alpha);

        Task broken = Tween.Run(group, "broken", 0, 1, 0.1f, static value => { if (value > 0) throw new InvalidOperationException(); });
        driver.Finish(Task.WhenAll(group.Fade(0, 0.1f), broken));
        Assert.Equal(0, group.Alpha);
    }

    [Fact]
    public void What_is_shaken_again_meanwhile_still_rests_where_it_was()
    {
        RectTransform place = Make("rect A c 30,0 100x100").Rect();
        place.Shake().Forget();
        driver.Pass(0.15);
        driver.Finish(place.Shake());
        Assert.Equal(new Vector2(30, 0), place.AnchoredPosition);
    }

    [Fact]
    public void A_long_text_goes_to_its_end_and_back_by_itself()
    {
        SceneObject made = Make("""
            scroll A c 400x200 wander=0.5,1
              rect Content top x1200
            """);
        ScrollRect view = made.Get<ScrollRect>()!;
        driver.Pass(0.5);
        Assert.Equal(1, view.NormalizedPosition.Y);
        driver.WaitFor("its end", () => view.NormalizedPosition.Y < 0.01f);
        driver.Pass(0.5);
        Assert.Equal(0, view.NormalizedPosition.Y, 0.01f);
        driver.WaitFor("its beginning", () => view.NormalizedPosition.Y > 0.99f);
    }

    [Fact]
    public void Pictures_appear_slowly()
    {
        SceneObject made = Make("""
            rect A fill reveal=0.5
              img One c 100x100 #FFFFFF fillamount=0
              rect Between c 100x100
              img Two c 100x100 #FFFFFF fillamount=0
            """);
        driver.Pass(1);
        Assert.Equal(0.5f, made.Find("Two")!.Get<Image>()!.FillAmount, 0.05f);
        driver.Pass(1.1);
        Assert.All(made.GetAll<Image>(), static picture => Assert.Equal(1, picture.FillAmount));
    }

    [Fact]
    public void Whatever_can_be_seen_may_begin_unseen()
    {
        SceneObject made = Make("""
            rect A fill
              txt Words c 100x100 alpha=0
              img Picture c 100x100 #FFFFFF alpha=0.5
            """);
        Assert.Equal([0, 0.5f], made.GetAll<Graphic>().Select(static seen => MathF.Round(seen.Alpha, 1)));
    }
}
