namespace Vornhald.UI;

/// <summary>A figure that is looked at in every frame, so that its label is written only when it changes.</summary>
struct Shown
{
    int? last;

    public bool Changes(int value)
    {
        if (value == last)
            return false;
        last = value;
        return true;
    }

    /// <summary>What is left until then, written anew each second.</summary>
    public void CountDown(RichText label, DateTime end, string before = "")
    {
        TimeSpan left = TrustedClock.Until(end);
        if (Changes((int)left.TotalSeconds))
            label.Text = before + left.AsTimeLeft();
    }

    /// <summary>When there will be something new. Without a date it tells nothing.</summary>
    public void NewIn(RichText label, DateTime? next)
    {
        TimeSpan left = next is { } time ? TrustedClock.Until(time) : TimeSpan.Zero;
        label.Object.Active = left > TimeSpan.Zero;
        if (left > TimeSpan.Zero && Changes((int)left.TotalSeconds))
            label.Text = left.Days >= 1 ? left.AsTimeLeft() : Ls("DailyTaskUI.Left", left.AsTimeLeft());
    }
}
