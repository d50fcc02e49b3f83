using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Numerics;
using Engine.Data;
using SkiaSharp;

namespace Engine.Ui;

/// <summary>
/// Typed text with cursor, selection, clipboard and what an input method composes: one line, or several when its label is
/// a paragraph.
/// </summary>
[SuppressMessage("Reliability", "CA1001", Justification = "OnDestroy disposes it.")]
public sealed class InputField : Selectable
{
    static readonly SKColor cursorColor = new(0xFF, 0xC2, 0x3D);

    string text = "", composing = "", placeholder = "";
    int cursor, anchor;
    TextLayout? layout;
    string? made;

    /// <summary>The widget that shows the text. The cursor and the selection are drawn behind it.</summary>
    public RichText? Label { get; set; }
    /// <summary>Shown while the field has the focus.</summary>
    public SceneObject? FocusMark { get; set; }
    public int MaxLength { get; set; } = 200;
    public string Placeholder { get => placeholder; set { placeholder = value; Show(); } }
    /// <summary>The key of the layout's text for an empty field, so that it changes with the language.</summary>
    public string? PlaceholderKey { get; set; }
    public string Selection => text[Math.Min(cursor, anchor)..Math.Max(cursor, anchor)];

    public event Action<string>? ValueChanged;
    /// <summary>The player pressed Enter, in a paragraph with Control, or went elsewhere.</summary>
    public event Action<string>? EndEdit;

    public string Text
    {
        get => text;
        set
        {
            text = Cut(value, MaxLength);
            cursor = anchor = text.Length;
            Show();
        }
    }

    public bool HasFocus => UiRoot.Current.Pointer.Focus == this;

    public override void PointerClick(in PointerData pointer) { }
    protected override void Clicked() { }

    public override void PointerDown(in PointerData pointer)
    {
        base.PointerDown(pointer);
        Enter();
        if (pointer == default)
            return; // a key has no place in the text
        Go(cursor, select: false);
        float x = (Label ?? throw new InvalidOperationException($"{Object.Path} has no label.")).Rect.ToLocal(pointer.Position).X;
        if (HasLines || Layout().Letters is not { Count: > 0 } letters)
            return;
        cursor = anchor = Places.MinBy(place => Math.Min(
            place > 0 ? Math.Abs(letters[place - 1].End - x) : float.MaxValue,
            place < letters.Count ? Math.Abs(letters[place].Start - x) : float.MaxValue)); // not the same where two directions meet
        Changed();
    }

    /// <summary>What stands in a line is chosen, and goes when something else is written; a longer text goes on.</summary>
    public void Enter()
    {
        UiPointer pointer = UiRoot.Current.Pointer;
        if (pointer.Focus == this || !Object.ActiveInTree)
            return;
        pointer.Focus?.Leave();
        pointer.Focus = this;
        (anchor, cursor) = (Label is { Paragraph: true } ? text.Length : 0, text.Length);
        FocusMark?.Active = true;
        App.Current.Display.TextArea = UiLayer.Bounds(Rect);
        Show();
    }

    public void Leave()
    {
        if (!HasFocus)
            return;
        UiRoot.Current.Pointer.Focus = null;
        App.Current.Display.TextArea = null;
        composing = "";
        FocusMark?.Active = false;
        Show();
        EndEdit?.Invoke(text);
    }

    protected override void OnDisable()
    {
        Leave();
        base.OnDisable();
    }

    internal void Type(InputState input)
    {
        foreach (TextEvent typed in input.Texts)
        {
            if (typed.IsComposing)
                composing = typed.Text;
            else
                Insert(typed.Text);
            Show();
        }
        foreach (KeyEvent key in input.Keys)
        {
            if (key.IsDown && composing == "")
                Press(key.Key, key.HasControl, key.HasShift);
        }
    }

    void Insert(string typed)
    {
        composing = "";
        typed = new string([.. typed.Where(character => !char.IsControl(character) || character == '\n' && Label is { Paragraph: true })]);
        (int first, int end) = (Math.Min(cursor, anchor), Math.Max(cursor, anchor));
        Replace(first, end, Cut(typed, Math.Max(0, MaxLength - (text.Length - (end - first)))));
    }

    /// <summary>The letters that there is room for, none of them in part.</summary>
    static string Cut(string written, int room) =>
        written.Length <= room ? written : written[..StringInfo.ParseCombiningCharacters(written).Last(place => place <= room)];

    void Replace(int first, int end, string by)
    {
        if (first == end && by == "")
            return;
        text = text[..first] + by + text[end..];
        cursor = anchor = first + by.Length;
        Show();
        ValueChanged?.Invoke(text);
    }

