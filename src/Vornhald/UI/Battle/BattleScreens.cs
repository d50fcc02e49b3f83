namespace Vornhald.UI;

/// <summary>What the battle director and the hero's gains show around a battle.</summary>
public sealed class BattleScreens : IBattleScreens
{
    Type? loading;

    /// <summary>Passes the battle's news on to whichever screens are open.</summary>
    public static BattleNews News { get; } = new()
    {
        Ended = static result => SendUIMessage(UIMessageKey.BattleEnd, result),
        BossCame = static boss => SendUIMessage(UIMessageKey.CreateBoss, boss),
        PetCame = static pet => SendUIMessage(UIMessageKey.CreatePetTip, pet),
        ThingCame = static thing => SendUIMessage(UIMessageKey.CreateItemIndicator, thing),
        PropUsed = static (prop, seconds) => SendUIMessage(UIMessageKey.UseProp, (prop, seconds)),
        EscortEnded = static isSaved => SendUIMessage(UIMessageKey.EscortEnd, isSaved),
        MagnetOffered = static () => SendUIMessage(UIMessageKey.ShowMagnetAdReward),
        EndlessRoundBegan = static () => SendUIMessage(UIMessageKey.RefreshEndlessRound),
    };

    static UIComponent Forms => UIComponent.Current;
    static IUIProgress? Progress => Forms.GetAll().OfType<IUIProgress>().FirstOrDefault();

    public async Task ShowLoading<T>(MapConfig map, HeroConfig hero) where T : class
    {
        Forms.CloseAll();
        Forms.ReleaseAll();
        loading = typeof(T);
        Forms.Open(loading, OpenMode.Cover, (map, hero));
        await Wait.Until(static () => Progress != null || !Forms.UIFormsPool.ContainsKey(typeof(T)));
    }

    public Task SetProgress(int percent) => Progress?.SetProgress(percent) ?? Task.CompletedTask;

    public void HideLoading()
    {
        if (loading != null)
            Forms.Close(loading);
    }

    public void LoadHud() => Forms.Load<BattleInfoUIForm>();
    public async Task OpenHud() => await Forms.OpenAsync<BattleInfoUIForm>();

    public void ShowDirection(bool visible)
    {
        if (BattleContext.Current is { } battle)
            DirectionIndicator.Show(battle, visible);
    }

    public double Patience => App.Current.Display is Engine.WindowDisplay ? double.PositiveInfinity : 5;

    public async Task ShowArrival(Task begun)
    {
        SceneObject arrival = await Forms.Layouts.Create(nameof(HeroArrival), UiRoot.Current.Object);
        UIGroups.Add<HeroArrival>(arrival);
        await Task.WhenAny(begun); // left or begun
        await Wait.Frames(2); // until the hero himself is drawn
        UIGroups.ReleaseInstance(arrival);
    }

    public void OpenPause() => Pause();
    public void ShowTip(LocalizedString text) => RightTips.Tell(text.Of(Forms.Texts)); // whoever comes brings his own warning
    public void ShowHurt() => Forms.Get<BattleInfoUIForm>()?.ShowHurt().Forget();

    /// <summary>The first task begins before there are any instruments.</summary>
    public void Teach(NightTask? task) => BattleContext.Current!.Start(async left =>
    {
        await Wait.Until(static () => Forms.Has<BattleInfoUIForm>(), left);
        Forms.Get<BattleInfoUIForm>()!.Teach(task);
    });

    /// <summary>Nothing where the battle rests already: what comes then, as a chest, would open behind the pause.</summary>
    public static void Pause()
    {
        if (Forms.Has<PauseUIForm>() || !Forms.Has<BattleInfoUIForm>() || BattleContext.Current is not { Clock.IsPaused: false })
            return; // the instruments would lie over it
        TimeSystem.Pause();
        OpenLater().Forget();

        static async Task OpenLater()
        {
            await Wait.Frames(2); // the picture behind it is of the night, and not of the page that has covered its loading
            await Forms.OpenAsync<PauseUIForm>();
        }
    }

    /// <summary>Opens a form. In the first night somebody talks, and has to be quiet before the picture behind the form is taken.</summary>
    static async Task Visit(Func<Task> visit)
    {
        if (FirstNight.IsOn)
            await Wait.Frames(2);
        await visit();
    }

    /// <summary>Ends when the player has chosen.</summary>
    public static Task ChooseLevelUp(LevelUpType type, CancellationToken left) => Visit(() => LevelUpChooseUIForm.Visit(type, left));

    public Task OpenEndlessStore(bool isSmall, AssetRef boss = default) => EndlessBossStoreUIForm.Visit((isSmall, boss));

    /// <summary>Where there is nothing to choose the fight goes on.</summary>
    public Task OpenTreasureChest(Rarity rarity)
    {
        if (!TreasureChestUIForm.HoldsOnlyCoins)
            return Visit(() => TreasureChestUIForm.Visit(rarity));
        TreasureChestUIForm.GiveCoins(rarity);
        return Task.CompletedTask;
    }

    public Task ShowCollection(Guid item) => Tell("Battle.Found", Database.Get<CollectionDatabase>().Find(item)?.Name);
    public Task ShowPet(Guid pet) => Tell("Battle.PetCame", Content.Pets.Find(pet)?.Name);

    static Task Tell(string words, LocalizedString? name)
    {
        if (name != null)
            RightTips.Tell(Ls(words, name.Value.Of(Forms.Texts)));
        return Task.CompletedTask;
    }

    public Task ShowCursesLifted(LocalizedString boss, List<CurseEntryConfig> lifted) =>
        TimeSystem.PauseFor(() => CurseEndUIForm.Visit(new CurseNews(boss, [], lifted)));

    public Task ShowCurses(LocalizedString boss, List<CurseEntryConfig> fallen, List<CurseEntryConfig> wardedOff)
    {
        Guid carried = wardedOff.Count > 0 ? BattleContext.Current!.Get<EndlessFate>().CarryProtective : default;
        AssetRef talisman = Database.Get<EndlessSellItemDatabase>().Find(carried)?.IconReference ?? default;
        return TimeSystem.PauseFor(() => CurseStartUIForm.Visit(new CurseNews(boss, fallen, wardedOff, talisman)));
    }
}
