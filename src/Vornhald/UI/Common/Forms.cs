namespace Vornhald.UI;

/// <summary>Forms that answer a question.</summary>
public static class Forms
{
    /// <summary>Opens a form and waits for its answer. One that closes without answering gives the other value.</summary>
    internal static async Task<R> Ask<F, R>(object? data, R otherwise) where F : UIFormBase, IAnswers<R>
    {
        F form = await UIComponent.Current.OpenAsync<F>(data, OpenMode.Cover);
        await Wait.Until(() => form.Answer.IsCompleted || form.HandleUIForm.Status != UIFromStatus.Open);
        return form.Answer.IsCompletedSuccessfully ? form.Answer.Result : otherwise;
    }
}

public interface IAnswers<R>
{
    Task<R> Answer { get; }
}
