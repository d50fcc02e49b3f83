using Engine.Ui;
using Vornhald.Framework;
using Vornhald.Game;
using Vornhald.PlayerData;
using Vornhald.UI;

namespace Tests;

/// <summary>
/// The game off-screen, ready for its screens: <c>game.Open&lt;SettingUIForm&gt;(); game.Press("ReturnClose");</c>
/// </summary>
public sealed class GameDriver : Driver
{
    public GameDriver(int width = 540, int height = 960, string locale = "en", string? privateFolder = null)
        : base(width, height, null, privateFolder)
    {
        Game = new GameHost(App, withSoundCard: false);
        Game.Http.Timeout = TimeSpan.FromMinutes(1); // on a busy machine, too, answers come
        Game.Texts.Locale = locale;
        Game.Stage.Seeds = new Random(7); // a chest on the hero's own spot would stop one run in twenty
    }

    public GameHost Game { get; }
    public UIComponent Forms => Game.Forms;
    protected override bool IsLoading => base.IsLoading || Forms.Layouts.IsLoading;

    /// <summary>Loads the content and begins with a player who is new here.</summary>
    public Account NewPlayer()
    {
        Finish(Game.LoadResource(null));
        return Account.CreateNew(new Version(1, 0, 0));
    }

    /// <summary>Writes, before the start, a save of somebody who has been here, so that nobody teaches him.</summary>
    public Account OldPlayer()
    {
        Account account = NewPlayer();
        Game.SaveAccount();
        return account;
    }

    /// <summary>Opens a form that needs nothing, and lets it finish its coming.</summary>
    public T Open<T>() where T : UIFormBase, new() => Open(Forms.OpenAsync<T>());

    /// <summary>The same for all others: <c>game.Open(HeroPreviewUIForm.OpenAsync(hero))</c></summary>
    public T Open<T>(Task<T> opening) where T : UIFormBase
    {
        T form = Finish(opening);
        Pass(0.8);
        return form;
    }

    public T WaitFor<T>() where T : UIFormBase
    {
        int before = Errors.Count();
        WaitFor(typeof(T).Name, () => Forms.Has<T>() || Errors.Count() > before);
        return Forms.Get<T>() ?? throw new InvalidOperationException(string.Join('\n', Errors));
    }

    public override void Dispose()
    {
        Game.Dispose();
        base.Dispose();
    }
}
