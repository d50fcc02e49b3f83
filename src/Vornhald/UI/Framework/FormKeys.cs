namespace Vornhald.UI;

/// <summary>What keys do. In a battle and in the hall the arrows steer the hero; in the forms over them they choose.</summary>
sealed class FormKeys(UIComponent forms)
{
    static readonly Dictionary<Key, Vector2> ways = new()
    {
        [Key.Up] = Vector2.UnitY, [Key.W] = Vector2.UnitY, [Key.Down] = -Vector2.UnitY, [Key.S] = -Vector2.UnitY,
        [Key.Left] = -Vector2.UnitX, [Key.A] = -Vector2.UnitX, [Key.Right] = Vector2.UnitX, [Key.D] = Vector2.UnitX,
    };
    static readonly Key[] numbers = [Key.One, Key.Two, Key.Three, Key.Four];
    const int SignsEvery = 10;

    UIFormBase? heardBy;
    /// <summary>Keys that still steer the hero, though a form has come: they choose nothing until they have been let go.</summary>
    readonly HashSet<Key> steering = [];
    /// <summary>
    /// The key that has shown him where he begins. Held on, it leads no farther, or it would run to the last one if it was meant for the hero.
    /// </summary>
    Key? begun;
    bool cameInBattle;
    double cameAt, pressedAt, toldUntil = double.NegativeInfinity;
    Selectable? pressed;
    /// <summary>
    /// Where he last pressed something on each open form. It may have been made anew since, as all goods of a shop are by a purchase.
    /// </summary>
    readonly Dictionary<UIFormBase, Vector2> places = [];

    public void Hear()
    {
        InputState input = App.Current.Input;
        KeyFocus focus = UiRoot.Current.Keys;
        if (heardBy != forms.Top)
        {
            (focus.Widget, begun, cameAt) = (null, null, Now); // what was chosen lies below another form now, or is gone
            if (heardBy is BeginnerUIForm or StoryUIForm)
                toldUntil = Now;
            cameInBattle = heardBy is { Asking: null } && BattleContext.Current != null;
            steering.Clear();
            if (cameInBattle)
                steering.UnionWith(ways.Keys.Where(input.IsHeld));
            foreach (UIFormBase left in places.Keys.Except(forms.GetAll()).ToArray())
                places.Remove(left);
        }
        heardBy = forms.Top;
        bool isTyping = UiRoot.Current.Pointer.Focus.IsAlive();
        steering.RemoveWhere(static key => !App.Current.Input.IsHeld(key));
        foreach (KeyEvent key in input.Keys)
        {
            if (key is { Key: Key.Escape, IsDown: true, IsRepeat: false })
                GoBack();
            else if (key.IsDown && !isTyping && !key.HasAlt && forms.Top is { } form)
                Hear(key, form);
            focus.IsInUse |= key.IsDown;
            if (!key.IsDown)
                steering.Remove(key.Key);
        }
        if (!input.IsHeld(Key.Enter) && !input.IsHeld(Key.Space))
            focus.Release();
        if (focus.IsInUse && Time.Frame % SignsEvery == 0)
            focus.Numbered = forms.Top is { CoversOthers: true } covering ? [.. Choices(covering.SceneObject).Take(numbers.Length)] : [];
    }

    static IEnumerable<Button> Choices(SceneObject within) => within.GetAll<Button>().Where(static button => button.Object.Tag == "choice" && button.CanPress);

    void Hear(KeyEvent key, UIFormBase form)
    {
        KeyFocus focus = UiRoot.Current.Keys;
        // Where he walks about, guests and offers can be chosen as well as what the form has.
        SceneObject within = form.Asking ?? UiRoot.Current.Object;
        if (key.IsRepeat && focus.Widget == null)
            return; // it still steers the hero
        if (form.Asking != null && ways.TryGetValue(key.Key, out Vector2 way))
        {
            if (StillSteers(key.Key) || key.IsRepeat && key.Key == begun)
                return;
            begun = null;
            if (way.X != 0 && focus.Widget == null && form.Beside(way.X) is { } beside)
            {
                focus.Press(beside);
                return;
            }
            Selectable? first = focus.Widget == null ? Beginning(focus, form) : null;
            if (first != null)
                focus.Show(first);
            if (first != null && cameInBattle)
                begun = key.Key;
            if (first == null || first == (form as PageUIForm)?.Chosen)
                focus.Move(within, way);
            pressed = focus.Widget; // this one he means
        }
        else if (ways.ContainsKey(key.Key))
            focus.Widget = null; // he goes on
        else if (key.Key == Key.Tab)
        {
            focus.Step(within, key.HasShift ? -1 : 1);
            pressed = focus.Widget;
        }
        else if (key.IsRepeat)
            return;
        else if (key.Key is Key.Enter or Key.Space)
            Confirm(focus, form);
        else if (Array.IndexOf(numbers, key.Key) is >= 0 and var number)
            Press(Choices(form.SceneObject).ElementAtOrDefault(number));
        else if (key.Key == Key.R)
            Press(focus.Among(form.SceneObject).FirstOrDefault(static button => button.Object.Tag == "another")); // none behind a window
    }

