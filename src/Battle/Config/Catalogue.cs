using System.Reflection;
using System.Text;

namespace Vornhald.Config;

/// <summary>
/// Content as it was read from one folder. A file holds one configuration, which joins the database of its kind, or a whole
/// asset, which is found by its class and, where there are several, by its file's name.
/// </summary>
public sealed class Catalogue
{
    readonly Dictionary<string, object> assets = [];
    readonly Dictionary<Guid, List<BaseSerializedConfig>> byGuid = [];
    /// <summary>All creatures, by the name of the file and that of the variant.</summary>
    readonly Dictionary<string, (EnemyConfig Kind, EnemyDataConfig Variant)> creatures = [];
    readonly Dictionary<object, string> files = new(ReferenceEqualityComparer.Instance);
    readonly List<string> mistakes = [];

    /// <summary>What is wrong with the content, each with its file and line. References that lead nowhere stand together at the end.</summary>
    public IReadOnlyList<string> Mistakes => mistakes;
    public IEnumerable<object> Assets => assets.Values.Distinct();
    public object? Get(string name) => assets.GetValueOrDefault(name);
    /// <summary>Tells the file of an asset, or of a configuration with a file of its own.</summary>
    public string? FileOf(object content) => files.GetValueOrDefault(content);

    /// <summary>Notes the references that it meets.</summary>
    /// <param name="others">Where those kinds of content lie that a battle doesn't know.</param>
    public static ConfigReader Reader(List<IConfigRef> references, params Assembly[] others) => new([typeof(Catalogue).Assembly, .. others], made =>
    {
        if (made is IConfigRef { Key: not "" } reference)
            references.Add(reference);
    });

    public static Catalogue Read(string folder, params Assembly[] others)
    {
        var catalogue = new Catalogue();
        var references = new List<IConfigRef>();
        var referring = new Dictionary<IConfigRef, string>(); // to the first file that does
        ConfigReader reader = Reader(references, others);
        var files = new List<(string Name, object Content)>();
        var broken = new StringBuilder(); // whatever stands in files that can't be read is there, too
        foreach (string file in Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            try
            {
                object content = reader.Read(file);
                files.Add((Path.GetFileNameWithoutExtension(file), content));
                catalogue.files[content] = file;
            }
            catch (ConfigException error)
            {
                catalogue.mistakes.Add(error.Message);
                broken.AppendLine(Path.GetFileNameWithoutExtension(file)).Append(File.ReadAllText(file));
            }
            foreach (IConfigRef reference in references)
                referring.TryAdd(reference, file);
            references.Clear();
        }
        catalogue.AddAssets(files.Where(static file => file.Content is not BaseSerializedConfig));
        catalogue.AddSingle(files.Select(static file => file.Content).OfType<BaseSerializedConfig>(), [typeof(Catalogue).Assembly, .. others]);
        foreach (BaseSerializedConfig config in catalogue.assets.Values.Distinct().OfType<IDatabase>().SelectMany(static database => database.All))
        {
            if (catalogue.byGuid.TryGetValue(config.Guid, out List<BaseSerializedConfig>? same))
                same.Add(config);
            else
                catalogue.byGuid[config.Guid] = [config];
        }
        catalogue.NameCreatures(files);
        string unread = broken.ToString();
        foreach ((IConfigRef reference, string file) in referring)
        {
            if (catalogue.Finds(reference) || unread.Contains(reference is EnemyParam creature ? creature.Name.Split('.')[0] : reference.Key))
                continue;
            string mistake = reference is EnemyParam named ? $"There is no creature \"{named.Name}\".{Spelling.Hint(named.Name, catalogue.creatures.Keys)}"
                : $"There is no {reference.Type.Name} \"{reference.Key}\".";
            catalogue.mistakes.Add(new ConfigException(file, ConfigPlace.LineOfText(file, reference.Key), mistake).Message);
        }
        return catalogue;
    }

    void NameCreatures(List<(string Name, object Content)> files)
    {
        foreach ((string file, EnemyConfig kind) in files.Where(static file => file.Content is EnemyConfig)
            .Select(static file => (file.Name, (EnemyConfig)file.Content)))
        {
            foreach (EnemyDataConfig variant in kind.EnemyDataConfigs.Concat(kind.EndlessEnemyDataConfigs))
                creatures.TryAdd($"{file}.{variant.Name}", (kind, variant));
        }
    }

    bool Finds(IConfigRef reference)
    {
        if (reference is not EnemyParam creature)
            return Find(reference.Type, reference.Key) != null;
        if (!creatures.TryGetValue(creature.Name, out var found))
            return false;
        creature.Become(found.Kind, found.Variant);
        return true;
    }

    void AddAssets(IEnumerable<(string Name, object Content)> files)
    {
        foreach (IGrouping<Type, (string Name, object Content)> kind in files.GroupBy(static file => file.Content.GetType()))
        {
            if (kind.Count() == 1)
                assets[kind.Key.Name] = kind.First().Content;
            foreach ((string name, object asset) in kind)
            {
                if (assets.TryGetValue(name, out object? other) && other != asset)
                    mistakes.Add($"{this.files[asset]}: {this.files[other]} has the same name, and whatever refers to it would find only one of them.");
                assets[name] = asset;
            }
        }
    }

    /// <summary>Kinds without an asset of their own have an empty database.</summary>
    void AddSingle(IEnumerable<BaseSerializedConfig> configs, Assembly[] kinds)
    {
        var databases = new Dictionary<Type, IDatabase>();
        foreach (Type type in kinds.SelectMany(static assembly => assembly.GetTypes())
            .Where(static type => !type.IsAbstract && typeof(IDatabase).IsAssignableFrom(type)))
        {
            IDatabase database = Get(type.Name) as IDatabase ?? (IDatabase)Activator.CreateInstance(type)!;
            if (!assets.Values.Any(type.IsInstanceOfType))
                assets[type.Name] = database;
            databases.TryAdd(database.ElementType, database);
        }
        foreach (BaseSerializedConfig config in configs)
        {
            Type? element = config.GetType();
            while (element != null && !databases.ContainsKey(element))
                element = element.BaseType;
            if (element == null)
                mistakes.Add($"{config.GetType().Name} {config.Guid} has no database.");
            else
                databases[element].Add(config);
        }
        foreach (IDatabase database in databases.Values)
            database.Sort();
    }

    /// <summary>Finds a configuration by its Guid, or an asset by the name of its file.</summary>
    public object? Find(Type type, string key) => !Guid.TryParse(key, out Guid guid)
        ? Get(key) is { } asset && type.IsInstanceOfType(asset) ? asset : null
        : byGuid.GetValueOrDefault(guid)?.Find(type.IsInstanceOfType);
}
