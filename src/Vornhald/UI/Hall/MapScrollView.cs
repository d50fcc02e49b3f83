namespace Vornhald.UI;

/// <summary>The strip of maps, one of them in the middle.</summary>
public sealed class MapScrollView : UIGroupBase
{
    const float ScrollSeconds = 0.2f;

    Template m_CellTemplate;
    Carousel strip = null!;
    IReadOnlyList<MapConfig> maps = [];
    readonly List<MapCellItem> cells = [];

    /// <summary>Happens when the map in the middle is pressed.</summary>
    public Action<MapConfig>? OnClickMap { get; set; }
    public event Action<MapConfig>? Selected;

    public MapConfig? Map => strip.SelectedIndex >= 0 && strip.SelectedIndex < maps.Count ? maps[strip.SelectedIndex] : null;

    public override void OnInit()
    {
        base.OnInit();
        strip = SceneObject.Add(new Carousel { Interval = 0.72f });
        strip.MakeCell = () =>
        {
            cells.Add(UIGroups.Add<MapCellItem>(m_CellTemplate.Make(SceneObject), parent: this));
            return cells[^1];
        };
        strip.SelectionChanged += Select;
    }

    public void UpdateData(IReadOnlyList<MapConfig> items)
    {
        maps = items;
        strip.Count = items.Count;
    }

    int LastOpenIndex => Math.Max(0,
        maps.Take(strip.SelectedIndex + 1).ToList().FindLastIndex(static map => Account.Instance.MapData.GetMapItemData(map.Guid) != null));
    /// <summary>The nearest one on this side of the map in the middle where one can go.</summary>
    public MapConfig LastOpen => maps[LastOpenIndex];
    public Task SelectLastOpen() => SelectCell(LastOpenIndex);

    /// <summary>How far the chosen place is from the middle: 0 there, 1 where its neighbour lies.</summary>
    internal float Astray { get; set; }

    internal MapConfig this[int index] => maps[index];
    internal bool IsSelected(Index index) => strip.SelectedIndex == index.GetOffset(maps.Count);

    void Select(int index)
    {
        Astray = 1; // its card says where it really is, as soon as it comes into view
        Selected?.Invoke(maps[index]);
        cells.ForEach(static cell => cell.ShowSelection());
    }

    public Task SelectCell(int index, float seconds = ScrollSeconds) => maps.Count == 0 ? Task.CompletedTask
        : strip.ScrollTo(Math.Clamp(index, 0, maps.Count - 1), seconds, Ease.InOut);
    public Task SelectNextCell() => SelectCell(strip.SelectedIndex + 1);
    public Task SelectPrevCell() => SelectCell(strip.SelectedIndex - 1);

    /// <summary>Stands there at once: where the hero went out last, unless another place is given.</summary>
    public void Begin(int? index) => SelectCell(index ?? (NextPlace.Index < maps.Count ? NextPlace.Index : 0), seconds: 0).Forget();
}

/// <summary>A map of the strip: its picture, its lock, and the light that falls on a new one.</summary>
public sealed class MapCellItem : UIGroupBase, IScrollCell
{
    Image m_MapIconImage;
    MapPreview m_MapPreview;
    Image m_ShadeImage;
    Image m_LockImage;
    RichText m_NameRichText;
    Button m_ChooseButton;
    [At("")] Animator m_MapCellItemAnimator;
    [At("Card")] RectTransform m_Card;
    [At("Card")] CanvasGroup m_CardCanvasGroup;

    MapScrollView Strip => (MapScrollView)Parent;
    MapConfig? map;
    int index;

    SceneObject IScrollCell.Object => SceneObject;

    public override void OnInit()
    {
        base.OnInit();
        m_ChooseButton.Click += () =>
        {
            if (!Strip.IsSelected(index)) // a place at the side comes to the middle first
            {
                Strip.SelectCell(index).Forget();
                return;
            }
            Strip.OnClickMap?.Invoke(map!);
        };
    }

    public void UpdateContent(int itemIndex)
    {
        index = itemIndex;
        map = Strip[itemIndex];
        Bind.Sprite(this, m_MapIconImage, map.IconReference);
        m_NameRichText.Text = Text(map.Name);
        ShowSelection();
    }

    /// <summary>
    /// Makes places at the sides smaller and darker. In a broad window, which shows more of them than an edge, they say themselves
    /// what they are called.
    /// </summary>
    public void UpdatePosition(float position)
    {
        const float Gone = 0.86f, Fades = 0.14f;
        float away = Math.Abs(position - 0.5f), aside = Math.Min(1, away * 2);
        m_CardCanvasGroup.Alpha = Math.Clamp((Gone - away) / Fades, 0, 1); // a broad window shows where the card comes from
        m_Card.Scale = new Vector2(1 - (UiRoot.IsBroad ? 0.27f : 0.14f) * aside); // a broad window shows all of them
        m_NameRichText.Alpha = UiRoot.IsBroad ? Math.Max(0, 2 * aside - 1) : 0;
        m_ShadeImage.Alpha = m_LockImage.Object.Active ? 0.55f + 0.25f * aside : 0.5f * aside;
        if (Strip.IsSelected(index))
            Strip.Astray = aside;
    }

    public void ShowSelection()
    {
        if (map == null)
            return;
        MapItemData? record = Account.Instance.MapData.GetMapItemData(map.Guid);
        m_LockImage.Object.Active = record == null;
        m_MapPreview.Show(record != null && Strip.IsSelected(index) ? map : null);
        if (record is { IsNew: true } && Strip.IsSelected(index))
            ShowNew(record).Forget();
    }

    async Task ShowNew(MapItemData record)
    {
        record.IsNew = false;
        await Wait.Until(static () => UIComponent.Current.Top is MapUIForm, Released); // the reward that opened the way lies above it
        m_LockImage.Object.Active = true;
        await m_MapCellItemAnimator.Play("MapImgUnlock");
        m_LockImage.Object.Active = false;
        (m_LockImage.Alpha, m_LockImage.Rect.AnchoredPosition) = (1, Vector2.Zero); // for the next place that the cell shows
    }
}
