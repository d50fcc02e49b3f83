using System.Reflection;

namespace Vornhald.UI;

/// <summary>
/// Loads, opens and closes forms, one of each type, and has what they share: layouts, texts, keys and messages.
/// </summary>
public sealed partial class UIComponent
{
    [ThreadStatic] static UIComponent? current;

    readonly Dictionary<Type, HandleUIForm> pool = [];
    readonly List<Type> poolOrder = [];
    readonly Dictionary<Type, Task> overlays = [];
    readonly FormStack stack;
    readonly FormKeys keys;
    readonly DayPages pages;

    public UIComponent(LayoutLibrary layouts, TextTables texts)
    {
        current = this;
        Texts = texts;
        layouts.Texts = key => texts.Get("Forms", key);
        layouts.Extras["guide"] = CompleteGuide.Add;
        layouts.Extras["opens"] = Door.Add;
        layouts.Extras["beside"] = MakesRoom.Add;
        layouts.Extras["hear"] = WidgetSounds.Add;
        layouts.Extras["sizes"] = LocalizedText.Add;
        layouts.Extras["pictures"] = LocalizedImage.Add;
        texts.Changed += ShowTexts;
        ShowTexts();
        Layouts = layouts;
        UiRoot.Current.InlineSprite = InlineSprites.Find;
        UiRoot.Current.Pressed = Sounds.Answer;
        UiRoot.Current.Touched = WidgetSounds.Hear;
        UiRoot.Current.IsAwaiting = () => IsAwaiting;
        SceneObject ui = UiRoot.Current.Object;
        stack = new FormStack(ui.AddChild("Forms"), ui.AddChild("StandBy"));
        stack.Root.Rect().Stretch();
        stack.StandBy.Rect().Stretch();
        stack.StandBy.Active = false;
        (keys, pages) = (new FormKeys(this), new DayPages(this, stack));
        App.Current.Updating += Tick;
        SettingData.Changed += Obey;
        Messages.Add(TavernNews.DayBegan, pages.BeginDay);
        LoadMask();
    }

    public static UIComponent Current => current
        ?? throw new InvalidOperationException("The forms have not been started on this thread.");
    public static bool IsRunning => current != null;

    public LayoutLibrary Layouts { get; }
    public PostProcessing PostProcessing { get; } = new();
    /// <summary>Starts a sound event by its path. Null is silence.</summary>
    public Action<string>? PlaySound { get; set; }
    public TextTables Texts { get; }
    internal DialogQueue Dialogs { get; } = new();
    internal UIMessages Messages { get; } = Host.Current.Messages;
    /// <summary>0 low, 1 middle, 2 high.</summary>
    public int QualityLevel { get; set; } = 2;
    public IReadOnlyDictionary<Type, HandleUIForm> UIFormsPool => pool;
    /// <summary>The parent of all open forms. Its upper right offset holds the margins of the screen.</summary>
    public RectTransform Root => stack.Root.Rect();

    void Obey(SettingData settings) => QualityLevel = (int)settings.GraphicLevel;

    /// <summary>The texts of layouts follow the language at once; those that code wrote when it writes them again.</summary>
    void ShowTexts()
    {
        UiRoot.Current.IsTraditional = Texts.Locale == "zh-Hant";
        foreach (RichText label in UiRoot.Current.Object.GetAll<RichText>())
        {
            if (label.TextKey is { } key)
                label.Text = Texts.Get("Forms", key);
        }
        foreach (InputField input in UiRoot.Current.Object.GetAll<InputField>())
        {
            if (input.PlaceholderKey is { } key)
                input.Placeholder = Texts.Get("Forms", key);
        }
    }

    internal static string LayoutOf(Type type) => type.GetCustomAttribute<UIAssetNameAttribute>()?.Name ?? type.Name;

    void LoadMask()
    {
        HandleUIForm mask = Create(stack.StandBy, typeof(MaskUIForm), null);
        mask.OnComplete(_ => mask.Status = UIFromStatus.Close);
        stack.Mask = mask;
    }

    void RemoveFromPool(Type type)
    {
        pool.Remove(type);
        poolOrder.Remove(type);
    }

    HandleUIForm Create(SceneObject parent, Type type, object? userData)
    {
        var handle = new HandleUIForm { Status = UIFromStatus.Loading };
        pool[type] = handle;
        poolOrder.Add(type);
        Load(handle, type, parent, userData);
        return handle;
    }

