namespace Vornhald.Framework;

/// <summary>
/// The game as account, content and services know it: all that they need of it, and nothing of its screens, which hear of them by
/// <see cref="TavernNews"/>.
/// </summary>
public abstract class Host : IDisposable
{
    [ThreadStatic] static Host? current;

    protected Host(App app)
    {
        current = this;
        App = app;
        Preferences = new Preferences(Private("settings.json"), app.Log);
        Texts = new TextTables(app.Options.ContentFolder, app.Log) { Known = { ["SteeringKeys"] = () => app.Display.SteeringKeys } };
    }

    public static string AppVersion { get; } = typeof(Host).Assembly.GetName().Version!.ToString(3);

    /// <summary>The game of this thread's application.</summary>
    public static Host Current => current ?? throw new InvalidOperationException("No game runs on this thread.");
    public static bool IsRunning => current != null;

    public App App { get; }
    public Preferences Preferences { get; }
    public TextTables Texts { get; }
    public UIMessages Messages { get; } = new();
    public abstract ServerComponent Server { get; }
    public abstract IAnalytics Analytics { get; }

    /// <summary>Made up once for this computer.</summary>
    public string DeviceId
    {
        get
        {
            const string Key = "DeviceId";
            if (!Preferences.Has(Key))
                Preferences.Set(Key, Guid.NewGuid().ToString("N"));
            return Preferences.Get(Key, "");
        }
    }

    /// <summary>Where a file of this name stands in the private folder.</summary>
    public string Private(string name) => Path.Combine(App.Options.PrivateFolder, name);

    /// <summary>Every change that matters ends with this.</summary>
    public abstract void SaveAccount();

    public virtual void Dispose() => current = null;
}
