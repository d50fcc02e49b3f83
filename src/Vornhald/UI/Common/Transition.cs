namespace Vornhald.UI;

/// <summary>A wave that covers the screen while what lies below changes.</summary>
public sealed class Transition : UIGroupBase
{
    RectTransform m_CurtainRectTransform;

    /// <summary>Ends when the screen is covered.</summary>
    public static async Task Show()
    {
        Transition wave = await UIComponent.Current.Overlay<Transition>();
        wave.m_CurtainRectTransform.Object.Active = true;
        Sounds.Play("event:/UI/Effect/UI-WetTransition-Open");
        await wave.SceneObject.Get<Animator>()!.Play("Show");
    }

    public static async Task Hide()
    {
        Transition wave = await UIComponent.Current.Overlay<Transition>();
        Sounds.Play("event:/UI/Effect/UI-WetTransition-Close");
        await wave.SceneObject.Get<Animator>()!.Play("Hide");
        wave.m_CurtainRectTransform.Object.Active = false;
    }
}
