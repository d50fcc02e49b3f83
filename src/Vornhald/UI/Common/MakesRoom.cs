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
        bool isRoom = Edge(neighbour.Content!, -0.5f) > Edge(this.Rect(), 0.5f)
            || Math.Abs(neighbour.Rect.Center.X - this.Rect().Center.X) > UiRoot.CanvasSize.X / 2; // on the other page
        Object.GetOrAdd<CanvasGroup>().Alpha = isRoom ? 1 : 0;
    }

    static float Edge(RectTransform rect, float side) => rect.Center.Y + side * rect.Size.Y;

    internal static void Add(SceneObject thing, string list) => thing.Add(new MakesRoom(list));
}
