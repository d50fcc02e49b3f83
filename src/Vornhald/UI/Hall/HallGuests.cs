namespace Vornhald.UI;

/// <summary>
/// The guests of the hall. Who has something to say has a bubble over his head until he is heard: the next part of a story,
/// how the last night went, or just talk.
/// </summary>
public sealed class HallGuests : UIGroupBase, IStoryStage
{
    const float SmallTalk = 0.3f;
    /// <summary>Units of the interface in one of the world, in which content places its guests.</summary>
    const float Unit = 60;

    readonly Dictionary<string, (DialogType Type, int Index)> talks = [];
    /// <summary>Who has no seat of his own here.</summary>
    readonly Dictionary<string, SceneObject> visitors = [];
    /// <summary>For those who stay outside.</summary>
    SceneObject square = null!;
    Template visitor = null!;

    static DialogData Dialogs => Account.Instance.DialogData;
    static StoryData Stories => Account.Instance.StoryData;
    IEnumerable<SceneObject> Guests => [.. Transform.Object.Children, .. square.Children];

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        SceneObject world = Parent.SceneObject.Find("Canvas/World")!;
        (square, visitor) = (world.Find("Visitors")!, world.Find("Visitor")!.Get<Template>()!);
        foreach (SceneObject guest in Guests)
        {
            guest.Get<Figure>()!.Show(ConfigOf(guest.Name)?.Figure ?? default);
            BubbleOf(guest).Do(() => DialogOpen(guest.Name));
        }
        StoryStages.Add(this);
        WhenReleased(() => StoryStages.Remove(this));
        StartDialog();
    }

    static DialogConfig? ConfigOf(string key) => Database.Get<DialogDatabase>()?.FindByKey(key);
    static Button BubbleOf(SceneObject guest) => guest.Find("Above/Bubble")!.Get<Button>()!;

    /// <summary>Somebody who goes out tonight doesn't sit here at the same time, whatever he wears.</summary>
    public void Miss(HeroConfig? hero)
    {
        foreach (SceneObject guest in Guests)
            guest.Active = hero?.HeroSkinConfigs.Exists(look => look.Figure == ConfigOf(guest.Name)?.Figure) != true;
    }

    bool IsHere(string name) => Guests.Any(guest => guest.Name == name && guest.Active);

    /// <summary>The player's other heroes come along, as far as there are seats. Whoever has one keeps it, unless its owner is back.</summary>
    public void HeroChange()
    {
        HeroData owned = Account.Instance.HeroData;
        List<HeroConfig> heroes = Database.Get<HeroDatabase>()!.Values;
        Guid playing = Account.Instance.CurrentHeroGuid;
        foreach (HeroConfig hero in heroes.Where(hero => hero.Guid == playing || hero.NpcRandomList.Exists(IsHere)))
        {
            if (visitors.Remove(hero.HallTemplateName, out SceneObject? left))
                left.Destroy();
        }
        foreach (HeroConfig hero in HallCast.Choose(heroes, owned.HeroItemList.Select(static hero => hero.Guid), playing, IsHere, Random.Shared))
            Seat(hero.HallTemplateName, (hero.FindSkin(owned.GetHeroItemData(hero.Guid)!.SkinGuid) ?? hero.HeroSkinConfigs[0]).Figure, hero.HallPos);
    }

    void Seat(string name, AssetRef figure, Vector3 place)
    {
        Vector2 at = new Vector2(place.X, place.Y) * Unit;
        SceneObject guest = visitors[name] = visitor.Make(HallFloor.AreaOf(at) == HallArea.Square ? square : Transform.Object);
        guest.Name = name;
        guest.Rect().AnchoredPosition = at;
        guest.Get<Figure>()!.Show(figure);
        BubbleOf(guest).Do(() => DialogOpen(name));
        Think(guest);
    }

    /// <summary>Forgets what everybody wanted to say, and asks again.</summary>
    public void RestartDialog()
    {
        talks.Clear();
        foreach (SceneObject guest in Guests)
            BubbleOf(guest).Object.Active = false;
        StartDialog();
    }

    /// <summary>Each guest thinks about whether he has something to say.</summary>
    public void StartDialog(bool onlyStory = false)
    {
        foreach (SceneObject guest in Guests)
            Think(guest, onlyStory);
    }

    void Think(SceneObject guest, bool onlyStory = false)
    {
        if (Choose(guest.Name) is not { } talk || onlyStory && talk.Type is not (DialogType.FirstMeet or DialogType.Story or DialogType.Festival))
            return;
        talks[guest.Name] = talk;
        Button bubble = BubbleOf(guest);
        bubble.Object.Find("Face")!.Get<Image>()!.Color = talk is (DialogType.Story, 2) ? new(0xFF, 0xC2, 0x3D) : SkiaSharp.SKColors.White;
        bubble.Object.Active = true;
    }

    static (DialogType Type, int Index)? Choose(string key)
    {
        int story = Stories.IsNpcHasStoryDialog(key);
        if (ConfigOf(key) is not { } config || !Dialogs.NpcDialogDic.TryGetValue(key, out List<DialogType>? waiting))
            return story < 0 ? null : (DialogType.Story, story);
        bool isNew = waiting.Contains(DialogType.FirstMeet);
        if (Random.Shared.NextDouble() < Dialogs.WeightDic[key].ActivityDialogWeight() && story < 0 && !isNew
            && Dialogs.WeightDic[key].GetRandomActivityDialog() != null)
        {
            return (DialogType.Festival, 0);
        }
        waiting.RemoveAll(type => config.GetDialogList(type).Count == 0);
        if (waiting.Count == 0 && Random.Shared.NextDouble() < SmallTalk)
            waiting.Add(DialogType.Chat);
        if (isNew)
            return (DialogType.FirstMeet, 0);
        if (story >= 0)
            return (DialogType.Story, story);
        if (waiting.Count == 0)
            return null;
        DialogType type = waiting.PickOne();
        int index = Dialogs.GetRandomDialogIndex(key, type);
        return index < 0 ? null : (type, index);
    }

    async Task DialogOpen(string key)
    {
        if (!talks.Remove(key, out var talk))
            return;
        BubbleOf(Guests.First(guest => guest.Name == key)).Object.Active = false;
        (Guid story, int stage) = talk.Type == DialogType.Story ? Stories.GetStoryDialogConfig(key, isCrossStage: talk.Index == 0) : default;
        Flowchart? told = talk.Type switch
        {
            DialogType.Story => Database.Get<StoryDatabase>()?.Find(story)?.GetNpcStoryDialogAsset(stage, key),
            DialogType.Festival => TalkOfFestival(key),
            _ => ConfigOf(key)!.GetDialogList(talk.Type)[talk.Index],
        };
        if (told == null)
        {
            Log.Warning($"{key} has nothing to say about {talk.Type} {talk.Index}");
            return;
        }
        Dialogs.ClearDialog(key);
        StoryUIForm form = await UIComponent.Current.OpenAsync<StoryUIForm>(told);
        await form.Told;
        if (talk.Type != DialogType.Story)
        {
            Dialogs.ReduceWeight(key, talk.Type, talk.Index, told.Once);
        }
        else
        {
            if (talk.Index == 0)
                Stories.RemoveCrossStageDialog(story, key);
            else
                Stories.AddDialogProgress(story, key);
            Stories.CheckStoryProgress(EffectScene.Hall, invokeEffect: true);
        }
        GameHost.Current.SaveAccount();
    }

    /// <summary>What a guest says about a festival he says once before everything else about it.</summary>
    static Flowchart? TalkOfFestival(string key)
    {
        if (Dialogs.WeightDic[key].GetRandomActivityDialog() is not (var festival, var index) || index < 0)
            return null;
        ActivityDialogConfig? config = ConfigOf(key)!.ActivityList.Find(entry => entry.ActivityGuid == festival);
        ActivityDialogData said = Dialogs.WeightDic[key].GetActivityDialogData(festival)!;
        if (!said.FirstMeet)
        {
            said.FinishFirstMeet();
            return config?.FirstDialog;
        }
        said.FinishDialog(index);
        return config?.DialogList[index];
    }

    void IStoryStage.RefreshDialogs(bool onlyStory) => StartDialog(onlyStory);
    void IStoryStage.CreateNpc(CreateNpcInBar effect)
    {
        if (Transform.Object.Find(effect.DialogKey) == null && effect.HallTemplate.IsValid && !visitors.ContainsKey(effect.DialogKey))
            Seat(effect.DialogKey, effect.HallTemplate, effect.HallPos);
        Show(effect.DialogKey, true);
    }
    void IStoryStage.HideNpc(string key) => Show(key, false);

    /// <summary>The heroes change places with those who had none.</summary>
    void IStoryStage.RefreshNpcs()
    {
        foreach (HeroConfig hero in Database.Get<HeroDatabase>()!.Values)
        {
            if (visitors.Remove(hero.HallTemplateName, out SceneObject? left))
                left.Destroy();
        }
        HeroChange();
    }

    void Show(string key, bool isHere)
    {
        if (Guests.FirstOrDefault(guest => guest.Name == key) is { } guest)
            guest.Active = isHere;
    }

    void IStoryStage.RemoveDialogs()
    {
        talks.Clear();
        foreach (SceneObject guest in Guests)
            BubbleOf(guest).Object.Active = false;
    }
}