    async void Load(HandleUIForm handle, Type type, SceneObject parent, object? userData)
    {
        string asset = LayoutOf(type);
        SceneObject? instance = null;
        try
        {
            instance = await Layouts.Create(asset, parent, handle.Loading.Token);
            if (handle.Loading.IsCancellationRequested)
            {
                instance.Destroy();
                return;
            }
            instance.Name = asset == type.Name ? asset : $"{type.Name}({asset})";
            var form = (UIFormBase)Activator.CreateInstance(type)!;
            form.BindSceneObject(instance);
            handle.Complete(form, userData);
        }
        catch (OperationCanceledException)
        {
        }
        catch (Exception error)
        {
            GiveUp(handle, type, error);
            instance?.Destroy();
        }
    }

    /// <summary>
    /// A form that can't begin is gone again, and the player is told: half of one would only stand in his way. The next try
    /// makes it anew.
    /// </summary>
    internal void GiveUp(HandleUIForm handle, Type type, Exception error)
    {
        Log.Error($"The form {type.Name} can't be opened: {error.Message}", error);
        if (pool.GetValueOrDefault(type) != handle)
            return; // nobody waits for it any more
        handle.Failure = error;
        RightTips.ShowTips(Ls("Title.CantEnter", Faults.InWords(error)));
        Guard.Each(() => stack.Close(handle, ignoreLock: true), App.Current.Log);
        Guard.Each(() => (handle.UIFormBase as BaseUIForm)?.AfterFailure(), App.Current.Log);
        Guard.Each(() => Release(type), App.Current.Log);
    }

    /// <summary>Opens a form that needs nothing. All others are opened by their class: <c>HeroPreviewUIForm.Open(hero)</c>.</summary>
    public void Open<T>(OpenMode openMode = OpenMode.Cover, Action<T>? onOpen = null) where T : UIFormBase, new() =>
        Open(typeof(T), openMode, null, onOpen == null ? null : form => onOpen((T)form));

    /// <summary>Opens a form that content or a table names.</summary>
    public void Open(Type type, OpenMode openMode = OpenMode.Cover, object? userData = null, Action<UIFormBase>? onOpen = null)
    {
        HandleUIForm handle = pool.GetValueOrDefault(type) ?? Create(stack.Root, type, userData);
        if (handle.UIFormBase is BaseUIForm { IsLeaving: true } leaving)
        {
            OpenAfter(leaving.Close()).Forget();
            return;
        }
        if (handle.Status == UIFromStatus.Open)
        {
            Log.Warning($"界面已经被打开 ({type.Name})");
            onOpen?.Invoke(handle.UIFormBase!);
            return;
        }
        handle.UserData = userData;
        if (handle.Status == UIFromStatus.Loading)
        {
            (handle.OpenMode, handle.IsWanted) = (openMode, true);
            handle.OnComplete(_ => Begin(static form => form.OnOpen()));
        }
        else
        {
            if (!stack.TakeBack(handle))
                handle.OpenMode = openMode;
            Begin(static form => form.OnReopen());
        }

        void Begin(Action<UIFormBase> open)
        {
            UIFormBase form = handle.UIFormBase!;
            if (handle.Failure != null)
                return; // somebody else has tried while it was being loaded
            try
            {
                if (handle.Status != UIFromStatus.Open)
                    stack.Add(handle);
                onOpen?.Invoke(form);
                form.UserData = userData;
                open(form);
            }
            catch (Exception error)
            {
                GiveUp(handle, type, error);
            }
        }

        async Task OpenAfter(Task left)
        {
            await left;
            Open(type, openMode, userData, onOpen);
        }
    }

    /// <summary>Opens a form and gives it once it is open. Fails with the reason when it can't be loaded.</summary>
    public Task<T> OpenAsync<T>(OpenMode openMode = OpenMode.Cover) where T : UIFormBase, new() => OpenAsync<T>(null, openMode);

    internal async Task<T> OpenAsync<T>(object? userData, OpenMode openMode) where T : UIFormBase
    {
        if (Get<T>() is BaseUIForm { IsLeaving: true } leaving)
            await leaving.Close();
        T? opened = null;
        Open(typeof(T), openMode, userData, form => opened = (T)form);
        HandleUIForm? handle = opened?.HandleUIForm ?? pool.GetValueOrDefault(typeof(T));
        await Wait.Until(() => opened != null || !pool.ContainsKey(typeof(T)));
        return handle?.Failure == null && opened != null ? opened
            : throw new InvalidOperationException(handle?.Failure?.Message ?? $"{typeof(T).Name} didn't open.", handle?.Failure);
    }

