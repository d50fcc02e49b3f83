using SDL;

namespace Engine.Ui;

/// <summary>The clipboard of the system; without a window one of the game's own.</summary>
public static class Clipboard
{
    static string own = "";

    public static string Text
    {
        get => HasVideo ? SDL3.SDL_GetClipboardText() ?? "" : own;
        set
        {
            own = value;
            if (HasVideo)
                SDL3.SDL_SetClipboardText(value);
        }
    }

    static bool HasVideo => SDL3.SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) != 0;
}
