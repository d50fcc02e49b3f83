namespace Vornhald.UI;

/// <summary>
/// The tavern between two nights, and the square before its door. The hero walks about, and a sign brings him to its place.
/// Places whose screens don't exist, or that are of no use yet, aren't there; a side room opens with the first place in it.
/// </summary>
public sealed partial class HallScene : UIGroupBase
{
    /// <summary>How softly the view follows the hero, how high it keeps him in the room and on the square, and how low it goes.</summary>
    const float Softness = 0.25f, LowInRoom = 470, LowOnSquare = 800, Bottom = -1300;
    /// <summary>
    /// How far from the middle of the bar the hero goes before the view follows him into a side room, which it reaches before him.
    /// </summary>
    const float Calm = 170, Lead = 1.15f;

    /// <summary>An arrow points to the first that is new, so those beside the hero come before those of other rooms.</summary>
    internal static readonly TouchFunction[] Functions =
    [
        new("Quendrel", typeof(MapOverseaUIForm), "ui/icons/moon"),
        new("GlobalEnhancement", typeof(GlobalEnhancementOverSeaUIForm), "ui/icons/note") { HasOffer = static () => GlobalEnhancementData.Affordable.Any() },
        new("Bartending", typeof(BartendingUIForm), "ui/icons/mug") { HasOffer = static () => Bartender.CanMix },
        new("Task", typeof(DailyWeeklyOverSeaTaskUIForm), "ui/icons/tasks") { HasNews = static () => DailyWeeklyOverSeaTaskUIForm.HasNews },
        new("WeaponManager", typeof(WeaponWorkingUIForm), "ui/icons/weapon")
        {
            HasNews = static () => Account.Instance.WeaponData.WeaponList.Any(static weapon => weapon.WonParts.Any()),
        },
        new("HeroManager", typeof(OverseasHeroManageUIForm), "ui/icons/hero")
        {
            HasNews = static () => OverseasHeroManageUIForm.HasNews,
            HasOffer = static () => OverseasHeroManageUIForm.HasNews
                || Account.Instance.OrnamentData.HasOneFor(Account.Instance.CurrentHeroGuidWithUnlock) // a guest wears none, nor does he read
                || Account.Instance.HeroData.GetHeroItemData(Account.Instance.CurrentHeroGuidWithUnlock)?.CanReadOn == true,
        },
        new("CdPlayer", typeof(CdPlayerUIForm), "ui/icons/disc"),
        new("Pet", typeof(PetUIForm), "ui/icons/paw") { HasOffer = static () => Account.Instance.PetData.PetItemList.Any(static pet => pet.CanGrow) },
        new("AirDrop", typeof(AirDropUIForm), "ui/icons/box") { HasOffer = static () => Account.Instance.PropData.HasMoreToPack },
        new("Collection", typeof(CollectionUIForm), "ui/icons/star"),
        new("Quendrel", typeof(MapOverseaUIForm), "ui/icons/moon") { Place = "Boat", IsOutside = true },
        new("ColdDrinkTruck", typeof(SummerDrinkUIForm), "ui/icons/mug") { IsOutside = true },
        new("Ranks", typeof(ChaoticSpaceUIForm), "ui/icons/trophy") { IsOutside = true },
    ];

    HallGuests m_Guests;
    CharacterControl m_Walker;
    HallWeather m_Weather;
    DoorController m_Door;
    [At("Canvas/World")] HallSceneSwitcher m_Switcher;
    RectTransform m_WorldRectTransform;
    RectTransform m_PetsRectTransform;
    Template m_LabelTemplate;
    Template m_ArrowTemplate;

    readonly List<HallPlace> places = [];
    /// <summary>What festivals have changed, and whether it was there before.</summary>
    readonly Dictionary<SceneObject, bool> decorated = [];
    /// <summary>Where he stands, and where the arrow sends him until he has been there.</summary>
    HallPlace? near, next;
    /// <summary>The signs on both sides of the door; the inner one hangs there once there is more than the boat outside, or somebody waits.</summary>
    SceneObject wayOut = null!, wayIn = null!;
    Vector2 view;
    bool isWatched;
    Errand errand = null!;
    /// <summary>A sign has sent him, and he isn't there yet.</summary>
    internal bool IsOnErrand => errand.IsOn;
    internal void EndErrand() => errand.End();
    internal bool FinishErrand() => errand.Finish();

    static ControlComponent Control => GameHost.Current.Stage.Control;
    public static int Nights => Account.Instance.StatisticsData.Nights;

