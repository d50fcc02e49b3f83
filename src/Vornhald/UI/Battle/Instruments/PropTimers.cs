namespace Vornhald.UI;

/// <summary>What still helps the hero, and for how long; his pets stand behind it.</summary>
public sealed class PropTimers : Instrument
{
    readonly List<PropTimer> timers = [];

    public override void OnInit()
    {
        base.OnInit();
        RegisterUIMessageReceiver(UIMessageKey.UseProp, used => Use(used.Prop, used.Seconds).Forget());
        RegisterUIMessageReceiver(UIMessageKey.CreatePetTip, ShowPet);
        Battle.Get<StagePets>().StagePetEntities.ForEach(ShowPet);
        foreach ((LastingPropConfig prop, float seconds) in Battle.Frame.Find<Crates>()?.AtWork ?? [])
            Use(prop, seconds).Forget();
    }

    void ShowPet(Entity pet) => PetTimer.Add(this, Transform, pet).Forget();

    /// <summary>A second one of a kind that goes on makes the first last longer.</summary>
    async Task Use(LastingPropConfig prop, float seconds)
    {
        timers.RemoveAll(static timer => timer.IsOver);
        if (prop.LastsLonger && timers.Find(timer => timer.Prop.Guid == prop.Guid) is { } running)
            running.AddTime(seconds);
        else
        {
            PropTimer timer = await PropTimer.Add(this, Transform, (prop, seconds));
            timer.SceneObject.SetParent(SceneObject, 0);
            timers.Add(timer);
        }
    }
}

/// <summary>A prop that helps for a while, and how much of that is left.</summary>
public sealed class PropTimer : Cell<(LastingPropConfig Prop, float Seconds)>
{
    const float FadeSeconds = 0.3f;

    Image m_PropIconImage;
    Image m_PropProgressImage;
    [At("")] CanvasGroup m_PropTimerCanvasGroup;
    float left, whole;

    public LastingPropConfig Prop => Given.Prop;
    public bool IsOver => left <= 0;

    public override void OnInit()
    {
        base.OnInit();
        Bind.Sprite(this, m_PropIconImage, Prop.IconReference, fadeSeconds: 0);
        AddTime(Given.Seconds);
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
