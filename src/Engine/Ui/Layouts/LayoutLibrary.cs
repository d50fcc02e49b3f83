using System.Collections.Concurrent;

namespace Engine.Ui;

/// <summary>
/// The layouts in content/forms. They are read once; styles and used layouts are worked in, so that what comes out is a
/// plain tree. Instances arrive in the order in which they were asked for, never inside the call.
/// </summary>
public sealed class LayoutLibrary(string contentFolder, AssetStore assets)
{
    const string StyleFile = "styles";

    readonly ConcurrentDictionary<string, Lazy<LayoutNode>> layouts = [];
    readonly Dictionary<string, AssetHandle<Sprite>> sprites = [];
    readonly Lazy<Dictionary<string, LayoutNode>> styles = new(() => ReadFile(contentFolder, StyleFile).ToDictionary(static style => style.Name));
    Task last = Task.CompletedTask;

    /// <summary>Gives the text of a key as the player reads it.</summary>
    public Func<string, string> Texts { get; set; } = static key => key;

    /// <summary>What the game's own keys put on a widget: key=value.</summary>
    public Dictionary<string, Action<SceneObject, string>> Extras { get; } = [];

    /// <summary>A layout is still being made.</summary>
    public bool IsLoading => !last.IsCompleted;

    public static string SpriteAddress(string name) => name[0] == '/' ? name[1..] : "ui/" + name;

    public IEnumerable<string> Names => assets.List("forms", ".ui").Select(Path.GetFileName).Where(static name => name != StyleFile)!;

    /// <summary>Builds a layout below a parent. A mistake in its file ends the task with it.</summary>
    public Task<SceneObject> Create(string name, SceneObject parent, CancellationToken cancellation = default)
    {
        Task before = last;
        Task<SceneObject> made = Create(name, parent, before, cancellation);
        last = made;
        return made;
    }

