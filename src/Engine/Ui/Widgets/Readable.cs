namespace Engine.Ui;

/// <summary>Tells more for as long as it is held down.</summary>
public sealed class Readable : Selectable
{
    public event Action? Opened, Closed;

    public override void PointerDown(in PointerData pointer)
    {
        base.PointerDown(pointer);
        Opened?.Invoke();
    }

    public override void PointerUp(in PointerData pointer)
    {
        base.PointerUp(pointer);
        Closed?.Invoke();
    }

    public override void PointerClick(in PointerData pointer)
    {
    }

    protected override void Clicked()
    {
    }
}
