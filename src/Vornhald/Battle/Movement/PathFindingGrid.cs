namespace Vornhald.Battle.Movement;

/// <summary>
/// Which cells of the map enemies and the hero may stand on. The map repeats in all directions, so every place of the
/// world lies on a cell.
/// </summary>
public sealed class PathFindingGrid
{
    [Flags]
    enum Cell : byte
    {
        Blocked = 0,
        EnemyMayStand = 1,
        PlayerMayStand = 2,
        /// <summary>Closed during the battle, so it can be opened again.</summary>
        Locked = 4,
        Open = EnemyMayStand | PlayerMayStand,
    }

    Cell[] cells = [];

    /// <summary>Without a ground nobody moves.</summary>
    public bool Valid => cells.Length > 0;
    public int Width { get; private set; }
    public int Height { get; private set; }
    public float CellSize { get; private set; } = 1;
    /// <summary>The lower left corner of the first cell.</summary>
    public Vector2 OriginalPos { get; private set; }

    /// <summary>Rows run upwards, from left to right.</summary>
    public void SetGrid(int width, int height, float cellSize, Vector2 originalPos, ReadOnlySpan<bool> walkable)
    {
        (Width, Height, CellSize, OriginalPos) = (width, height, cellSize, originalPos);
        cells = new Cell[width * height];
        for (int i = 0; i < cells.Length; i++)
            cells[i] = walkable[i] ? Cell.Open : Cell.Blocked;
    }

    /// <summary>The cell below a place, counted on beyond the edges of the map.</summary>
    public (int X, int Y) GetRealXY(Vector2 place) =>
        ((int)MathF.Floor((place.X - OriginalPos.X) / CellSize), (int)MathF.Floor((place.Y - OriginalPos.Y) / CellSize));

    /// <summary>The cell of the map below a place.</summary>
    public (int X, int Y) GetXY(Vector2 place)
    {
        var (x, y) = GetRealXY(place);
        return (Wrap(x, Width), Wrap(y, Height));
    }

    static int Wrap(int value, int size)
    {
        if ((uint)value < (uint)size)
            return value;
        value %= size;
        return value < 0 ? value + size : value;
    }

    /// <summary>The lower left corner of a cell.</summary>
    public Vector2 GetWorldPosition(int x, int y) => OriginalPos + new Vector2(x, y) * CellSize;

    /// <summary>Neither an obstacle nor closed. Outside the map nothing is.</summary>
    public bool IsWalkable(int x, int y) =>
        (uint)x < (uint)Width && (uint)y < (uint)Height && IsWalkable(cells[x + y * Width]);
    public bool IsWalkable(Vector2 place) => IsWalkable(Below(place));
    static bool IsWalkable(Cell cell) => cell is > Cell.Blocked and < Cell.Locked;

    public bool EnemyMayStand(Vector2 place) => (Below(place) & Cell.EnemyMayStand) != 0;
    public bool PlayerMayStand(Vector2 place) => (Below(place) & Cell.PlayerMayStand) != 0;
    public bool MayStand(Vector2 place, bool isPlayer) => isPlayer ? PlayerMayStand(place) : EnemyMayStand(place);

    Cell Below(Vector2 place)
    {
        var (x, y) = GetXY(place);
        return cells[x + y * Width];
    }

    /// <summary>A step on foot. In front of a wall its whole length goes along the wall.</summary>
    public Vector2 Walk(Vector2 from, Vector2 step, bool isPlayer) => Slide(from, step, step.Length(), isPlayer);

    /// <summary>A push. What a wall stops of it is lost.</summary>
    public Vector2 Push(Vector2 from, Vector2 step) => Slide(from, step, 0, isPlayer: false);

    Vector2 Slide(Vector2 from, Vector2 step, float atLeast, bool isPlayer)
    {
        if (MayStand(from + step, isPlayer))
            return from + step;
        foreach (Vector2 along in (ReadOnlySpan<Vector2>)[new(step.X, 0), new(0, step.Y)])
        {
            Vector2 to = from + along.Direction() * Math.Max(along.Length(), atLeast);
            if (along != Vector2.Zero && MayStand(from + along, isPlayer) && MayStand(to, isPlayer))
                return to;
        }
        return from;
    }

    /// <summary>Closes an open cell for one side or for both.</summary>
    public void LockGrid(int x, int y, Walkable whom)
    {
        if (IsWalkable(x, y))
            cells[x + y * Width] = Cell.Locked | (Cell.Open ^ Sides(whom));
    }

    /// <summary>Opens a cell that was closed during the battle, for one side or for both.</summary>
    public void UnlockGrid(int x, int y, Walkable whom)
    {
        if ((uint)x < (uint)Width && (uint)y < (uint)Height && (cells[x + y * Width] & Cell.Locked) != 0)
            cells[x + y * Width] = Sides(whom);
    }

    static Cell Sides(Walkable whom) => whom switch
    {
        Walkable.Enemy => Cell.EnemyMayStand,
        Walkable.Player => Cell.PlayerMayStand,
        _ => Cell.Open,
    };

    /// <summary>Closes the cells around a place for enemies, or opens them.</summary>
    public void Change(in ChangeGrid change)
    {
        var (centerX, centerY) = GetXY(change.Pos);
        for (int x = centerX - change.Range.X; x < centerX + change.Range.X; x++)
        {
            for (int y = centerY - change.Range.Y; y < centerY + change.Range.Y; y++)
            {
                if (change.IsAddCollision)
                    LockGrid(x, y, Walkable.Enemy);
                else
                    UnlockGrid(x, y, Walkable.All);
            }
        }
    }
}
