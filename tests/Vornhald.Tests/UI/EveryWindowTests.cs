using SkiaSharp;
using Tests.Accounts;
using Vornhald.Battle.Core;
using Vornhald.Config;
using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>The main screens in windows of all shapes: whatever lies on something else, is cut, or dims only a part shows here.</summary>
public class EveryWindowTests
{
    static readonly Type[] pages =
    [
        typeof(MapOverseaUIForm), typeof(OverseasHeroManageUIForm), typeof(PetUIForm), typeof(GlobalEnhancementOverSeaUIForm), typeof(StoreOverSeaUIForm),
        typeof(SupplyBoxUIForm), typeof(EventUIForm), typeof(DailyWeeklyOverSeaTaskUIForm), typeof(BartendingUIForm), typeof(RepositoryUIForm),
        typeof(WeaponWorkingUIForm), typeof(CollectionUIForm), typeof(LeaderBoardUIForm), typeof(MailBoxUIForm), typeof(HelpUIForm), typeof(SettingUIForm),
    ];

    [Theory]
    [InlineData(607, 1080)]
    [InlineData(1280, 800)]
    [InlineData(1920, 1080)]
    [InlineData(2560, 1080)]
    public void Nothing_lies_on_anything_else_or_ends_too_early(int width, int height)
    {
        using var game = new GameDriver(width, height);
        var faults = new List<string>();
        game.Finish(game.Game.LoadResource(null));
        void Look(string name)
        {
            game.Photograph($"windows/{width}x{height}/{name}");
            faults.AddRange(ScreenFaults.Find().Select(fault => $"{name}: {fault}"));
        }

        void GoHome()
        {
            while (game.Forms.Top is not HallUIForm)
                game.Forms.Close(game.Forms.Top!);
            game.Frames(2);
        }

        game.Open<TitleUIForm>();
        game.Pass(1.5);
        Look("title");
        game.Forms.CloseAll();

        Account account = AccountAfter.Week.Create();
        account.SignInData.CanSignIn = account.SignInData.CanMonthlySignIn = false; // no calendar opens by itself
        game.Finish(game.Game.LoadHall());
        game.Pass(8); // until nothing slides in any more
        GoHome();
        game.Pass(1);
        Look("hall");
        game.Press("Menu");
        game.Pass(0.5);
        Look("menu");
        foreach (Type page in pages)
        {
            game.Forms.Open(page);
            game.WaitFor(page.Name, () => game.Forms.Top?.GetType() == page);
            game.Pass(1.2);
            Look(page.Name);
            GoHome();
        }
        BeginnerUIForm.Open(new Lecture([Database.Get<LessonDatabase>()!.Values.Select(static lesson => lesson.Invitation)
            .First(static step => step != null && LessonUIGroup.Find(step.Target) != null)!]));
        game.Pass(1);
        Look("lesson");
        game.Forms.CloseAll();

        game.Haste = 8;
        game.Finish(game.Game.EnterBattle(Database.Get<MapDatabase>()!.Values[0], MapMode.Easy));
        game.WaitFor<BattleInfoUIForm>();
        game.Haste = 1;
        game.Pass(4); // before he has gained a level
        Assert.IsType<BattleInfoUIForm>(game.Forms.Top);
        Look("battle");
        BattleContext.Current!.Gains.ModifyExp(BattleContext.Current.Gains.LevelUpNeed(2)).Forget();
        game.WaitFor<LevelUpChooseUIForm>();
        game.Pass(1.5);
        Look("level");
        game.Strike(Key.One);
        game.WaitFor("the battle", () => !game.Forms.Has<LevelUpChooseUIForm>());
        game.Pass(0.5);
        game.Strike(Key.Escape);
        game.WaitFor<PauseUIForm>();
        game.Pass(1);
        Look("pause");
        game.ExpectNoErrors();
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}

/// <summary>Looks at what the last frame showed, as an eye would.</summary>
static class ScreenFaults
{
    /// <summary>Units by which things may touch without anybody seeing it.</summary>
    const float Touch = 10;

    readonly record struct Seen(SceneObject Thing, SKRect Area, int Order);

