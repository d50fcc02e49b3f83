namespace Vornhald.UI;

/// <summary>
/// What a form is opened with, or a cell made with, so that nothing else compiles. Most take one kind of thing, as a
/// <see cref="BaseUIForm{T}"/>, <see cref="PageUIForm{T}"/>, <see cref="WindowUIGroup{T}"/> or <see cref="Cell{T}"/>, and find
/// it in Given. Whoever takes several kinds, or can do without, names each and looks at UserData.
/// </summary>
public interface ITakes<in T>;

/// <summary>Opens forms and fills lists by the name of their class: <c>HeroPreviewUIForm.Open(hero)</c>.</summary>
public static class Givers
{
    extension<F, T>(F) where F : UIFormBase, ITakes<T>
    {
        public static void Open(T given, OpenMode openMode = OpenMode.Cover, Action<F>? onOpen = null) =>
            UIComponent.Current.Open(typeof(F), openMode, given, onOpen == null ? null : form => onOpen((F)form));

        /// <summary>Gives the form once it is open. Fails with the reason when it can't be loaded.</summary>
        public static Task<F> OpenAsync(T given, OpenMode openMode = OpenMode.Cover) => UIComponent.Current.OpenAsync<F>(given, openMode);

        /// <summary>Ends when the player has left it.</summary>
        public static Task Visit(T given, CancellationToken cancellation = default) => UIComponent.Current.Visit<F>(given, cancellation);
    }

    extension<F, T, R>(F) where F : UIFormBase, ITakes<T>, IAnswers<R>
    {
        /// <summary>Waits for its answer. A form that closes without answering gives the other value.</summary>
        public static Task<R> Ask(T given, R otherwise) => Forms.Ask<F, R>(given, otherwise);
    }

    extension<C, T>(C) where C : UIGroupBase, ITakes<T>
    {
        /// <summary>
        /// Fills a list anew, in the order of the data. Each cell is the layout of its class, and is released with the owner.
        /// A newer call takes the place of one that is still at work.
        /// </summary>
        public static Task<List<C>> Fill(UIBase owner, RectTransform content, IEnumerable<T> data, Action<C>? ready = null) =>
            Cells.Fill(owner, content, data.Select(static object? (given) => given), ready);

        /// <summary>One more cell at the end of a list. None comes once its owner is over, or what he adds it to.</summary>
        public static Task<C> Add(UIBase owner, RectTransform content, T given, CancellationToken? within = null) =>
            Cells.Add<C, T>(owner, content, given, within);
    }
}
