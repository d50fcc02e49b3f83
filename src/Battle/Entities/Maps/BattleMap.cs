namespace Vornhald.Battle.Entities;

/// <summary>
/// A place to fight at, drawn with characters: each cell of the ground is one, and <see cref="Tiles"/> says what they
/// stand for. What isn't explained is open ground. The middle of the map is the middle of the world.
/// </summary>
public sealed class BattleMap
{
    /// <summary>The least size of a map in world units: however far the view goes, it never shows a place twice.</summary>
    static readonly Vector2 LeastSize = new(40, 68);
    /// <summary>
    /// How many copies lie side by side. Even those of the least map are wider than what a window of 21:9 shows late in a night: 150.
    /// </summary>
    const int Copies = 4;

    /// <summary>The side of a cell in world units.</summary>
    public float CellSize = 1;
    /// <summary>The picture of the ground, laid side by side below everything.</summary>
    public AssetRef Ground;
    /// <summary>The cells as characters, row by row from top to bottom, all of the same length.</summary>
    public string[] Rows = [];
    public Dictionary<string, MapTile> Tiles = [];
    /// <summary>The light that the hero carries through the night.</summary>
    public Light HeroLight;
    /// <summary>The colour of whoever stands where no light falls: darker than the ground.</summary>
    public string Shade = "#122A35";
    /// <summary>Lamps are weaker or stronger in some modes: a factor for their light and one for its radius.</summary>
    public Dictionary<MapMode, Vector2> Lamps = [];
    /// <summary>Whether it is a sphere: who walks on in one direction comes back to the creatures and pickups that he left.</summary>
    public bool IsSpherical;

    /// <summary>How often the ground lies beside itself. It differs each time, so that nobody sees a place twice.</summary>
    int copies = 1;

    /// <summary>Reads a map from content/maps. The name is that of the file without its ending.</summary>
    public static BattleMap Read(string contentFolder, string name)
    {
        var map = (BattleMap)Catalogue.Reader([]).Read(Path.Combine(contentFolder, "maps", name + ".json"));
        map.copies = Copies;
        return map;
    }

    /// <summary>Mistakes that would show only when somebody fights there.</summary>
    public IEnumerable<string> Mistakes
    {
        get
        {
            int width = Rows.FirstOrDefault("").Length, height = Rows.Length;
            if (Array.FindIndex(Rows, row => row.Length != width) is >= 0 and var odd)
                yield return $"Row {odd + 1} has {Rows[odd].Length} cells, the first one {width}.";
            else if (width * CellSize <= LeastSize.X || height * CellSize <= LeastSize.Y)
                yield return $"It is {width * CellSize} wide and {height * CellSize} high. Below {LeastSize.X} and {LeastSize.Y} its ends would be seen "
                    + "side by side.";
            else if (Tiles.GetValueOrDefault(Rows[(height - 1) / 2][width / 2].ToString()) is { IsBlocked: true })
                yield return "The hero begins in the middle, but nobody can stand there.";
            foreach (string name in Tiles.Keys.Where(static name => name.Length != 1))
                yield return $"\"{name}\" has to be a single character.";
        }
    }

    /// <summary>Lays the ground of a battle, which nobody can walk on before.</summary>
    public void Build(BattleContext battle, MapMode mode)
    {
        int width = Rows[0].Length, height = Rows.Length, wide = copies * width;
        Vector2 corner = new Vector2(width, height) * CellSize / -2;
        Vector2 lamps = Lamps.GetValueOrDefault(mode, Vector2.One);
        battle.Get<HeroFeatures>().Light = HeroLight;
        battle.Get<NightLook>().Shade = SpriteData.ColorOf(Shade).AsVector3();
        var walkable = new bool[wide * height];
        var weak = new List<(Collapse Patch, int Copy, (int X, int Y) Cell)>();
        for (int y = 0; y < height; y++)
        {
            string row = Rows[height - 1 - y];
            if (row.Length != width)
                throw new InvalidOperationException($"Row {height - y} of the map has {row.Length} cells, the first one {width}.");
            for (int i = 0; i < wide; i++)
            {
                int copy = i / width, x = i % width;
                MapTile? tile = Tiles.GetValueOrDefault(row[x].ToString());
                Vector2 cell = PathFindingGrid.Copy(new Vector2(x + 0.5f, y + 0.5f), new Vector2(width, height), copy);
                int up = (int)cell.Y % height;
                walkable[up * wide + (int)cell.X] = tile is not { IsBlocked: true };
                if (copy == 0 || tile is { IsSingle: false })
                    tile?.Place(battle, corner + new Vector2(cell.X, up + 0.5f) * CellSize, lamps, isMirrored: copy % 2 == 1);
                if (tile?.Collapse is { } patch && patch.Happens(mode))
                    weak.Add((patch, copy, ((int)cell.X, (int)cell.Y)));
            }
        }
        battle.Get<PathFindingGrid>().SetGrid(wide, height, CellSize, corner, walkable, copies);
        foreach (var patch in weak.GroupBy(static one => (one.Patch, one.Copy), static one => one.Cell))
            AddCollapse(battle, patch.Key.Patch, corner, [.. patch]);
        if (IsSpherical)
            battle.World.Create(new SphericalMap());
    }

