namespace Vornhald.UI;

static class ByItself
{
    /// <summary>Where there is nothing to choose, it goes on after a while; whoever presses is quicker.</summary>
    public static async Task PressAfter(this Button button, double seconds, CancellationToken released)
    {
        await Wait.Seconds(seconds, released);
        button.Press();
    }
}
