using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Engine.Ui;

/// <summary>Makes scene objects of a layout whose sprites are loaded.</summary>
sealed class LayoutBuilder(LayoutLibrary library)
{
    /// <summary>The size of a text whose line says none.</summary>
    const float UsualSize = 28;

    static readonly Dictionary<string, Vector2> points = new()
    {
        ["tl"] = new(0, 1), ["t"] = new(0.5f, 1), ["tr"] = new(1, 1),
        ["l"] = new(0, 0.5f), ["c"] = new(0.5f), ["r"] = new(1, 0.5f),
        ["bl"] = new(0, 0), ["b"] = new(0.5f, 0), ["br"] = new(1, 0),
    };

    /// <summary>Each kind puts its widgets on an object whose rectangle stands already.</summary>
    static readonly Dictionary<string, Action<LayoutBuilder, LayoutNode, SceneObject>> kinds = new()
    {
        ["rect"] = static (_, _, _) => { },
        ["form"] = static (_, _, thing) => thing.Add<Canvas>(),
        ["cell"] = static (_, _, _) => { },
        ["grp"] = static (_, node, thing) => thing.Add<CanvasGroup>().Alpha = node.Number("alpha", 1),
        ["img"] = static (builder, node, thing) => builder.AddImage(node, thing),
        ["txt"] = static (builder, node, thing) => builder.AddText(node, thing),
        ["btn"] = static (builder, node, thing) => builder.AddSelectable(node, thing, thing.Add<Button>()),
        ["tgl"] = static (builder, node, thing) => builder.AddSelectable(node, thing, thing.Add<Toggle>()),
        ["tabs"] = static (builder, node, thing) => { builder.AddImage(node, thing); thing.Add<ToggleGroup>(); },
        ["fig"] = static (_, node, thing) => AddFigure(node, thing),
        ["spin"] = static (builder, node, thing) => { builder.AddImage(node, thing); thing.Add<Spinner>(); },
        ["scroll"] = static (_, node, thing) => AddScroll(node, thing),
        ["scrollbar"] = static (builder, node, thing) => { builder.AddImage(node, thing); thing.Add<Scrollbar>(); },
        ["slider"] = static (_, node, thing) => thing.Add<Slider>().Interactable = !node.Has("disabled"),
        ["input"] = static (builder, node, thing) => { builder.AddImage(node, thing); AddInput(node, thing); },
        ["col"] = static (builder, node, thing) => builder.AddLayout(node, thing),
        ["row"] = static (builder, node, thing) => builder.AddLayout(node, thing),
        ["grid"] = static (builder, node, thing) => builder.AddLayout(node, thing),
        ["cells"] = static (_, node, thing) => Order(node, thing.Add<VirtualGrid>()),
        ["sort"] = static (_, node, thing) => thing.Add<SortingGroup>().SortingOrder = (int)node.Number("order", 1),
    };

    public static IEnumerable<string> Kinds => kinds.Keys.Append("use").Append("rep").Append("anim");

    public SceneObject Build(LayoutNode node, SceneObject parent)
    {
        SceneObject thing = parent.AddChild(node.Name);
        Place(node, thing.Rect());
        if (!kinds.TryGetValue(node.Kind, out var add))
            throw node.Error($"\"{node.Kind}\" is no kind of widget. Known are {string.Join(", ", Kinds)}.");
        add(this, node, thing);
        foreach (LayoutNode child in node.Children)
            Build(child, thing);
        Finish(node, thing);
        if (node.Broad != null)
        {
            LayoutNode broad = node.InBroadWindow();
            if (broad.Has("scale"))
                node.Settings.TryAdd("scale", "1");
            bool comesOrGoes = broad.Has("off") != node.Has("off"); // then it can't watch the window itself
            (comesOrGoes ? parent : thing).Add(new TwoShapes(isBroad =>
            {
                Reshape(isBroad ? broad : node, thing);
                if (comesOrGoes)
                    thing.Active = isBroad != broad.Has("off");
            })).Show();
        }
        return thing;
    }

