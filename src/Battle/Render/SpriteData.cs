using SkiaSharp;

namespace Vornhald.Battle.Render;

/// <summary>
/// Every picture of the battle, ready to be looked up by systems: animations by key and frame, particles by id, bars
/// and digits. In the empty one every look-up finds an invisible picture.
/// </summary>
public sealed class SpriteData
{
    readonly Dictionary<string, SpriteUvScaleData> pictures = [];
    readonly Dictionary<string, SpriteSheetAnimator> byDrawing = [];
    readonly List<SpriteSheetAnimator> animators = [];
    readonly List<SpriteUvScaleData[]> frames = []; // by key
    readonly ParticleFrame[][] particleFrames;
    readonly Dictionary<string, Skeleton> skeletons = [];

    /// <summary>No pictures at all, for battles that nobody looks at.</summary>
    public static readonly SpriteData Empty = new(new Dictionary<string, Sprite>(), new SpriteSettings(), new ParticleSettings());

    public SpriteData(IReadOnlyDictionary<string, Sprite> sprites, SpriteSettings settings, ParticleSettings particles,
        IReadOnlyDictionary<string, Puppet>? puppets = null)
    {
        foreach ((string address, Sprite sprite) in sprites)
            pictures[address] = new SpriteUvScaleData(sprite.Uv, sprite.WorldSize, sprite.Part);
        Atlas = sprites.Values.FirstOrDefault()?.Atlas;
        HpBar = Picture(settings.HpBar);
        HpBarFill = Picture(settings.HpBarFill);
        EnemyHpBar = Picture(settings.EnemyHpBar);
        EnemyHpBarFill = Picture(settings.EnemyHpBarFill);
        TempHpFill = Picture(settings.TempHpFill);
        CriticalTip = Picture(settings.CriticalTip);
        HealTip = Picture(settings.HealTip);
        MissTip = Picture(settings.MissTip);
        Glow = Picture(settings.Glow);
        Lantern = Picture(settings.Lantern);
        Scrap = Picture(settings.Scrap);
        ScrapColors = [.. settings.ScrapColors.Select(static color => RenderList.Tint(ColorOf(color)))];
        Numbers = [.. settings.Numbers.Zip(settings.NumberSizes, (style, size) =>
            Enumerable.Range(0, 10).Select(digit => Sized(Picture(style + digit), size)).ToArray())];
        foreach (string drawing in sprites.Keys.Where(address => address.Count(c => c == '/') == 2).Order(StringComparer.Ordinal))
            AddAnimator(drawing, settings);
        foreach ((string drawing, Puppet puppet) in puppets ?? new Dictionary<string, Puppet>())
        {
            if (Animator(drawing) is { } animator)
                skeletons[drawing] = new Skeleton(puppet, sprites[drawing].Pivot, animator);
        }

        int count = Enum.GetValues<SpriteSheetParticleValue>().Length;
        ParticleStarts = new SpriteSheetParticleData[count];
        ParticleSounds = new string[count];
        particleFrames = new ParticleFrame[count][];
        for (int id = 0; id < count; id++)
            AddParticle(id, ((SpriteSheetParticleValue)id).ToString(), particles);
    }

    /// <summary>The atlas of all pictures. Null without any.</summary>
    public SpriteAtlas? Atlas { get; }
    public IReadOnlyList<SpriteSheetAnimator> Animators => animators;
    public SpriteUvScaleData HpBar { get; }
    public SpriteUvScaleData HpBarFill { get; }
    public SpriteUvScaleData EnemyHpBar { get; }
    public SpriteUvScaleData EnemyHpBarFill { get; }
    public SpriteUvScaleData TempHpFill { get; }
    public SpriteUvScaleData CriticalTip { get; }
    public SpriteUvScaleData HealTip { get; }
    public SpriteUvScaleData MissTip { get; }
    public SpriteUvScaleData Glow { get; }
    public SpriteUvScaleData Lantern { get; }
    public SpriteUvScaleData Scrap { get; }
    public uint[] ScrapColors { get; }
    /// <summary>The digits, by style and then by number.</summary>
    public SpriteUvScaleData[][] Numbers { get; }
    /// <summary>How each particle begins, by id.</summary>
    public SpriteSheetParticleData[] ParticleStarts { get; }
    /// <summary>The sound of each particle, by its id; empty for silent ones.</summary>
    public string[] ParticleSounds { get; }

    public static async Task<SpriteData> Load(App app)
    {
        string content = app.Assets.ContentFolder;
        Dictionary<string, Sprite> sprites = await app.Sprites.Atlas("battle", app.Assets);
        return new SpriteData(sprites, SpriteSettings.Read<SpriteSettings>(content, "sprites"),
            SpriteSettings.Read<ParticleSettings>(content, "particles"), Puppet.In(sprites, app.Assets));
    }

