namespace Tests.UI;

/// <summary>How forms stack, close and come back.</summary>
public sealed class FormTests : IDisposable
{
    [UIAssetName("MaskUIForm")] sealed class A : Recorded;
    [UIAssetName("MaskUIForm")] sealed class B : Recorded;
    [UIAssetName("MaskUIForm")] sealed class C : Recorded;
    [UIAssetName("NoSuchLayout")] sealed class Missing : Recorded;
    [UIAssetName("MaskUIForm")] sealed class WithPanel : UIFormBase { [At("Background")] public Panel Inner = null!; }
    sealed class Panel : UIGroupBase
    {
        public bool IsReleased;
        protected override void OnRelease() => IsReleased = true;
    }

    [UIAssetName("MaskUIForm")]
    sealed class Failing : BaseUIForm<int>
    {
        [ThreadStatic] public static string? FailsIn;
        [ThreadStatic] public static bool HasLeft;
        public override void OnInit() { base.OnInit(); Try("OnInit"); }
        public override void OnOpen() { base.OnOpen(); Try("OnOpen"); }
        protected override void OnClosed() => HasLeft = true;

        static void Try(string step)
        {
            if (step == FailsIn)
                throw new InvalidOperationException("No such hero.");
        }
    }

    abstract class Recorded : UIFormBase, ITakes<int>
    {
        public readonly List<string> Calls = [];
        public override void OnOpen() { base.OnOpen(); Calls.Add($"open {UserData}"); }
        public override void OnReopen() { base.OnReopen(); Calls.Add($"reopen {UserData}"); }
        public override void OnClose(Action? closeComplete) { base.OnClose(closeComplete); Calls.Add("close"); }
    }

    readonly GameDriver game = new();
    UIComponent Forms => game.Forms;

    public void Dispose() => game.Dispose();

    T Open<T>(OpenMode mode = OpenMode.Cover, object? data = null) where T : UIFormBase
    {
        Forms.Open(typeof(T), mode, data);
        return game.WaitFor<T>();
    }

    string Shown => string.Join(' ', Forms.GetAll().Select(form => form.GetType().Name));

    [Fact]
    public void Forms_stack_in_order_and_keep_their_places_when_one_closes()
    {
        A a = Open<A>();
        B b = Open<B>();
        C c = Open<C>();
        Assert.Equal([0, 100, 200], new[] { a.Canvas, b.Canvas, c.Canvas }.Select(canvas => canvas.SortingOrder));
        Forms.Close<B>();
        Assert.Equal((0, 200), (a.Canvas.SortingOrder, c.Canvas.SortingOrder));
        Open<B>();
        Assert.Equal("A C B", Shown);
        Assert.Equal(100, c.Canvas.SortingOrder);
        Open<B>(OpenMode.CloseOther); // open already: nothing changes
        Assert.Equal("A C B", Shown);
    }

    [Fact]
    public void A_switched_form_comes_back_with_its_last_data()
    {
        A a = Open<A>(data: 1);
        Open<B>(OpenMode.TopSwitch);
        Open<C>(OpenMode.TopSwitch);
        Assert.Equal("C", Shown);
        Forms.Close<C>();
        Assert.Equal("B", Shown);
        Forms.Close<B>();
        Assert.Equal("A", Shown);
        Assert.Equal(["open 1", "close", "open 1", "reopen 1"], a.Calls);
    }

    [Fact]
    public void Opening_a_switched_form_itself_closes_the_one_that_took_its_place()
    {
        Open<A>();
        Open<B>(OpenMode.TopSwitch);
        A a = Open<A>(OpenMode.CloseOther);
        Assert.Equal("A", Shown);
        Assert.Equal(OpenMode.Cover, a.HandleUIForm.OpenMode);
        Forms.Close<A>();
        Assert.Equal("", Shown);
    }

    /// <summary>Whatever has happened to it since another one took its place.</summary>
    [Fact]
    public void A_switched_form_comes_back_once_and_only_while_it_is_there()
    {
        Open<A>();
        Open<B>(OpenMode.TopSwitch);
        Open<C>();
        Open<A>();
        Forms.Close<B>();
        Assert.Equal("A", Shown);
        Open<B>(OpenMode.TopSwitch);
        Forms.Release<A>();
        Forms.Close<B>();
        Assert.Equal("", Shown);
    }

    /// <summary>Somebody turns pages faster than their cells are made.</summary>
    [Fact]
    public void A_list_that_is_filled_twice_at_once_shows_the_second_time()
    {
        A a = Open<A>();
        RectTransform list = a.SceneObject.Rect();
        int others = list.Object.Children.Count;
        GachaListTipItem.Fill(a, list, [true, false]).Forget();
        game.Finish(GachaListTipItem.Fill(a, list, [true]));
        game.Pass(0.2);
        Assert.Equal(others + 1, list.Object.Children.Count);
    }