    /// <summary>Whoever presses another way as the form comes hasn't seen it yet, nor has he while he holds one down.</summary>
    bool StillSteers(Key way)
    {
        bool isSeen = !cameInBattle || Now >= cameAt + UiPointer.Glance;
        if (!isSeen)
            steering.Add(way);
        return !isSeen || steering.Count > 0;
    }

    static double Now => App.Current.Clock.UnscaledNow;

    /// <summary>False where there is nothing to press. What has come since the last press, or still comes, must have been seen first.</summary>
    bool Press(Selectable? meant)
    {
        if (meant == null)
            return false;
        bool isSeen = !forms.IsAwaiting && Now >= Math.Max(meant.CameAt, meant == pressed ? 0 : Math.Max(cameAt, pressedAt)) + UiPointer.Glance;
        if (!isSeen)
            return true;
        (pressed, pressedAt) = (meant, Now);
        return UiRoot.Current.Keys.Press(meant);
    }

    /// <summary>
    /// Where the arrow keys begin: at what a page shows already, or where he was, else at the first button that doesn't lead out of the
    /// screen. Small ones without words stand above what a page is for: whoever presses Enter there again and again would change money.
    /// </summary>
    Selectable? Beginning(KeyFocus focus, UIFormBase form)
    {
        IReadOnlyList<Selectable> all = form is UniversalDialogUIForm ? [] : focus.Among(form.Asking ?? form.SceneObject);
        if ((form as PageUIForm)?.Chosen is { } chosen && all.Contains(chosen))
            return chosen;
        Selectable[] inside = [.. all.Where(static other => other.Object.Tag != "back")];
        if (!form.HasWindow && places.TryGetValue(form, out Vector2 last)) // a window over it begins with its own
            return inside.MinBy(other => Vector2.Distance(other.Rect.Center, last));
        return Array.Find(inside, static other => other.Object.GetAll<RichText>().Any(static words => words.PlainText != "")) ?? inside.FirstOrDefault();
    }

    /// <summary>
    /// What he has chosen, else the one mustard button, the only answer there is or a press anywhere, else he is shown where he can
    /// begin to choose. Where there is only something to see, it leads on.
    /// </summary>
    void Confirm(KeyFocus focus, UIFormBase form)
    {
        if (form is HallUIForm && focus.Widget == null && GameHost.Current.Hall?.FinishErrand() == true)
            return; // he was sent there, and doesn't mean the night
        if (form is { CoversOthers: true, HasWindow: false } && focus.Widget is { } meant)
            places[form] = meant.Rect.Center;
        SceneObject within = form.SceneObject;
        Selectable[] answers = [.. focus.Among(within).Where(KeyFocus.IsAnswer)]; // what a window covers isn't meant
        Selectable? main = within.GetAll<Button>().LastOrDefault(button => button.Object.Get<Breath>() != null && answers.Contains(button));
        if (main == null && form.CoversOthers)
            main = answers.Length == 0 ? BackFrom(form) : answers.Length == 1 ? answers[0] : Array.Find(answers, KeyFocus.IsEverywhere);
        bool isShown = main != null && focus.Widget != null && focus.Widget == (form as PageUIForm)?.Chosen; // to choose it again would change nothing
        if (Press(isShown ? main : focus.Widget ?? main) || !form.CoversOthers)
            return;
        pressedAt = Now;
        if (Beginning(focus, form) is { } first)
            focus.Show(first);
        else
            focus.Step(within, 0);
    }

    /// <summary>What Escape presses: the topmost button that leads out of the highest form which has one.</summary>
    public Button? WayBack
    {
        get
        {
            IReadOnlyList<UIFormBase> open = forms.GetAll();
            for (int i = open.Count - 1; i >= 0; i--)
            {
                if (BackFrom(open[i]) is { } back)
                    return back;
                if (HoldsBack(open[i]))
                    return null;
            }
            return null;
        }
    }

    static Button? BackFrom(UIFormBase form) =>
        form.SceneObject.GetAll<Button>().LastOrDefault(static button => button.Object.Tag == "back" && button.CanPress);

    static bool HoldsBack(UIFormBase form) => form is { CoversOthers: true, IsOutermost: false };

    /// <summary>Goes one form back, and home from the outermost one.</summary>
    void GoBack()
    {
        if (Now < toldUntil + UiPointer.Glance)
            return; // it was meant for one more step of a lesson or a talk, and would lead away from what that was about
        if (WayBack is { } back)
        {
            if (Now >= back.CameAt + UiPointer.Glance) // else it was meant for what lay there before
                back.Press();
        }
        else if (forms.GetAll() is { Count: > 0 } open && !open.Any(HoldsBack))
        {
            if (GameHost.Current.Hall is { IsOnErrand: true } hall)
                hall.EndErrand(); // it was the wrong sign
            else if (!forms.IsAwaiting)
                UIComponent.AskToQuit().Forget();
        }
        else if (forms.Top is { CoversOthers: true } asking && Now >= cameAt + UiPointer.Glance) // else it was meant for the pause
            UiRoot.Current.Keys.Step(asking.SceneObject, 0); // where he has to choose first
    }
}
