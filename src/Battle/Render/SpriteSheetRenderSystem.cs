namespace Vornhald.Battle.Render;

/// <summary>Gathers what can be seen, from back to front, and gives every sprite its own colour back.</summary>
[None<Destroy>]
sealed class SpriteSheetRenderSystem : BattleSystem
{
    internal const float HeroGlow = 8;
    const float Invisible = 0.05f, OnGround = 1000, BelowLight = 2000, BeforeCrowd = -4, BeforeAll = -5, EdgeWidth = 0.08f, Revealed = 0.4f;
    const int EdgeSteps = 12;
    static readonly Vector4 streetLamp = new(1, 0.76f, 0.24f, 1), lantern = new(1, 0.8f, 0.5f, 1);

    static readonly Vector3 lampEnd = new(1, 0.84f, 0.62f);

    readonly Dusk dusk = new();
    RenderList list = null!;
    NightLook night = null!;
    Vector2 middle, half;
    readonly List<Vector2> copies = [];

    Query endless = null!;
    /// <summary>The distance from the hero at which things change sides, where they do so in view; else nothing.</summary>
    Vector2 seam;

    protected override void OnCreate() => (list, night, endless) = (Battle.Get<RenderList>(), Battle.Get<NightLook>(), World.Query<SphericalMap>());

    protected override void Update()
    {
        list.Clear();
        (middle, half) = (list.View?.Center ?? Vector2.Zero, list.Reach);
        dusk.Begin(list, Clock);
        FindCopies();
        RunNow(nameof(Gather)); // on one thread, because the list grows
        RunNow(nameof(GatherGround));
        RunNow(nameof(GatherSheets));
        RunNow(nameof(LiftLoot));
        RunNow(nameof(CutOut));
        RunNow(nameof(GlowAround));
        RunNow(nameof(GlowAroundHero));
        Numbers.Gather(list, Battle.Pictures);
        Blood.Gather(list, Battle.Pictures);
        Battle.Get<AfterImages>().Gather(list);
        list.Sort();
        Run(nameof(ResetColor));
        Run(nameof(KeepColor));
    }

    [None<SkeletonEntitySkin, MapItem>]
    void Gather(Job j, in SpriteMatrix quad, in SpriteUv sprite, in SpriteColor color)
    {
        if (color.Value.W > Invisible && sprite.Value != default && IsInView(quad))
            Add(quad, sprite, color, dusk.Light(j.Self, quad.Position.AsVector2(), color) * BeforeSeam(quad.Position.AsVector2()), quad.Position.Z,
                j.Self.Index);
    }

    /// <summary>
    /// How visible somebody is before he is moved: in a world without end whoever is left behind comes round again, and nobody shall
    /// see him jump.
    /// </summary>
    float BeforeSeam(Vector2 place)
    {
        const float Fades = 4;
        if (seam == default)
            return 1;
        Vector2 left = seam - Vector2.Abs(place - Services.CenterControlComponent.PlayerPosProp);
        return Math.Clamp(Math.Min(left.X, left.Y) / Fades, 0, 1);
    }

    /// <summary>The map repeats, and a wide window shows several copies of it. Light falls on what lies flat.</summary>
    [All<MapItem>, None<SkeletonEntitySkin>]
    void GatherGround(Job j, in SpriteMatrix quad, in SpriteUv sprite, in SpriteColor color)
    {
        float below = sprite.LayerOrder > 0 ? BelowLight : 0;
        foreach (Vector2 way in copies)
        {
            SpriteMatrix copy = quad;
            copy.Position += new Vector3(way, way.Y * Constant.YRatio + below);
            if (color.Value.W > Invisible && sprite.Value != default && IsInView(copy))
                Add(copy, sprite, color, color.Value * dusk.At(copy.Position.AsVector2()), copy.Position.Z, j.Self.Index);
        }
    }

    /// <summary>Ways to the copies of the map that are in view. The one that exists lies around the hero.</summary>
    void FindCopies()
    {
        copies.Clear();
        Vector2 map = new Vector2(Map.Width, Map.Height) * Map.CellSize;
        bool isWide = Map.Valid && list.View != null;
        int aside = isWide && half.X > map.X / 2 ? 1 : 0, above = isWide && half.Y > map.Y / 2 ? 1 : 0;
        for (int x = -aside; x <= aside; x++)
        {
            for (int y = -above; y <= above; y++)
                copies.Add(new Vector2(x, y) * map);
        }
        seam = copies.Count > 1 && !endless.IsEmpty ? map / 2 : default;
    }

    bool IsInView(in SpriteMatrix quad)
    {
        Vector4 axes = Vector4.Abs(quad.Axes);
        Vector2 reach = (new Vector2(axes.X, axes.Y) + new Vector2(axes.Z, axes.W)) / 2;
        Vector2 offset = Vector2.Abs(quad.Position.AsVector2() - middle) - reach - half;
        return offset.X < 0 && offset.Y < 0;
    }

