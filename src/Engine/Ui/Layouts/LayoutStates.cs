using System.Numerics;

namespace Engine.Ui;

/// <summary>The properties that layouts can animate.</summary>
static class LayoutStates
{
    public static readonly Dictionary<string, Action<SceneObject, float>> Properties = new()
    {
        ["alpha"] = static (thing, value) =>
        {
            if (thing.Get<CanvasGroup>() is { } group)
                group.Alpha = value;
            else if (thing.Get<Graphic>() is { } graphic && thing.Children.Count == 0)
                graphic.Alpha = value;
            else
                thing.Add<CanvasGroup>().Alpha = value;
        },
        ["x"] = static (thing, value) => thing.Rect().AnchoredPosition = thing.Rect().AnchoredPosition with { X = value },
        ["y"] = static (thing, value) => thing.Rect().AnchoredPosition = thing.Rect().AnchoredPosition with { Y = value },
        ["scale"] = static (thing, value) => thing.Rect().Scale = new Vector2(value),
        ["rotation"] = static (thing, value) => thing.Rect().Rotation = value,
        ["fill"] = static (thing, value) => (thing.Get<Image>() ?? throw new InvalidOperationException($"{thing.Path} is no image.")).FillAmount = value,
        ["active"] = static (thing, value) => thing.Active = value >= 0.5f,
    };
}
