namespace Vornhald.Battle.Movement;

/// <summary>
/// Which cells of the map enemies and the hero may stand on. The map repeats in all directions, so every place of the
/// world lies on a cell.
/// </summary>
public sealed class PathFindingGrid
{
    /// <summary>
    /// How many things shut each side out of a cell: where two close the same one, it opens with the last. What the map
    /// itself blocks never opens.
    /// </summary>
    struct Cell
    {
        const ushort Rock = ushort.MaxValue;

        public static readonly Cell Obstacle = new() { ForEnemies = Rock, ForPlayer = Rock };

        public ushort ForEnemies, ForPlayer;

        public void Lock(Walkable whom, int by)
        {
            if (whom != Walkable.Player)
                Count(ref ForEnemies, by);
            if (whom != Walkable.Enemy)
                Count(ref ForPlayer, by);
        }

        static void Count(ref ushort locks, int by)
        {
            if (locks != Rock)
                locks = (ushort)Math.Clamp(locks + by, 0, Rock - 1);
        }
    }

    const ushort Unreachable = ushort.MaxValue;

    Cell[] cells = [];
    ushort[] ways = [];
    int[] cellsToVisit = [];
    int aim = -1, copies = 1;

    /// <summary>Whether there is a ground. Without it nobody moves.</summary>
    public bool Valid => cells.Length > 0;
    public int Width { get; private set; }
    public int Height { get; private set; }
    public float CellSize { get; private set; } = 1;
    /// <summary>The lower left corner of the first cell.</summary>
    public Vector2 OriginalPos { get; private set; }

