namespace Vornhald.Battle.Director;

/// <summary>Loads the place of a battle, and the world in which it is fought.</summary>
public interface IBattleLoader
{
    /// <summary>The map of the battle that was loaded last.</summary>
    MapConfig? MapConfig { get; }
    /// <summary>The hero and the look that the player has chosen for his battles.</summary>
    (Guid Hero, Guid Skin) CurrentHero { get; }

    /// <summary>The time on the player's clock. A night is known by its beginning.</summary>
    DateTime Now => DateTime.Now;
    /// <summary>Packs what he takes along to the place.</summary>
    Loadout Pack(Guid hero, MapConfig map);

    Task UnloadHall();
    /// <param name="isRoutine">The battle goes on while it is written. Otherwise it is on the disk when this returns.</param>
    void SaveSnapshot(BattleSnapshot snapshot, bool isRoutine) { }
    IAnalytics? Analytics => null;

    /// <summary>
    /// Makes the battle's world with the hero resting on the map and the weapons switched off, then awaits the director's
    /// preparation. Progress runs from 0 to 1.
    /// </summary>
    Task LoadMap(
        Guid hero, Guid heroSkin, Guid map, MapMode mode, BattleSnapshot? snapshot, Action<float>? onProgress);
}

/// <summary>What the player sees around a battle. Without screens a battle runs all the same.</summary>
public interface IBattleScreens
{
    /// <summary>Closes and releases everything and shows the loading form.</summary>
    Task ShowLoading<T>(MapConfig map, HeroConfig hero) where T : class;
    Task SetProgress(int percent);
    void HideLoading();
    void LoadHud();
    /// <summary>Waits until the form is loaded.</summary>
    Task OpenHud();
    /// <summary>The arrow that shows the hero's direction.</summary>
    void ShowDirection(bool visible);
    void OpenPause();
    /// <summary>Seconds that a night waits for the first step, as nobody may be there to take it.</summary>
    double Patience => 5;
    /// <summary>The hero arrives and waits until the battle has begun.</summary>
    Task ShowArrival(Task begun) => Task.CompletedTask;
    void ShowTip(LocalizedString text) { }
    /// <summary>Ends when the player has seen the curiosity.</summary>
    Task ShowCollection(Guid item) => Task.CompletedTask;
    /// <summary>What a new player should do now; null when he has done it all.</summary>
    void Teach(NightTask? task) { }
    /// <summary>The edges of the view redden for a moment; again and again while it still lasts changes nothing.</summary>
    void ShowHurt() { }
    /// <summary>Lets the player spend his coins, between the loops of an endless run and after its small bosses.</summary>
    Task OpenEndlessStore(bool isSmall, AssetRef boss) => Task.CompletedTask;
    /// <summary>Tells which curses a great boss has taken with him.</summary>
    Task ShowCursesLifted(LocalizedString boss, List<CurseEntryConfig> lifted) => Task.CompletedTask;
    /// <summary>Tells what he has left for the new loop, and what the hero's talisman has kept from him.</summary>
    Task ShowCurses(LocalizedString boss, List<CurseEntryConfig> fallen, List<CurseEntryConfig> wardedOff) => Task.CompletedTask;
    /// <summary>Ends when the player has taken what was inside.</summary>
    Task OpenTreasureChest(Rarity rarity) => Task.CompletedTask;
    Task ShowPet(Guid pet) => Task.CompletedTask;
}

/// <summary>How much of the battle is seen.</summary>
public interface IBattleCamera
{
    /// <summary>Half the height of the view, in world units.</summary>
    float Size { get; set; }
    /// <summary>How far ahead of the hero it looks, upwards.</summary>
    float MoveUp { get; set; }
    void Zoom(float size, float seconds);
    /// <summary>Ends a zoom at its goal.</summary>
    void FinishZoom();
    /// <summary>Looks at the hero at once, wherever he has come to.</summary>
    void FindHero();
}
