namespace Vornhald.UI;

/// <summary>A cell of a list, or a part of a form that opens by itself, with what it shows.</summary>
public abstract class Cell<T> : UIGroupBase, ITakes<T>
{
    public required T Given { get => As<T>(); init => UserData = value; }

    public void Open(T given)
    {
        UserData = given;
        Open();
    }
}