    /// <summary>Rows run upwards, from left to right.</summary>
    /// <param name="copies">How often the drawn map lies beside itself.</param>
    public void SetGrid(int width, int height, float cellSize, Vector2 originalPos, ReadOnlySpan<bool> walkable, int copies = 1)
    {
        this.copies = copies;
        (Width, Height, CellSize, OriginalPos) = (width, height, cellSize, originalPos);
        cells = new Cell[width * height];
        ways = new ushort[cells.Length];
        cellsToVisit = new int[cells.Length];
        aim = -1;
        for (int i = 0; i < cells.Length; i++)
            cells[i] = walkable[i] ? default : Cell.Obstacle;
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
    static bool IsWalkable(Cell cell) => cell is { ForEnemies: 0, ForPlayer: 0 };

    public bool EnemyMayStand(Vector2 place) => Below(place).ForEnemies == 0;
    public bool PlayerMayStand(Vector2 place) => Below(place).ForPlayer == 0;

    bool MayStand(Vector2 place, bool isPlayer) => isPlayer ? PlayerMayStand(place) : EnemyMayStand(place);

    Cell Below(Vector2 place) => cells[Index(place)];

    int Index(Vector2 place)
    {
        var (x, y) = GetXY(place);
        return x + y * Width;
    }

    // Whoever got onto closed ground, or had it closed below him, walks off it freely.

    /// <summary>A step on foot. In front of a wall its whole length goes along the wall.</summary>
    public Vector2 Walk(Vector2 from, Vector2 step, bool isPlayer)
    {
        if (MayStand(from + step, isPlayer) || !MayStand(from, isPlayer))
            return from + step;
        (Vector2 ahead, Vector2 aside) = Split(step);
        Vector2 way = MayStand(from + ahead, isPlayer) ? ahead : aside == default && isPlayer ? FindWayRound(from, ahead) : aside;
        Vector2 to = from + way.Direction() * step.Length();
        return MayStand(to, isPlayer) ? to : from;
    }

    /// <summary>
    /// Keys steer straight at things, and the hero hides the bollard that stops him: he goes round it, on the nearer side if that is
    /// free. A wall stops him.
    /// </summary>
    Vector2 FindWayRound(Vector2 from, Vector2 ahead)
    {
        Vector2 next = ahead.Direction() * CellSize, side = Vector2.Abs(new(next.Y, next.X));
        var (x, y) = GetRealXY(from);
        if (Vector2.Dot(from - GetWorldPosition(x, y) - new Vector2(CellSize / 2), side) < 0)
            side = -side;
        return IsOpen(side) ? side : IsOpen(-side) ? -side : default;

        bool IsOpen(Vector2 way) => PlayerMayStand(from + way) && PlayerMayStand(from + way + next);
    }

    /// <summary>An enemy's step after the hero. In front of a wall it takes the shorter way round.</summary>
    public Vector2 Chase(Vector2 from, Vector2 step)
    {
        if (EnemyMayStand(from + step) || !EnemyMayStand(from))
            return from + step;
        float length = step.Length();
        var (x, y) = GetRealXY(from);
        Vector2 inCell = from - GetWorldPosition(x, y) - new Vector2(CellSize / 2);
        (Vector2 To, int Way, float Beside) best = (from, Unreachable, 0);
        foreach (Vector2 side in (ReadOnlySpan<Vector2>)[Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY])
        {
            Vector2 to = from + side * length;
            int way = ways[Index(from + side * CellSize)];
            float beside = Vector2.Dot(inCell, side); // of two equal ways the one it is nearer to, or it would waver
            if (EnemyMayStand(to) && (way < best.Way || way == best.Way && beside > best.Beside))
                best = (to, way, beside);
        }
        return best.To;
    }

    /// <summary>Finds how far it is from every cell to where enemies want to go.</summary>
    public void Aim(Vector2 target)
    {
        int goal = Index(target);
        if (goal == aim)
            return;
        aim = goal;
        Array.Fill(ways, Unreachable);
        ways[goal] = 0;
        cellsToVisit[0] = goal;
        for (int next = 0, count = 1; next < count; next++)
        {
            int cell = cellsToVisit[next], x = cell % Width, y = cell / Width;
            Visit(x == 0 ? cell + Width - 1 : cell - 1);
            Visit(x == Width - 1 ? cell - Width + 1 : cell + 1);
            Visit(y == 0 ? cell + cells.Length - Width : cell - Width);
            Visit(y == Height - 1 ? cell - cells.Length + Width : cell + Width);

            void Visit(int neighbour)
            {
                if (ways[neighbour] != Unreachable || cells[neighbour].ForEnemies != 0)
                    return;
                ways[neighbour] = (ushort)(ways[cell] + 1);
                cellsToVisit[count++] = neighbour;
            }
        }
    }

    /// <summary>A push. What a wall stops of it is lost.</summary>
    public Vector2 Push(Vector2 from, Vector2 step, bool isPlayer = false)
    {
        if (MayStand(from + step, isPlayer) || !MayStand(from, isPlayer))
            return from + step;
        (Vector2 ahead, Vector2 aside) = Split(step);
        return MayStand(from + ahead, isPlayer) ? from + ahead : MayStand(from + aside, isPlayer) ? from + aside : from;
    }

    /// <summary>Where somebody comes to who goes so far straight on: a wall may end his way.</summary>
    public Vector2 Reach(Vector2 from, Vector2 way, bool isPlayer)
    {
        if (!Valid || way == default)
            return from + way;
        const float Gap = 0.01f;
        var (x, y) = GetRealXY(from);
        Vector2 inCell = (from - GetWorldPosition(x, y)) / CellSize, cells = way / CellSize;
        // The shares of the way after which the next column begins, and the next row.
        float toColumn = ToBorder(inCell.X, cells.X), toRow = ToBorder(inCell.Y, cells.Y);
        bool wasOpen = MayStand(from, isPlayer);
        while (Math.Min(toColumn, toRow) is var share and < 1)
        {
            if (toColumn < toRow)
                (x, toColumn) = (x + Math.Sign(way.X), toColumn + 1 / Math.Abs(cells.X));
            else
                (y, toRow) = (y + Math.Sign(way.Y), toRow + 1 / Math.Abs(cells.Y));
            bool isOpen = MayStand(GetWorldPosition(x, y) + new Vector2(CellSize / 2), isPlayer);
            if (wasOpen && !isOpen)
                return from + way * Math.Max(0, share - Gap / way.Length());
            wasOpen = isOpen;
        }
        return from + way;

        static float ToBorder(float inCell, float way) => way > 0 ? (1 - inCell) / way : way < 0 ? inCell / -way : float.PositiveInfinity;
    }

    /// <summary>Whether nothing stands in the way of somebody who goes straight on.</summary>
    public bool IsFree(Vector2 from, Vector2 to, bool isPlayer) => Vector2.Distance(Reach(from, to - from, isPlayer), to) < CellSize / 4;

    /// <summary>How far an enemy gets straight on, on the shortest way to the hero.</summary>
    public Vector2 FindCorner(Vector2 from)
    {
        const int Farthest = 24;
        Vector2 corner = from;
        var (x, y) = GetRealXY(from);
        for (int i = 0; i < Farthest; i++)
        {
            (int X, int Y) next = (x, y);
            foreach ((int X, int Y) other in (ReadOnlySpan<(int, int)>)[(x + 1, y), (x - 1, y), (x, y + 1), (x, y - 1)])
            {
                if (ways[Wrap(other.X, Width) + Wrap(other.Y, Height) * Width] < ways[Wrap(next.X, Width) + Wrap(next.Y, Height) * Width])
                    next = other;
            }
            Vector2 place = GetWorldPosition(next.X, next.Y) + new Vector2(CellSize / 2);
            if (next == (x, y) || !IsFree(from, place, isPlayer: true))
                break;
            (x, y) = next;
            corner = place;
        }
        return corner;
    }

    /// <summary>The larger part along an axis, and the rest.</summary>
    static (Vector2 Ahead, Vector2 Aside) Split(Vector2 step)
    {
        Vector2 x = new(step.X, 0), y = new(0, step.Y);
        return MathF.Abs(step.X) > MathF.Abs(step.Y) ? (x, y) : (y, x);
    }

    /// <summary>Closes a cell for one side or for both, until it has been opened as often.</summary>
    public void LockGrid(int x, int y, Walkable whom) => Lock(x, y, whom, 1);

    /// <summary>Takes back one <see cref="LockGrid"/>.</summary>
    public void UnlockGrid(int x, int y, Walkable whom) => Lock(x, y, whom, -1);

    /// <summary>Locks a cell. Beyond an edge the map goes on with the other side.</summary>
    void Lock(int x, int y, Walkable whom, int by)
    {
        cells[Wrap(x, Width) + Wrap(y, Height) * Width].Lock(whom, by);
        aim = -1;
    }

    /// <summary>Closes the cells around a place for enemies, or opens them.</summary>
    public void Change(in ChangeGrid change)
    {
        var (centerX, centerY) = GetXY(change.Pos);
        for (int x = centerX - change.Range.X; x < centerX + change.Range.X; x++)
        {
            for (int y = centerY - change.Range.Y; y < centerY + change.Range.Y; y++)
                Lock(x, y, Walkable.Enemy, change.IsAddCollision ? 1 : -1);
        }
    }

    /// <summary>The copy of a place of the map that lies nearest to somebody.</summary>
    public Vector2 Nearest(Vector2 place, Vector2 to)
    {
        if (!Valid)
            return place;
        Vector2 size = new Vector2(Width, Height) * CellSize, maps = (to - place) / size;
        return place + new Vector2(MathF.Round(maps.X), MathF.Round(maps.Y)) * size;
    }

    /// <summary>Finds the nearest place that looks like one of the map as it is drawn.</summary>
    public Vector2 NearestLike(Vector2 drawn, Vector2 to)
    {
        Vector2 nearest = Nearest(drawn, to), size = new(Width / copies, Height);
        for (int i = 1; i < copies; i++)
        {
            Vector2 other = Nearest(OriginalPos + CellSize * Copy((drawn - OriginalPos) / CellSize, size, i), to);
            if (Vector2.Distance(other, to) < Vector2.Distance(nearest, to))
                nearest = other;
        }
        return nearest;
    }

    /// <summary>
    /// Where a copy of a map has what is drawn here, in cells: the second is as in a mirror and begins with the middle row, and then
    /// both come once more upside down.
    /// </summary>
    public static Vector2 Copy(Vector2 drawn, Vector2 size, int copy)
    {
        bool isMirrored = copy % 2 == 1, isUpsideDown = copy / 2 == 1;
        return new(copy * size.X + (isMirrored ? size.X - drawn.X : drawn.X),
            (isUpsideDown ? size.Y - drawn.Y : drawn.Y) + (isMirrored ? MathF.Floor(size.Y / 2) : 0));
    }
}
