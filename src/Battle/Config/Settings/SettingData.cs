using System.Reflection;

namespace Vornhald.Config;

/// <summary>
/// What the player has set, for the tavern and for a battle, which has it as <c>Services.Settings</c>. It goes with the account;
/// what belongs to the device itself are preferences.
/// </summary>
[SavedAs("Vornhald.PlayerData.SettingData")]
public sealed class SettingData
{
    public static readonly IReadOnlyList<int> TargetFrameList =
        [.. typeof(SettingData).GetProperty(nameof(TargetFrame))!.GetCustomAttribute<ChoiceAttribute>()!.Values.Cast<int>()];

    /// <summary>Told of a setting that has changed, so that whoever it concerns applies it.</summary>
    [field: ThreadStatic] public static event Action<SettingData>? Changed;

    // The settings stand here in the order in which the screen shows them, one line each. Files know a setting by its name.
    [Choice("Setting.Picture", GraphicLevel.Low, GraphicLevel.Medium, GraphicLevel.High)]
    public GraphicLevel GraphicLevel { get; set => Set(ref field, value); } = GraphicLevel.Medium;
    [Choice("Setting.Frames", 30, 45, 60)] public int TargetFrame { get; set => Set(ref field, value); } = 60; // as often as a battle moves
    [Choice("Setting.Joystick", JoyStickMode.Dynamic, JoyStickMode.Static)] public JoyStickMode JoyStickMode { get; set => Set(ref field, value); }
    [Switch("Setting.DamageText")] public bool DamageTextVisible { get; set => Set(ref field, value); } = true;
    [Switch("Setting.PerformanceMode")] public bool PerformanceMode { get; set => Set(ref field, value); }
    [Switch("Setting.CompatibilityMode")]
    public bool CompatibilityMode
    {
        get;
        set
        {
            GraphicLevel = GraphicLevel.Low; // both ways it begins with the lowest level
            Set(ref field, value);
        }
    }
    [Slider("Setting.Music", Mute = nameof(MusicMute))] public float MusicVolume { get; set => Set(ref field, value); } = 1;
    [Slider("Setting.Sounds", Mute = nameof(SfxMute))] public float SfxVolume { get; set => Set(ref field, value); } = 1;
    [Slider("Setting.Transparency")] public float Transparency { get; set => Set(ref field, value); } = 1; // of what flashes and burns
    [Setting] public bool MusicMute { get; set => Set(ref field, value); }
    [Setting] public bool SfxMute { get; set => Set(ref field, value); }

    /// <summary>The longest side of a battle's atlas that the computer should have to keep.</summary>
    public static int GetMaxTextureSize(GraphicLevel level) => (DeviceFacts.SystemMemoryMegabytes, level) switch
    {
        (_, < GraphicLevel.Low or > GraphicLevel.High) => throw new ArgumentOutOfRangeException(nameof(level), level, null),
        ( < 2000, not GraphicLevel.High) => 2048,
        ( >= 4000, not GraphicLevel.Low) => 8192,
        _ => 4096,
    };

    void Set<T>(ref T field, T value)
    {
        field = value;
        UseAccountSetting();
    }

    public void UseAccountSetting() => Changed?.Invoke(this);
}
