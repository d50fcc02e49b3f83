namespace Vornhald.UI;

/// <summary>The way to the account server, which the title screen looks for while the player reads, and again when he starts.</summary>
sealed class ServerSearch
{
    /// <summary>The order of dialogs that nothing else may cover.</summary>
    public const int BlockingOrder = 101;

    Task search = Task.CompletedTask;

    static GameHost Game => GameHost.Current;

    public bool IsFound { get; private set; }
    /// <summary>Nobody plays without it.</summary>
    public bool IsForced { get; private set; }

    /// <summary>Joins a search that is under way.</summary>
    public Task Try() => search.IsCompleted ? search = Find() : search;

    async Task Find()
    {
        (IsFound, IsForced) = await Game.AccountServices.Init(Game.Channel);
        Game.AccountServices.SynchronizeWebTime().Forget();
    }

    /// <summary>Asked anew at each press: one failure must not shut the door until the next start.</summary>
    public async Task Insist()
    {
        while (!IsFound)
        {
            await Try();
            if (IsFound || !IsForced)
                return;
            await Wait.Seconds(1);
            await AskToTryAgain();
        }
    }

    public static Task AskToTryAgain(bool canLeave = false)
    {
        var again = new TaskCompletionSource();
        UniversalDialogData question = UniversalDialogData.Create(Ls("Tip"), Ls(Game.AccountServices.IsAnswered ? "Tip.ServerConfused" : "Tip.NetworkError"))
            .AddBtn(Ls("TryAgain"), again.SetResult);
        if (canLeave)
            question.AddBtn(Ls("Exit"), App.Current.Quit);
        return again.Task;
    }
}
