namespace Engine.Ui;

/// <summary>Pictures that a layout holds ready for its screen.</summary>
public sealed class SpriteList(IReadOnlyList<Sprite> sprites) : Component
{
    public IReadOnlyList<Sprite> Sprites { get; } = sprites;
}

/// <summary>A part of a layout that doesn't show itself, but is copied as often as a screen needs it.</summary>
public sealed class Template(Func<SceneObject, SceneObject> copy) : Component
{
    /// <summary>A copy as the last child of the parent.</summary>
    public SceneObject Make(SceneObject parent) => copy(parent);
}
