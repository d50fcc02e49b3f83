using System.Numerics;
using SkiaSharp;

namespace Engine.Ui;

public enum LayoutDirection { Column, Row, Grid }

/// <summary>Places its active children one after another: in a column, in a row, or in rows that are filled up.</summary>
public sealed class LayoutGroup : Widget
{
    LayoutDirection direction;
    Vector2 spacing, cellSize;
    SKRect padding;
    Vector2 childAlign = new(0, 1);
    int columns;
    bool stretch, share, shrinks;
    /// <summary>How far the room of a shrunk group reaches beyond its rectangle, to the left and upwards.</summary>
    Vector2 beyond;

    public LayoutDirection Direction { get => direction; set => Set(ref direction, value); }
    public Vector2 Spacing { get => spacing; set => Set(ref spacing, value); }
    public SKRect Padding { get => padding; set => Set(ref padding, value); }
    /// <summary>Where children lie that don't fill the room: 0 left or below, 1 right or above.</summary>
    public Vector2 ChildAlign { get => childAlign; set => Set(ref childAlign, value); }
    /// <summary>The size of every child in a grid; 0 leaves them their own.</summary>
    public Vector2 CellSize { get => cellSize; set => Set(ref cellSize, value); }
    /// <summary>The number of columns of a grid; 0 takes as many as fit.</summary>
    public int Columns { get => columns; set => Set(ref columns, value); }
    /// <summary>Children are as wide as a column, or as high as a row.</summary>
    public bool Stretch { get => stretch; set => Set(ref stretch, value); }

    /// <summary>The children of a row divide its width equally.</summary>
    public bool Share { get => share; set => Set(ref share, value); }
    /// <summary>A row or column that holds too much is drawn smaller as a whole. So it can't have a scale of its own.</summary>
    public bool Shrinks { get => shrinks; set => Set(ref shrinks, value); }

    readonly List<RectTransform> children = [];
    readonly List<Vector2> sizes = [];

    void Collect(float width)
    {
        children.Clear();
        sizes.Clear();
        IReadOnlyList<SceneObject> all = Object.Children;
        for (int i = 0; i < all.Count; i++)
        {
            if (!all[i].Active || all[i].Get<RectTransform>() is not { } child || all[i].Tag == "free")
                continue;
            children.Add(child);
            Vector2 size = cellSize != Vector2.Zero && direction == LayoutDirection.Grid
                ? cellSize
                : child.FitWidth || child.FitHeight ? child.PreferredSize(stretch ? width : child.FitWidth ? 0 : child.SizeDelta.X)
                : child.SizeDelta;
            sizes.Add(size * (direction == LayoutDirection.Grid ? Vector2.One : child.Scale));
        }
        for (int i = 0; share && width > 0 && i < sizes.Count; i++)
            sizes[i] = sizes[i] with { X = (width - spacing.X * (sizes.Count - 1)) / sizes.Count };
    }

    internal override Vector2 Measure(float width) => Run(width, null);

    internal void Shrink(Vector2 size)
    {
        if (!shrinks || !Enabled)
            return;
        Vector2 wish = Run(size.X, null);
        float scale = Math.Min(1, direction == LayoutDirection.Row ? size.X / wish.X : size.Y / wish.Y);
        if (scale != Rect.Scale.X)
            Rect.Scale = new Vector2(scale);
    }

    internal void Arrange()
    {
        if (!Enabled)
            return;
        Vector2 room = shrinks ? Rect.Size / Rect.Scale : Rect.Size;
        beyond = (room - Rect.Size) * new Vector2(Rect.Pivot.X, 1 - Rect.Pivot.Y);
        Run(room.X, room);
    }

    Vector2 Run(float width, Vector2? place)
    {
        float room = width <= 0 ? 0 : width - padding.Left - padding.Right;
        Collect(room);
        var edge = new Vector2(padding.Left + padding.Right, padding.Top + padding.Bottom);
        int perRow = direction switch
        {
            LayoutDirection.Column => 1,
            LayoutDirection.Row => Math.Max(1, children.Count),
            _ when columns > 0 => columns,
            _ => Math.Max(1, (int)((room + spacing.X + 0.5f) / Math.Max(1, (sizes.Count > 0 ? sizes[0].X : 1) + spacing.X))),
        };
        Vector2 total = Vector2.Zero;
        for (int first = 0; first < children.Count; first += perRow)
        {
            Vector2 row = RowSize(first, perRow);
            total = new Vector2(Math.Max(total.X, row.X), total.Y + row.Y + (first > 0 ? spacing.Y : 0));
        }
        if (place is not { } area)
            return total + edge;

        float top = padding.Top + (area.Y - edge.Y - total.Y) * (1 - childAlign.Y);
        for (int first = 0; first < children.Count; first += perRow)
        {
            Vector2 row = RowSize(first, perRow);
            float left = padding.Left + (area.X - edge.X - (direction == LayoutDirection.Grid ? total.X : row.X)) * childAlign.X;
            for (int i = first; i < Math.Min(first + perRow, children.Count); i++)
            {
                Place(children[i], sizes[i], area, left, top, row.Y, edge);
                left += sizes[i].X + spacing.X;
            }
            top += row.Y + spacing.Y;
        }
        return total + edge;
    }

    void Place(RectTransform child, Vector2 size, Vector2 area, float left, float top, float rowHeight, Vector2 edge)
    {
        if (stretch && direction == LayoutDirection.Column)
            (size.X, left) = (area.X - edge.X, padding.Left);
        if (stretch && direction == LayoutDirection.Row)
            (size.Y, top) = (area.Y - edge.Y, padding.Top);
        else
            top += (rowHeight - size.Y) * (1 - childAlign.Y);
        child.AnchorMin = child.AnchorMax = new Vector2(0, 1);
        child.SizeDelta = direction == LayoutDirection.Grid ? size : size / child.Scale;
        child.AnchoredPosition = new Vector2(left - beyond.X + size.X * child.Pivot.X, beyond.Y - top - size.Y * (1 - child.Pivot.Y));
    }

    Vector2 RowSize(int first, int perRow)
    {
        Vector2 row = Vector2.Zero;
        for (int i = first; i < Math.Min(first + perRow, children.Count); i++)
            row = new Vector2(row.X + sizes[i].X + (i > first ? spacing.X : 0), Math.Max(row.Y, sizes[i].Y));
        return row;
    }
}
