namespace Vornhald.UI;

/// <summary>A place of the hall that does something when the hero stands there.</summary>
public sealed record TouchFunction(string FunctionName, AssetRef Icon)
{
    /// <summary>Where it is; most places are called like what they do.</summary>
    public string Place { get; init; } = FunctionName;
    public bool IsOutside { get; init; }
    /// <summary>Happens by itself, without the button.</summary>
    public bool AutoOpen { get; init; }
    public string Text => UIComponent.Current.ScriptText("Function." + FunctionName);
}

/// <summary>
/// The tavern between two nights, and the square before its door. The hero walks about; near a place he is offered what can
/// be done there. Places whose screens don't exist are only furniture.
/// </summary>
public sealed class HallScene : UIGroupBase
{
    const float Reach = 170;
    /// <summary>The view follows him so softly, and keeps him at least so high, in the room and on the square.</summary>
    const float Softness = 0.25f, LowInRoom = 470, LowOnSquare = 800, Bottom = -1300;

    static readonly TouchFunction[] functions =
    [
        new("Quendrel", "ui/icons/moon"), new("HeroManager", "ui/icons/hero"), new("WeaponManager", "ui/icons/weapon"),
        new("Task", "ui/icons/tasks"), new("Bartending", "ui/icons/mug"), new("CdPlayer", "ui/icons/disc"),
        new("Collection", "ui/icons/star"), new("GlobalEnhancement", "ui/icons/up"),
        new("Quendrel", "ui/icons/moon") { Place = "Boat", IsOutside = true },
    ];

    /// <summary>Where something new waits.</summary>
    static readonly Dictionary<string, Func<bool>> news = new()
    {
        ["HeroManager"] = static () => Account.Instance.HeroData.NewItem,
        ["WeaponManager"] = static () => Account.Instance.WeaponData.NewItem,
        ["Task"] = static () => DailyWeeklyOverSeaTaskUIForm.HasNews,
    };

    HallGuests m_Guests;
    CharacterControl m_Walker;
    DoorController m_Door;
    [At("Canvas/World")] HallSceneSwitcher m_Switcher;
    RectTransform m_WorldRectTransform;
    [At("Canvas/World/Places")] RectTransform m_PlacesRectTransform;
    [At("Canvas/World/Labels")] RectTransform m_LabelsRectTransform;
    Template m_LabelTemplate;

    readonly List<(TouchFunction Function, RectTransform Place, SceneObject Label)> places = [];
    TouchFunction? near;
    float view;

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
            SceneObject place = m_PlacesRectTransform.Object.Find(function.Place)!;
            place.Active = HallUIForm.Knows(function.FunctionName) && (function.FunctionName != "Task" || Account.Instance.IsCompleteDailyTaskTutorial);
            if (place.Active)
                AddPlace(function, place.Rect());
        }
        Decorate();
        InEachLanguage(ShowNames);
        Control.SwitchController(Account.Instance.SettingData.JoyStickMode);
        m_Switcher.GoInside(0);
        m_Door.PlayerPosChanged += area =>
        {
            if (area == HallArea.Square)
                m_Switcher.GoOutside();
            else
                m_Switcher.GoInside();
            ShowLabels();
        };
        ShowLabels();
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

    /// <summary>By the path below the world. What isn't there can't change.</summary>
    public void SetHallObjectActive(string path, bool enable) => m_WorldRectTransform.Object.Find(path)?.Active = enable;

    void ShowNames()
    {
        foreach ((TouchFunction function, _, SceneObject label) in places)
            label.Find("Text")!.Get<RichText>()!.Text = function.Text;
        near = null; // its button is written anew
    }

    /// <summary>The hero who goes out tonight, in his present look.</summary>
    public void ShowHero()
    {
        HeroConfig? config = Database.Get<HeroDatabase>()!.Find(Account.Instance.CurrentHeroGuid);
        AssetRef figure = config?.FindSkin(Account.Instance.CurrentHeroSkinGuid)?.Figure ?? default;
        m_Walker.Show(config, figure);
        m_Guests.Miss(figure);
        m_Guests.HeroChange();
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
        m_Walker.Walk(Control.JoyStickValue);
        m_Door.Watch(m_Walker.Place);
        Follow();
        if (Time.Frame % 30 == 0)
            ShowMarks();
        Touch();
    }

    void Follow()
    {
        float height = m_Walker.Place.Y;
        float wanted = m_Door.PlayerPos == HallArea.Square ? Math.Max(Bottom, height - LowOnSquare) : Math.Min(0, height - LowInRoom);
        view = wanted + (view - wanted) * MathF.Exp(-Time.Delta / Softness);
        m_WorldRectTransform.AnchoredPosition = new Vector2(0, -view);
    }

    void ShowMarks()
    {
        foreach ((TouchFunction function, _, SceneObject label) in places)
            label.Find("New")!.Active = news.TryGetValue(function.FunctionName, out Func<bool>? isNew) && isNew();
    }

    /// <summary>Of the places on this side of the door. Where he stands, the button says it.</summary>
    void ShowLabels()
    {
        bool isOutside = m_Door.PlayerPos == HallArea.Square;
        foreach ((TouchFunction function, _, SceneObject label) in places)
            label.Active = function != near && function.IsOutside == isOutside;
    }

    /// <summary>The nearest place within reach.</summary>
    void Touch()
    {
        TouchFunction? found = null;
        float nearest = Reach;
        foreach ((TouchFunction function, RectTransform place, _) in places)
        {
            float distance = Vector2.Distance(place.Center, m_Walker.Transform.Center);
            if (distance < nearest)
                (found, nearest) = (function, distance);
        }
        if (found == near)
            return;
        if (near != null)
            SendUIMessage(UIMessageKey.HideFunctionButton, near);
        near = found;
        ShowLabels();
        if (near != null)
            SendUIMessage(UIMessageKey.ShowFunctionButton, near);
    }
}
