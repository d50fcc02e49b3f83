namespace Vornhald.Battle.Render;

/// <summary>
/// What flies off creatures: scraps of paper that are thrown up, fall and stay lying. They are only looked at, so they
/// live outside the world, in a ring whose oldest give way; any thread may throw some.
/// </summary>
public sealed class BloodHandler
{
    /// <summary>The most scraps that lie about at once. More would look like noise.</summary>
    const int MaxParticle = 256;
    const float Gravity = -9.81f, OnGround = 999;

    readonly Drop[] drops = new Drop[MaxParticle];
    /// <summary>The place of the next scrap, and of the oldest that still falls.</summary>
    int next, falling;

    public void Spawn(Vector2 place, int count)
    {
        for (int i = 0; i < count; i++)
        {
            int slot = (Interlocked.Increment(ref next) - 1) & MaxParticle - 1;
            var random = Rng.FromIndex((uint)slot * 7919u + (uint)next);
            float size = random.NextFloat(0.2f, 0.32f);
            drops[slot] = new Drop
            {
                Place = place + new Vector2(0, 0.5f),
                Speed = new Vector2(random.NextFloat(-1, 1), random.NextFloat(3, 5)),
                FloorY = place.Y + (random.NextFloat() - 0.5f) * MathF.Pow(0.5f, MathF.PI * random.NextFloat()),
                Angle = random.NextFloat(0, MathF.Tau), Size = size, Look = random.NextInt(0, 256), IsFalling = true,
            };
        }
    }

    internal void Advance(float seconds)
    {
        int oldest = next;
        for (int i = Math.Max(falling, next - MaxParticle); i < next; i++)
        {
            ref Drop drop = ref drops[i & MaxParticle - 1];
            if (!drop.IsFalling)
                continue;
            drop.Speed.Y += Gravity * seconds;
            drop.Place += drop.Speed * seconds;
            drop.Angle += drop.Speed.X * seconds * 6;
            drop.IsFalling = drop.Place.Y > drop.FloorY;
            if (drop.IsFalling)
                oldest = Math.Min(oldest, i);
        }
        falling = oldest;
    }

    internal void Gather(RenderList list, SpriteData pictures)
    {
        SpriteUvScaleData scrap = pictures.Scrap;
        if (next == 0 || pictures.ScrapColors.Length == 0)
            return;
        Vector2 middle = list.View?.Center ?? Vector2.Zero, size = 2 * list.Reach;
        for (int i = 0; i < Math.Min(next, MaxParticle); i++)
        {
            ref Drop drop = ref drops[i];
            if (!EcsMath.IsInView(drop.Place, middle, size.X, size.Y))
                continue;
            (float sine, float cosine) = MathF.SinCos(drop.Angle);
            list.Add(new SpriteInstance
            {
                Matrix = new Vector4(cosine, sine, -sine, cosine) * drop.Size, Position = drop.Place, Source = scrap.Uvs,
                Tint = pictures.ScrapColors[drop.Look % pictures.ScrapColors.Length],
            }, drop.IsFalling ? drop.FloorY * Constant.YRatio : OnGround, i);
        }
    }

    struct Drop
    {
        public Vector2 Place, Speed;
        public float FloorY, Angle, Size;
        public int Look;
        public bool IsFalling;
    }
}

/// <summary>Lets the scraps fall.</summary>
sealed class ProxyParticleSystem : BattleSystem
{
    protected override void Update() => Battle.Get<BloodHandler>().Advance(Clock.Delta);
}
