namespace Engine.Ui;

/// <summary>
/// Plays the named states of a layout. One that the layout doesn't have still runs and ends, so that no screen hangs on
/// missing art: names with "Disappear" or "Close" fade out, all others in.
/// </summary>
public sealed class Animator : Component
{
    /// <summary>The child that grows or shrinks in the two states that stand in for missing ones.</summary>
    static readonly string[] panels = ["Panel", "Background", "Bg"];

    readonly Dictionary<string, LayoutState> states = [];
    LayoutState? playing;
    /// <summary>A stand-in by which it has gone: no state of its own takes that back.</summary>
    LayoutState? gone;
    TaskCompletionSource? done;
    string playingName = "";
    float time;

    public IEnumerable<string> States => states.Keys;

    /// <summary>A number that a state gives on its way.</summary>
    public event Action<int>? Signal;

    public void Add(LayoutState state) => states[state.Name] = state;

    /// <summary>Completes at the end of the state, or when another takes its place.</summary>
    public Task Play(string state)
    {
        if (playing is { } before)
            Show(before, before.Seconds); // or what it has begun would stay half-way
        Stop();
        if (gone != null)
            Show(gone, 0);
        playingName = state;
        bool goes = state.Contains("isappear") || state.Contains("Close") || state.Contains("Hide");
        playing = states.TryGetValue(state, out LayoutState? own) ? own : StandIn(goes);
        gone = own == null && goes ? playing : null;
        time = 0;
        done = new TaskCompletionSource();
        Task ended = done.Task;
        Show(playing, 0);
        if (!IsRunning)
            Advance(float.MaxValue / 2); // nobody sees it
        return ended;
    }

    LayoutState StandIn(bool goes)
    {
        var state = new LayoutState(playingName, goes ? 0.2f : 0.25f);
        state.Tracks.Add(goes ? new("", "alpha", 1, 0, Ease.In, 0, 0.2f) : new("", "alpha", 0, 1, Ease.Out, 0, 0.2f));
        if (Array.Find(panels, name => Object.Find(name) != null) is { } panel)
        {
            float size = Object.Find(panel)!.Rect().Scale.X; // a broad window may show it larger
            state.Tracks.Add(goes ? new(panel, "scale", size, 0.96f * size, Ease.In, 0, 0.2f)
                : new(panel, "scale", 0.92f * size, size, Ease.BackOut, 0, 0.25f));
        }
        return state;
    }

    void Stop()
    {
        playing = null;
        TaskCompletionSource? ended = done;
        done = null; // who waits for it may play the next state at once
        ended?.TrySetResult();
    }

    /// <summary>Jumps to the end of the running state; its remaining signals are given.</summary>
    public void Skip() => Advance(float.MaxValue / 2);

    protected override void OnUpdate() => Advance(Time.Delta);

    protected override void OnDisable()
    {
        if (!IsDestroyed)
            Skip();
    }

    protected override void OnDestroy() => Stop();

    void Advance(float seconds)
    {
        if (playing is not { } state)
            return;
        float before = time;
        time = Math.Min(state.Seconds, time + seconds);
        if (!Object.IsDestroyed)
            Show(state, time);
        foreach ((int signal, float at) in state.Signals)
        {
            if (at <= time && (at > before || before == 0 && at <= 0))
                Signal?.Invoke(signal);
        }
        if (playing == state && time >= state.Seconds)
            Stop();
    }

    void Show(LayoutState state, float moment)
    {
        foreach (LayoutTrack track in state.Tracks)
        {
            SceneObject target = track.Path == "" ? Object : Object.Find(track.Path)
                ?? throw new InvalidOperationException($"The state \"{state.Name}\" moves \"{track.Path}\", which {Object.Path} doesn't have.");
            float length = track.End - track.Start;
            float share = length <= 0 ? moment >= track.End ? 1 : 0 : Math.Clamp((moment - track.Start) / length, 0, 1);
            LayoutStates.Properties[track.Property](target, track.From + (track.To - track.From) * Tweens.Curve(track.Ease, share));
        }
    }
}
