using System.Numerics;

namespace Engine.Ui;

/// <summary>A pointer on a widget: places on the canvas, y up.</summary>
public readonly record struct PointerData(int Id, Vector2 Position, Vector2 Delta, Vector2 Start);

/// <summary>What a component wants to know of the pointer. The nearest one above the touched widget is told.</summary>
public interface IPointerTarget
{
    bool TakesPress => true;
    bool TakesDrag => false;
    /// <summary>Whether a press that nobody took goes to this target as soon as what covered its place is gone.</summary>
    bool TakesHeld => false;
    void PointerEnter() { }
    void PointerExit() { }
    void PointerDown(in PointerData pointer) { }
    /// <summary>Released, or taken away by a drag that begins further up.</summary>
    void PointerUp(in PointerData pointer) { }
    /// <summary>The pointer that holds it down has left it, and would press nothing there, or has come back.</summary>
    void PointerStray(bool isAway) { }
    /// <summary>Released where it was pressed.</summary>
    void PointerClick(in PointerData pointer) { }
    void DragBegin(in PointerData pointer) { }
    void Drag(in PointerData pointer) { }
    void DragEnd(in PointerData pointer) { }
    /// <summary>False leaves the wheel to those further up.</summary>
    bool PointerWheel(in PointerData pointer, Vector2 wheel) => false;
}

/// <summary>Finds out which widget a pointer means, and tells it.</summary>
public sealed class UiPointer(UiRoot root)
{
    const float DragDistance = 16, Jitter = 40;

    sealed class Press
    {
        public Vector2 Start, Last;
        public IPointerTarget? Pressed, Dragged;
        public bool IsDragging, IsHasty, IsAway;
        /// <summary>Whether the press met a curtain or a plain surface, which take none.</summary>
        public bool IsIdle;

        /// <summary>A page may go while it is dragged: what is gone hears nothing more.</summary>
        public void LetGo()
        {
            (Pressed, Dragged) = (Left(Pressed), Left(Dragged));
            IsDragging &= Dragged != null;

            static IPointerTarget? Left(IPointerTarget? target) => target is Component { IsDestroyed: true } ? null : target;
        }
    }

    /// <summary>
    /// How long nothing that has just come takes a press: the second of two quick ones was meant for what lay there before.
    /// </summary>
    public const double Glance = 0.4;

    readonly Dictionary<int, Press> presses = [];
    IPointerTarget? hovered;
    Vector2? pressedAt; // where a pointer was last released, until it goes elsewhere
    IPointerTarget? lies; // there
    double cameAt;

    /// <summary>The field that takes typed text.</summary>
    public InputField? Focus { get; internal set; }

    internal void Route(InputState input)
    {
        foreach ((int id, Press press) in presses)
        {
            if (press.IsIdle)
                Begin(id, press);
        }
        for (int i = 0; i < input.Pointers.Count; i++)
        {
            PointerEvent pointer = input.Pointers[i];
            switch (pointer.Phase)
            {
                case PointerPhase.Down: Down(pointer); break;
                case PointerPhase.Moved: Move(pointer); break;
                case PointerPhase.Up: Up(pointer); break;
                case PointerPhase.Wheel: Wheel(pointer); break;
            }
        }
        if (input.Pointers.Count > 0)
            (root.Keys.Widget, root.Keys.IsInUse) = (null, false);
        if (input.Pointers.Count > 0 || root.ChangedLayers > 0)
            Hover(input.Mouse);
        Watch();
        if (Focus.IsAlive())
            Focus.Type(input);
    }

    void Down(in PointerEvent pointer)
    {
        SceneObject? hit = Hit(pointer.Position);
        var press = new Press { Start = pointer.Position, Last = pointer.Position };
        press.Pressed = Nearest(hit, static target => target.TakesPress);
        press.Dragged = Nearest(hit, static target => target.TakesDrag);
        press.IsHasty = IsHasty(pointer.Position);
        press.IsIdle = press.Pressed == null && press.Dragged == null;
        presses[pointer.Id] = press;
        if (Focus != null && press.Pressed != Focus as IPointerTarget)
            Focus.Leave();
        press.Pressed?.PointerDown(Data(pointer, press));
        Tell(press.Pressed, PointerMoment.Down);
    }

    /// <summary>Gives a press on a curtain to what has come behind it. The hand may rest by then, and no further event would tell.</summary>
    void Begin(int id, Press press)
    {
        if (Nearest(Hit(press.Start), static target => target.TakesHeld) is not { } target)
            return;
        (Vector2 now, press.Last) = (press.Last, press.Start);
        (press.Pressed, press.Dragged, press.IsIdle) = (target, target, false);
        target.PointerDown(new PointerData(id, press.Start, default, press.Start));
        Tell(target, PointerMoment.Down);
        Move(new PointerEvent(PointerPhase.Moved, id, now));
    }

    /// <summary>Whether the player has just pressed there, and something else comes or has come since, which he can't have seen yet.</summary>
    public bool IsHasty(Vector2 place)
    {
        Watch();
        return pressedAt is { } before && Vector2.Distance(before, place) < Jitter
            && (root.IsAwaiting() || App.Current.Clock.UnscaledNow < cameAt + Glance);
    }

    /// <summary>What lies now where he has pressed, and since when.</summary>
    void Watch()
    {
        if (pressedAt is { } place && Nearest(Hit(place), static target => target.TakesPress) is var now && now != lies)
            (lies, cameAt) = (now, App.Current.Clock.UnscaledNow);
    }

