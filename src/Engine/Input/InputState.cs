using System.Numerics;

namespace Engine;

public enum PointerPhase { Moved, Down, Up, Wheel }

/// <summary>Mouse and touch alike, in canvas units with y up. Id 0 is the mouse.</summary>
public readonly record struct PointerEvent(PointerPhase Phase, int Id, Vector2 Position, Vector2 Wheel = default);

public readonly record struct KeyEvent(Key Key, bool IsDown, bool IsRepeat = false)
{
    // What else was held when it was pressed: a late frame hears of both when they are long released.
    public bool HasShift { get; init; }
    public bool HasControl { get; init; }
    public bool HasAlt { get; init; }
}

/// <summary>Typed text, or the text that an input method is still composing.</summary>
public readonly record struct TextEvent(string Text, bool IsComposing = false);

/// <summary>What the player did since the last frame, and what is held now.</summary>
public sealed class InputState
{
    readonly HashSet<Key> held = [];

    public List<PointerEvent> Pointers { get; } = [];
    public List<KeyEvent> Keys { get; } = [];
    public List<TextEvent> Texts { get; } = [];
    public Vector2 Mouse { get; private set; }
    public bool HasFocus { get; set; } = true;
    public bool IsMinimised { get; set; }
    public bool QuitAsked { get; set; }

    public bool IsHeld(Key key) => held.Contains(key);

    public void BeginFrame()
    {
        Pointers.Clear();
        Keys.Clear();
        Texts.Clear();
    }

    public void Add(in PointerEvent pointer)
    {
        Pointers.Add(pointer);
        if (pointer.Id == 0)
            Mouse = pointer.Position;
    }

    public void Add(in KeyEvent key)
    {
        Keys.Add(key with { HasShift = IsHeld(Key.Shift), HasControl = IsHeld(Key.Control), HasAlt = IsHeld(Key.Alt) });
        if (key.IsDown)
            held.Add(key.Key);
        else
            held.Remove(key.Key);
    }

    public void Add(in TextEvent text) => Texts.Add(text);
    public void ReleaseKeys() => held.Clear();
}
