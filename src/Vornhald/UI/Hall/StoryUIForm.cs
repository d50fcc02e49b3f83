namespace Vornhald.UI;

/// <summary>Tells a flowchart: somebody speaks, and the player goes on with a tap or chooses an answer.</summary>
public sealed class StoryUIForm : BaseUIForm, ITakes<Flowchart>
{
    /// <summary>Whoever the player goes out with tonight.</summary>
    const string Hero = "Hero";

    Button m_NextButton;
    Figure m_SpeakerFigure;
    Image m_SwimmerImage;
    Image m_MoreImage;
    [At("Box")] CanvasGroup m_BoxCanvasGroup;
    RichText m_NameRichText;
    RichText m_WordsRichText;
    RectTransform m_AnswersRectTransform;
    Template m_AnswerTemplate;

    TaskCompletionSource<int> answer = new();
    double saidAt;

    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => new() { Release = true };

    /// <summary>Ends when the last word is said.</summary>
    public Task Told { get; private set; } = Task.CompletedTask;

    public override void OnInit()
    {
        base.OnInit();
        m_NextButton.Click += () =>
        {
            if (Now >= saidAt + UiPointer.Glance) // two quick presses don't pass over a sentence
                answer.TrySetResult(0);
        };
    }

    static double Now => App.Current.Clock.UnscaledNow;

    public override void OnOpen()
    {
        base.OnOpen();
        if (UserData is Flowchart story)
            Told = Tell(story);
    }

    async Task Tell(Flowchart story)
    {
        try
        {
            await story.Run(Show);
        }
        finally
        {
            await Close(); // also when a mistake in the story ends it: nobody could leave otherwise
        }
    }

    async Task<int> Show(StoryCommand command)
    {
        switch (command)
        {
            case Say line:
                await Speak(line.Who, WordsOf(line.Text));
                break;
            case Ask question:
                return await Choose(question.Answers.ConvertAll(static answer => WordsOf(answer.Text)));
            case PlaySkeletonAnim motion:
                Task moving = m_SpeakerFigure.Play(motion.AnimationName, motion.Seconds);
                if (motion.WaitUntilFinished)
                    await moving;
                break;
            case FishMoveTo swimmer:
                await Surface(swimmer.FishObj, swimmer.TargetPos);
                break;
        }
        return 0;
    }

    /// <summary>They may name {Foe}, who felled the hero in the last battle.</summary>
    static string WordsOf(LocalizedString text) =>
        text.Of(UIComponent.Current.Texts, ("Foe", Content.Enemies.Find(Account.Instance.LastFoe)?.Name.Of(UIComponent.Current.Texts)));

    async Task Speak(string who, string text)
    {
        saidAt = Now;
        (string name, AssetRef drawing) = Speaker(who);
        m_NameRichText.Text = name;
        m_WordsRichText.Text = text;
        m_WordsRichText.Alpha = 0;
        m_WordsRichText.Fade(1, 0.25f).Forget();
        m_SpeakerFigure.Show(drawing);
        m_SpeakerFigure.Play("walk", 0.5f).Forget(); // whoever speaks can't stand still
        Babble(who, Math.Clamp(text.Length / 7, 2, 7)).Forget();
        await Answer();
    }

    async Task Babble(string who, int syllables)
    {
        for (; syllables > 0; syllables--)
        {
            Sounds.Play($"event:/Voice/{who}");
            await Wait.Seconds(0.1, Released);
        }
    }

    static (string Name, AssetRef Drawing) Speaker(string who)
    {
        if (who != Hero)
            return Database.Get<DialogDatabase>().FindByKey(who) is { } guest ? (Text(guest.Name), guest.Look) : (who, default);
        return (Text(Account.Instance.CurrentHero!.Name), Account.Instance.CurrentHeroSkin?.Figure ?? default);
    }

    async Task<int> Choose(IReadOnlyList<string> answers)
    {
        m_NextButton.Interactable = m_MoreImage.Object.Active = false;
        for (int i = 0; i < answers.Count; i++)
        {
            int place = i;
            SceneObject made = m_AnswerTemplate.Make(m_AnswersRectTransform.Object);
            made.SetLabel(answers[i]);
            made.Get<Button>()!.Click += () => answer.TrySetResult(place);
        }
        int chosen = await Answer();
        foreach (SceneObject made in m_AnswersRectTransform.Object.Children.ToArray())
            made.Destroy();
        m_NextButton.Interactable = m_MoreImage.Object.Active = true;
        return chosen;
    }

    Task<int> Answer() => (answer = new TaskCompletionSource<int>()).Task;

    /// <summary>Somebody comes up from below, and goes.</summary>
    async Task Surface(AssetRef picture, Vector2 place)
    {
        const float Below = 1300, Rises = 5, Fades = 1;
        Sounds.Play("event:/UI/Effect/UI-WetTransition-Open");
        m_NextButton.Interactable = false;
        m_BoxCanvasGroup.Fade(0, 0.2f).Forget();
        Bind.Sprite(this, m_SwimmerImage, picture + "@4", fadeSeconds: 0);
        m_SwimmerImage.Object.Active = true;
        m_SwimmerImage.Rect.AnchoredPosition = place - new Vector2(0, Below);
        await m_SwimmerImage.Rect.Move(place, Rises);
        await m_SwimmerImage.Fade(0, Fades);
        await m_BoxCanvasGroup.Fade(1, 0.2f);
        m_NextButton.Interactable = true;
    }
}
