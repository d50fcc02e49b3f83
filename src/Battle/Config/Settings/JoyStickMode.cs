namespace Vornhald.Config;

/// <summary>Where the joystick is: below the finger, or always at the same place.</summary>
[SavedAs("Vornhald.PlayerData.JoyStickMode")]
public enum JoyStickMode
{
    Dynamic,
    Static,
}
