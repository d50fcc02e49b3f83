namespace Vornhald.UI;

/// <summary>What the battle director shows around a battle.</summary>
public sealed class BattleScreens : IBattleScreens
{
    Type? loading;

    static UIComponent Forms => UIComponent.Current;
    IUIProgress? Progress => Forms.GetAll().OfType<IUIProgress>().FirstOrDefault();

    public async Task ShowLoading<T>(MapConfig map, HeroConfig hero) where T : class
    {
        Forms.CloseAll();
        Forms.ReleaseAll();
        loading = typeof(T);
        Forms.Open(loading, OpenMode.Cover, (map, hero));
        await Wait.Until(() => Progress != null || !Forms.UIFormsPool.ContainsKey(typeof(T)));
    }

    public Task SetProgress(int percent) => Progress?.SetProgress(percent) ?? Task.CompletedTask;

    public void HideLoading()
    {
        if (loading != null)
            Forms.Close(loading);
    }

    /// <summary>From now on the hero's choices are asked for on the screen.</summary>
    public void LoadHud()
    {
        BattleContext.Current!.Frame.Find<OuterSystem.PlayerControllerSystem>()!.ChooseLevelUp = LevelUpChooseUIForm.Choose;
        Forms.Load<BattleInfoUIForm>();
    }

    public async Task OpenHud() => await Forms.OpenAsync<BattleInfoUIForm>();
    public void ShowDirection(bool visible) { }
    public void OpenPause() => Forms.Open<PauseUIForm>();
}