    public override void OnInit()
    {
        base.OnInit();
        errand = new Errand(m_Walker, IsTaken);
        ShowHero();
        // The first time they have to be drawn, which takes longer than the way to the door.
        foreach (MapConfig map in Content.Maps.OnMap.Where(static map => map.IconReference.IsValid))
            AddDependency(App.Current.Assets.Load<Sprite>(map.IconReference));
        inTheWay = [.. new[] { "Tables", "Guests", "Visitors", "Near/GlobalEnhancement", "Near/Task" }.Select(name => m_WorldRectTransform.Object.Find(name)!)];
        OpenPlaces();
        Bind.Sprite(this, PlaceOf(Functions.First(static function => function.FunctionName == "ColdDrinkTruck")).Find("Truck")!.Get<Image>()!,
            SummerDrinkUIForm.Truck + "@1.5", fadeSeconds: 0);
        wayOut = AddWay("Near/Doorway/Sign", "ui/icons/down", -300);
        wayIn = AddWay("Outside/Doorway/Sign", "ui/icons/up", 590);
        next = FindNext() ?? places.Find(static place => Nights == 0 && place.Function.IsOutside);
        m_WestButton.Click += () => GoTo(RoomOf(m_Walker.Place.X) - 1);
        m_EastButton.Click += () => GoTo(RoomOf(m_Walker.Place.X) + 1);
        Decorate();
        RegisterUIMessageReceiver(TavernNews.DayBegan, Decorate);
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

    /// <summary>Shows the places that are open by now: the player may have got his first pet in another screen.</summary>
    void OpenPlaces()
    {
        foreach (TouchFunction function in Functions.Where(function => !places.Exists(place => place.Function == function)))
        {
            SceneObject place = PlaceOf(function);
            place.Active = function.IsThere && Openings.IsOpen(function.Screen.Name);
            if (place.Active)
                AddPlace(function, place.Rect());
        }
        OpenRooms();
        ShowPets();
    }

    public HallGuests Guests => m_Guests;
    public CharacterControl Walker => m_Walker;

    /// <summary>Puts the player's pets on their spots in the hall.</summary>
    void ShowPets()
    {
        foreach ((SceneObject spot, PetItemData? pet) in m_PetsRectTransform.Object.Children.Select(static (spot, i) =>
            (spot, Account.Instance.PetData.PetItemList.ElementAtOrDefault(i))))
        {
            spot.Active = pet != null;
            if (pet != null)
                spot.Get<Figure>()!.Show(Content.Pets.Find(pet.Guid)!.PictureReference + "@2");
        }
    }

    /// <summary>
    /// Festivals put things up and take others away, until they are over. The last one that wants something of a thing gets it.
    /// </summary>
    void Decorate()
    {
        foreach ((SceneObject thing, bool wasThere) in decorated)
            thing.Active = wasThere;
        decorated.Clear();
        foreach (HallObjectSwitch wish in Account.Instance.ActivityData.OpenActivityItemList
            .SelectMany(static festival => festival.GetActivityConfig()?.ContentConfigs.OfType<SpecialHallEntryConfig>() ?? [])
            .SelectMany(static change => change.HallObjectPathList))
        {
            if (m_WorldRectTransform.Object.Find(wish.Path) is not { } thing)
                continue;
            decorated.TryAdd(thing, thing.Active);
            thing.Active = wish.IsShown;
        }
    }

    /// <summary>Shows or hides an object, named by its path below the world. What isn't there can't change.</summary>
    public void SetHallObjectActive(string path, bool enable) => m_WorldRectTransform.Object.Find(path)?.Active = enable;

    void ShowNames()
    {
        foreach (HallPlace place in places)
            place.ShowName();
        wayOut.Find("Text")!.Get<RichText>()!.Text = Ls("Room.Square");
        wayIn.Find("Text")!.Get<RichText>()!.Text = Ls("Room.Bar");
        ShowWays();
    }

    /// <summary>The hero who goes out tonight, in his present look.</summary>
    public void ShowHero()
    {
        HeroConfig? config = Account.Instance.CurrentHero;
        m_Walker.Show(config, Account.Instance.CurrentHeroSkin?.Figure ?? default);
        m_Guests.Miss(config);
        m_Guests.HeroChange();
    }

    void AddPlace(TouchFunction function, RectTransform spot)
    {
        var place = new HallPlace(function, spot, m_LabelTemplate.Make(spot.Object.Find("Sign")!));
        place.ShowName();
        Bind.Sprite(this, place.Sign.Find("Icon")!.Get<Image>()!, function.Icon);
        place.Press.Click += () => Send(place);
        places.Add(place);
    }

    void Send(HallPlace place)
    {
        place.IsKnown = true;
        errand.Begin(m_Walker.Place + place.Spot.Center - m_Walker.Transform.Center, place.Function);
    }

    /// <summary>The hero walks to where it is. What has no place here opens at once.</summary>
    internal void GoTo(Type screen)
    {
        if (places.Find(place => place.Function.Screen == screen) is { } place)
            Send(place);
        else
            UIComponent.Current.Open(screen);
    }

    /// <summary>What stands on its sign.</summary>
    internal static AssetRef IconOf(Type screen) => Array.Find(Functions, function => function.Screen == screen)?.Icon ?? "ui/icons/calendar";

    /// <summary>The screen to which the arrow leads.</summary>
    public Type? NextScreen => next?.Function.Screen;

    /// <summary>The hero goes there and opens it.</summary>
    public void GoToNext()
    {
        if (next is { Function.IsWayOut: true })
            errand.Begin(m_Walker.Place, next.Function); // from where he stands, as soon as nothing else has his attention
        else if (next != null)
            Send(next);
    }

    SceneObject AddWay(string place, AssetRef icon, float to)
    {
        SceneObject way = m_LabelTemplate.Make(m_WorldRectTransform.Object.Find(place)!);
        Bind.Sprite(this, way.Find("Icon")!.Get<Image>()!, icon);
        way.Find("Above/Press")!.Get<Button>()!.Click += () => errand.Begin(new Vector2(HallFloor.Doorstep.X, to));
        return way;
    }

    /// <summary>Along the walls, before the tables, or on the square.</summary>
    SceneObject PlaceOf(TouchFunction function) =>
        new[] { "Places/", "Near/", "Outside/" }.Select(part => m_WorldRectTransform.Object.Find(part + function.Place)).OfType<SceneObject>().First();

    /// <summary>What came tonight, or else where he can get better now: first as he told himself when he fell.</summary>
    HallPlace? FindNext() => places.Find(static place => place.IsNew)
        ?? places.FindAll(static place => place.HasOffer).OrderByDescending(static place => place.Function.Screen == Advice.Page).FirstOrDefault();

    /// <summary>Whether its sign has a mark.</summary>
    bool IsMarked(HallPlace place) => place == next || place.Calls;

    public override void OnUpdate()
    {
        base.OnUpdate();
        bool wasWatched = isWatched;
        isWatched = UIComponent.Current.GetAll() is [HallUIForm];
        if (!isWatched)
            return; // the hall's own screen isn't there yet, or another has his attention
        if (!wasWatched)
        {
            OpenPlaces();
            if (next is { Function.IsWayOut: false, Calls: false })
                next = null; // he may have spent elsewhere what he could have used there
            next ??= FindNext();
            ShowLabels();
            ShowMarks();
        }
        Control.Tick();
        int room = RoomOf(m_Walker.Place.X);
        if (Control.JoyStickValue != Vector2.Zero || m_Walker is { IsHeld: true, IsPutDown: false }) // who goes out has changed his mind
            errand.End();
        if (errand.IsOn)
            errand.Walk();
        else
            m_Walker.Walk(UIComponent.Current.Top is { Asking: null } ? Control.JoyStickValue : Vector2.Zero, IsTaken); // else keys choose
        pointer.Arrow?.Rect().AnchoredPosition = pointer.From + pointer.Way * (12 * MathF.Abs(MathF.Sin((float)Time.Now * 4)));
        m_Door.Watch(m_Walker.Place);
        Follow();
        if (Time.Frame % 30 == 0)
            ShowMarks();
        if (room != RoomOf(m_Walker.Place.X) || sawAllRooms != SeesAllRooms) // the window may change its shape
            ShowWays();
        Touch();
    }

    void Follow()
    {
        Vector2 hero = m_Walker.Place;
        bool isOutside = m_Door.PlayerPos == HallArea.Square;
        float aside = hero.X - UiRoot.CanvasSize.X / 2;
        aside = isOutside ? 0 : Math.Clamp((aside - Math.Clamp(aside, -Calm, Calm)) * Lead, isOpen[0] ? SeenAside - HallFloor.SideRoom : 0,
            isOpen[2] ? HallFloor.SideRoom - SeenAside : 0);
        var wanted = new Vector2(aside, isOutside ? Math.Max(Bottom, hero.Y - LowOnSquare) : Math.Min(0, hero.Y - LowInRoom));
        view = wanted + (view - wanted) * MathF.Exp(-Time.Delta / Softness);
        m_WorldRectTransform.AnchoredPosition = -view;
    }

    void ShowMarks()
    {
        foreach (HallPlace place in places)
            place.Sign.Find("New")!.Active = IsMarked(place);
        wayOut.Find("New")!.Active = m_Guests.IsAwaitedOutside || places.Exists(place => place.Function.IsOutside && IsMarked(place));
        ShowWayOut();
    }

    void ShowWayOut() => wayOut.Active = m_Door.PlayerPos != HallArea.Square
        && (m_Guests.IsAwaitedOutside || places.Exists(static place => place.Function is { IsOutside: true, IsWayOut: false }));

    /// <summary>Shows the names of the places on this side of the door.</summary>
    void ShowLabels()
    {
        bool isOutside = m_Door.PlayerPos == HallArea.Square;
        foreach (HallPlace place in places)
            place.Sign.Active = !place.Function.IsWayOut && place.Function.IsOutside == isOutside;
        wayIn.Active = isOutside;
        ShowWayOut();
        ShowWays();
    }

    /// <summary>The nearest place within reach. Whoever plays with keys has its sign chosen as soon as he stands still.</summary>
    void Touch()
    {
        HallPlace? found = null;
        float nearest = Errand.Reach;
        foreach (HallPlace place in places)
        {
            float distance = Vector2.Distance(place.Spot.Center, m_Walker.Transform.Center);
            if (distance < nearest)
                (found, nearest) = (place, distance);
        }
        if (found is { Function.IsWayOut: false } && UiRoot.Current.Keys is { IsInUse: true, Widget: null } keys && !errand.IsOn
            && Control.JoyStickValue == Vector2.Zero)
            keys.Widget = found.Press;
        if (found == near)
            return;
        near = found;
        if (near == next)
            next = null;
        ShowWays();
    }
}