    void Finish(LayoutNode node, SceneObject thing)
    {
        if (node.Has("mask") && node.Kind is not "tgl")
            thing.GetOrAdd<Mask>().Radius = node.Get("mask") is { Length: > 0 } ? node.Number("mask", 0) : 0;
        if (node.Has("fitwidth") || node.Has("fitheight"))
            thing.Rect().Fit(node.Has("fitwidth"), node.Has("fitheight"));
        if (node.Has("group"))
            thing.GetOrAdd<CanvasGroup>();
        if (node.Has("free"))
            thing.Tag = "free";
        if (thing.Get<Graphic>() is { } graphic)
        {
            graphic.RaycastTarget |= node.Has("blocks");
            graphic.Alpha *= node.Number("alpha", 1);
        }
        if (node.Get("sprites") is { } list)
            thing.Add(new SpriteList([.. list.Split(',').Select(name => Sprite(node, name)!)]));
        if (thing.Get<Selectable>() is { Look: not null } selectable)
            selectable.Interactable = !node.Has("disabled");
        TieChildren(node, thing);
        if (node.Kind is "form" or "cell" || node.States.Count > 0)
        {
            Animator animator = thing.GetOrAdd<Animator>();
            foreach (LayoutState state in node.States)
            {
                if (state.Tracks.Find(track => track.Path != "" && thing.Find(track.Path) == null) is { } lost)
                    throw node.Error($"The animation {state.Name} moves \"{lost.Path}\", which isn't below {node.Name}.");
                animator.Add(state);
            }
        }
        if (node.Numbers("wander", 2) is [var pace, var rest])
            thing.Add(new TextScrollingTool { Speed = pace, StopTime = rest });
        if (node.Has("breathes"))
            thing.Add<Breath>();
        if (node.Has("reveal"))
            thing.Add(new ShowImageSlowly(node.Number("reveal", 1)));
        foreach ((string key, Action<SceneObject, string> add) in library.Extras)
        {
            if (node.Get(key) is { } value)
                add(thing, value);
        }
        if (node.Has("template"))
            thing.Add(new Template(parent => Copy(node, parent)));
        foreach (string key in (string[])["back", "choice", "another"])
        {
            if (node.Has(key))
                thing.Tag = key;
        }
        thing.Active = !node.Has("off") && !node.Has("template");
    }

    /// <summary>Some widgets show themselves by children with certain names.</summary>
    void TieChildren(LayoutNode node, SceneObject thing)
    {
        if (thing.Get<Toggle>() is { } toggle)
            FinishToggle(node, thing, toggle);
        if (thing.Get<ScrollRect>() is { } scroll)
            scroll.Content = (thing.Find(node.Get("content") ?? "Content") ?? throw node.Error("A scroll view needs a child named Content.")).Rect();
        if (thing.Get<Slider>() is { } slider)
            (slider.Fill, slider.Handle) = (thing.Find("Fill")?.Rect(), thing.Find("Handle")?.Rect());
        if (thing.Get<InputField>() is { } input)
        {
            input.Label = thing.Find("Label")?.Get<RichText>() ?? throw node.Error("An input field needs a txt named Label.");
            input.FocusMark = thing.Find("Focus");
            input.FocusMark?.Active = false;
            (input.Placeholder, input.PlaceholderKey) = (Text(node.Get("placeholder") ?? ""), LayoutNode.TextKey(node.Get("placeholder")));
        }
    }

    SceneObject Copy(LayoutNode node, SceneObject parent)
    {
        SceneObject copy = Build(node, parent);
        TiePages(node, copy, copy);
        copy.Get<Template>()!.Destroy();
        copy.Active = true;
        return copy;
    }

