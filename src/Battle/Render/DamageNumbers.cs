namespace Vornhald.Battle.Render;

public enum TextAppearType { Normal, Critical, Heal, Miss }

/// <summary>
/// The numbers that rise over units and fade. Hits that fall close together make one number, which counts on for a moment:
/// where a thousand are struck, one still reads how hard. They are only looked at, so they live outside the world, in a ring
/// whose oldest give way; any thread may add some.
/// </summary>
public sealed class DamageNumbers
{
    const int Capacity = 1024;
    const float RiseEnd = 0.32f, FadeStart = 0.37f, End = 0.7f, Depth = -3, LeastTop = 60, Forgetting = 0.5f, Smallest = 0.7f, Faintest = 0.45f, Unseen = 0.2f;
    /// <summary>How wide and high a spot is whose hits are added up.</summary>
    static readonly Vector2 spotSize = new(2.4f, 1.6f);

    readonly Number[] numbers = new Number[Capacity];
    /// <summary>The place of the last number at each spot.</summary>
    readonly int[] latest = new int[Capacity];
    readonly Lock door = new();
    int next;
    double now;
    /// <summary>The highest number of late. Others are the smaller and fainter the lower they are.</summary>
    float top = LeastTop;

    /// <summary>The settings that decide whether numbers are shown. Without any they are.</summary>
    public SettingData? Settings { private get; set; }

    public void Show(int number, Vector2 place, TextAppearType type = TextAppearType.Normal)
    {
        if (Settings is { DamageTextVisible: false } || number <= 0 && type != TextAppearType.Miss)
            return;
        var spot = ((int)MathF.Floor(place.X / spotSize.X), (int)MathF.Floor(place.Y / spotSize.Y), type);
        lock (door)
        {
            ref int last = ref latest[spot.Item1 * 73 + spot.Item2 * 151 + (int)type * 379 & Capacity - 1];
            ref Number there = ref numbers[last];
            if (there.Spot == spot && now - there.Born < there.FadeStart && type != TextAppearType.Miss)
                there.Value += number;
            else
            {
                last = Add(new Number
                {
                    Type = type, Value = number, Spot = spot, Place = place, Size = 1, RiseEnd = RiseEnd, FadeStart = FadeStart,
                    End = End
                });
                there = ref numbers[last];
            }
            if (type != TextAppearType.Heal)
                top = Math.Max(top, there.Value);
        }
    }

    /// <summary>Shows a sign alone, such as that of a dodge.</summary>
    public void ShowTip(Vector2 place, TextAppearType type, float totalTime, float inTime, float outTime, float size)
    {
        if (Settings is { DamageTextVisible: false })
            return;
        lock (door)
            Add(new Number { Type = type, Place = place, Size = size, RiseEnd = inTime, FadeStart = outTime, End = totalTime });
    }

    int Add(in Number number)
    {
        int slot = next++ & Capacity - 1;
        numbers[slot] = number with { Born = now };
        return slot;
    }

    public void Advance(float seconds)
    {
        now += seconds;
        top = Math.Max(LeastTop, top * (1 - Forgetting * seconds));
    }

    internal void Gather(RenderList list, SpriteData pictures)
    {
        for (int i = 0; i < Capacity; i++)
        {
            ref readonly Number number = ref numbers[i];
            float age = (float)(now - number.Born);
            if (age <= 0 || age >= number.End)
                continue;
            float grown = 1, alpha = 1;
            if (age > number.FadeStart)
            {
                float left = (number.End - age) / (number.End - number.FadeStart), passed = age - number.FadeStart;
                grown = left * left * left;
                alpha = MathF.Exp(-90 * passed * passed);
            }
            else if (age < number.RiseEnd)
            {
                float left = 1 - age / number.RiseEnd;
                grown = 1 - left * left * left;
            }
            Draw(list, pictures, number, grown, age < number.FadeStart ? grown : 1, alpha, i * 16);
        }
    }

    /// <summary>Draws a number from its last digit to the first, then the sign.</summary>
    void Draw(RenderList list, SpriteData pictures, in Number number, float grown, float rise, float alpha, int order)
    {
        bool isLarge = number.Type is TextAppearType.Critical or TextAppearType.Heal;
        float weight = number.Type is TextAppearType.Normal or TextAppearType.Critical ? MathF.Sqrt(Math.Min(1, number.Value / top)) : 1;
        float spacing = isLarge ? 0.66f : 0.48f, shift = isLarge ? 0.4f : 0, size = 2 * number.Size * grown;
        int style = number.Type switch
        {
            TextAppearType.Critical => 3,
            TextAppearType.Heal => 4,
            _ => number.Value < 50 ? 0 : number.Value < 100 ? 1 : 2,
        };
        int count = 0;
        for (int rest = number.Value; rest > 0; rest /= 10)
            count++;
        float right = number.Place.X + spacing * (count / 2);
        float middle = count == 0 ? right : right + shift - spacing * (count - 1) / 2;
        float z = number.Place.Y * Constant.YRatio + Depth - (isLarge ? 1 : 0);
        if (weight < Unseen)
            return;
        uint tint = RenderList.Tint(new Vector4(1, 1, 1, alpha * (Faintest + (1 - Faintest) * weight)));
        for (int i = 0, rest = number.Value; i < count; i++, rest /= 10)
        {
            SpriteUvScaleData digit = style < pictures.Numbers.Length ? pictures.Numbers[style][rest % 10] : default;
            Put(digit, right + shift - spacing * i, number.Place.Y, size * (Smallest + (1 - Smallest) * weight), i);
        }
        if (number.Type == TextAppearType.Normal)
            return;
        SpriteUvScaleData sign = number.Type switch
        {
            TextAppearType.Critical => pictures.CriticalTip,
            TextAppearType.Heal => pictures.HealTip,
            _ => pictures.MissTip,
        };
        bool isAlone = count == 0;
        Put(sign, isAlone ? number.Place.X : right - spacing * count - 0.18f, number.Place.Y + (isAlone ? 0 : 0.4f), 0.675f * size, count);

        void Put(in SpriteUvScaleData picture, float x, float y, float scale, int i) => list.Add(new SpriteInstance
        {
            Matrix = new Vector4(picture.Scale.X * scale, 0, 0, picture.Scale.Y * scale), Position = new Vector2(middle + (x - middle) * grown, y + rise),
            Source = picture.Uvs, Tint = tint,
        }, z, order + i);
    }

    struct Number
    {
        public TextAppearType Type;
        public int Value;
        public (int, int, TextAppearType) Spot;
        public Vector2 Place;
        public float Size, RiseEnd, FadeStart, End;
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
