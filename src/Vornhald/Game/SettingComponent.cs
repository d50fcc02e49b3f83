namespace Vornhald.Game;

/// <summary>How fast the game runs, and whatever else the player's settings change outside the account.</summary>
public sealed class SettingComponent : FrameworkComponent
{
    /// <summary>Kept for the title, which doesn't know yet who plays.</summary>
    static readonly string[] buses = ["BGM", "SFX"];

    const string FullScreen = "FullScreen";

    readonly App app;
    readonly AudioSystem audio;
    readonly Preferences preferences;

    public SettingComponent(App app, AudioSystem audio, Preferences preferences)
    {
        (this.app, this.audio, this.preferences) = (app, audio, preferences);
        foreach (string name in buses)
        {
            Bus bus = audio.Mixer.Bus(name);
            (bus.Mute, bus.Volume) = (preferences.Get(name + "Mute", 0) != 0, Math.Clamp(preferences.Get(name + "Volume", 100), 0, 100) / 100f);
        }
        app.Display.IsFullScreen = preferences.Get(FullScreen, 1) != 0;
        SettingData.Changed += Apply;
    }

    /// <summary>The most pictures a second.</summary>
    public int FrameRate { get => app.Clock.FrameRate; set => app.Clock.FrameRate = value; }

    /// <summary>How fast the game runs, from 0 to 8 times as fast as usual.</summary>
    public float GameSpeed { get => app.Clock.Scale; set => app.Clock.Scale = value; }

    /// <summary>Goes on while the player looks at another window.</summary>
    public bool RunInBackground { get => app.RunInBackground; set => app.RunInBackground = value; }
    public bool NeverSleep { get => app.Display.NeverSleep; set => app.Display.NeverSleep = value; }
    /// <summary>Belongs to the computer, not to the account.</summary>
    [Switch("Setting.FullScreen")]
    public bool IsFullScreen
    {
        get => app.Display.IsFullScreen;
        set
        {
            app.Display.IsFullScreen = value;
            preferences.Set(FullScreen, value ? 1 : 0);
        }
    }

    public int SyncCount { get => app.Display.SyncCount; set => app.Display.SyncCount = value; }

    public override void Tick()
    {
        // Whoever lets the weapons work for him touches nothing for a while. Otherwise the screen rests as it does without the game.
        bool isFighting = BattleContext.Current is { Clock.IsPaused: false };
        if (NeverSleep != isFighting)
            NeverSleep = isFighting;
        // F11, or Alt and Enter, as everywhere.
        foreach (KeyEvent key in app.Input.Keys)
        {
            if (key is { IsDown: true, IsRepeat: false } && (key.Key == Key.F11 || key.Key == Key.Enter && key.HasAlt))
                IsFullScreen = !IsFullScreen;
        }
    }

    void Apply(SettingData settings)
    {
        FrameRate = settings.TargetFrame;
        (Bus music, Bus effects) = (audio.Mixer.Bus(buses[0]), audio.Mixer.Bus(buses[1]));
        (music.Volume, music.Mute) = (settings.MusicVolume, settings.MusicMute);
        (effects.Volume, effects.Mute) = (settings.SfxVolume, settings.SfxMute);
    }

    public override void OnShutdown()
    {
        SettingData.Changed -= Apply;
        KeepVolumes();
    }

    /// <summary>The game may end without a word, and nobody who has muted it wants to hear the next title.</summary>
    public void KeepVolumes()
    {
        foreach (string name in buses)
        {
            preferences.Set(name + "Mute", audio.Mixer.Bus(name).Mute ? 1 : 0);
            preferences.Set(name + "Volume", (int)MathF.Round(audio.Mixer.Bus(name).Volume * 100));
        }
    }
}