    /// <summary>Opens a form, and ends when the player has left it.</summary>
    public Task Visit<T>(CancellationToken cancellation = default) where T : UIFormBase, new() => Visit<T>(null, cancellation);

    internal async Task Visit<T>(object? userData, CancellationToken cancellation) where T : UIFormBase
    {
        await OpenAsync<T>(userData, OpenMode.Cover);
        await Wait.Until(() => !Has<T>(), cancellation);
    }

    /// <summary>Loads a form that will be opened later.</summary>
    public void Load<T>(Action<T>? onLoad = null) where T : UIFormBase, new()
    {
        if (!pool.TryGetValue(typeof(T), out HandleUIForm? handle))
        {
            HandleUIForm created = Create(stack.StandBy, typeof(T), null);
            created.OnComplete(form =>
            {
                onLoad?.Invoke((T)form);
                created.Status = UIFromStatus.Close;
            });
        }
        else if (handle.Status == UIFromStatus.Loading)
        {
            handle.OnComplete(form => onLoad?.Invoke((T)form));
        }
        else
        {
            onLoad?.Invoke((T)handle.UIFormBase!);
        }
    }

    /// <summary>The open form of exactly this type.</summary>
    public T? Get<T>() where T : UIFormBase => stack.Open.FirstOrDefault(static handle => handle.UIFormBase!.GetType() == typeof(T))?.UIFormBase as T;
    public bool Has<T>() where T : UIFormBase => Get<T>() != null;
    /// <summary>Whether the form is open, or still being made.</summary>
    public bool IsComing<T>() where T : UIFormBase => pool.GetValueOrDefault(typeof(T))?.Status is UIFromStatus.Open or UIFromStatus.Loading;
    /// <summary>What is on top now won't be there in a moment: another form is being made, or this one goes.</summary>
    public bool IsBetweenForms => Top is BaseUIForm { IsLeaving: true } || IsAwaiting;
    /// <summary>A form that has been opened is still being made.</summary>
    internal bool IsAwaiting => pool.Values.Any(static handle => handle is { Status: UIFromStatus.Loading, IsWanted: true });
    public IReadOnlyList<UIFormBase> GetAll() => [.. stack.Open.Select(static handle => handle.UIFormBase!)];
    public UIFormBase? Top => stack.Top?.UIFormBase;
    public int GetOpeningFormCount() => stack.Open.Count;

    /// <summary>Open forms update from the highest to the lowest. An update may close forms.</summary>
    void Tick()
    {
        for (int i = stack.Open.Count - 1; i >= 0; i--)
        {
            if (i < stack.Open.Count)
                Guard.Run(stack.Open[i].UIFormBase!, static (form, _) => form.OnUpdate(), 0, App.Current.Log);
        }
        pages.Renew();
        keys.Hear();
    }

    /// <summary>A group that lies over all forms, made when it is first asked for.</summary>
    public Task<T> Overlay<T>() where T : UIGroupBase, new()
    {
        if (!overlays.TryGetValue(typeof(T), out Task? made) || made.IsFaulted)
            overlays[typeof(T)] = made = Make();
        return (Task<T>)made;

        async Task<T> Make() => UIGroups.Add<T>(await Layouts.Create(typeof(T).Name, UiRoot.Current.Object));
    }

    /// <summary>Asks before the game ends. Enter stays, so that one Escape too many ends nothing.</summary>
    public static Task AskToQuit()
    {
        var stays = new TaskCompletionSource();
        UniversalDialogData.Create(Ls("Quit.Title"), Ls("Quit.Ask")).AddCancelBtn(stays.SetResult, isMain: true).AddBtn(Ls("Quit.Yes"), App.Current.Quit);
        return stays.Task;
    }

    /// <summary>Null as long as nobody has asked for it.</summary>
    public T? GetOverlay<T>() where T : UIGroupBase => overlays.GetValueOrDefault(typeof(T)) is Task<T> { IsCompletedSuccessfully: true } made
        ? made.Result : null;

    public void Dispose()
    {
        ReleaseAll(ignoreLock: true);
        App.Current.Updating -= Tick;
        SettingData.Changed -= Obey;
        Texts.Changed -= ShowTexts;
        if (current == this)
            current = null;
    }
}