    /// <summary>Gathers the sheets of a drawing from the lowest up: what is equally deep keeps its order.</summary>
    void GatherSheets(Job j, in SkeletonEntitySkin skin, in Buf<Pose> poses, in SpriteMatrix quad, in SpriteColor color)
    {
        if (color.Value.W <= Invisible || !IsInView(quad))
            return;
        (uint tint, float white) = Look(color, dusk.Light(j.Self, quad.Position.AsVector2(), color));
        var whole = new Matrix3x2(quad.Axes.X, quad.Axes.Y, quad.Axes.Z, quad.Axes.W, quad.Position.X, quad.Position.Y);
        for (int sheet = 0; sheet < skin.Skeleton.Count; sheet++)
        {
            Matrix3x2 place = skin.Skeleton.Place(sheet, poses.Span) * whole;
            list.Add(new SpriteInstance
            {
                Matrix = new Vector4(place.M11, place.M12, place.M21, place.M22), Position = place.Translation,
                Source = skin.Skeleton.Source(sheet), Tint = tint, White = white,
            }, quad.Position.Z, j.Self.Index);
        }
    }

    void Add(in SpriteMatrix quad, in SpriteUv sprite, in SpriteColor color, Vector4 tint, float depth, int order)
    {
        ref SpriteInstance seen = ref list.Add(depth, order);
        (seen.Tint, seen.White) = Look(color, tint);
        (seen.Matrix, seen.Position, seen.Source) = (quad.Axes, quad.Position.AsVector2(), sprite.Value);
    }

    /// <summary>The colours of a unit. Who is struck flashes white in the light. In the dark he shows a little of his own colours.</summary>
    (uint Tint, float White) Look(in SpriteColor color, Vector4 tint)
    {
        if (color.Shade == 0)
            return (RenderList.Tint(tint), color.WhiteProgress);
        float shade = color.Shade * (1 - Revealed * color.WhiteProgress), white = color.WhiteProgress * (1 - color.Shade);
        // The light is warm where the lantern ends, or units would look grey there.
        Vector3 left = Vector3.Lerp(Vector3.One, night.Shade, shade * (2 - shade)) * Vector3.Lerp(Vector3.One, lampEnd, 4 * shade * (1 - shade));
        return (RenderList.Tint(tint * new Vector4(left, 1)), white > shade ? white : -shade);
    }

    /// <summary>Draws what is worth a walk before the crowd that stands on it. Gems are too many for that.</summary>
    [Any<Props, TreasureChest>, None<Exp>]
    void LiftLoot(Job j, in SpriteMatrix quad, in SpriteUv sprite, in SpriteColor color)
    {
        if (sprite.Value != default && IsInView(quad))
            Add(quad, sprite, color, color.Value, quad.Position.Z + BeforeCrowd, j.Self.Index);
    }

    /// <summary>The hero stands before every crowd and its numbers, cut out with a white edge, unless he hides. So does he when he has fallen.</summary>
    [Any<Player, StandsOut>]
    void CutOut(Job j, in SpriteMatrix quad, in SpriteUv sprite, in SpriteColor color)
    {
        SpriteColor white = color with { WhiteProgress = 1 };
        for (int i = 0; i < EdgeSteps && color.Value.W >= 1; i++)
        {
            SpriteMatrix edge = quad;
            edge.Position += new Vector3(EdgeWidth * EcsMath.ToVector(i * MathF.Tau / EdgeSteps), 0);
            Add(edge, sprite, white, color.Value, quad.Position.Z + BeforeAll - Constant.FrontLayer, j.Self.Index);
        }
        Add(quad, sprite, color, color.Value, quad.Position.Z + BeforeAll, j.Self.Index);
    }

    /// <summary>Lamps throw flat rings on the ground.</summary>
    void GlowAround(Job j, ref Light light, in LocalToWorld place)
    {
        light.Kindling = Math.Max(0, light.Kindling - Clock.Delta);
        Vector4 color = light.Color == default ? streetLamp : light.Color;
        color.W *= light.Share;
        bool isGround = j.Has<MapItem>(j.Self);
        foreach (Vector2 way in copies)
        {
            if (isGround || way == Vector2.Zero)
                Glow(place.Position + light.Offset + way, light.Radius, color, j.Self, j.Has<Player>(j.Self) ? Battle.Pictures.Lantern : Battle.Pictures.Glow);
        }
    }

    [All<Player>, None<Light>]
    void GlowAroundHero(Job j, in LocalToWorld place) => Glow(place.Position, HeroGlow, lantern, j.Self, Battle.Pictures.Lantern);

    void Glow(Vector2 place, float radius, Vector4 color, Entity of, in SpriteUvScaleData glow)
    {
        if (glow.Scale.X == 0)
            return;
        Vector2 size = glow.Scale * (2 * radius / glow.Scale.X);
        list.Add(new SpriteInstance
        {
            Matrix = new Vector4(size.X, 0, 0, size.Y), Position = place, Source = glow.Uvs,
            Tint = RenderList.Tint(color with { W = color.W * dusk.At(place).X }),
        }, OnGround, of.Index);
    }

    void ResetColor(ref SpriteColor color) => color.Value = color.BasicColor;

    void KeepColor(ref SpriteLightColor light, in SpriteColor color) => light.LastFrameColor = color.Value.AsVector3();
}
