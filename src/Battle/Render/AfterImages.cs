namespace Vornhald.Battle.Render;

/// <summary>
/// Copies of sprites that stay where they were and fade. They are only looked at, so they live outside the world, in a
/// ring whose oldest give way; any thread may add some.
/// </summary>
public sealed class AfterImages
{
    const int Capacity = 2048;

    readonly Image[] images = new Image[Capacity];
    int next;
    double now;

    /// <summary>Adds an image. In its time it gets this much clearer or fainter, and larger or smaller.</summary>
    public void Add(in SpriteInstance sprite, Vector4 color, float depth, float seconds, float clearness = 1, float size = 1) =>
        images[(Interlocked.Increment(ref next) - 1) & Capacity - 1] = new Image
        {
            Sprite = sprite, Color = color, Depth = depth, End = seconds, Clearness = clearness, Size = size, Born = now,
        };

    public void Advance(float seconds) => now += seconds;

    internal void Gather(RenderList list)
    {
        for (int i = 0; i < Capacity; i++)
        {
            ref Image image = ref images[i];
            float age = (float)(now - image.Born);
            if (age >= image.End)
                continue;
            float passed = age / image.End;
            SpriteInstance sprite = image.Sprite;
            sprite.Matrix *= MathF.Pow(image.Size, passed);
            Vector4 color = image.Color;
            color.W *= MathF.Pow(image.Clearness, passed);
            sprite.Tint = RenderList.Tint(color);
            list.Add(sprite, image.Depth, i);
        }
    }

    struct Image
    {
        public SpriteInstance Sprite;
        public Vector4 Color;
        public float Depth, End, Clearness, Size;
        public double Born;
    }
}
