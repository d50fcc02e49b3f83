namespace Vornhald.UI;

/// <summary>
/// The guests of the hall. Who has something to say has a bubble over his head until he is heard: the next part of a story,
/// how the last night went, or just talk.
/// </summary>
public sealed class HallGuests : UIGroupBase
{
    /// <summary>Units of the interface in one of the world, in which content places its guests.</summary>
    const float Unit = 60;
    /// <summary>How wide somebody on the square is with his bubble, and how far its middle lies beside his own.</summary>
    const float Elbows = 340, Aside = 45;

    readonly Dictionary<string, GuestTalk> talks = [];
    /// <summary>Guests without a seat of their own in the layout, and where content has placed them.</summary>
    readonly Dictionary<string, (SceneObject Guest, Vector2 Place)> visitors = [];
    /// <summary>Whom a story has sent away, until one brings him back.</summary>
    readonly HashSet<string> sentAway = [];
    /// <summary>The place for guests who stay outside.</summary>
    SceneObject square = null!;
    Template visitor = null!;
    bool isWatched;

    IEnumerable<SceneObject> Guests => [.. Transform.Object.Children, .. square.Children];

    public override void OnInit()
    {
        base.OnInit();
        SceneObject world = Parent.SceneObject.Find("Canvas/World")!;
        (square, visitor) = (world.Find("Visitors")!, world.Find("Visitor")!.Get<Template>()!);
        foreach (SceneObject guest in Guests)
            BubbleOf(guest).Do(() => DialogOpen(guest.Name));
        RegisterUIMessageReceiver(TavernNews.GuestCame, Welcome);
        RegisterUIMessageReceiver(TavernNews.GuestLeft, SendAway);
        RegisterUIMessageReceiver(TavernNews.SeatsChanged, ChangeSeats);
        RegisterUIMessageReceiver(TavernNews.TalksChanged, StartDialog);
        RegisterUIMessageReceiver(TavernNews.TalksEnded, ForgetTalks);
        StartDialog();
    }

    /// <summary>What he got in another screen is worth a remark when he is back.</summary>
    public override void OnUpdate()
    {
        base.OnUpdate();
        SpreadOut();
        bool wasWatched = isWatched;
        isWatched = UIComponent.Current.GetAll() is [HallUIForm];
        if (!isWatched || wasWatched)
            return;
        foreach (SceneObject guest in Guests)
        {
            if (!talks.ContainsKey(guest.Name) && Account.Instance.DialogData.NpcDialogDic.GetValueOrDefault(guest.Name) is { Count: > 0 })
                Think(guest);
        }
    }

    static DialogConfig? ConfigOf(string key) => Database.Get<DialogDatabase>().FindByKey(key);
    static Button BubbleOf(SceneObject guest) => guest.Find("Above/Bubble")!.Get<Button>()!;

    /// <summary>Somebody who goes out tonight doesn't sit here at the same time, whatever he wears. The others may have been dressed anew.</summary>
    public void Miss(HeroConfig? hero)
    {
        foreach (SceneObject guest in Guests)
        {
            guest.Active = !sentAway.Contains(guest.Name) && hero?.HeroSkinConfigs.Exists(look => look.Figure == ConfigOf(guest.Name)?.Figure) != true;
            if (ConfigOf(guest.Name) is { } config)
                guest.Get<Figure>()!.Show(config.Look);
            AskAgain(guest);
        }
    }

    /// <summary>Part of a story may be for the ears of one hero alone.</summary>
    void AskAgain(SceneObject guest)
    {
        bool hasStory = Account.Instance.StoryData.IsNpcHasStoryDialog(guest.Name) >= 0;
        if (hasStory == (talks.GetValueOrDefault(guest.Name)?.Type == DialogType.Story))
            return;
        if (hasStory)
        {
            Think(guest, onlyStory: true);
            return;
        }
        talks.Remove(guest.Name);
        BubbleOf(guest).Object.Active = false;
    }

    /// <summary>Whether somebody on the square has the next part of a festival's story, whose page sends the player there.</summary>
    public bool IsAwaitedOutside => Openings.IsOpen<EventUIForm>() && talks.Keys.Any(key => square.Find(key)?.Active == true && HasFestivalStory(key));

    static bool HasFestivalStory(string key) =>
        Content.Stories.Find(Account.Instance.StoryData.GetStoryDialogConfig(key, isCrossStage: false).Story)?.IsActivityStory == true;

    bool IsHere(string name) => Guests.Any(guest => guest.Name == name && guest.Active);