    async Task<SceneObject> Create(string name, SceneObject parent, Task before, CancellationToken cancellation)
    {
        Task nextFrame = Wait.Frames(1, cancellation);
        LayoutNode layout = layouts.TryGetValue(name, out Lazy<LayoutNode>? read) && read.IsValueCreated
            ? read.Value
            : await Task.Run(() => Get(name), cancellation);
        string[] addresses = [.. SpritesOf(layout).Distinct()];
        foreach (string address in addresses)
        {
            if (!sprites.ContainsKey(address))
                sprites[address] = assets.Load<Sprite>(address);
        }
        foreach (string address in addresses)
            await sprites[address].Loaded;
        await nextFrame;
        if (!before.IsCompleted)
            await before.ContinueWith(static _ => { }, CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
        if (parent.IsDestroyed || cancellation.IsCancellationRequested)
            throw new OperationCanceledException();
        return Build(layout, parent);
    }

    SceneObject Build(LayoutNode layout, SceneObject parent)
    {
        SceneObject built = new LayoutBuilder(this).Build(layout, parent);
        LayoutBuilder.TiePages(layout, built, built);
        return built;
    }

    internal Sprite? Loaded(string name) => sprites.GetValueOrDefault(SpriteAddress(name))?.Result;

    /// <summary>Normal, below the pointer, pressed, disabled: by the name of the button, or four parts one by one.</summary>
    internal static IEnumerable<string> Faces(string look) => look.Contains(',')
        ? look.Split(',').Select(static part => "parts/" + part)
        : [$"parts/{look}-normal", $"parts/{look}-hover", $"parts/{look}-pressed", "parts/btn-disabled"];

    static IEnumerable<string> SpritesOf(LayoutNode node)
    {
        if (node.Get("sprite") is { Length: > 0 } sprite)
            yield return SpriteAddress(sprite);
        foreach (string one in node.Get("sprites")?.Split(',') ?? [])
            yield return SpriteAddress(one);
        if (node.Get("look") is { } look)
        {
            foreach (string face in Faces(look))
                yield return SpriteAddress(face);
        }
        foreach (string below in node.Children.SelectMany(SpritesOf))
            yield return below;
    }

    /// <summary>The finished tree of a layout.</summary>
    public LayoutNode Get(string name)
    {
        try
        {
            return layouts.GetOrAdd(name, key => new Lazy<LayoutNode>(() => Read(key, []))).Value;
        }
        catch
        {
            layouts.TryRemove(name, out _); // a mended file is read again
            throw;
        }
    }

    LayoutNode Read(string name, string[] users)
    {
        if (users.Contains(name))
            throw new InvalidOperationException($"The layout {name} uses itself: {string.Join(" > ", users)}.");
        List<LayoutNode> roots = ReadFile(contentFolder, name);
        if (roots.Count != 1)
            throw new LayoutException(FileOf(name), roots.Count == 0 ? 1 : roots[1].Line,
                "A layout has one widget at the left edge; all others stand below it.");
        return Complete(roots[0], [.. users, name]);
    }

    static string FileOf(string name) => $"content/forms/{name}.ui";

    static List<LayoutNode> ReadFile(string contentFolder, string name)
    {
        string file = Path.Combine(contentFolder, "forms", name + ".ui");
        if (!File.Exists(file))
            throw new FileNotFoundException($"There is no layout {FileOf(name)}.");
        return LayoutReader.Read(File.ReadAllText(file), FileOf(name));
    }

    /// <summary>Works styles and used layouts in. What a line says itself counts more than what its style says.</summary>
    LayoutNode Complete(LayoutNode node, string[] users)
    {
        LayoutNode completed = node;
        if (node.Kind == "use")
        {
            string used = node.Get("use")!;
            if (!File.Exists(Path.Combine(contentFolder, "forms", used + ".ui")))
                throw node.Error($"There is no layout {FileOf(used)} to use here.");
            completed = Merge(node, Read(used, users));
        }
        foreach (string name in node.Styles)
        {
            if (!styles.Value.TryGetValue(name, out LayoutNode? style))
                throw node.Error($"There is no style @{name}. Known are {string.Join(" ", styles.Value.Keys.Select(static key => "@" + key))}.");
            if (style.Kind != completed.Kind && style.Kind != "img") // anything may have a surface
                throw node.Error($"@{name} is a style for {style.Kind}, and {completed.Kind} knows nothing of what it says.");
            completed = Merge(completed, Complete(style, users));
        }
        var finished = new LayoutNode(node.File, node.Line, completed.Kind, completed.Name)
        {
            Children = [.. completed.Children.Select(child => Complete(child, users))],
            Settings = new(completed.Settings),
        };
        finished.States.AddRange(completed.States);
        finished.Broad = completed.Broad;
        CheckSize(finished);
        Hand(finished, "text", "Label");
        Hand(finished, "icon", "Icon");
        foreach (string key in finished.Settings.Keys.Where(static key => key.Contains('.')).ToArray())
            HandDown(finished, key);
        return finished;
    }

    static LayoutNode Merge(LayoutNode node, LayoutNode basis)
    {
        var merged = new LayoutNode(node.File, node.Line, node.Kind == "use" ? basis.Kind : node.Kind, node.Name)
        {
            Children = [.. basis.Children, .. node.Children],
            Settings = new(basis.Settings), Broad = node.Broad ?? basis.Broad,
        };
        if (node.Broad != null && basis.Broad is { } usual)
        {
            merged.Broad = new LayoutNode(node.File, node.Line, node.Kind, node.Name) { Settings = new(usual.Settings) };
            foreach ((string key, string value) in node.Broad.Settings)
                merged.Broad.Settings[key] = value;
        }
        foreach ((string key, string value) in node.Settings)
            merged.Settings[key] = value;
        merged.States.AddRange(basis.States);
        merged.States.AddRange(node.States);
        return merged;
    }

    /// <summary>Along an edge its margins say how long it is.</summary>
    static void CheckSize(LayoutNode node)
    {
        bool hasWidth = node.Get("width") is { Length: > 0 }, hasHeight = node.Get("height") is { Length: > 0 };
        if (node.Get("anchor") is "left" or "right" && hasHeight && !hasWidth)
            throw node.Error($"On the {node.Get("anchor")} edge it is as high as there is room, and needs a width: {node.Get("height")}x.");
        if (node.Get("anchor") is "top" or "bottom" && hasWidth && !hasHeight)
            throw node.Error($"On the {node.Get("anchor")} edge it is as wide as there is room, and needs a height: x{node.Get("width")}.");
    }

    /// <summary>text= on a button means its label.</summary>
    static void Hand(LayoutNode node, string key, string child)
    {
        if (node.Kind is "txt" or "input" || !node.Settings.Remove(key, out string? value))
            return;
        LayoutNode target = node.Children.Find(below => below.Name == child)
            ?? throw node.Error($"{key}= needs a child named {child}, here or in the style.");
        target.Settings[key == "icon" ? "sprite" : key] = key == "icon" ? "icons/" + value : value;
    }

    /// <summary>Panel/Title.size=40 sets something of a child of a style or of a used layout.</summary>
    static void HandDown(LayoutNode node, string key)
    {
        int dot = key.LastIndexOf('.');
        LayoutNode? target = node;
        foreach (string name in key[..dot].Split('/'))
            target = target?.Children.Find(child => child.Name == name);
        if (target == null)
            throw node.Error($"{key}: there is no child {key[..dot]} below {node.Name}.");
        target.Settings[key[(dot + 1)..]] = node.Settings[key];
        node.Settings.Remove(key);
    }
}
