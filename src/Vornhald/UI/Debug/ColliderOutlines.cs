using SkiaSharp;

namespace Vornhald.UI;

/// <summary>Draws where bodies touch others, over the picture of a battle.</summary>
sealed class ColliderOutlines : IDrawable
{
    [ThreadStatic] static ColliderOutlines? shown;

    static readonly SKPaint pen = new() { Style = SKPaintStyle.Stroke, StrokeWidth = 3, Color = new(0xFF, 0xC2, 0x3D), IsAntialias = true };

    public static bool Shown
    {
        get => shown != null;
        set
        {
            if (value == Shown)
                return;
            if (shown != null)
                App.Current.StopDrawing(shown);
            shown = value ? new ColliderOutlines() : null;
            if (shown != null)
                App.Current.Draw(shown);
        }
    }

    /// <summary>The place in the order of layers: above the battle, below the interface.</summary>
    public int Order => 1;

    public void Draw(IDisplay display)
    {
        if (BattleContext.Current is not { } battle || battle.Get<RenderList>().View is not { } view)
            return;
        float unit = UiRoot.CanvasSize.Y / (2 * view.HalfHeight);
        SKCanvas canvas = display.Canvas;
        canvas.Save();
        canvas.Translate(UiRoot.CanvasSize.X / 2, UiRoot.CanvasSize.Y / 2);
        canvas.Scale(unit, -unit);
        canvas.Translate(-view.Center.X, -view.Center.Y);
        pen.StrokeWidth = 3 / unit;
        foreach (Entity body in battle.World.Query<ColliderShape2D, LocalToWorld>(typeof(Destroy)).ToList())
        {
            ColliderShape2D shape = battle.World.Get<ColliderShape2D>(body);
            Matrix3x2 place = battle.World.Get<LocalToWorld>(body).Value;
            canvas.Save();
            canvas.Concat(new SKMatrix(place.M11, place.M21, place.M31, place.M12, place.M22, place.M32, 0, 0, 1));
            if (shape.ShapeType == ShapeType.Circle)
                canvas.DrawCircle(shape.Center.X, shape.Center.Y, shape.Radius, pen);
            else
                canvas.DrawRect(SKRect.Create(shape.Center.X - shape.Size.X / 2, shape.Center.Y - shape.Size.Y / 2, shape.Size.X, shape.Size.Y), pen);
            canvas.Restore();
        }
        canvas.Restore();
    }
}