    /// <summary>The player's other heroes come along, as far as there are seats. Whoever has one keeps it, unless its owner is back.</summary>
    public void HeroChange()
    {
        HeroData owned = Account.Instance.HeroData;
        List<HeroConfig> heroes = Content.Heroes.Values;
        Guid playing = Account.Instance.CurrentHeroGuid;
        foreach (HeroConfig hero in heroes.Where(hero => hero.Guid == playing || hero.NpcRandomList.Exists(IsHere)))
        {
            if (visitors.Remove(hero.HallTemplateName, out (SceneObject Guest, Vector2) left))
                left.Guest.Destroy();
        }
        foreach (HeroConfig hero in HallCast.Choose(heroes, owned.HeroItemList.Select(static hero => hero.Guid), playing, IsHere, Luck.Dice))
            Seat(hero.HallTemplateName, (hero.FindSkin(owned.GetHeroItemData(hero.Guid)!.SkinGuid) ?? hero.HeroSkinConfigs[0]).Figure, hero.HallPos);
    }

    void Seat(string name, AssetRef figure, Vector3 place)
    {
        Vector2 at = new Vector2(place.X, place.Y) * Unit;
        SceneObject guest = visitor.Make(HallFloor.AreaOf(at) == HallArea.Square ? square : Transform.Object);
        visitors[name] = (guest, at);
        guest.Name = name;
        guest.Rect().AnchoredPosition = at;
        guest.Get<Figure>()!.Show(figure);
        BubbleOf(guest).Do(() => DialogOpen(name));
        Think(guest);
    }

    /// <summary>
    /// Where a window shows more of the square than its middle, guests stand there, evenly on either side; else, or where that is too
    /// narrow for them, as content has placed them.
    /// </summary>
    void SpreadOut()
    {
        float width = UiRoot.CanvasSize.X, beside = (UiRoot.Shown.Width - width) / 2;
        foreach (var side in visitors.Values.Where(one => one.Guest.Parent == square && one.Guest.Active).ToLookup(one => one.Place.X > width / 2))
        {
            int next = 0;
            float room = beside / side.Count();
            foreach ((SceneObject guest, Vector2 place) in side.OrderBy(one => Math.Abs(one.Place.X - width / 2)))
            {
                float away = room * (next++ + 0.5f);
                guest.Rect().AnchoredPosition = room < Elbows ? place : place with { X = (side.Key ? width + away : -away) - Aside };
            }
        }
    }

    /// <summary>Forgets what everybody wanted to say, and asks again.</summary>
    public void RestartDialog()
    {
        ForgetTalks();
        StartDialog();
    }

    void ForgetTalks()
    {
        talks.Clear();
        foreach (SceneObject guest in Guests)
            BubbleOf(guest).Object.Active = false;
    }

    /// <summary>Each guest thinks about whether he has something to say.</summary>
    public void StartDialog(bool onlyStory = false)
    {
        foreach (SceneObject guest in Guests)
            Think(guest, onlyStory);
    }

    void Think(SceneObject guest, bool onlyStory = false)
    {
        if (GuestTalk.Choose(guest.Name) is not { } talk || onlyStory && talk.Type is not (DialogType.FirstMeet or DialogType.Story or DialogType.Festival))
            return;
        talks[guest.Name] = talk;
        Button bubble = BubbleOf(guest);
        bubble.Object.Find("Face")!.Get<Image>()!.Color = talk is { Type: DialogType.Story, Index: 2 } ? Palette.Mustard : SkiaSharp.SKColors.White;
        bubble.Object.Active = true;
    }

    async Task DialogOpen(string key)
    {
        if (UIComponent.Current.IsBetweenForms || !talks.Remove(key, out GuestTalk? talk))
            return; // who comes now may be the same guest, with a lesson
        BubbleOf(Guests.First(guest => guest.Name == key)).Object.Active = false;
        if (talk.Begin() is not { } told)
        {
            Log.Warning($"{key} has nothing to say about {talk.Type} {talk.Index}");
            return;
        }
        StoryUIForm form = await StoryUIForm.OpenAsync(told);
        await form.Told;
        talk.End(told);
        GameHost.Current.SaveAccount();
        if (talk.Type == DialogType.FirstMeet && HasFestivalStory(key) && Guests.FirstOrDefault(guest => guest.Name == key) is { } greeted)
            Think(greeted, onlyStory: true); // the festival's page has sent him, so the story doesn't wait for another night
    }

    void Welcome(CreateNpcInBar effect)
    {
        if (Transform.Object.Find(effect.DialogKey) == null && effect.HallTemplate.IsValid && !visitors.ContainsKey(effect.DialogKey))
            Seat(effect.DialogKey, effect.HallTemplate, effect.HallPos);
        sentAway.Remove(effect.DialogKey);
        Show(effect.DialogKey, true);
    }

    void SendAway(string key)
    {
        sentAway.Add(key);
        Show(key, false);
    }

    /// <summary>The heroes change places with those who had none.</summary>
    void ChangeSeats()
    {
        foreach (HeroConfig hero in Content.Heroes.Values)
        {
            if (visitors.Remove(hero.HallTemplateName, out (SceneObject Guest, Vector2) left))
                left.Guest.Destroy();
        }
        HeroChange();
    }

    void Show(string key, bool isHere)
    {
        if (Guests.FirstOrDefault(guest => guest.Name == key) is { } guest)
            guest.Active = isHere;
    }
}
