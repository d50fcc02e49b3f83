using System.Numerics;
using SkiaSharp;

namespace Engine.Ui;

public enum Ease { Out, Linear, In, InOut, BackOut }

/// <summary>All running changes of widgets. A new one replaces the older of the same target and kind.</summary>
sealed class Tweens
{
    public sealed class Running
    {
        public required object Target;
        public required string Kind;
        public required Action<float> Apply;
        public required float Seconds;
        public required Ease Ease;
        public float Elapsed;
        public readonly TaskCompletionSource Done = new();
    }

    readonly List<Running> running = [];

    public Task Add(Running tween)
    {
        Kill(tween.Target, tween.Kind);
        if (tween.Seconds <= 0 && tween.Elapsed >= 0)
        {
            tween.Apply(1);
            return Task.CompletedTask;
        }
        if (tween.Elapsed >= 0)
            tween.Apply(0);
        running.Add(tween);
        return tween.Done.Task;
    }

    /// <summary>Who waits for a killed one goes on: no flow hangs on a replaced animation.</summary>
    public void Kill(object target, string? kind = null)
    {
        for (int i = running.Count - 1; i >= 0; i--)
        {
            Running tween = running[i];
            if (tween.Target != target || kind != null && tween.Kind != kind)
                continue;
            running.RemoveAt(i);
            tween.Done.TrySetResult();
        }
    }

    /// <summary>Brings one to its end at once.</summary>
    public void Complete(object target, string kind)
    {
        running.Find(tween => tween.Target == target && tween.Kind == kind)?.Apply(1);
        Kill(target, kind);
    }

    public void Update(float delta)
    {
        foreach (Running tween in running.Count == 0 ? [] : running.ToArray())
        {
            if (tween.Done.Task.IsCompleted)
                continue;
            if (tween.Target is Component { IsDestroyed: true } or SceneObject { IsDestroyed: true })
            {
                Finish(tween);
                continue;
            }
            tween.Elapsed += delta;
            if (tween.Elapsed < 0)
                continue;
            float share = tween.Seconds <= 0 ? 1 : Math.Min(1, tween.Elapsed / tween.Seconds);
            Guard.Run(tween.Apply, static (apply, value) => apply(value), Curve(tween.Ease, share), App.Current.Log);
            if (share >= 1)
                Finish(tween);
        }
    }

    void Finish(Running tween)
    {
        running.Remove(tween);
        tween.Done.TrySetResult();
    }

    public static float Curve(Ease ease, float t)
    {
        switch (ease)
        {
            case Ease.Linear:
                return t;
            case Ease.In:
                return t * t;
            case Ease.InOut:
                return t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
            case Ease.BackOut:
                const float Over = 1.4f;
                float back = t - 1;
                return 1 + (Over + 1) * back * back * back + Over * back * back;
            default:
                return 1 - (1 - t) * (1 - t);
        }
    }
}

/// <summary>
/// Changes over time, on the game's clock. Each can be awaited, replaces the running one of its kind, starts from what
/// shows now, and with length 0 applies at once.
/// </summary>
public static class Tween
{
    /// <summary>Any number: calls back with each value from the first to the last.</summary>
    public static Task Run(object target, string kind, float from, float to, float seconds, Action<float> apply,
        Ease ease = Ease.Out, float delay = 0) =>
        UiRoot.Current.Tweens.Add(new Tweens.Running
        {
            Target = target,
            Kind = kind,
            Seconds = seconds,
            Ease = ease,
            Elapsed = -delay,
            Apply = share => apply(from + (to - from) * share),
        });

    public static Task Fade(this CanvasGroup group, float to, float seconds, Ease ease = Ease.Out, float delay = 0) =>
        Run(group, nameof(Fade), group.Alpha, to, seconds, value => group.Alpha = value, ease, delay);

    public static Task Fade(this Graphic graphic, float to, float seconds, Ease ease = Ease.Out, float delay = 0) =>
        Run(graphic, nameof(Fade), graphic.Alpha, to, seconds, value => graphic.Alpha = value, ease, delay);

    public static Task Paint(this Graphic graphic, SKColor to, float seconds, Ease ease = Ease.Out)
    {
        SKColor from = graphic.Color;
        byte Mix(byte a, byte b, float share) => (byte)Math.Clamp(a + (b - a) * share, 0, 255);
        return Run(graphic, nameof(Fade), 0, 1, seconds, share => graphic.Color = new SKColor(
            Mix(from.Red, to.Red, share), Mix(from.Green, to.Green, share), Mix(from.Blue, to.Blue, share),
            Mix(from.Alpha, to.Alpha, share)), ease);
    }

    public static Task Fill(this Image image, float to, float seconds, Ease ease = Ease.Out) =>
        Run(image, nameof(Fill), image.FillAmount, to, seconds, value => image.FillAmount = value, ease);

    public static Task Move(this RectTransform rect, Vector2 to, float seconds, Ease ease = Ease.Out, float delay = 0)
    {
        Vector2 from = rect.AnchoredPosition;
        return Run(rect, nameof(Move), 0, 1, seconds, share => rect.AnchoredPosition = Vector2.Lerp(from, to, share), ease, delay);
    }

    public static Task Zoom(this RectTransform rect, float to, float seconds, Ease ease = Ease.Out, float delay = 0)
    {
        Vector2 from = rect.Scale;
        return Run(rect, nameof(Zoom), 0, 1, seconds, share => rect.Scale = Vector2.Lerp(from, new Vector2(to), share), ease, delay);
    }

    public static Task Resize(this RectTransform rect, Vector2 to, float seconds, Ease ease = Ease.Out)
    {
        Vector2 from = rect.SizeDelta;
        return Run(rect, nameof(Resize), 0, 1, seconds, share => rect.SizeDelta = Vector2.Lerp(from, to, share), ease);
    }

    /// <summary>Swings about its place and comes to rest there, however often it is shaken.</summary>
    public static Task Shake(this RectTransform rect, float strength = 16, float seconds = 0.4f)
    {
        UiRoot.Current.Tweens.Complete(rect, nameof(Move));
        Vector2 rest = rect.AnchoredPosition;
        return Run(rect, nameof(Move), 0, 1, seconds, share => rect.AnchoredPosition =
            rest + new Vector2(MathF.Sin(share * MathF.PI * 8) * strength * (1 - share), 0), Ease.Linear);
    }

    public static void Kill(object target, string? kind = null) => UiRoot.Current.Tweens.Kill(target, kind);
}
