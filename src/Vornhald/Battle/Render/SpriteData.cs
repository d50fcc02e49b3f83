using SkiaSharp;

namespace Vornhald.Battle.Render;

/// <summary>
/// Every picture of the battle, ready to be looked up by systems: animations by key and frame, particles by id, bars and
/// digits. Made once; a world of a test has an empty one, in which every look-up finds an invisible picture.
/// </summary>
public sealed class SpriteData
{
    readonly Dictionary<string, SpriteUvScaleData> pictures = [];
    readonly Dictionary<string, SpriteSheetAnimator> byDrawing = [];
    readonly List<SpriteSheetAnimator> animators = [];
    readonly List<SpriteUvScaleData[]> frames = []; // by key
    readonly ParticleFrame[][] particleFrames;

    public SpriteData()
        : this(new Dictionary<string, Sprite>(), new SpriteSettings(), [])
    {
    }

    public SpriteData(
        IReadOnlyDictionary<string, Sprite> sprites, SpriteSettings settings, Dictionary<string, SpriteSheetParticle> particles)
    {
        foreach ((string address, Sprite sprite) in sprites)
            pictures[address] = new SpriteUvScaleData(sprite.Uv, sprite.WorldSize);
        Atlas = sprites.Values.FirstOrDefault()?.Atlas;
        HpBar = Picture(settings.HpBar);
        HpBarFill = Picture(settings.HpBarFill);
        EnemyHpBar = Picture(settings.EnemyHpBar);
        EnemyHpBarFill = Picture(settings.EnemyHpBarFill);
        TempHpFill = Picture(settings.TempHpFill);
        CriticalTip = Picture(settings.CriticalTip);
        HealTip = Picture(settings.HealTip);
        MissTip = Picture(settings.MissTip);
        Numbers = [.. settings.Numbers.Select(style => Enumerable.Range(0, 10).Select(digit => Picture(style + digit)).ToArray())];
        foreach (string drawing in sprites.Keys.Where(address => address.Count(c => c == '/') == 2).Order(StringComparer.Ordinal))
            AddAnimator(drawing, settings);

        int count = Enum.GetValues<SpriteSheetParticleValue>().Length;
        ParticleStarts = new SpriteSheetParticleData[count];
        ParticleSounds = new string[count];
        particleFrames = new ParticleFrame[count][];
        for (int id = 0; id < count; id++)
            AddParticle(id, particles.GetValueOrDefault(((SpriteSheetParticleValue)id).ToString()) ?? new SpriteSheetParticle());
    }

    /// <summary>Null without pictures.</summary>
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
    /// <summary>By style, then digit.</summary>
    public SpriteUvScaleData[][] Numbers { get; }
    /// <summary>How each particle begins, by id.</summary>
    public SpriteSheetParticleData[] ParticleStarts { get; }
    /// <summary>By id; empty for silent ones.</summary>
    public string[] ParticleSounds { get; }

    public static async Task<SpriteData> Load(App app)
    {
        string content = app.Assets.ContentFolder;
        Dictionary<string, Sprite> sprites = await app.Sprites.Atlas("battle", app.Assets);
        return new SpriteData(sprites, SpriteSettings.Read<SpriteSettings>(content, "sprites"),
            SpriteSettings.Read<Dictionary<string, SpriteSheetParticle>>(content, "particles"));
    }

    public SpriteUvScaleData Picture(string address) => pictures.GetValueOrDefault(address);

    /// <summary>Null for a drawing without animations, and for none.</summary>
    public SpriteSheetAnimator? Animator(string drawing) => byDrawing.GetValueOrDefault(drawing);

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
        SpriteSheetAnimation[]? animations = settings.Animators
            .Where(entry => drawing == entry.Key || drawing.StartsWith(entry.Key + "/", StringComparison.Ordinal))
            .OrderByDescending(entry => entry.Key.Length).FirstOrDefault().Value;
        if (animations == null)
            return;
        var animator = new SpriteSheetAnimator { Id = animators.Count };
        animators.Add(animator);
        byDrawing[drawing] = animator;
        for (int i = 0; i < SpriteSheetAnimator.MaxAnimations; i++)
        {
            if (i >= animations.Length)
            {
                frames.Add([]);
                continue;
            }
            SpriteSheetAnimation shared = animations[i];
            string[] sprites = [.. shared.Sprites.SelectMany(sprite => Find(drawing + sprite))];
            animator.Animations.Add(new SpriteSheetAnimation
            {
                AnimationName = shared.AnimationName, PlayOnStart = shared.PlayOnStart, Samples = shared.Samples,
                WrapMode = shared.WrapMode, Sprites = sprites, TransformAnimationData = shared.TransformAnimationData,
            });
            frames.Add([.. sprites.Select(Picture)]);
        }
    }

    void AddParticle(int id, SpriteSheetParticle particle)
    {
        string[] sprites = [.. Find(particle.Sprite)];
        particleFrames[id] = [.. sprites.Select((sprite, i) =>
        {
            SpriteUvScaleData picture = Picture(sprite);
            SKColor color = SKColor.Parse(particle.Colors[Math.Min(i, particle.Colors.Length - 1)]);
            return new ParticleFrame(picture with { Scale = picture.Scale * particle.Size },
                new Vector4(color.Red, color.Green, color.Blue, color.Alpha) / 255);
        })];
        ParticleSounds[id] = particle.Sound;
        ParticleStarts[id] = new SpriteSheetParticleData
        {
            Id = id, Interval = particle.Interval, MaxFrame = sprites.Length, Pivot = particle.Pivot, PlaySpeed = 1,
            Loop = particle.Loop, LifeTime = particle.LifeTime == 0 ? particle.Interval * sprites.Length : particle.LifeTime,
            DisableTransparency = particle.DisableTransparency, LayerOrder = particle.LayerOrder,
        };
    }

    /// <summary>One address, or with a star at its end all frames of a motion in order.</summary>
    IEnumerable<string> Find(string address)
    {
        if (!address.EndsWith('*'))
            return address == "" ? [] : [address];
        return Enumerable.Range(1, 99).Select(i => address[..^1] + i).TakeWhile(pictures.ContainsKey);
    }
}

/// <summary>One picture of a particle with its colour.</summary>
public readonly record struct ParticleFrame(SpriteUvScaleData Picture, Vector4 Color);
