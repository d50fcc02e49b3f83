using System.ComponentModel;
using System.Diagnostics;

namespace Vornhald.UI;

/// <summary>Pages that the player reads outside of the game.</summary>
public static class Browser
{
    /// <summary>False when it is no page of the web, or nothing here shows one.</summary>
    public static bool Open(string? address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? page) || page.Scheme is not ("https" or "http"))
            return false;
        try
        {
            Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true });
            return true;
        }
        catch (Win32Exception error)
        {
            Log.Warning($"No browser opens {page.InLog()}: {error.Message}");
            return false;
        }
    }

    /// <summary>Where the system has a window for folders, it shows this one.</summary>
    public static void OpenFolder(string folder)
    {
        try
        {
            Process.Start(new ProcessStartInfo(folder) { UseShellExecute = true });
        }
        catch (Win32Exception error)
        {
            Log.Info($"Nothing shows the folder {folder}: {error.Message}");
        }
    }
}