    /// <summary>What may differ between an upright window and a broad one.</summary>
    static void Reshape(LayoutNode node, SceneObject thing)
    {
        Place(node, thing.Rect());
        thing.Rect().Fit(node.Has("fitwidth"), node.Has("fitheight"));
        if (thing.Get<ScrollRect>() is { } scroll)
            Direct(node, scroll);
        if (thing.Get<LayoutGroup>() is { } group)
            Order(node, group);
        if (thing.Get<VirtualGrid>() is { } grid)
        {
            Order(node, grid);
            grid.Rebind();
        }
        if (thing.Get<RichText>() is { } text)
            text.FontSize = node.Number("size", UsualSize);
    }

    static void Place(LayoutNode node, RectTransform rect)
    {
        string anchor = node.Get("anchor") ?? (node.Kind is "form" || node.Has("wide") ? "fill" : "c");
        Vector2 at = node.Pair("at") ?? Vector2.Zero;
        float width = node.Get("width") is { Length: > 0 } ? node.Number("width", 0) : 0;
        float height = node.Get("height") is { Length: > 0 } ? node.Number("height", 0) : 0;
        if (points.TryGetValue(anchor, out Vector2 point))
        {
            rect.AnchorMin = rect.AnchorMax = rect.Pivot = point;
            rect.SizeDelta = new Vector2(width, height);
            rect.AnchoredPosition = at;
        }
        else
        {
            float[] margin = node.Numbers("margin", 4) ?? [0, 0, 0, 0];
            rect.Stretch(margin[0], margin[1], margin[2], margin[3]);
            switch (anchor)
            {
                case "top": Edge(new Vector2(0, 1), new Vector2(1, 1), new Vector2(0, height)); break;
                case "bottom": Edge(new Vector2(0, 0), new Vector2(1, 0), new Vector2(0, height)); break;
                case "left": Edge(new Vector2(0, 0), new Vector2(0, 1), new Vector2(width, 0)); break;
                case "right": Edge(new Vector2(1, 0), new Vector2(1, 1), new Vector2(width, 0)); break;
            }

            // Along the edge it stretches between the margins; across it has its own size.
            void Edge(Vector2 min, Vector2 max, Vector2 size)
            {
                bool lies = size.X == 0;
                (rect.AnchorMin, rect.AnchorMax) = (min, max);
                rect.Pivot = lies ? new Vector2(0.5f, min.Y) : new Vector2(min.X, 0.5f);
                rect.SizeDelta = lies ? new Vector2(-margin[0] - margin[2], size.Y) : new Vector2(size.X, -margin[1] - margin[3]);
                rect.AnchoredPosition = at + (lies
                    ? new Vector2((margin[0] - margin[2]) / 2, 0) : new Vector2(0, (margin[3] - margin[1]) / 2));
            }
        }
        if (node.Has("west") || node.Has("east"))
            rect.AnchoredPosition += new Vector2(UiRoot.BroadPage / 4 * (node.Has("west") ? -1 : 1), 0);
        if (node.Has("across"))
            rect.SizeDelta += new Vector2(UiRoot.BroadPage - UiRoot.CanvasSize.X, 0);
        rect.IsWide = node.Has("wide");
        if (node.Get("wide") is { Length: > 0 } shape)
            rect.WidestShape = shape.Split(':') is [var across, var up]
                && float.TryParse(across, CultureInfo.InvariantCulture, out float x) && float.TryParse(up, CultureInfo.InvariantCulture, out float y)
                ? x / y : throw node.Error($"wide={shape}: write a shape of windows, like wide=16:9.");
        if (node.Pair("pivot") is { } pivot)
            rect.Pivot = pivot;
        if (node.Has("scale"))
            rect.Scale = new Vector2(node.Number("scale", 1));
        if (node.Has("rotation"))
            rect.Rotation = node.Number("rotation", 0);
    }

