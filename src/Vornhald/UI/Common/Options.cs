namespace Vornhald.UI;

/// <summary>Exclusive toggles that stand for the values of one setting.</summary>
public static class Options
{
    /// <summary>Shows the value that is set; a value that no toggle stands for shows the last one.</summary>
    public static void Bind<T>(IReadOnlyList<Toggle> toggles, IReadOnlyList<T> values, Func<T> get, Action<T> set)
    {
        int chosen = values.ToList().IndexOf(get());
        for (int i = 0; i < toggles.Count; i++)
        {
            T value = values[i];
            toggles[i].SetWithoutNotify(i == (chosen < 0 ? toggles.Count - 1 : chosen));
            toggles[i].ValueChanged += on =>
            {
                if (!on)
                    return;
                set(value);
            };
        }
    }
}
