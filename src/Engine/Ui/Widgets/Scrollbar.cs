using System.Numerics;

namespace Engine.Ui;

/// <summary>Shows where a scroll view stands. Its first child is the handle.</summary>
public sealed class Scrollbar : Widget
{
    public float Value { get; private set; }

    internal void Show(float value, float share)
    {
        Value = value;
        if (Object.Children.Count == 0)
            return;
        RectTransform handle = Object.Children[0].Rect();
        handle.Object.Active = share < 1;
        float from = Math.Clamp(value, 0, 1) * (1 - share);
        bool isUpright = Rect.Size.Y > Rect.Size.X;
        handle.AnchorMin = isUpright ? new Vector2(0, 1 - from - share) : new Vector2(from, 0);
        handle.AnchorMax = isUpright ? new Vector2(1, 1 - from) : new Vector2(from + share, 1);
        handle.SizeDelta = handle.AnchoredPosition = Vector2.Zero;
    }
}
