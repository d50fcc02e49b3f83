using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Translates the events of the operating system into those of the game.</summary>
sealed unsafe class WindowEvents(Func<Vector2, Vector2> toCanvas)
{
    static readonly Dictionary<SDL_Keycode, Key> keys = new()
    {
        [SDL_Keycode.SDLK_UP] = Key.Up, [SDL_Keycode.SDLK_DOWN] = Key.Down,
        [SDL_Keycode.SDLK_LEFT] = Key.Left, [SDL_Keycode.SDLK_RIGHT] = Key.Right,
        [SDL_Keycode.SDLK_ESCAPE] = Key.Escape, [SDL_Keycode.SDLK_AC_BACK] = Key.Escape,
        [SDL_Keycode.SDLK_RETURN] = Key.Enter, [SDL_Keycode.SDLK_KP_ENTER] = Key.Enter,
        [SDL_Keycode.SDLK_SPACE] = Key.Space, [SDL_Keycode.SDLK_TAB] = Key.Tab,
        [SDL_Keycode.SDLK_BACKSPACE] = Key.Backspace, [SDL_Keycode.SDLK_DELETE] = Key.Delete,
        [SDL_Keycode.SDLK_HOME] = Key.Home, [SDL_Keycode.SDLK_END] = Key.End,
        [SDL_Keycode.SDLK_LSHIFT] = Key.Shift, [SDL_Keycode.SDLK_RSHIFT] = Key.Shift,
        [SDL_Keycode.SDLK_LCTRL] = Key.Control, [SDL_Keycode.SDLK_RCTRL] = Key.Control,
        [SDL_Keycode.SDLK_LGUI] = Key.Control, [SDL_Keycode.SDLK_RGUI] = Key.Control, // copies and pastes on a Mac
        [SDL_Keycode.SDLK_A] = Key.A, [SDL_Keycode.SDLK_C] = Key.C, [SDL_Keycode.SDLK_V] = Key.V,
        [SDL_Keycode.SDLK_X] = Key.X, [SDL_Keycode.SDLK_Z] = Key.Z, [SDL_Keycode.SDLK_R] = Key.R, [SDL_Keycode.SDLK_N] = Key.N,
        [SDL_Keycode.SDLK_LALT] = Key.Alt, [SDL_Keycode.SDLK_RALT] = Key.Alt,
        [SDL_Keycode.SDLK_F11] = Key.F11, [SDL_Keycode.SDLK_F12] = Key.F12,
    };

    const ulong EchoNanoseconds = 40_000_000; // no finger clicks twice in that time, but a late frame hears two clicks at once

    static readonly SDL_Scancode[] steering =
        [SDL_Scancode.SDL_SCANCODE_W, SDL_Scancode.SDL_SCANCODE_A, SDL_Scancode.SDL_SCANCODE_S, SDL_Scancode.SDL_SCANCODE_D];

    /// <summary>A French keyboard has Z Q S D there.</summary>
    public static string SteeringKeys => string.Join('\u00A0', steering.Select(static place =>
        SDL_GetKeyName(SDL_GetKeyFromScancode(place, SDL_Keymod.SDL_KMOD_NONE, key_event: true))));

    readonly List<SDL_FingerID> fingers = []; // place 0 becomes pointer 1
    (ulong Time, float X, float Y) lastDown;
    bool isEcho;

