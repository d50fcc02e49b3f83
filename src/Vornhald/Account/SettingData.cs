namespace Vornhald.PlayerData;

/// <summary>Settings that go with the account. Those of the device itself are preferences.</summary>
[SavedAs("Vornhald.PlayerData.SettingData")]
public sealed class SettingData : IBattleSettings
{
    public static readonly IReadOnlyList<int> TargetFrameList = [30, 45, 60];

    float m_Transparency = 1, m_MusicVolume = 1, m_SfxVolume = 1;
    bool m_MusicMute, m_SfxMute, m_DamageTextVisible = true;
    GraphicLevel m_GraphicLevel = GraphicLevel.Medium;
    int m_TargetFrame = 60; // as often as a battle moves
    JoyStickMode m_JoyStickMode;
    bool m_CompatibilityMode, m_PerformanceMode;

    /// <summary>Whoever a setting concerns applies it then.</summary>
    [field: ThreadStatic] public static event Action<SettingData>? Changed;

    public float Transparency { get => m_Transparency; set => Set(ref m_Transparency, value); }
    public float MusicVolume { get => m_MusicVolume; set => Set(ref m_MusicVolume, value); }
    public float SfxVolume { get => m_SfxVolume; set => Set(ref m_SfxVolume, value); }
    public bool MusicMute { get => m_MusicMute; set => Set(ref m_MusicMute, value); }
    public bool SfxMute { get => m_SfxMute; set => Set(ref m_SfxMute, value); }
    public bool DamageTextVisible { get => m_DamageTextVisible; set => Set(ref m_DamageTextVisible, value); }
    public GraphicLevel GraphicLevel { get => m_GraphicLevel; set => Set(ref m_GraphicLevel, value); }
    public int TargetFrame { get => m_TargetFrame; set => Set(ref m_TargetFrame, value); }
    public JoyStickMode JoyStickMode { get => m_JoyStickMode; set => Set(ref m_JoyStickMode, value); }
    /// <summary>For graphics that can do little: choosing it, or leaving it, starts again at the lowest level.</summary>
    public bool CompatibilityMode
    {
        get => m_CompatibilityMode;
        set
        {
            m_GraphicLevel = GraphicLevel.Low;
            Set(ref m_CompatibilityMode, value);
        }
    }

    public bool PerformanceMode { get => m_PerformanceMode; set => Set(ref m_PerformanceMode, value); }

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