    static SpriteUvScaleData Sized(SpriteUvScaleData picture, float size) => picture with { Scale = picture.Scale * size };

    public SpriteUvScaleData Picture(string address) => pictures.GetValueOrDefault(address);

    /// <summary>Finds the animator of a drawing; null for one without animations, and for none.</summary>
    public SpriteSheetAnimator? Animator(string drawing) => byDrawing.GetValueOrDefault(drawing);

    /// <summary>Finds the skeleton of a drawing; null for what is shown picture by picture, like nearly all drawings.</summary>
    public Skeleton? Skeleton(string drawing) => skeletons.GetValueOrDefault(drawing);

    public static int GetAnimationsKey(int animatorIdx, int animationIdx) =>
        animationIdx + animatorIdx * SpriteSheetAnimator.MaxAnimations;

    public SpriteUvScaleData Frame(int key, int index) =>
        (uint)key < (uint)frames.Count && (uint)index < (uint)frames[key].Length ? frames[key][index] : default;

    public ParticleFrame ParticleFrame(int id, int index)
    {
        ParticleFrame[] row = particleFrames[id];
        return (uint)index < (uint)row.Length ? row[index] : default;
    }

    void AddAnimator(string drawing, SpriteSettings settings)
    {
        SpriteSheetAnimator? shared = settings.Animators
            .Where(entry => drawing == entry.Key || drawing.StartsWith(entry.Key + "/", StringComparison.Ordinal))
            .OrderByDescending(entry => entry.Key.Length).FirstOrDefault().Value;
        if (shared == null)
            return;
        var animator = new SpriteSheetAnimator { Id = animators.Count, DefaultAnimationIndex = shared.DefaultAnimationIndex };
        animators.Add(animator);
        byDrawing[drawing] = animator;
        for (int i = 0; i < SpriteSheetAnimator.MaxAnimations; i++)
        {
            if (i >= shared.Animations.Count)
            {
                frames.Add([]);
                continue;
            }
            SpriteSheetAnimation animation = shared.Animations[i];
            string[] sprites = [.. animation.Sprites.SelectMany(sprite => Find(drawing + sprite))];
            animator.Animations.Add(new SpriteSheetAnimation
            {
                AnimationName = animation.AnimationName, PlayOnStart = animation.PlayOnStart, Samples = animation.Samples,
                WrapMode = animation.WrapMode, Sprites = sprites, TransformAnimationData = animation.TransformAnimationData,
            });
            frames.Add([.. sprites.Select(Picture)]);
        }
    }

    void AddParticle(int id, string name, ParticleSettings settings)
    {
        SpriteSheetParticle particle = ParticleSettings.Find(settings.Particles, name) ?? new SpriteSheetParticle();
        ParticleWay way = settings.Ways.GetValueOrDefault(particle.Way) ?? new ParticleWay();
        SpriteUvScaleData[] shown = [.. Find(particle.Sprite).Select(Picture)];
        Vector4 color = ColorOf(particle.Color ?? ParticleSettings.Find(settings.Colors, name) ?? "#FFFFFF");
        int count = shown.Length == 0 ? 0 : Math.Max(shown.Length, Math.Max(way.Sizes.Length, way.Alphas.Length));
        particleFrames[id] = [.. Enumerable.Range(0, count).Select(i =>
        {
            SpriteUvScaleData picture = shown[i % shown.Length];
            float size = particle.Size * way.Sizes[Math.Min(i, way.Sizes.Length - 1)];
            float alpha = way.Alphas[Math.Min(i, way.Alphas.Length - 1)];
            return new ParticleFrame(Sized(picture, size), color with { W = color.W * alpha });
        })];
        ParticleSounds[id] = particle.Sound;
        ParticleStarts[id] = new SpriteSheetParticleData
        {
            Id = id, Interval = way.Interval, MaxFrame = count, Pivot = particle.Pivot, PlaySpeed = 1, Loop = way.Loop,
            LifeTime = way.Loop ? -1 : way.Interval * count, DisableTransparency = particle.DisableTransparency,
            LayerOrder = particle.LayerOrder,
        };
    }

    internal static Vector4 ColorOf(string hex)
    {
        SKColor color = SKColor.Parse(hex);
        return new Vector4(color.Red, color.Green, color.Blue, color.Alpha) / 255;
    }

    /// <summary>Finds the pictures of an address: one, or with a star at its end all frames of a motion in order.</summary>
    IEnumerable<string> Find(string address)
    {
        if (!address.EndsWith('*'))
            return address == "" ? [] : [address];
        return Enumerable.Range(1, 99).Select(i => address[..^1] + i).TakeWhile(pictures.ContainsKey);
    }
}

/// <summary>One picture of a particle with its colour.</summary>
public readonly record struct ParticleFrame(SpriteUvScaleData Picture, Vector4 Color);
