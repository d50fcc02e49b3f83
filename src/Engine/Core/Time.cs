namespace Engine;

/// <summary>The clock of this thread's application.</summary>
public static class Time
{
    public static float Delta => App.Current.Clock.Delta;
    public static float UnscaledDelta => App.Current.Clock.UnscaledDelta;
    public static double Now => App.Current.Clock.Now;
    public static long Frame => App.Current.Clock.Frame;
    public static float Scale { get => App.Current.Clock.Scale; set => App.Current.Clock.Scale = value; }
}
