namespace Vornhald.UI;

/// <summary>The door between room and square: it opens for who comes from outside, and keeps the music in.</summary>
public sealed class DoorController : UIGroupBase
{
    const float Reach = 210, Ajar = 0.22f, Seconds = 0.25f;

    RectTransform m_LeafRectTransform;

    SoundInstance? square;
    bool isOpen;

    /// <summary>Told when the hero has come somewhere else.</summary>
    public event Action<HallArea>? PlayerPosChanged;
    public HallArea PlayerPos { get; private set; } = HallArea.Room;

    public override void OnInit()
    {
        base.OnInit();
        WhenReleased(() => square?.Stop(0));
    }

    public void Watch(Vector2 hero)
    {
        HallArea area = HallFloor.AreaOf(hero);
        Open(area != HallArea.Room && HallFloor.DistanceToDoor(hero) < Reach);
        if (area == PlayerPos)
            return;
        PlayerPos = area;
        square?.Stop(0);
        square = area == HallArea.Square ? GameHost.Current.Audio.Start("event:/Snapshot/Square-Snapshot") : null;
        PlayerPosChanged?.Invoke(area);
    }

    void Open(bool open)
    {
        if (open == isOpen)
            return;
        isOpen = open;
        Sounds.Play(open ? Sounds.PanelOpen : Sounds.PanelClose);
        float from = m_LeafRectTransform.Scale.X, to = open ? Ajar : 1;
        Tween.Run(m_LeafRectTransform, nameof(Open), 0, 1, Seconds, share => m_LeafRectTransform.Scale = new Vector2(from + (to - from) * share, 1)).Forget();
    }
}
