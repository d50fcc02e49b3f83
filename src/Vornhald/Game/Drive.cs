using System.Diagnostics;
using System.Globalization;
using System.Text.Json;

namespace Vornhald.Game;

/// <summary>
/// Lets a program play the game like a person: it writes what is on the screen and where, and reads how fast time shall
/// pass. Pressing and steering go through the window.
/// </summary>
public sealed class Drive
{
    const double Seconds = 0.05;
    const float MostHaste = 1000;

    readonly string view, haste;
    readonly WindowDisplay display;
    double next, longest;
    long lastFrame = Stopwatch.GetTimestamp();

    public Drive(string folder, WindowDisplay display)
    {
        view = Path.Combine(folder, "view.json");
        haste = Path.Combine(folder, "haste");
        this.display = display;
        App.Current.LateUpdating += Update;
    }

    void Update()
    {
        longest = Math.Max(longest, Stopwatch.GetElapsedTime(lastFrame).TotalSeconds);
        lastFrame = Stopwatch.GetTimestamp();
        double now = Environment.TickCount64 / 1000.0;
        if (now < next)
            return;
        next = now + Seconds;
        if (File.Exists(haste) && float.TryParse(File.ReadAllText(haste), CultureInfo.InvariantCulture, out float factor) && factor is >= 0 and <= MostHaste)
            App.Current.Clock.Haste = factor;
        File.Delete(view + ".new"); // a link would lead elsewhere
        File.WriteAllText(view + ".new", JsonSerializer.Serialize(new
        {
            Time.Frame,
            LongestFrame = longest,
            Forms = UIComponent.Current.GetAll().Select(form => form.GetType().Name),
            Widgets = Pressable(),
            Battle = BattleContext.Current is { IsDisposed: false } battle ? See(battle) : null,
        }));
        File.Move(view + ".new", view, overwrite: true);
    }

    /// <summary>Where the hero is, and the creatures, gems and chests around him, in units of the battle's world.</summary>
    static object See(BattleContext battle)
    {
        const float Sight = 20;
        Vector2 hero = battle.Services.CenterControlComponent.PlayerPosProp;
        float[][] Places(Query query) => [.. query.ToList().Select(thing => battle.World.Get<Translation>(thing).XY)
            .Where(place => Vector2.Distance(place, hero) < Sight).Select(static place => new[] { place.X, place.Y })];
        EnemySpawnComponent director = GameHost.Current.Stage.Director;
        var gains = battle.Gains;
        return new
        {
            director.Time,
            director.Round,
            gains.Level,
            gains.Coin,
            Kills = battle.Frame.Find<LevelStatisticsSystem>()!.KillEnemyCnt,
            Weapons = gains.WeaponDictionary.Select(static weapon => string.Join(' ', [weapon.WeaponGuid,
                .. weapon.WeaponParts.Select(static part => part.PartConfig.Guid)
                    .Concat(weapon.BlessParts.Select(static bless => bless.AttributeEntryConfig.Guid)).Order()])),
            Hero = new[] { hero.X, hero.Y },
            Enemies = Places(battle.World.Query([typeof(Enemy), typeof(Translation)], [typeof(Dead), typeof(Destroy)])),
            Gems = Places(battle.World.Query([typeof(Props), typeof(Translation)], [typeof(Destroy)])),
            Chests = Places(battle.World.Query([typeof(TreasureChest), typeof(Translation)], [typeof(Destroy)])),
        };
    }

    /// <summary>Left, top, width and height on the screen by path, of everything that can be pressed and isn't covered.</summary>
    Dictionary<string, float[]> Pressable()
    {
        var found = new Dictionary<string, float[]>();
        foreach (Selectable widget in UiRoot.Current.Object.GetAll<Selectable>())
        {
            if (!widget.CanPress)
                continue;
            Vector2 size = widget.Object.Rect().Size, center = widget.Object.Rect().Center;
            if (LayerOf(UiRoot.Current.Pointer.Hit(center)) != LayerOf(widget.Object))
                continue;
            Vector2 corner = display.ToScreen(center - size / 2), other = display.ToScreen(center + size / 2);
            found[widget.Object.Path] = [corner.X, other.Y, other.X - corner.X, corner.Y - other.Y];
        }
        return found;
    }

    static SceneObject? LayerOf(SceneObject? thing)
    {
        while (thing != null && thing.Get<Canvas>() == null)
            thing = thing.Parent;
        return thing;
    }
}