    public void Handle(in SDL_Event next, InputState input)
    {
        switch (next.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
                input.QuitAsked = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                input.HasFocus = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                input.HasFocus = false;
                input.ReleaseKeys(); // their release goes to another window
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                input.IsMinimised = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
            case SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED:
                input.IsMinimised = false;
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                Point(input, PointerPhase.Moved, 0, next.motion.x, next.motion.y);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP
                when next.button.Button != SDLButton.SDL_BUTTON_LEFT:
                break;
            // Where window managers look at clicks first, a quick one comes a second time.
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when next.button.timestamp - lastDown.Time < EchoNanoseconds
                && (next.button.x, next.button.y) == (lastDown.X, lastDown.Y):
                isEcho = true;
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when isEcho:
                isEcho = false;
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN:
                lastDown = (next.button.timestamp, next.button.x, next.button.y);
                SDL_CaptureMouse(true); // a drag goes on outside the window
                Point(input, PointerPhase.Down, 0, next.button.x, next.button.y);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                SDL_CaptureMouse(false);
                Point(input, PointerPhase.Up, 0, next.button.x, next.button.y);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                Vector2 place = toCanvas(new Vector2(next.wheel.mouse_x, next.wheel.mouse_y));
                input.Add(new PointerEvent(PointerPhase.Wheel, 0, place, new Vector2(next.wheel.x, next.wheel.y)));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
            case SDL_EventType.SDL_EVENT_FINGER_UP:
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                Touch(input, next.tfinger, next.Type);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
            case SDL_EventType.SDL_EVENT_KEY_UP:
                if (Translate(next.key) is var key and not Key.None)
                    input.Add(new KeyEvent(key, next.Type == SDL_EventType.SDL_EVENT_KEY_DOWN, next.key.repeat));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                input.Add(new TextEvent(next.text.GetText() ?? ""));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                input.Add(new TextEvent(next.edit.GetText() ?? "", IsComposing: true));
                break;
        }
    }

    void Point(InputState input, PointerPhase phase, int id, float x, float y) =>
        input.Add(new PointerEvent(phase, id, toCanvas(new Vector2(x, y))));

    void Touch(InputState input, in SDL_TouchFingerEvent touch, SDL_EventType type)
    {
        int place = fingers.IndexOf(touch.fingerID);
        if (type == SDL_EventType.SDL_EVENT_FINGER_DOWN && place < 0)
        {
            place = fingers.IndexOf(default);
            if (place < 0)
                fingers.Add(touch.fingerID);
            else
                fingers[place] = touch.fingerID;
            place = fingers.IndexOf(touch.fingerID);
        }
        if (place < 0)
            return;
        PointerPhase phase = type switch
        {
            SDL_EventType.SDL_EVENT_FINGER_DOWN => PointerPhase.Down,
            SDL_EventType.SDL_EVENT_FINGER_MOTION => PointerPhase.Moved,
            _ => PointerPhase.Up,
        };
        int width, height;
        SDL_GetWindowSize(SDL_GetWindowFromID(touch.windowID), &width, &height);
        Point(input, phase, place + 1, touch.x * width, touch.y * height);
        if (phase == PointerPhase.Up)
            fingers[place] = default;
    }

    /// <summary>
    /// The four keys that steer and the numbers lie in the same place on every keyboard, whatever is printed on them. As part
    /// of a shortcut the letter counts.
    /// </summary>
    static Key Translate(in SDL_KeyboardEvent press)
    {
        bool isShortcut = (press.mod & (SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_GUI)) != 0;
        Key steering = press.scancode switch
        {
            SDL_Scancode.SDL_SCANCODE_W => Key.W,
            SDL_Scancode.SDL_SCANCODE_A => Key.A,
            SDL_Scancode.SDL_SCANCODE_S => Key.S,
            SDL_Scancode.SDL_SCANCODE_D => Key.D,
            SDL_Scancode.SDL_SCANCODE_1 or SDL_Scancode.SDL_SCANCODE_KP_1 => Key.One,
            SDL_Scancode.SDL_SCANCODE_2 or SDL_Scancode.SDL_SCANCODE_KP_2 => Key.Two,
            SDL_Scancode.SDL_SCANCODE_3 or SDL_Scancode.SDL_SCANCODE_KP_3 => Key.Three,
            SDL_Scancode.SDL_SCANCODE_4 or SDL_Scancode.SDL_SCANCODE_KP_4 => Key.Four,
            _ => Key.None,
        };
        return steering != Key.None && !isShortcut ? steering : keys.GetValueOrDefault(press.key);
    }
}
