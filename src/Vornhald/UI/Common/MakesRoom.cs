using SkiaSharp;

namespace Vornhald.UI;

/// <summary>
/// Keeps a short list company and goes when the list needs the room. In a layout: <c>use Host Host b 0,230 beside=ScrollView</c>.
/// </summary>
public sealed class MakesRoom(string list) : Component
{
    ScrollRect? neighbour;

    protected override void OnUpdate()
    {
        neighbour ??= Object.Parent!.Find(list)!.Get<ScrollRect>()!;
        SKRect view = ScreenSpace.Area(neighbour.Rect), own = ScreenSpace.Area(this.Rect());
        bool isRoom = ScreenSpace.Area(neighbour.Content!).Bottom < own.Top || own.Left > view.Right || own.Right < view.Left;
        Object.GetOrAdd<CanvasGroup>().Alpha = isRoom ? 1 : 0;
    }

    internal static void Add(SceneObject thing, string list) => thing.Add(new MakesRoom(list));
}
