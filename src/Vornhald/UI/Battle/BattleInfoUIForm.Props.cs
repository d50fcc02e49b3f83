namespace Vornhald.UI;

// Props: the crates still to come, and how long those that were taken go on helping.
public sealed partial class BattleInfoUIForm
{
    public const int CrateSlots = 5;

    RectTransform m_AirDropRectTransform;
    RichText m_AirDropTimeRichText;
    [At("AirDrop/Slot_{0}")] Image[] m_AirDropSlots;
    RectTransform m_PropTimerAreaRectTransform;
    Image m_HurtImage;

    readonly List<PropTimer> propTimers = [];
    OuterSystem.AirDropSystem crates;
    int shownCrates = -1;
    Shown shownCrateSeconds;
    bool isHurt;

    void FollowProps()
    {
        crates = Battle.Frame.Find<OuterSystem.AirDropSystem>()!;
        RegisterUIMessageReceiver(UIMessageKey.UseProp, prop => UseProp(prop).Forget());
        RegisterUIMessageReceiver(UIMessageKey.CreatePetTip, pet => Show<PetTimer>(m_PropTimerAreaRectTransform, pet));
        foreach (Entity pet in Battle.Get<StagePets>().StagePetEntitys)
            Show<PetTimer>(m_PropTimerAreaRectTransform, pet);
    }

    /// <summary>Who carries props, or may buy some, sees what is still to come.</summary>
    static bool HasAirDrop => Director.IsEndless || Account.Instance.PropData.CarryPropList.Count > 0 && GameHost.Current.Stage.MapConfig is not ParkourMapConfig;

    void ShowCrates()
    {
        const float Bounce = 1.08f;
        int waiting = crates.WaitPropList.Count;
        int seconds = waiting > 0 ? (int)MathF.Ceiling(crates.Timer) : -1;
        if (shownCrateSeconds.Changes(seconds))
            m_AirDropTimeRichText.Text = seconds < 0 ? "" : seconds.AsClock();
        if (waiting == shownCrates)
            return;
        m_AirDropRectTransform.Object.Active = waiting > 0 || HasAirDrop;
        for (int i = 0; i < m_AirDropSlots.Length; i++)
        {
            Bind.Sprite(this, m_AirDropSlots[i], i < waiting
                ? Content.Props.Find(crates.WaitPropList[i].Guid)?.IconReference ?? default : default, fadeSeconds: 0);
        }
        if (shownCrates >= 0)
        {
            m_AirDropRectTransform.Scale = new Vector2(Bounce);
            m_AirDropRectTransform.Zoom(1, 0.3f, Ease.BackOut).Forget();
        }
        shownCrates = waiting;
    }

    /// <summary>A second one of a kind that goes on makes the first last longer.</summary>
    async Task UseProp(PropBaseConfig prop)
    {
        propTimers.RemoveAll(static timer => timer.IsOver);
        if (prop.LastsLonger && propTimers.Find(timer => timer.Prop == prop) is { } running)
            running.AddTime(prop.Seconds);
        else
        {
            PropTimer timer = await PropTimer.Add(this, m_PropTimerAreaRectTransform, prop);
            timer.SceneObject.SetParent(m_PropTimerAreaRectTransform.Object, 0); // pets stay, and stand behind
            propTimers.Add(timer);
        }
    }

    /// <summary>The edges of the view redden for a moment.</summary>
    public async Task ShowHurt()
    {
        if (isHurt)
            return;
        isHurt = true;
        await m_HurtImage.Fade(0.8f, 0.08f);
        await m_HurtImage.Fade(0, 0.4f);
        isHurt = false;
    }
}

/// <summary>A prop that helps for a while, and how much of that is left.</summary>
public sealed class PropTimer : Cell<PropBaseConfig>
{
    const float FadeSeconds = 0.3f;

    Image m_PropIconImage;
    Image m_PropProgressImage;
    [At("")] CanvasGroup m_PropTimerCanvasGroup;
    float left, whole;

    public PropBaseConfig Prop { get; private set; } = null!;
    public bool IsOver => left <= 0;

    public override void OnInit()
    {
        base.OnInit();
        Prop = Given;
        Bind.Sprite(this, m_PropIconImage, Prop.IconReference, fadeSeconds: 0);
        AddTime(Prop.Seconds);
    }

    public void AddTime(float seconds) => (left, whole) = (left + seconds, whole + seconds);

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (IsOver)
            return;
        left -= BattleContext.Current?.PassedInFrame ?? 0;
        m_PropProgressImage.FillAmount = left / whole;
        if (IsOver)
            Go().Forget();
    }

    async Task Go()
    {
        await m_PropTimerCanvasGroup.Fade(0, FadeSeconds);
        UIGroups.ReleaseInstance(SceneObject);
    }
}

/// <summary>A pet in the battle: the shade over it goes as its skill comes back.</summary>
public sealed class PetTimer : Cell<Entity>
{
    Image m_PetIconImage;
    Image m_PetColdDownImage;
    Entity pet;

    public override void OnInit()
    {
        base.OnInit();
        pet = Given;
        Guid guid = BattleContext.Current!.World.Get<Pet>(pet).PetGuid;
        Bind.Sprite(this, m_PetIconImage, Content.Pets.Find(guid)?.IconReference ?? default);
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (BattleContext.Current is not { } battle || !battle.World.TryGet(pet, out PetBehavior skill))
            return;
        m_PetColdDownImage.FillAmount = skill.NoActiveSkill ? 1
            : skill.Behavior == PetBehaviorType.Attack ? 0 : 1 - skill.SkillColdDownTimer / skill.ColdDown;
    }
}
