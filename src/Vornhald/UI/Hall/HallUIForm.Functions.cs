namespace Vornhald.UI;

// What the places of the hall do.
public sealed partial class HallUIForm
{
    public static void OnClickFunction(TouchFunction touched)
    {
        if (touched.Screen == typeof(ChaoticSpaceUIForm))
            ChaoticSpaceUIForm.Visit().Forget(); // who isn't on the boards yet signs first
        else if (touched.Screen == typeof(MapOverseaUIForm))
            GoOut().Forget();
        else
            UIComponent.Current.Open(touched.Screen);
    }

    /// <summary>Whoever goes out is caught first, unless the player looks at something else meanwhile.</summary>
    internal static async Task GoOut()
    {
        if (GameHost.Current.Hall is not { Walker: var hero } hall)
            return;
        hall.EndErrand(); // or he would still reach a sign, and its page would come first
        await Wait.Until(() => !hero.IsPutDown); // he may have come back from the map just now
        if (hero.IsHeld)
            return; // one way out is enough
        await hero.Catch();
        if (UIComponent.Current is { Top: HallUIForm, IsBetweenForms: false })
            UIComponent.Current.Open<MapOverseaUIForm>();
        else
            await hero.PutDown();
    }
}
