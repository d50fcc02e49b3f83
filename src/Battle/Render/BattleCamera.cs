namespace Vornhald.Battle.Render;

/// <summary>The view of the battle: follows the hero or whatever the battle shows instead, zooms and shakes.</summary>
public sealed class BattleCamera(CenterControlComponent center) : ICameraControlComponent, IBattleCamera
{
    public CameraRig Rig { get; } = new();
    public float CameraRectHeight => 2 * Rig.Size;
    public float CameraRectWidth => CameraRectHeight * SpriteView.Aspect;
    public Vector2 Field => ICameraControlComponent.FieldOf(2 * Math.Max(Rig.Size, Rig.SizeToCome));
    public float Size { get => Rig.Size; set => Rig.Zoom(value, 0); }

    public float MoveUp { get; set; }

    public void Zoom(float size, float seconds) => Rig.Zoom(size, seconds);
    public void FinishZoom() => Rig.FinishZoom();
    public void FindHero() => Rig.Force(center.PlayerPos + new Vector2(0, MoveUp));
    public void ShakeCamera(float intensity, float seconds) => Rig.Shake(intensity, seconds);

    public void Advance(float seconds)
    {
        Rig.Target = center.Position + new Vector2(0, MoveUp);
        Rig.Advance(seconds);
    }
}
