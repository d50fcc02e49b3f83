namespace Engine.Ui;

/// <summary>Passes all that a pointer does on to whoever listens. The handlers at the time of each event count.</summary>
public sealed class PointerListener : Component, IPointerTarget
{
    public event Action<PointerData>? Down, Up, Click, Dragged;
    public event Action<System.Numerics.Vector2>? Wheel;

    public bool TakesDrag => Dragged != null;
    public void PointerDown(in PointerData pointer) => Down?.Invoke(pointer);
    public void PointerUp(in PointerData pointer) => Up?.Invoke(pointer);
    public void PointerClick(in PointerData pointer) => Click?.Invoke(pointer);
    public void Drag(in PointerData pointer) => Dragged?.Invoke(pointer);

    public bool PointerWheel(in PointerData pointer, System.Numerics.Vector2 wheel)
    {
        Wheel?.Invoke(wheel);
        return Wheel != null;
    }
}
