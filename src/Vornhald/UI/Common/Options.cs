namespace Vornhald.UI;

/// <summary>Toggles of which one is on.</summary>
public static class Options
{
    /// <summary>For the values of one setting. A value that no toggle stands for shows the last one.</summary>
    public static void Bind<T>(IReadOnlyList<Toggle> toggles, IReadOnlyList<T> values, Func<T> get, Action<T> set)
    {
        int chosen = values.ToList().IndexOf(get());
        for (int i = 0; i < toggles.Count; i++)
        {
            T value = values[i];
            toggles[i].SetWithoutNotify(i == (chosen < 0 ? toggles.Count - 1 : chosen));
            toggles[i].ValueChanged += on =>
            {
                if (on)
                    set(value);
            };
        }
    }

    /// <summary>For tabs.</summary>
    public static void WhenChosen(this Toggle tab, Action open) => tab.ValueChanged += on =>
    {
        if (!on)
            return;
        Sounds.Play(Sounds.Tab);
        open();
    };
}
