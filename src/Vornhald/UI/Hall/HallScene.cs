namespace Vornhald.UI;

/// <summary>A place of the hall that does something when the hero stands there.</summary>
public sealed record TouchFunction(string FunctionName, AssetRef Icon)
{
    /// <summary>Happens by itself, without the button.</summary>
    public bool AutoOpen { get; init; }
    public string Text => UIComponent.Current.ScriptText("Function." + FunctionName);
}

/// <summary>
/// The tavern between two nights. The hero walks about in it; near a place he is offered what can be done there. Places
/// whose screens don't exist are only furniture.
/// </summary>
public sealed class HallScene : UIGroupBase
{
    const float Reach = 170, Speed = 520;
    static readonly Vector2 lowest = new(110, 440), highest = new(970, 980);

    static readonly TouchFunction[] functions =
    [
        new("Quendrel", "ui/icons/moon"), new("HeroManager", "ui/icons/hero"), new("WeaponManager", "ui/icons/weapon"),
        new("Task", "ui/icons/tasks"), new("Bartending", "ui/icons/mug"), new("CdPlayer", "ui/icons/disc"),
        new("Collection", "ui/icons/star"), new("GlobalEnhancement", "ui/icons/up"),
    ];

    /// <summary>Where something new waits.</summary>
    static readonly Dictionary<string, Func<bool>> news = new()
    {
        ["HeroManager"] = static () => Account.Instance.HeroData.NewItem,
        ["WeaponManager"] = static () => Account.Instance.WeaponData.NewItem,
        ["Task"] = static () => DailyWeeklyOverSeaTaskUIForm.HasNews,
    };

    HallGuests m_Guests;
    Figure m_HeroFigure;
    Image m_ShadowImage;
    [At("Canvas/Places")] RectTransform m_PlacesRectTransform;
    [At("Canvas/Labels")] RectTransform m_LabelsRectTransform;
    Template m_LabelTemplate;

    readonly List<(TouchFunction Function, RectTransform Place, SceneObject Label)> places = [];
    /// <summary>He begins at the door: that is where most evenings lead.</summary>
    Vector2 hero = new(540, 590);
    TouchFunction? near;

    static ControlComponent Control => GameHost.Current.Stage.Control;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        ShowHero();
        // The first time they have to be drawn, which takes longer than the way to the door.
        foreach (MapConfig map in Database.Get<MapDatabase>()!.Values.Where(static map => !map.Ignore && map.IconReference.IsValid))
            AddDependency(App.Current.Assets.Load<Sprite>(map.IconReference));
        foreach (TouchFunction function in functions)
        {
            SceneObject place = m_PlacesRectTransform.Object.Find(function.FunctionName)!;
            place.Active = HallUIForm.Knows(function.FunctionName);
            if (place.Active)
                AddPlace(function, place.Rect());
        }
        Decorate();
        InEachLanguage(ShowNames);
        Control.SwitchController(Account.Instance.SettingData.JoyStickMode);
        PlaceHero();
    }

    public HallGuests Guests => m_Guests;

    /// <summary>Festivals put things up and take others away. The last one that wants something of a thing gets it.</summary>
    void Decorate()
    {
        foreach (BaseActivityItemData festival in Account.Instance.ActivityData.OpenActivityItemList)
        {
            foreach (SpecialHallEntryConfig change in Database.Get<ActivityDatabase>()?.Find(festival.Guid)?.ContentConfigs.OfType<SpecialHallEntryConfig>() ?? [])
                change.HallObjectPathList.ForEach(thing => SetHallObjectActive(thing.Path, thing.IsShown));
        }
    }

    /// <summary>By the path below the room. What isn't there can't change.</summary>
    public void SetHallObjectActive(string path, bool enable) => SceneObject.Find("Canvas/" + path)?.Active = enable;

    void ShowNames()
    {
        foreach ((TouchFunction function, _, SceneObject label) in places)
            label.Find("Text")!.Get<RichText>()!.Text = function.Text;
        near = null; // its button is written anew
    }

    /// <summary>The hero who goes out tonight, in his present look.</summary>
    public void ShowHero()
    {
        HeroItemData? chosen = Account.Instance.HeroData.GetHeroItemData(Account.Instance.CurrentHeroGuidWithUnlock);
        HeroConfig? config = Database.Get<HeroDatabase>()!.Find(Account.Instance.CurrentHeroGuidWithUnlock);
        AssetRef figure = config?.FindSkin(chosen?.SkinGuid ?? default)?.Figure ?? default;
        m_HeroFigure.Show(figure);
        m_Guests.Miss(figure);
    }

    void AddPlace(TouchFunction function, RectTransform place)
    {
        SceneObject label = m_LabelTemplate.Make(m_LabelsRectTransform.Object);
        places.Add((function, place, label));
        label.Rect().AnchorMin = place.AnchorMin;
        label.Rect().AnchorMax = place.AnchorMax;
        label.Rect().AnchoredPosition = place.AnchoredPosition + place.Object.Find("Sign")!.Rect().AnchoredPosition;
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (UIComponent.Current.GetOpeningFormCount() != 1)
            return; // the hall's own screen isn't there yet, or another has his attention
        Control.Tick();
        Walk(Control.JoyStickValue);
        if (Time.Frame % 30 == 0)
            ShowMarks();
        Touch();
    }

    void Walk(Vector2 direction)
    {
        if (direction == Vector2.Zero)
        {
            m_HeroFigure.Loop("idle", 1.4f);
            return;
        }
        hero = Vector2.Clamp(hero + direction * Speed * Time.Delta, lowest, highest);
        m_HeroFigure.Loop("walk", 0.56f);
        m_HeroFigure.Flip = direction.X < -0.1f || m_HeroFigure.Flip && direction.X < 0.1f;
        PlaceHero();
    }

    void ShowMarks()
    {
        foreach ((TouchFunction function, _, SceneObject label) in places)
            label.Find("New")!.Active = news.TryGetValue(function.FunctionName, out Func<bool>? isNew) && isNew();
    }

    void PlaceHero()
    {
        m_HeroFigure.Rect.AnchoredPosition = hero;
        m_ShadowImage.Rect.AnchoredPosition = hero - new Vector2(75, 22);
    }

    /// <summary>The nearest place within reach.</summary>
    void Touch()
    {
        TouchFunction? found = null;
        float nearest = Reach;
        foreach ((TouchFunction function, RectTransform place, _) in places)
        {
            float distance = Vector2.Distance(place.Center, hero);
            if (distance < nearest)
                (found, nearest) = (function, distance);
        }
        if (found == near)
            return;
        if (near != null)
            SendUIMessage(UIMessageKey.HideFunctionButton, near);
        near = found;
        foreach ((TouchFunction function, _, SceneObject label) in places)
            label.Active = function != near; // the button says it now
        if (near != null)
            SendUIMessage(UIMessageKey.ShowFunctionButton, near);
    }
}
