using System.Numerics;

namespace Engine.Ui;

/// <summary>
/// A list or grid of any length inside a scroll view, of which only the visible cells exist. Its object is the content
/// of the view.
/// </summary>
public sealed class VirtualGrid : Widget
{
    readonly List<IScrollCell> cells = [];
    readonly Dictionary<int, IScrollCell> shown = [];
    int count;
    bool isChanged;
    (float Above, float Height) placed;

    public Func<IScrollCell>? MakeCell { get; set; }
    public Vector2 CellSize { get; set; } = new(200);
    public Vector2 Spacing { get; set; }
    public int Columns { get; set; } = 1;

    public int Count
    {
        get => count;
        set
        {
            count = value;
            Rebind();
        }
    }

    /// <summary>Binds all cells again. Each keeps its place, so that keys go on from the one that was pressed.</summary>
    public void Rebind()
    {
        foreach (IScrollCell cell in shown.Values)
            cell.Object.Active = false;
        isChanged = true;
        int rows = (count + Columns - 1) / Columns;
        Rect.SizeDelta = Rect.SizeDelta with { Y = Math.Max(0, rows * (CellSize.Y + Spacing.Y) - Spacing.Y) };
        Place();
    }

    protected override void OnUpdate() => Place();

    void Place()
    {
        if (MakeCell == null || Object.Parent?.Rect() is not { Size.Y: > 0 } view || !isChanged && placed == (Rect.AnchoredPosition.Y, view.Size.Y))
            return;
        bool all = isChanged;
        isChanged = false;
        float row = CellSize.Y + Spacing.Y, above = Rect.AnchoredPosition.Y;
        placed = (above, view.Size.Y);
        int first = Math.Max(0, (int)MathF.Floor(above / row)) * Columns;
        int end = Math.Min(count, ((int)MathF.Floor((above + view.Size.Y) / row) + 1) * Columns);
        foreach (int gone in shown.Keys.Where(index => index < first || index >= end).ToArray())
        {
            shown[gone].Object.Active = false;
            shown.Remove(gone);
        }
        for (int index = first; index < end; index++)
        {
            if (shown.TryGetValue(index, out IScrollCell? cell) && !all)
                continue;
            cell ??= cells.Find(free => !shown.ContainsValue(free));
            if (cell == null)
                cells.Add(cell = MakeCell());
            shown[index] = cell;
            cell.Object.Active = true;
            RectTransform rect = cell.Object.Rect();
            rect.AnchorMin = rect.AnchorMax = rect.Pivot = new Vector2(0, 1);
            rect.SizeDelta = CellSize;
            rect.AnchoredPosition = new Vector2(index % Columns * (CellSize.X + Spacing.X), -(index / Columns) * row);
            cell.UpdateContent(index);
        }
    }
}