    public static IEnumerable<string> Find()
    {
        SceneObject[] all = [.. UiRoot.Current.Object.Descendants().Where(static thing => thing.ActiveInTree && IsShown(thing))];
        SKRect window = UiRoot.Shown;
        var texts = new List<Seen>();
        var buttons = new List<Seen>();
        foreach ((int order, SceneObject thing) in all.Index())
        {
            if (thing.Get<Image>() is { Enabled: true, Sprite: null, Surface: true, Color.Alpha: > 60 } surface && !IsInList(thing))
            {
                SKRect area = Bounds(thing.Rect(), default, thing.Rect().Size);
                if (area.Width >= UiRoot.CanvasSize.X - 1 && area.Height >= UiRoot.CanvasSize.Y - 1 && !CoversWindow(surface, area))
                    yield return $"{thing.Path} ends before the edges of the window.";
            }
            if (thing.Get<RichText>() is { Enabled: true, Text: not "", Color.Alpha: > 0 } text && IsOnTop(thing, thing.Rect().Center))
            {
                Vector2 size = text.ShownSize, room = thing.Rect().Size;
                if (size.X > room.X + Touch || size.Y > room.Y + 2 * Touch)
                    yield return $"\"{text.PlainText}\" ({thing.Path}) needs {size} and has {room}.";
                SKRect area = Ink(text);
                if (!window.IntersectsWith(SKRect.Inflate(area, -Touch, 0)))
                    continue; // it waits outside
                if (!IsInList(thing) && !SKRect.Inflate(window, 1, 1).Contains(area))
                    yield return $"\"{text.PlainText}\" ({thing.Path}) is cut by the edge of the window.";
                texts.Add(new Seen(thing, area, order));
            }
            if (thing.Get<Selectable>() is { CanPress: true } && thing.Get<Joystick>() == null && IsOnTop(thing, thing.Rect().Center))
                buttons.Add(new Seen(thing, Clipped(thing), order));
        }
        foreach (List<Seen> kind in (List<Seen>[])[texts, buttons])
        {
            for (int i = 0; i < kind.Count; i++)
            {
                for (int j = i + 1; j < kind.Count; j++)
                {
                    SKRect both = SKRect.Intersect(kind[i].Area, kind[j].Area);
                    if (both.Width > Touch && both.Height > Touch && !IsOnCard(kind[i].Area, kind[j].Area) && !IsBelow(kind[j].Thing, kind[i].Thing) && !IsBelow(kind[i].Thing, kind[j].Thing))
                        yield return $"{Name(kind[i].Thing)} and {Name(kind[j].Thing)} lie on each other.";
                }
            }
        }
    }

    /// <summary>A small button may lie on a large one, such as the price on a card.</summary>
    static bool IsOnCard(SKRect one, SKRect other)
    {
        (float size, float otherSize) = (one.Width * one.Height, other.Width * other.Height);
        return Math.Max(size, otherSize) > 4 * Math.Min(size, otherSize);
    }

    /// <summary>What its list shows of it.</summary>
    static SKRect Clipped(SceneObject thing)
    {
        SKRect area = Bounds(thing.Rect(), default, thing.Rect().Size);
        for (SceneObject? above = thing.Parent; above != null; above = above.Parent)
        {
            if (above.Get<Mask>() != null)
                area.Intersect(Bounds(above.Rect(), default, above.Rect().Size));
        }
        return area;
    }

    static string Name(SceneObject thing) => thing.Get<RichText>() is { } text ? $"\"{text.PlainText}\" ({thing.Path})" : thing.Path;

    static bool IsShown(SceneObject thing)
    {
        for (SceneObject? above = thing; above != null; above = above.Parent)
        {
            if (above.Get<CanvasGroup>() is { Enabled: true, Alpha: < 0.1f })
                return false;
        }
        return true;
    }

    static bool IsBelow(SceneObject thing, SceneObject above)
    {
        for (SceneObject? next = thing; next != null; next = next.Parent)
        {
            if (next == above)
                return true;
        }
        return false;
    }

    static bool IsInList(SceneObject thing)
    {
        for (SceneObject? above = thing.Parent; above != null; above = above.Parent)
        {
            if (above.Get<ScrollRect>() != null || above.Get<Carousel>() != null || above.Get<Mask>() != null)
                return true;
        }
        return false;
    }

    /// <summary>Nothing that keeps the pointer away lies over it, but for what it lies on itself.</summary>
    static bool IsOnTop(SceneObject thing, Vector2 place)
    {
        if (!UiRoot.Shown.Contains(place.X, UiRoot.CanvasSize.Y - place.Y))
            return false;
        SceneObject? hit = UiRoot.Current.Pointer.Hit(place);
        return hit == null || IsBelow(thing, hit) || IsBelow(hit, thing) || hit.Parent == thing.Parent;
    }

    /// <summary>Sheets that close in from above and below may each leave the other half free.</summary>
    static bool CoversWindow(Image surface, SKRect area)
    {
        SKRect window = UiRoot.Shown;
        return area.Left <= window.Left && area.Right >= window.Right
            || surface.Rect().Contains(new Vector2(window.Left + 2, UiRoot.CanvasSize.Y / 2)) && surface.Rect().Contains(new Vector2(window.Right - 2, UiRoot.CanvasSize.Y / 2));
    }

    static SKRect Ink(RichText text)
    {
        Vector2 room = text.Rect().Size, size = text.ShownSize;
        float x = text.Align switch { TextAlign.Left => 0, TextAlign.Right => room.X - size.X, _ => (room.X - size.X) / 2 }, y = text.Top ? 0 : (room.Y - size.Y) / 2;
        return Bounds(text.Rect(), new Vector2(x, y), new Vector2(x, y) + size);
    }

    static SKRect Bounds(RectTransform rect, Vector2 from, Vector2 to)
    {
        (Vector2 corner, Vector2 other) = (Vector2.Transform(from, rect.ToCanvas), Vector2.Transform(to, rect.ToCanvas));
        return new SKRect(corner.X, corner.Y, other.X, other.Y).Standardized;
    }
}
