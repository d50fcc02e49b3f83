namespace Vornhald.UI;

// What the places of the hall do.
public sealed partial class HallUIForm
{
    static readonly Dictionary<string, Func<Task>> functions = new()
    {
        ["Quendrel"] = static () => UIComponent.Current.OpenAsync<MapOverseaUIForm>(),
    };

    /// <summary>Places whose screens aren't there yet do nothing.</summary>
    public static Task OnClickFunction(string functionName) =>
        functions.TryGetValue(functionName, out Func<Task>? open) ? open() : Task.CompletedTask;
}
