using System.Numerics;

namespace Engine.Ui;

/// <summary>A value from 0 to 1, drawn as a filled line with a handle.</summary>
public sealed class Slider : Selectable, IPointerTarget
{
    float value;

    /// <summary>The bar that is as wide as the share of the value.</summary>
    public RectTransform? Fill { get; set; }
    public RectTransform? Handle { get; set; }
    public event Action<float>? ValueChanged;

    public float Value
    {
        get => value;
        set
        {
            if (Math.Clamp(value, 0, 1) == this.value)
                return;
            SetWithoutNotify(value);
            ValueChanged?.Invoke(this.value);
        }
    }

    public void SetWithoutNotify(float next)
    {
        value = Math.Clamp(next, 0, 1);
        Show();
    }

    public bool TakesPress => Interactable;
    public bool TakesDrag => Interactable;

    public override void PointerDown(in PointerData pointer)
    {
        base.PointerDown(pointer);
        if (pointer != default) // a key has no place on it
            Follow(pointer);
    }

    public override void PointerClick(in PointerData pointer) { }
    protected override void Clicked() { }
    public void Drag(in PointerData pointer) => Follow(pointer);

    void Follow(in PointerData pointer)
    {
        if (Rect.Size.X > 0)
            Value = Rect.ToLocal(pointer.Position).X / Rect.Size.X;
    }

    protected override void Show()
    {
        base.Show();
        Fill?.AnchorMax = new Vector2(value, Fill.AnchorMax.Y);
        if (Handle != null)
            Handle.AnchorMin = Handle.AnchorMax = new Vector2(value, 0.5f);
        Changed();
    }

    protected override void OnStart() => Show();
}
