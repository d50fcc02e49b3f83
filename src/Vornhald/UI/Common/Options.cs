namespace Vornhald.UI;

/// <summary>Toggles of which one is on.</summary>
public static class Options
{
    /// <summary>
    /// Binds toggles to the values of one setting. A value that no toggle stands for, as of an older edition, shows the last one.
    /// </summary>
    /// <returns>Shows what is set by now.</returns>
    public static Action Bind<T>(IReadOnlyList<Toggle> toggles, IReadOnlyList<T> values, Func<T> get, Action<T> set)
    {
        foreach ((Toggle toggle, T value) in toggles.Zip(values))
        {
            toggle.ValueChanged += on =>
            {
                if (on)
                    set(value);
            };
        }
        Show();
        return Show;

        void Show()
        {
            int chosen = values.ToList().IndexOf(get());
            foreach ((int place, Toggle toggle) in toggles.Index())
                toggle.SetWithoutNotify(place == (chosen < 0 ? toggles.Count - 1 : chosen));
        }
    }

    /// <summary>Opens a page when its tab is chosen, with a sound.</summary>
    public static void WhenChosen(this Toggle tab, Action open) => tab.ValueChanged += on =>
    {
        if (!on)
            return;
        Sounds.Play(Sounds.Tab);
        open();
    };
}
