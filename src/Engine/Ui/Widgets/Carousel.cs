using System.Numerics;

namespace Engine.Ui;

/// <summary>A recycled cell: bound to one item after another as the view moves.</summary>
public interface IScrollCell
{
    SceneObject Object { get; }
    void UpdateContent(int index);
    /// <summary>Where the cell stands in the view: 0 at one end, 0.5 in the middle, 1 at the other end.</summary>
    void UpdatePosition(float position);
}

/// <summary>
/// A strip of cells of which one stands in the middle. It is dragged and thrown, and comes to rest on a cell. Only as many
/// cells exist as can be seen.
/// </summary>
public sealed class Carousel : Widget, IPointerTarget
{
    const float ThrowSeconds = 0.25f, SnapSeconds = 0.3f;

    readonly List<IScrollCell> cells = [];
    readonly List<int> bound = [];
    int count;
    float position, speed;
    /// <summary>How far the pointer has drawn the strip since the last frame. Several of its steps may come in one.</summary>
    float drawn;
    bool isDragging;

    public Func<IScrollCell>? MakeCell { get; set; }
    /// <summary>Distance of two cells as a share of the view.</summary>
    public float Interval { get; set; } = 0.5f;
    public bool Draggable { get; set; } = true;
    public bool Vertical { get; set; }
    public bool TakesPress => false;
    public bool TakesDrag => Draggable;

    public int SelectedIndex { get; private set; } = -1;
    public event Action<int>? SelectionChanged;

    public int Count
    {
        get => count;
        set
        {
            count = value;
            bound.Clear();
            bound.AddRange(Enumerable.Repeat(-1, cells.Count));
            Place();
        }
    }

    public Task ScrollTo(int index, float seconds = SnapSeconds, Ease ease = Ease.Out)
    {
        float from = position, to = Math.Clamp(index, 0, Math.Max(0, count - 1));
        Select((int)to);
        return Tween.Run(this, nameof(ScrollTo), from, to, seconds, value =>
        {
            position = value;
            Place();
        }, ease);
    }

    void Select(int index)
    {
        if (index == SelectedIndex || count == 0)
            return;
        SelectedIndex = index;
        SelectionChanged?.Invoke(index);
    }

    float Step => Math.Max(1, (Vertical ? Rect.Size.Y : Rect.Size.X) * Interval);

    public void DragBegin(in PointerData pointer)
    {
        Tween.Kill(this);
        isDragging = true;
        speed = drawn = 0;
    }

    public void Drag(in PointerData pointer)
    {
        float change = (Vertical ? pointer.Delta.Y : -pointer.Delta.X) / Step;
        bool isBeyond = position < 0 && change < 0 || position > count - 1 && change > 0;
        position += isBeyond ? change * 0.35f : change;
        drawn += change;
        Place();
    }

    public void DragEnd(in PointerData pointer)
    {
        isDragging = false;
        ScrollTo((int)MathF.Round(position + Math.Clamp(speed * ThrowSeconds, -2, 2))).Forget();
    }

    public bool PointerWheel(in PointerData pointer, Vector2 wheel)
    {
        if (!Draggable || isDragging)
            return false;
        ScrollTo(SelectedIndex - Math.Sign(wheel.Y + wheel.X)).Forget();
        return true;
    }

    protected override void OnUpdate()
    {
        float delta = Time.UnscaledDelta;
        if (isDragging && delta > 0)
            (speed, drawn) = (float.Lerp(drawn / delta, speed, MathF.Exp(-delta / ScrollRect.Swing)), 0);
        Place();
    }

    void Place()
    {
        if (MakeCell == null || Rect.Size.X <= 0)
            return;
        int needed = Math.Min(count, (int)MathF.Ceiling(1 / Interval) + 2);
        while (cells.Count < needed)
        {
            cells.Add(MakeCell());
            bound.Add(-1);
        }
        int first = (int)MathF.Ceiling(position - 0.5f / Interval - 0.5f);
        int last = Math.Min(count - 1, (int)MathF.Floor(position + 0.5f / Interval + 0.5f));
        for (int index = Math.Max(0, first); index <= last; index++)
        {
            float place = 0.5f + (index - position) * Interval;
            int slot = index % cells.Count;
            IScrollCell cell = cells[slot];
            cell.Object.Active = true;
            if (bound[slot] != index)
            {
                bound[slot] = index;
                cell.UpdateContent(index);
            }
            RectTransform rect = cell.Object.Rect();
            float shift = (index - position) * Step;
            rect.AnchoredPosition = Vertical ? new Vector2(0, -shift) : new Vector2(shift, 0);
            cell.UpdatePosition(place);
        }
        for (int i = 0; i < cells.Count; i++) // those in view stay as they are: what they play goes on
            cells[i].Object.Active = bound[i] >= Math.Max(0, first) && bound[i] <= last;
    }
}
