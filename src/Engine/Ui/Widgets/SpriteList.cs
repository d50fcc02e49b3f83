namespace Engine.Ui;

/// <summary>Pictures that a layout holds ready for its screen.</summary>
public sealed class SpriteList(IReadOnlyList<Sprite> sprites) : Component
{
    public IReadOnlyList<Sprite> Sprites { get; } = sprites;
}
