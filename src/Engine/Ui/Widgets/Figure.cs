using System.Numerics;
using SkiaSharp;

namespace Engine.Ui;

/// <summary>
/// A drawing whose parts move about their joints, as the keyframes of its motions say. The parts follow softly, so one
/// motion flows into the next.
/// </summary>
public sealed class Figure : Graphic
{
    const float Softness = 0.06f; // seconds until a part has come two thirds of its way
    const float Streak = 0.2f; // of its height

    AssetHandle<Puppet>? loading, shown; // the same once it is there
    Puppet? puppet;
    Pose[] poses = [];
    Pose whole = Pose.Rest;
    string motion = "";
    float seconds = 1, time, seen = 1;
    TaskCompletionSource? ended;
    bool flip;

    /// <summary>The address of what it shows, or will as soon as that is loaded.</summary>
    public string Drawing => loading?.Address ?? "";
    public bool Flip { get => flip; set => Set(ref flip, value); }
    /// <summary>Seconds in which a new drawing comes into sight from its feet up, behind a streak of light. It holds still meanwhile.</summary>
    public float Appears { get; set; }

    /// <summary>Appears as soon as its drawing is there; until then the one before stays. No drawing leaves the place empty.</summary>
    public async void Show(AssetRef drawing)
    {
        if (loading?.Address == drawing.Address)
            return;
        if (!drawing.IsValid)
        {
            LetGo();
            puppet = null;
            Changed();
            return;
        }
        AssetHandle<Puppet> mine = App.Current.Assets.Load<Puppet>(drawing);
        if (loading != shown)
            loading?.Dispose();
        loading = mine;
        Puppet? loaded = await mine.Loaded;
        if (loading != mine || IsDestroyed)
            return;
        shown?.Dispose();
        shown = mine;
        puppet = loaded;
        poses = [.. Enumerable.Repeat(Pose.Rest, loaded?.Parts.Count ?? 0)];
        seen = Appears > 0 ? 0 : 1;
        Changed();
    }

    /// <summary>Goes on with a motion until another is asked for. A drawing that doesn't know it stands still.</summary>
    public void Loop(string name, float secondsEach)
    {
        if (motion == name && ended == null)
            return;
        Begin(name, secondsEach);
    }

    /// <summary>Makes a motion once and comes to rest. Completes then, or when another takes its place.</summary>
    public Task Play(string name, float secondsInAll)
    {
        Begin(name, secondsInAll);
        return (ended = new TaskCompletionSource()).Task;
    }

    void Begin(string name, float length)
    {
        TaskCompletionSource? before = ended;
        (motion, seconds, time, ended) = (name, length, 0, null);
        before?.TrySetResult();
    }

    protected override void OnUpdate()
    {
        if (puppet == null || motion == "" && time > 10 * Softness) // it stands still, and is drawn no more
            return;
        if (seen < 1)
        {
            seen = Math.Min(1, seen + Time.Delta / Appears);
            Changed();
            return;
        }
        time += Time.Delta;
        if (ended != null && time >= seconds)
            Begin("", 1);
        Motion[] frames = puppet.Motions.GetValueOrDefault(motion) ?? [];
        float place = frames.Length == 0 ? 0 : time / seconds % 1 * frames.Length;
        float follow = 1 - MathF.Exp(-Time.Delta / Softness);
        Pose At(string part) => frames.Length == 0 ? Pose.Rest
            : Pose.Mix(Pose.Of(frames[(int)place], part), Pose.Of(frames[((int)place + 1) % frames.Length], part), place % 1);
        for (int i = 0; i < poses.Length; i++)
            poses[i] = Pose.Mix(poses[i], At(puppet.Parts[i].Name), follow);
        whole = Pose.Mix(whole, At(Puppet.Whole), follow);
        Changed();
    }

    internal override void Draw(SKCanvas canvas)
    {
        if (puppet == null || Color.Alpha == 0)
            return;
        Vector2 size = puppet.Size;
        float scale = Math.Min(Rect.Size.X / size.X, Rect.Size.Y / size.Y);
        canvas.Save();
        canvas.Translate(Rect.Size.X / 2, Rect.Size.Y);
        canvas.Scale(flip ? -scale : scale, scale);
        canvas.Translate(-size.X / 2, -size.Y);
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White.WithAlpha(Shown.Alpha), ColorFilter = Filter() };
        SKRect area = SKRect.Create(size.X, size.Y);
        if (seen < 1)
            canvas.SaveLayer();
        for (int i = 0; i < poses.Length; i++)
        {
            Puppet.Part part = puppet.Parts[i];
            Matrix3x2 place = poses[i].About(part.Joint);
            if (part.Name != Puppet.Shadow)
                place *= whole.About(size with { X = size.X / 2 });
            canvas.Save();
            canvas.Concat(new SKMatrix(place.M11, place.M21, place.M31, place.M12, place.M22, place.M32, 0, 0, 1));
            canvas.DrawImage(part.Sprite.Picture, part.Sprite.Seen, SpriteDrawing.Smooth, paint);
            canvas.Restore();
        }
        if (seen < 1)
        {
            Hide(canvas, area);
            canvas.Restore();
        }
        canvas.Restore();
    }

    /// <summary>What the streak of light hasn't reached yet.</summary>
    void Hide(SKCanvas canvas, SKRect area)
    {
        float below = area.Height * (1 - seen * (1 + Streak)) + area.Height * Streak;
        SKPoint top = new(0, below - area.Height * Streak), foot = new(0, below);
        using SKShader glow = SKShader.CreateLinearGradient(top, foot, [SKColors.White, SKColors.White.WithAlpha(0)], SKShaderTileMode.Clamp);
        using SKShader rest = SKShader.CreateLinearGradient(top, foot, [SKColors.Transparent, SKColors.White], SKShaderTileMode.Clamp);
        using var light = new SKPaint { Shader = glow, BlendMode = SKBlendMode.SrcATop };
        using var mask = new SKPaint { Shader = rest, BlendMode = SKBlendMode.DstIn };
        canvas.DrawPaint(light);
        canvas.DrawPaint(mask);
    }

    void LetGo()
    {
        loading?.Dispose();
        shown?.Dispose();
        (loading, shown) = (null, null);
    }

    protected override void OnDestroy()
    {
        LetGo();
        ended?.TrySetResult();
        base.OnDestroy();
    }
}
