namespace Vornhald.Battle.Entities;

/// <summary>A patch of the map that gives way: nobody can cross it then.</summary>
public sealed class Collapse
{
    /// <summary>The picture over the middle of the patch.</summary>
    public AssetRef Sprite;
    public float Probability = 0.5f;
    public MapMode MapModes = MapMode.All;
    /// <summary>
    /// Whether it gives way behind the hero who has crossed it, with all who are on it. Otherwise it has, or hasn't, before he comes.
    /// </summary>
    public bool WhenLeft;

    internal List<(int X, int Y)> Cells { get; private init; } = [];
    internal Entity Middle;
    internal Vector2 Place;
    internal bool IsClosed, IsCrossed;

    /// <summary>Makes the same collapse on other cells.</summary>
    internal Collapse On(List<(int X, int Y)> cells) => new() { Sprite = Sprite, Probability = Probability, WhenLeft = WhenLeft, Cells = cells };

    internal bool Happens(MapMode mode) => MapModes == MapMode.All || (MapModes & mode) != 0;
}

/// <summary>The patches of a battle's map.</summary>
public sealed class Collapses
{
    internal readonly List<Collapse> Patches = [];
}

/// <summary>Whenever the hero comes to a patch from afar, it is decided anew whether it has given way.</summary>
sealed class CollapseSystem : CombatSystem
{
    const float Size = 8, ShakeSeconds = 0.3f, Shake = 0.6f;
    /// <summary>Cracks that tell where it will give way.</summary>
    static readonly SpriteColor cracked = new(new Vector4(1, 1, 1, 0.28f));

    Collapses collapses = null!;

    protected override void OnCreate() => collapses = Battle.Get<Collapses>();

    protected override void Update()
    {
        foreach (Collapse patch in collapses.Patches)
        {
            Vector2 place = World.Get<Translation>(patch.Middle).XY;
            if (place != patch.Place)
            {
                patch.Place = place;
                Set(patch, !patch.WhenLeft && World.Random.Chance(patch.Probability));
            }
            else if (patch is { WhenLeft: true, IsClosed: false } && Vector2.Distance(place, HeroPos) < Size)
            {
                Cross(patch);
            }
        }
    }

    void Cross(Collapse patch)
    {
        bool wasThere = patch.IsCrossed;
        patch.IsCrossed = patch.Cells.Contains(Map.GetXY(HeroPos));
        if (!wasThere || patch.IsCrossed || !World.Random.Chance(patch.Probability))
            return;
        Set(patch, isClosed: true);
        foreach (ref readonly QuadrantData unit in Units.Near(patch.Place, Size))
        {
            if (unit.Entity != Hero && World.Has<Enemy>(unit.Entity) && !World.Has<Boss>(unit.Entity) && !World.Has<Dead>(unit.Entity)
                && !World.Has<IgnoreObstacles>(unit.Entity)
                && patch.Cells.Contains(Map.GetXY(unit.Pos)))
                World.Put(unit.Entity, new Dead { Killer = Hero });
        }
        Services.CameraControl.ShakeCamera(Shake, ShakeSeconds);
        Services.AudioEvent.StartEvent("event:/Mission/InnerWorld/Cave collapse");
    }

    void Set(Collapse patch, bool isClosed)
    {
        if (isClosed != patch.IsClosed)
        {
            foreach ((int x, int y) in patch.Cells)
            {
                if (isClosed)
                    Map.LockGrid(x, y, Walkable.All);
                else
                    Map.UnlockGrid(x, y, Walkable.All);
            }
        }
        (patch.IsClosed, patch.IsCrossed) = (isClosed, false);
        World.Get<SpriteColor>(patch.Middle) = isClosed ? SpriteColor.White : patch.WhenLeft ? cracked : new SpriteColor(Vector4.Zero);
    }
}