    Sprite? Sprite(LayoutNode node, string name) => name == "" ? null
        : library.Loaded(name) ?? throw node.Error($"The picture {name} wasn't loaded.");

    static SKColor Color(LayoutNode node, SKColor otherwise) =>
        node.Get("color") is { } text && Colors.TryParse(text, out SKColor color) ? color : otherwise;

    string Text(string text) => LayoutNode.TextKey(text) is { } key ? library.Texts(key) : text;

    void AddImage(LayoutNode node, SceneObject thing)
    {
        if (node.Kind != "img" && !node.Has("sprite") && !node.Has("color"))
            return;
        Image image = thing.Add<Image>();
        image.Surface = !node.Has("sprite") && node.Has("color");
        image.Sprite = Sprite(node, node.Get("sprite") ?? "");
        image.Color = Color(node, SKColors.White);
        image.Radius = node.Number("radius", 0);
        image.FillAmount = node.Number("fillamount", 1);
        image.Fit = node.Has("repeat") ? ImageFit.Repeat : node.Has("cover") ? ImageFit.Cover : node.Has("contain") ? ImageFit.Contain : ImageFit.Stretch;
        image.Flip = node.Has("flip");
        image.Grey = node.Number("grey", 0);
        if (node.Numbers("reach", 4) is [var left, var top, var right, var bottom])
            image.Reach = new SKRect(left, top, right, bottom);
        if (!node.Has("width") && !node.Has("margin") && node.Get("anchor") is not ("fill" or "top" or "bottom" or "left" or "right"))
            thing.Rect().SizeDelta = image.Measure(0);
    }

    void AddText(LayoutNode node, SceneObject thing)
    {
        RichText text = thing.Add<RichText>();
        text.Text = Text(node.Get("text") ?? "");
        text.TextKey = LayoutNode.TextKey(node.Get("text"));
        text.FontSize = node.Number("size", UsualSize);
        text.Color = Color(node, new SKColor(0xF5, 0xEA, 0xD3));
        text.Align = node.Has("center") ? TextAlign.Center : node.Has("end") ? TextAlign.Right : TextAlign.Left;
        text.Wrap = !node.Has("nowrap");
        text.Paragraph = node.Has("paragraph");
        text.Top = node.Has("upper");
        text.Bold = node.Has("bold") ? true : node.Has("medium") ? false : null;
        text.Shadow = node.Number("shadow", 0);
        text.Outline = node.Number("outline", 0);
        if (node.Has("links"))
            thing.Add<ClickLinkText>();
    }

    void AddSelectable(LayoutNode node, SceneObject thing, Selectable selectable)
    {
        AddImage(node, thing);
        if (node.Get("look") is { } look)
        {
            Image image = thing.GetOrAdd<Image>();
            if (node.Numbers("reach", 4) is [var left, var top, var right, var bottom])
                image.Reach = new SKRect(left, top, right, bottom);
            Sprite[] faces = [.. LayoutLibrary.Faces(look).Select(face => Sprite(node, face)!)];
            selectable.Look = new ButtonLook(faces[0], faces[1], faces[2], faces[3], node.Number("lip", 10))
            {
                HoverText = node.Get("hovertext") is { } text && Colors.TryParse(text, out SKColor color) ? color : null,
            };
        }
        if (thing.Get<Graphic>() is { } graphic)
            graphic.RaycastTarget = true;
    }

    void FinishToggle(LayoutNode node, SceneObject thing, Toggle toggle)
    {
        SceneObject? Child(string key) => node.Get(key) is { } path
            ? thing.Find(path) ?? throw node.Error($"{key}={path}: there is no such child below {node.Name}.") : null;
        toggle.Mark = Child("mark");
        toggle.OffMark = Child("offmark");
        if (node.Get("oncolor") is { } text)
            toggle.OnColor = Colors.TryParse(text, out SKColor color) ? color : throw node.Error($"oncolor={text}: write #RRGGBB.");
        for (SceneObject? above = thing.Parent; above != null && toggle.Group == null; above = above.Parent)
            toggle.Group = above.Get<ToggleGroup>();
        toggle.SetWithoutNotify(node.Has("on"));
    }

