namespace Vornhald.Battle.Entities;

/// <summary>A patch of the map that may have given way: nobody can cross it then.</summary>
public sealed class Collapse
{
    /// <summary>Seen over the middle of the patch.</summary>
    public AssetRef Sprite;
    public float Probability = 0.5f;
    public MapMode MapModes = MapMode.All;

    internal readonly List<(int X, int Y)> Cells = [];
    internal Entity Middle;
    internal Vector2 Place;
    internal bool IsClosed;

    internal bool Happens(MapMode mode) => MapModes == MapMode.All || (MapModes & mode) != 0;
}

/// <summary>The patches of a battle's map.</summary>
public sealed class Collapses
{
    internal readonly List<Collapse> Patches = [];
}

/// <summary>Whenever the hero comes to a patch from afar, chance decides anew whether it has given way.</summary>
sealed class CollapseSystem : BattleSystem
{
    Collapses collapses = null!;

    protected override void OnCreate() => collapses = Battle.Get<Collapses>();

    protected override void Update()
    {
        foreach (Collapse patch in collapses.Patches)
        {
            Vector2 place = World.Get<Translation>(patch.Middle).XY;
            if (place == patch.Place)
                continue;
            patch.Place = place;
            Set(patch, World.Random.Chance(patch.Probability));
        }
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
        patch.IsClosed = isClosed;
        ref SpriteColor color = ref World.Get<SpriteColor>(patch.Middle);
        color = isClosed ? SpriteColor.White : new SpriteColor(Vector4.Zero);
    }
}