    void AddCollapse(BattleContext battle, Collapse drawn, Vector2 corner, List<(int X, int Y)> cells)
    {
        Vector2 middle = new((float)cells.Average(static cell => cell.X), (float)cells.Average(static cell => cell.Y));
        Collapse patch = drawn.On(cells.ConvertAll(cell => (cell.X, cell.Y % Rows.Length)));
        patch.Middle = new MapTile { Sprites = [patch.Sprite], LayerOrder = 1 }.Place(battle, corner + (middle + new Vector2(0.5f)) * CellSize, Vector2.One);
        battle.World.Get<SpritePivot>(patch.Middle) = SpritePivot.Center;
        patch.Place = new Vector2(float.NaN);
        battle.Get<Collapses>().Patches.Add(patch);
    }
}

/// <summary>What a character of a map stands for.</summary>
public sealed class MapTile
{
    /// <summary>Whether nobody can walk through it.</summary>
    public bool IsBlocked;
    /// <summary>Pictures of what stands there. Of several, one is drawn by lot.</summary>
    public List<AssetRef> Sprites = [];
    /// <summary>The way from the middle of the cell to the foot of the picture.</summary>
    public Vector2 Offset;
    public float Scale = 1;
    /// <summary>Whether half of them look the other way.</summary>
    public bool MayFlip;
    /// <summary>Whether it stands there only once, though the map is repeated in all directions.</summary>
    public bool IsSingle;
    /// <summary>1 lies on the ground, below everybody.</summary>
    public int LayerOrder;
    /// <summary>The light that it gives.</summary>
    public Light Light;
    /// <summary>Particles that rise from it for as long as it stands there.</summary>
    public ParticleParam Effect;

    /// <summary>What the ground does there.</summary>
    public TerrainAuthoring? Terrain;

    /// <summary>The harm that it does to whoever touches it.</summary>
    public HarmfulNeutralAuthoring? Harm;

    /// <summary>How it gives way: all cells of this character do so together, or none.</summary>
    public Collapse? Collapse;

    internal Entity Place(BattleContext battle, Vector2 cell, Vector2 lamps, bool isMirrored = false)
    {
        if (Sprites.Count == 0 && Terrain == null)
            return Entity.Null;
        World world = battle.World;
        Vector2 place = cell + (isMirrored ? Offset with { X = -Offset.X } : Offset);
        Entity thing = world.Create(
            new MapItem(), new Translation(place, place.Y * Constant.YRatio), new Rotation(), new NonUniformScale(Scale), new LocalToWorld());
        Terrain?.AddTo(world, thing);
        Harm?.AddTo(battle, thing);
        if (Light.Radius > 0)
            world.Put(thing, Light with { Intensity = Light.Intensity * lamps.X, Radius = Light.Radius * lamps.Y });
        if (Sprites.Count > 0)
            Show(battle, thing, Sprites[world.Random.NextInt(Sprites.Count)].Address);
        if (Effect.IsValid)
            battle.Particles.Create(new CreateParticleEvent(Effect) { Parent = thing, LifeTime = MathUtility.Infinity });
        return thing;
    }

    void Show(BattleContext battle, Entity thing, string sprite)
    {
        World world = battle.World;
        world.Put(thing, new SpriteUv(battle.Pictures.Picture(sprite)) { LayerOrder = LayerOrder, FlipX = MayFlip && world.Random.Chance(0.5f) });
        world.Put(thing, SpriteColor.White);
        world.Put(thing, Terrain != null && LayerOrder > 0 ? SpritePivot.Center : SpritePivot.Feet); // ground does what it does around its middle
        world.Add<SpriteLightColor>(thing);
        world.Add<SpriteMatrix>(thing);
        battle.AddAnimator(thing, sprite);
    }
}