    /// <summary>Ties tabs to their pages, which may stand anywhere in the finished tree.</summary>
    public static void TiePages(LayoutNode node, SceneObject thing, SceneObject root)
    {
        if (node.Get("shows") is { } page && thing.Get<Toggle>() is { } toggle)
        {
            toggle.Page = root.Find(page) ?? throw node.Error($"shows={page}: there is no such page below {root.Name}.");
            toggle.Page.Active = toggle.IsOn;
        }
        for (int i = 0; i < node.Children.Count; i++)
            TiePages(node.Children[i], thing.Children[i], root);
    }

    static void AddScroll(LayoutNode node, SceneObject thing)
    {
        thing.Add<Mask>();
        Direct(node, thing.Add<ScrollRect>());
    }

    static void Direct(LayoutNode node, ScrollRect scroll)
    {
        scroll.Horizontal = node.Has("horizontal");
        scroll.Vertical = node.Has("vertical") || !scroll.Horizontal;
        // Lists are cut where they move, but not the edges of their cells beside it.
        const float Edge = 12;
        scroll.Object.Get<Mask>()!.Overhang = scroll.Horizontal ? new SKSize(0, Edge) : new SKSize(Edge, 0);
    }

    /// <summary><c>drawing=/battle/heroes/captain@2 motion=idle:2 appears=1</c>: the motion takes two seconds.</summary>
    static void AddFigure(LayoutNode node, SceneObject thing)
    {
        Figure figure = thing.Add<Figure>();
        figure.Flip = node.Has("flip");
        figure.Appears = node.Number("appears", 0);
        if (node.Get("drawing") is { } drawing)
            figure.Show(LayoutLibrary.SpriteAddress(drawing));
        if (node.Get("motion") is not { } motion)
            return;
        if (motion.Split(':') is not [var name, var time] || !float.TryParse(time, CultureInfo.InvariantCulture, out float seconds))
            throw node.Error($"motion={motion}: write its name and its seconds, like motion=idle:2.");
        figure.Loop(name, seconds);
    }

    static void AddInput(LayoutNode node, SceneObject thing) =>
        thing.Add<InputField>().MaxLength = (int)node.Number("max", 200);

    void AddLayout(LayoutNode node, SceneObject thing)
    {
        AddImage(node, thing);
        Order(node, thing.Add<LayoutGroup>());
    }

    static void Order(LayoutNode node, VirtualGrid grid) =>
        (grid.CellSize, grid.Spacing, grid.Columns) = (node.Pair("cell") ?? new(200), node.Pair("gap") ?? Vector2.Zero, (int)node.Number("columns", 1));

    static void Order(LayoutNode node, LayoutGroup group)
    {
        LayoutDirection direction = group.Direction = node.Kind == "grid" || node.Has("grid") ? LayoutDirection.Grid
            : node.Kind == "row" ? LayoutDirection.Row : LayoutDirection.Column;
        group.Spacing = node.Pair("gap") ?? Vector2.Zero;
        group.CellSize = node.Pair("cell") ?? Vector2.Zero;
        group.Columns = (int)node.Number("columns", 0);
        group.Stretch = node.Has("stretch");
        group.Share = node.Has("share");
        group.Shrinks = node.Has("shrinks");
        group.ChildAlign = new Vector2(
            node.Has("center") ? 0.5f : node.Has("end") ? 1 : 0,
            node.Has("middle") || direction == LayoutDirection.Row && !node.Has("upper") ? 0.5f : node.Has("lower") ? 0 : 1);
        if (node.Numbers("padding", 4) is [var left, var top, var right, var bottom])
            group.Padding = new SKRect(left, top, right, bottom);
    }
}
