namespace Vornhald.Framework;

/// <summary>The way to the framework for code outside the interface.</summary>
public partial class CoreMain
{
    /// <summary>Does nothing while no interface runs, as in a battle that a test drives alone.</summary>
    public static void SendUIMessage(string messageKey, object? userData = null)
    {
        if (UIComponent.IsRunning)
            UIComponent.Current.SendUIMessage(messageKey, userData);
    }
}
