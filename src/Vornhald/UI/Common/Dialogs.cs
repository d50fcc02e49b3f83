namespace Vornhald.UI;

/// <summary>Questions that a flow waits for.</summary>
public static class Dialogs
{
    /// <summary>True when the player confirms. The first press is answered, and no second one before he has seen the question.</summary>
    /// <param name="isEnd">Whether something ends for good, so that whoever presses without looking cancels.</param>
    public static Task<bool> Ask(string title, string content, string confirm, bool isEnd = false)
    {
        if (UIComponent.Current.Dialogs.IsComing(content))
            return Task.FromResult(false);
        var answer = new TaskCompletionSource<bool>();
        UniversalDialogData.Create(title, content)
            .AddCancelBtn(() => answer.TrySetResult(false), isMain: isEnd)
            .AddBtn(confirm, () => answer.TrySetResult(true));
        return answer.Task;
    }

    /// <summary>A warning whose answer can be given only after some seconds.</summary>
    public static Task<bool> Warn(string textKey, int seconds = 5)
    {
        var answer = new TaskCompletionSource<bool>();
        UniversalDialogData.Create(Ls("Warning"), Ls(textKey))
            .AddCancelBtn(() => answer.TrySetResult(false))
            .AddWarningBtn(Ls("Continue"), () => answer.TrySetResult(true), seconds);
        return answer.Task;
    }

    /// <summary>Something to know, with one button. The task ends when it has been read.</summary>
    public static Task Tell(string title, string content)
    {
        if (UIComponent.Current.Dialogs.IsComing(content))
            return Task.CompletedTask;
        var read = new TaskCompletionSource();
        UniversalDialogData.Create(title, content).AddOkBtn(read.SetResult);
        return read.Task;
    }
}