    [Fact]
    public void Locked_forms_stay_unless_told_otherwise()
    {
        Open<A>().Lock = true;
        Open<B>();
        Open<C>(OpenMode.CloseOther);
        Assert.Equal("A C", Shown);
        bool told = false;
        Forms.Close<A>(onClosed: () => told = true);
        Assert.True(told);
        Forms.CloseAll();
        Forms.ReleaseAll();
        Assert.Equal("A", Shown);
        Forms.CloseAll(ignoreLock: true);
        Assert.Equal("", Shown);
    }

    [Fact]
    public void A_form_closed_while_it_loads_never_opens_and_a_missing_one_says_so()
    {
        Forms.Open<A>();
        Forms.Close<A>();
        Forms.Open<Missing>();
        game.WaitFor("complaint", () => game.Errors.Any());
        Assert.Equal("", Shown);
        Assert.Contains("content/forms/NoSuchLayout.ui", game.Errors.Single());
        Open<A>();
    }

    /// <summary>Otherwise a battle that waits for the player's answer would wait for ever, or he would stand before half a page.</summary>
    [Theory, InlineData("OnInit"), InlineData("OnOpen"), InlineData("OnOpen", true)]
    public void A_form_that_cannot_begin_is_gone_keeps_nobody_waiting_and_is_made_anew(string step, bool wasOpenBefore = false)
    {
        if (wasOpenBefore)
        {
            game.Finish(Failing.OpenAsync(1));
            Forms.Close<Failing>();
        }
        (Failing.FailsIn, Failing.HasLeft) = (step, false);
        Assert.Equal("No such hero.", Assert.Throws<InvalidOperationException>(() => game.Finish(Failing.OpenAsync(2))).Message);
        Assert.Empty(Forms.GetAll());
        Assert.Empty(Forms.Root.Object.Children);
        Assert.True(Failing.HasLeft); // a battle that it had stopped goes on
        Assert.Contains("The form Failing can't be opened: No such hero.", game.Errors.Single());
        Failing.FailsIn = null;
        Assert.Equal(3, game.Finish(Failing.OpenAsync(3)).Given);
    }

    /// <summary>Where the compiler can't see it.</summary>
    [Fact]
    public void A_form_that_content_opens_without_what_it_needs_says_so()
    {
        Forms.Open(typeof(HeroPreviewUIForm));
        game.WaitFor("a word", () => game.Errors.Any());
        Assert.Contains("HeroPreviewUIForm takes a HeroConfig, and was given nothing.", game.Errors.First());
    }

    [Fact]
    public void A_form_that_is_still_being_loaded_for_later_opens_all_the_same()
    {
        Forms.Load<A>();
        A a = Open<A>(data: 1);
        Assert.Equal(["open 1"], a.Calls);
    }

    [Fact]
    public void A_released_form_takes_its_groups_with_it()
    {
        WithPanel form = Open<WithPanel>();
        Panel cell = UIGroups.Add<Panel>(form.SceneObject.AddChild("Cell"), parent: form);
        Forms.Release<WithPanel>();
        Assert.True(form.Inner.IsReleased && cell.IsReleased && cell.SceneObject.IsDestroyed);
    }

    [Fact]
    public void Messages_reach_those_who_listened_when_they_were_sent()
    {
        var (message, unheard) = (new UIMessage<int>(), new UIMessage());
        var heard = new List<string>();
        void Second(int about) => heard.Add($"second {about}");
        void First(int about)
        {
            heard.Add($"first {about}");
            Forms.Messages.Remove(message, Second);
        }
        A a = Open<A>();
        a.RegisterUIMessageReceiver(message, First);
        Forms.Messages.Add(message, Second);
        a.RegisterUIMessageReceiver(message, First);
        SendUIMessage(message, 1);
        SendUIMessage(unheard);
        Assert.Equal(["first 1", "second 1", "first 1"], heard);
        Forms.Close<A>();
        Forms.Release<A>();
        heard.Clear();
        SendUIMessage(message, 2);
        Assert.Empty(heard);
    }

    [Fact]
    public void Whatever_is_pressed_is_heard_once()
    {
        var heard = new List<string>();
        Forms.PlaySound = heard.Add;
        Button plain = Add("Plain", static () => { }), own = Add("Own", static () => Sounds.Play(Sounds.Error));
        game.Frames();
        Assert.True(plain.Press());
        Assert.Equal([Sounds.Click], heard);
        game.Frames();
        Assert.True(own.Press());
        Assert.Equal([Sounds.Click, Sounds.Error], heard);

        static Button Add(string name, Action work)
        {
            Button button = UiRoot.Current.Object.AddChild(name).Add(new Button());
            button.Click += work;
            return button;
        }
    }
}
