namespace Vornhald.UI;

/// <summary>A day begins at four in the morning, also for whoever stands before a screen.</summary>
sealed class DayPages(UIComponent forms, List<HandleUIForm> open, SceneObject root, SceneObject standBy)
{
    readonly List<HandleUIForm> ofYesterday = [];
    bool isRenewing;

    /// <summary>Every open page is made anew, as soon as it lies on top and nobody is in the middle of something there.</summary>
    public void BeginDay()
    {
        ofYesterday.Clear();
        ofYesterday.AddRange(open.Where(static handle => handle.UIFormBase is PageUIForm));
    }

    public void Renew()
    {
        if (ofYesterday.Count == 0 || isRenewing || open.Count == 0 || !ofYesterday.Contains(open[^1]))
            return;
        if (open[^1].UIFormBase is PageUIForm { IsIdle: true } page)
            Renew(open[^1], page).Forget();
    }

    /// <summary>In the same place, with the same tabs chosen. Whoever waits for the player to leave it goes on waiting.</summary>
    async Task Renew(HandleUIForm handle, PageUIForm before)
    {
        isRenewing = true;
        try
        {
            SceneObject made = await forms.Layouts.Create(UIComponent.LayoutOf(before.GetType()), standBy);
            if (open.LastOrDefault() != handle || handle.UIFormBase != before || !before.IsIdle)
            {
                made.Destroy(); // another time
                return;
            }
            ofYesterday.Remove(handle);
            made.Name = before.SceneObject.Name;
            HashSet<string> chosen = [.. Tabs(before.SceneObject).Where(static tab => tab.IsOn).Select(static tab => tab.Object.Path)];
            before.OnClose(null);
            before.Dispose();
            before.SceneObject.Destroy();
            made.SetParent(root);
            var page = (UIFormBase)Activator.CreateInstance(before.GetType())!;
            page.BindSceneObject(made);
            handle.Complete(page, handle.UserData);
            page.SortOrderChange(open.IndexOf(handle));
            page.OnOpen();
            foreach (Toggle tab in Tabs(made).Where(tab => chosen.Contains(tab.Object.Path)))
                tab.IsOn = true;
        }
        finally
        {
            isRenewing = false;
        }
    }

    static IEnumerable<Toggle> Tabs(SceneObject page) => page.GetAll<Toggle>().Where(static toggle => toggle.Group != null);
}
