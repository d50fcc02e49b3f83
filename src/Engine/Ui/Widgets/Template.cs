namespace Engine.Ui;

/// <summary>A part of a layout that doesn't show itself, but is copied as often as a screen needs it.</summary>
public sealed class Template(Func<SceneObject, SceneObject> copy) : Component
{
    /// <summary>A copy as the last child of the parent.</summary>
    public SceneObject Make(SceneObject parent) => copy(parent);
}
