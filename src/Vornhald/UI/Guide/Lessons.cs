namespace Vornhald.UI;

/// <summary>Explains each screen to new players when they open it first. A lesson counts as taken as soon as it begins, whatever ends it.</summary>
public static class Lessons
{
    /// <summary>Seconds that a screen has to appear before its lesson begins.</summary>
    const float Patience = 0.7f;
    /// <summary>Seconds for the tavern, where the player first sees what it gives him. A slow machine takes more frames for that, not more time.</summary>
    const float Arrival = 1.5f, LongestFrame = 0.05f;

    /// <summary>The lessons that the guided night has given: each comes once in it.</summary>
    sealed class Tonight
    {
        public HashSet<LessonConfig> Taken { get; } = [];
    }

    /// <summary>How reports have always called them. The others go by their screens.</summary>
    static readonly Dictionary<LessonKind, string> reported = new()
    {
        [LessonKind.Map] = "地图选择", [LessonKind.HouseRules] = "雕像", [LessonKind.Heroes] = "英雄管理", [LessonKind.Workshop] = "武器管理", [LessonKind.Crates] = "抽卡",
    };

    public static void Opened(BaseUIForm form)
    {
        string screen = form.GetType().Name;
        if (Database.Get<LessonDatabase>().Values.Find(lesson => lesson.Screen == screen && IsDue(lesson)) is { } lesson)
            Tell(lesson, form).Forget();
    }

    static bool IsDue(LessonConfig lesson) => Account.HasInstance && (lesson.Kind == LessonKind.FirstNight
        ? FirstNight.IsOn && !BattleContext.Current!.Get<Tonight>().Taken.Contains(lesson) : !Account.Instance.HasLearnt(lesson.Kind));

    static async Task Tell(LessonConfig lesson, BaseUIForm form)
    {
        UIComponent forms = UIComponent.Current;
        do
            await Wait.Seconds(Patience, form.Released);
        while (forms.IsBetweenForms || forms.Top is RewardUIForm); // what has waited for him there is shown first
        if (forms.Top != form || form.IsLeaving || !IsDue(lesson) || lesson.Steps.TrueForAll(HasBeenPressed))
            return; // he knows already what he wants
        if (lesson.Kind == LessonKind.FirstNight)
            BattleContext.Current!.Get<Tonight>().Taken.Add(lesson);
        else
            Account.Instance.Learn(lesson.Kind);
        await BeginnerUIForm.OpenAsync(new Lecture(lesson.Steps, reported.GetValueOrDefault(lesson.Kind, lesson.Screen)));
    }

    /// <summary>Nobody is told to open a chest that he is opening.</summary>
    static bool HasBeenPressed(LessonStep step) =>
        step.Presses && LessonUIGroup.Find(step.Target)?.Object.Get<Button>() is not { CanPress: true };

    /// <summary>
    /// What has opened tonight is shown: the hero goes there by himself, until the player steers. False when there is nothing new
    /// to him.
    /// </summary>
    public static async Task<bool> Invite(HallUIForm form)
    {
        if (GameHost.Current.Hall is not { } hall)
            return false;
        Type? place = hall.NextScreen, screen = Openings.New.Prepend(place).FirstOrDefault(static screen => InvitationTo(screen) != null);
        if (InvitationTo(screen) is not { } words)
            return false;
        UIComponent forms = UIComponent.Current;
        for (float quiet = 0; quiet < Arrival; quiet = forms.Top == form && !forms.IsBetweenForms ? quiet + Math.Min(Time.UnscaledDelta, LongestFrame) : 0)
            await Wait.Frame(form.Released);
        if (InvitationTo(screen) == null)
            return false; // he has been there meanwhile
        await BeginnerUIForm.Visit(new Lecture([words]), form.Released);
        if (screen == place)
            hall.GoToNext();
        else
            UIComponent.Current.Open(screen!);
        return true;
    }

    static LessonStep? InvitationTo(Type? screen) =>
        Database.Get<LessonDatabase>().Values.Find(lesson => lesson.Screen == screen?.Name && IsDue(lesson))?.Invitation;
}
