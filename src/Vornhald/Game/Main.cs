namespace Vornhald.Game;

/// <summary>What all code of the game may ask for by name.</summary>
public static partial class Main
{
    /// <summary>A text of the table "Script" in the player's language.</summary>
    public static string Ls(string key, params ReadOnlySpan<object?> arguments) => UIComponent.Current.ScriptText(key, arguments);

    /// <summary>Every change that matters ends with this.</summary>
    public static void SaveAccount()
    {
        if (GameHost.IsRunning)
            GameHost.Current.SaveAccount();
    }
}