    void Press(Key key, bool control, bool shift)
    {
        switch (key)
        {
            case Key.Enter when Label is { Paragraph: true } && !control: Insert("\n"); break;
            case Key.Enter: Leave(); break;
            case Key.Tab: GoOn(); break;
            case Key.Up or Key.Down when Label is not { Paragraph: true }: GoOn(); break;
            case Key.Backspace: Replace(Math.Min(cursor, cursor == anchor ? Step(-1) : anchor), Math.Max(cursor, anchor), ""); break;
            case Key.Delete: Replace(Math.Min(cursor, anchor), Math.Max(anchor, cursor == anchor ? Step(1) : cursor), ""); break;
            case Key.Left: Go(Step(IsTurned ? 1 : -1), shift); break;
            case Key.Right: Go(Step(IsTurned ? -1 : 1), shift); break;
            case Key.Home: Go(0, shift); break;
            case Key.End: Go(text.Length, shift); break;
            case Key.A when control: (anchor, cursor) = (0, text.Length); Show(); break;
            case Key.C when control: App.Current.Display.Clipboard = Selection; break;
            case Key.X when control: App.Current.Display.Clipboard = Selection; Replace(Math.Min(cursor, anchor), Math.Max(cursor, anchor), ""); break;
            case Key.V when control: Insert(App.Current.Display.Clipboard); break;
        }
    }

    /// <summary>Whether the text is a paragraph, or too long for its one line, as the way to a folder may be.</summary>
    bool HasLines => Label!.Paragraph || Layout().Width > Label.Rect.Size.X;

    /// <summary>The same key leads on to what lies beside the field.</summary>
    void GoOn()
    {
        Leave();
        UiRoot.Current.Keys.Widget = this;
    }

    /// <summary>Where the cursor may stand: a letter may be several signs, and nobody writes between them.</summary>
    int[] Places => [.. StringInfo.ParseCombiningCharacters(text), text.Length];

    /// <summary>Whether the text is read from right to left.</summary>
    bool IsTurned => TextOrder.Levels(text)?.Min() > 0;

    /// <summary>The next place back or on.</summary>
    int Step(int direction) => direction < 0
        ? Places.LastOrDefault(place => place < cursor) : Places.FirstOrDefault(place => place > cursor, text.Length);

    void Go(int place, bool select)
    {
        cursor = place;
        if (!select)
            anchor = place;
        Show();
    }

    protected override void Show()
    {
        base.Show();
        Changed();
        if (Label == null)
            return;
        bool empty = text == "" && composing == "";
        bool isLine = !HasLines || !HasFocus;
        string shown = Literal(text);
        string written = isLine ? shown[..cursor] + (composing == "" ? "" : $"<u>{Literal(composing)}</u>") + shown[cursor..] : Lines(shown);
        Label.Text = empty ? written + placeholder : written;
        Label.Alpha = empty ? 0.6f : 1;
    }

    /// <summary>What is typed is no markup, so its brackets get a look-alike that means nothing.</summary>
    static string Literal(string typed) => typed.Replace('<', '‹');

    /// <summary>Wherever the lines break, the cursor stands in its place: it is a letter of the text.</summary>
    string Lines(string shown)
    {
        const string Cursor = "<color=yellow>|</color>";
        (int first, int end) = (Math.Min(cursor, anchor), Math.Max(cursor, anchor));
        string marked = Literal(composing) + shown[first..end];
        return shown[..first] + (cursor == first ? Cursor : "") + (marked == "" ? "" : $"<u>{marked}</u>") + (cursor == first ? "" : Cursor) + shown[end..];
    }

    TextLayout Layout()
    {
        if (layout != null && made == text)
            return layout;
        layout?.Dispose();
        made = text;
        return layout = new TextLayout(Literal(text), Label!.FontSize, Label.IsBold);
    }

    internal override void Draw(SKCanvas canvas)
    {
        if (!HasFocus || Label == null || HasLines)
            return;
        IReadOnlyList<(float Start, float End)> letters = Layout().Letters;
        Vector2 start = Vector2.Transform(Vector2.Zero, Label.Rect.Local);
        float height = Label.FontSize * 1.3f, top = start.Y + (Label.Rect.Size.Y - height) / 2;
        using var paint = new SKPaint { Color = cursorColor.WithAlpha(90) };
        foreach ((float from, float to) in letters.Take(Math.Min(cursor, anchor)..Math.Max(cursor, anchor)))
            canvas.DrawRect(new SKRect(start.X + Math.Min(from, to), top, start.X + Math.Max(from, to), top + height), paint);
        paint.Color = cursorColor;
        float at = cursor > 0 ? letters.ElementAtOrDefault(cursor - 1).End : letters.ElementAtOrDefault(0).Start;
        canvas.DrawRect(SKRect.Create(start.X + at, top, 4, height), paint);
    }

    protected override void OnDestroy()
    {
        layout?.Dispose();
        base.OnDestroy();
    }
}
