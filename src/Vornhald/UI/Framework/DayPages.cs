namespace Vornhald.UI;

/// <summary>A day begins at four in the morning, also for whoever stands before a screen.</summary>
sealed class DayPages(UIComponent forms, FormStack stack)
{
    readonly List<HandleUIForm> ofYesterday = [];
    bool isRenewing;

    /// <summary>Every open page is made anew, as soon as it lies on top and nobody is in the middle of something there.</summary>
    public void BeginDay()
    {
        ofYesterday.Clear();
        ofYesterday.AddRange(stack.Open.Where(static handle => handle.UIFormBase is PageUIForm));
    }

    public void Renew()
    {
        if (!isRenewing && stack.Top is { } top && ofYesterday.Contains(top) && top.UIFormBase is PageUIForm { IsRenewable: true } page)
            Renew(top, page).Forget();
    }

    /// <summary>
    /// Makes a page anew in the same place, with the same tabs chosen. Whoever waits for the player to leave it goes on waiting.
    /// </summary>
    async Task Renew(HandleUIForm handle, PageUIForm before)
    {
        isRenewing = true;
        try
        {
            SceneObject made = await forms.Layouts.Create(UIComponent.LayoutOf(before.GetType()), stack.StandBy);
            if (stack.Top != handle || handle.UIFormBase != before || !before.IsRenewable)
            {
                made.Destroy(); // another time
                return;
            }
            ofYesterday.Remove(handle);
            Replace(handle, before, made);
        }
        finally
        {
            isRenewing = false;
        }
    }

    void Replace(HandleUIForm handle, PageUIForm before, SceneObject made)
    {
        made.Name = before.SceneObject.Name;
        HashSet<string> chosen = [.. Tabs(before.SceneObject).Where(static tab => tab.IsOn).Select(static tab => tab.Object.Path)];
        before.OnClose(null);
        before.Dispose();
        before.SceneObject.Destroy();
        made.SetParent(stack.Root);
        try
        {
            var page = (PageUIForm)Activator.CreateInstance(before.GetType())!;
            page.BindSceneObject(made);
            handle.Complete(page, handle.UserData);
            page.SortOrderChange(stack.Open.Count - 1);
            page.OnOpen();
            page.GoOnFrom(before);
        }
        catch (Exception error)
        {
            forms.GiveUp(handle, before.GetType(), error);
            made.Destroy();
            return;
        }
        foreach (Toggle tab in Tabs(made).Where(tab => chosen.Contains(tab.Object.Path)))
            tab.IsOn = true;
    }

    static IEnumerable<Toggle> Tabs(SceneObject page) => page.GetAll<Toggle>().Where(static toggle => toggle.Group != null);
}
