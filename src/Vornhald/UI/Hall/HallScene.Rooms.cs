namespace Vornhald.UI;

// The bar, the rooms on its sides, and what shows the way from one to another.
public sealed partial class HallScene
{
    /// <summary>The rooms from west to east, and where one stands in them.</summary>
    static readonly (string Name, string Icon, float Middle)[] rooms = [("BackRoom", "weapon", -450), ("Bar", "mug", 540), ("Snug", "heart", 1530)];

    /// <summary>What a very wide window shows behind them.</summary>
    static readonly string[] beyond = ["Cellar", "", "BayWindow"];

    [At("Ways/GoWest")] Button m_WestButton;
    [At("Ways/GoEast")] Button m_EastButton;

    readonly bool[] isOpen = [false, true, false];
    SceneObject[] inTheWay = [];
    static readonly SkiaSharp.SKColor dark = new(38, 52, 66);
    /// <summary>What moves to draw his eye to what is next, where it rests, and which way it moves.</summary>
    (SceneObject? Arrow, Vector2 From, Vector2 Way) pointer;

    /// <summary>How much of each side room shows while the hero stands in the bar.</summary>
    static float SeenAside => Math.Min(HallFloor.SideRoom, (UiRoot.Shown.Width - UiRoot.CanvasSize.X) / 2);
    static bool SeesAllRooms => SeenAside == HallFloor.SideRoom;
    /// <summary>When the ways were shown last.</summary>
    bool sawAllRooms;

    static int RoomOf(float x) => x < 0 ? 0 : x > UiRoot.CanvasSize.X ? 2 : 1;
    static int RoomOf(RectTransform place) => RoomOf(place.AnchoredPosition.X + UiRoot.CanvasSize.X * place.AnchorMin.X);

    /// <summary>Where nothing is of use yet, the tide still stands.</summary>
    void OpenRooms()
    {
        foreach (HallPlace place in places.Where(static place => !place.Function.IsOutside))
            isOpen[RoomOf(place.Spot)] = true;
        foreach (int side in (int[])[0, 2])
        {
            foreach (Image picture in new[] { "Rooms/" + rooms[side].Name, beyond[side] }.SelectMany(name =>
                m_WorldRectTransform.Object.Find(name)!.GetAll<Image>()))
                picture.Color = isOpen[side] ? SkiaSharp.SKColors.White : dark; // a wide window shows it all the same
            SetHallObjectActive("Tide/" + rooms[side].Name, !isOpen[side]);
        }
        foreach (SceneObject guest in m_WorldRectTransform.Object.Find("Guests")!.Children)
        {
            CanvasGroup seen = guest.GetOrAdd<CanvasGroup>();
            seen.BlocksRaycasts = isOpen[RoomOf(guest.Rect())];
            seen.Alpha = seen.BlocksRaycasts ? 1 : 0;
        }
        SetHallObjectActive("Shelf/More", Nights >= 5);
        SetHallObjectActive("Shelf/All", Nights >= 25);
        m_Walker.Room = (HallFloor.West + (isOpen[0] ? -HallFloor.SideRoom : HallFloor.Sandbags),
            HallFloor.East + (isOpen[2] ? HallFloor.SideRoom : -HallFloor.Sandbags));
    }

    void GoTo(int room) => errand.Begin(new Vector2(rooms[room].Middle, 590));

    /// <summary>The boards and tables, and whoever stands about. The hero is always drawn before them, so he never stands behind them either.</summary>
    internal bool IsTaken(Vector2 place)
    {
        Vector2 origin = m_Walker.Transform.Center - m_Walker.Place;
        foreach (SceneObject group in inTheWay)
        {
            foreach (SceneObject thing in group.Children)
            {
                if (!thing.ActiveInTree || thing.Get<CanvasGroup>() is { Alpha: 0 })
                    continue;
                Vector2 offset = Vector2.Abs(place + origin - thing.Rect().Center) - thing.Rect().Size / 2;
                if (offset.X < Errand.Shoulder && offset.Y < 0)
                    return true;
            }
        }
        return false;
    }

    /// <summary>The rooms on either side, with a mark if something waits there.</summary>
    void ShowWays()
    {
        sawAllRooms = SeesAllRooms;
        int here = RoomOf(m_Walker.Place.X);
        foreach ((Button way, int room) in new[] { (m_WestButton, here - 1), (m_EastButton, here + 1) })
        {
            way.Object.Active = m_Door.PlayerPos == HallArea.Room && !SeesAllRooms && room is >= 0 and < 3 && isOpen[room];
            if (!way.Object.Active)
                continue;
            way.Object.Find("Text")!.Get<RichText>()!.Text = Ls("Room." + rooms[room].Name);
            Bind.Sprite(this, way.Object.Find("Icon")!.Get<Image>()!, "ui/icons/" + rooms[room].Icon, fadeSeconds: 0);
            way.Object.Find("New")!.Active = places.Exists(place => !place.Function.IsOutside && IsMarked(place)
                && Math.Sign(RoomOf(place.Spot) - here) == Math.Sign(room - here));
        }
        Point(here);
    }

    /// <summary>One arrow at what is new tonight; from another room the way there moves instead.</summary>
    void Point(int here)
    {
        if (pointer.Arrow?.Parent?.Name == "Peak")
            pointer.Arrow.Destroy();
        else if (pointer.Arrow != null)
            (pointer.Arrow.Rect().AnchoredPosition, pointer.Arrow.Get<Image>()!.Color) = (pointer.From, SkiaSharp.SKColors.White);
        pointer = default;
        if (next == null || next == near || next.Function.IsOutside && m_Door.PlayerPos == HallArea.Room)
            return; // from inside, the mark on the door's sign says it
        int room = RoomOf(next.Spot);
        if (next.Function.IsOutside || room == here || SeesAllRooms)
        {
            pointer = (m_ArrowTemplate.Make(next.Spot.Object.Find("Peak")!), Vector2.Zero, Vector2.UnitY);
            return;
        }
        SceneObject arrow = (room < here ? m_WestButton : m_EastButton).Object.Find("Arrow")!;
        pointer = (arrow, arrow.Rect().AnchoredPosition, new Vector2(room - here, 0));
        arrow.Get<Image>()!.Color = Palette.Mustard;
    }
}