    void Tell(IPointerTarget? target, PointerMoment moment)
    {
        if (target is Component { IsRunning: true } widget)
            root.Touched?.Invoke(widget, moment);
    }

    void Move(in PointerEvent pointer)
    {
        if (!presses.TryGetValue(pointer.Id, out Press? press))
            return;
        press.LetGo();
        PointerData data = Data(pointer, press);
        press.Last = pointer.Position;
        if (press.IsDragging)
        {
            press.Dragged!.Drag(data);
        }
        else if (press.Dragged != null && Vector2.Distance(press.Start, pointer.Position) > DragDistance)
        {
            if (press.Pressed != press.Dragged)
            {
                press.Pressed?.PointerUp(data);
                press.Pressed = null;
            }
            press.IsDragging = true;
            press.Dragged.DragBegin(data);
            Tell(press.Dragged, PointerMoment.DragBegin);
            press.Dragged.Drag(data);
        }
        else if (press.Pressed is { } pressed && press.IsAway == (Nearest(Hit(pointer.Position), static target => target.TakesPress) == pressed))
        {
            press.IsAway = !press.IsAway;
            pressed.PointerStray(press.IsAway);
        }
    }

    void Up(in PointerEvent pointer)
    {
        if (!presses.Remove(pointer.Id, out Press? press))
            return;
        press.LetGo();
        PointerData data = Data(pointer, press);
        if (press.IsDragging && press.Pressed == null)
            pressedAt = null; // he has drawn there what lies there now
        else if (!press.IsHasty)
            (pressedAt, lies, cameAt) = (pointer.Position, press.Pressed, double.NegativeInfinity);
        if (press.IsDragging)
        {
            press.Dragged!.DragEnd(data);
            Tell(press.Dragged, PointerMoment.DragEnd);
        }
        if (press.Pressed is not { } pressed)
            return;
        pressed.PointerUp(data);
        Tell(pressed, PointerMoment.Up);
        if (!press.IsDragging && !press.IsHasty && pressed is Component component && component.IsRunning
            && Nearest(Hit(pointer.Position), static target => target.TakesPress) == pressed)
        {
            Tell(pressed, PointerMoment.Click);
            pressed.PointerClick(data);
        }
    }

    void Wheel(in PointerEvent pointer)
    {
        pressedAt = null; // what comes now was looked for
        var data = new PointerData(pointer.Id, pointer.Position, default, pointer.Position);
        for (SceneObject? thing = Hit(pointer.Position); thing != null; thing = thing.Parent)
        {
            if (thing.Get<IPointerTarget>() is { } target && target.PointerWheel(data, pointer.Wheel))
                return;
        }
    }

    /// <summary>Tells widgets what the pointer rests on. While the keys are in use that isn't meant, and would look chosen.</summary>
    void Hover(Vector2 place)
    {
        IPointerTarget? next = presses.ContainsKey(0) ? hovered : root.Keys.IsInUse ? null : Nearest(Hit(place), static target => target.TakesPress);
        if (next == hovered)
            return;
        IPointerTarget? before = hovered;
        hovered = next;
        if (before != root.Keys.Widget)
            before?.PointerExit();
        Tell(before, PointerMoment.Exit);
        next?.PointerEnter();
        Tell(next, PointerMoment.Enter);
    }

    static PointerData Data(in PointerEvent pointer, Press press) =>
        new(pointer.Id, pointer.Position, pointer.Position - press.Last, press.Start);

    static IPointerTarget? Nearest(SceneObject? thing, Func<IPointerTarget, bool> wants)
    {
        IPointerTarget? nearest = null;
        for (; thing != null; thing = thing.Parent)
        {
            if (thing.Get<CanvasGroup>() is { Interactable: false, Enabled: true })
                nearest = null; // all that was found below refuses
            if (nearest != null)
                continue;
            foreach (Component component in thing.Components)
            {
                if (component is IPointerTarget target && component.IsRunning && wants(target))
                    nearest = target;
            }
        }
        return nearest;
    }

    /// <summary>The highest widget at a place on the canvas, y up. Null lets the pointer through to the game.</summary>
    public SceneObject? Hit(Vector2 place)
    {
        foreach (UiLayer layer in root.Layers)
        {
            if (layer.Rect.Object.IsAlive() && layer.Rect.IsRunning && layer.Lets(place) && Hit(layer.Rect, place) is { } hit)
                return hit;
        }
        return null;
    }

    static SceneObject? Hit(RectTransform rect, Vector2 place)
    {
        if (rect.Group is { Enabled: true, BlocksRaycasts: false })
            return null;
        bool inside = rect.Contains(place);
        if (!inside && rect.Mask is { Enabled: true })
            return null;
        IReadOnlyList<SceneObject> children = rect.Object.Children;
        for (int i = children.Count - 1; i >= 0; i--)
        {
            if (children[i].Active && children[i].Get<RectTransform>() is { } child
                && child.Canvas is not { OverrideSorting: true, Enabled: true } && Hit(child, place) is { } hit)
            {
                return hit;
            }
        }
        return inside && Catches(rect.Object) ? rect.Object : null;
    }

    static bool Catches(SceneObject thing)
    {
        foreach (Component component in thing.Components)
        {
            if (component.IsRunning && component is Graphic { RaycastTarget: true } or IPointerTarget { TakesPress: true }
                or IPointerTarget { TakesDrag: true })
                return true;
        }
        return false;
    }
}
