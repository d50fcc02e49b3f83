namespace Vornhald.UI;

/// <summary>
/// What waits beyond the right edge and comes in for a while. In a very wide window that edge lies in sight, so it fades on
/// the way, and out there nobody can press it.
/// </summary>
static class Drawers
{
    public static Task Slide(this RectTransform place, float x, bool isIn, float seconds)
    {
        CanvasGroup seen = place.Object.GetOrAdd<CanvasGroup>();
        seen.BlocksRaycasts = isIn;
        seen.Fade(isIn ? 1 : 0, seconds).Forget();
        return place.Move(place.AnchoredPosition with { X = x }, seconds);
    }
}
