namespace Vornhald.Battle.Render;

public enum TextAppearType { Normal, Critical, Heal, Miss }

/// <summary>
/// The numbers that rise over units and fade. They are only looked at, so they live outside the world, in a ring whose
/// oldest give way; any thread may add some.
/// </summary>
public sealed class DamageNumbers
{
    const int Capacity = 4096;
    const float RiseEnd = 0.32f, FadeStart = 0.37f, End = 0.7f, Depth = -3;

    readonly Glyph[] glyphs = new Glyph[Capacity];
    int next;
    double now;

    public SettingData Settings { private get; set; } = new();

    public void Show(int number, Vector2 place, TextAppearType type = TextAppearType.Normal)
    {
        if (!Settings.DamageTextVisible)
            return;
        bool isLarge = type is TextAppearType.Critical or TextAppearType.Heal;
        float spacing = isLarge ? 0.66f : 0.48f;
        int style = type switch
        {
            TextAppearType.Critical => 3,
            TextAppearType.Heal => 4,
            _ => number < 50 ? 0 : number < 100 ? 1 : 2,
        };
        int count = 0;
        for (int rest = type == TextAppearType.Miss ? 0 : number; rest > 0; rest /= 10)
            count++;
        float right = place.X + spacing * (count / 2), shift = isLarge ? 0.4f : 0;
        float z = place.Y * Constant.YRatio + Depth - (isLarge ? 1 : 0);
        for (int i = 0, rest = number; i < count; i++, rest /= 10)
        {
            Add(new Glyph
            {
                Style = style, Digit = rest % 10, Place = new Vector2(right + shift - spacing * i, place.Y),
                Middle = right + shift - spacing * (count - 1) / 2, Z = z, Size = 2, RiseEnd = RiseEnd, FadeStart = FadeStart, End = End,
            });
        }
        if (type != TextAppearType.Normal)
            ShowTip(new Vector2(right - spacing * count - 0.18f, place.Y + 0.4f), type, End, RiseEnd, FadeStart, 1);
    }

    /// <summary>The sign alone, such as that of a dodge.</summary>
    public void ShowTip(Vector2 place, TextAppearType type, float totalTime, float inTime, float outTime, float size)
    {
        if (!Settings.DamageTextVisible)
            return;
        Add(new Glyph
        {
            Style = -(int)type, Place = place, Middle = place.X, Z = place.Y * Constant.YRatio + Depth, Size = 1.35f * size,
            RiseEnd = inTime, FadeStart = outTime, End = totalTime,
        });
    }

    void Add(in Glyph glyph) => glyphs[(Interlocked.Increment(ref next) - 1) & Capacity - 1] = glyph with { Born = now };

    public void Advance(float seconds) => now += seconds;

    internal void Gather(RenderList list, SpriteData pictures)
    {
        for (int i = 0; i < Capacity; i++)
        {
            ref Glyph glyph = ref glyphs[i];
            float age = (float)(now - glyph.Born);
            if (age <= 0 || age >= glyph.End)
                continue;
            SpriteUvScaleData picture = PictureOf(glyph, pictures);
            float grown = 1, alpha = 1;
            if (age > glyph.FadeStart)
            {
                float left = (glyph.End - age) / (glyph.End - glyph.FadeStart), passed = age - glyph.FadeStart;
                grown = left * left * left;
                alpha = MathF.Exp(-90 * passed * passed);
            }
            else if (age < glyph.RiseEnd)
            {
                float left = 1 - age / glyph.RiseEnd;
                grown = 1 - left * left * left;
            }
            float rise = age < glyph.FadeStart ? grown : 1;
            Vector2 size = picture.Scale * (glyph.Size * grown);
            list.Add(new SpriteInstance
            {
                Matrix = new Vector4(size.X, 0, 0, size.Y), Position = new Vector2(glyph.Middle + (glyph.Place.X - glyph.Middle) * grown, glyph.Place.Y + rise),
                Source = picture.Uvs, Tint = RenderList.Tint(new Vector4(1, 1, 1, alpha)),
            }, glyph.Z, i);
        }
    }

    static SpriteUvScaleData PictureOf(in Glyph glyph, SpriteData pictures) => glyph.Style switch
    {
        -(int)TextAppearType.Critical => pictures.CriticalTip,
        -(int)TextAppearType.Heal => pictures.HealTip,
        -(int)TextAppearType.Miss => pictures.MissTip,
        var style when style < pictures.Numbers.Length => pictures.Numbers[style][glyph.Digit],
        _ => default,
    };

    struct Glyph
    {
        public int Style, Digit;
        public Vector2 Place;
        /// <summary>Of the whole number, which grows and shrinks as one.</summary>
        public float Middle;
        public float Z, Size, RiseEnd, FadeStart, End;
        public double Born;
    }
}

/// <summary>Lets numbers and after-images fade.</summary>
sealed class NumberSystem : BattleSystem
{
    protected override void OnCreate() => Battle.Get<DamageNumbers>().Settings = Services.Settings;

    protected override void Update()
    {
        Battle.Get<DamageNumbers>().Advance(Clock.Delta);
        Battle.Get<AfterImages>().Advance(Clock.Delta);
    }
}
