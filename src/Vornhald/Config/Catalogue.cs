namespace Vornhald.Config;

/// <summary>
/// Content as it was read from one folder. A file holds one configuration, which joins the database of its kind, or a whole
/// asset, which is found by its class and, where there are several, by its file's name.
/// </summary>
sealed class Catalogue
{
    readonly Dictionary<string, object> assets = [];
    readonly Dictionary<Guid, List<BaseSerializedConfig>> byGuid = [];
    readonly List<string> mistakes = [];

    /// <summary>What is wrong, each with its file and line; references that lead nowhere stand together at the end.</summary>
    public IReadOnlyList<string> Mistakes => mistakes;
    public IEnumerable<object> Assets => assets.Values.Distinct();
    public object? Get(string name) => assets.GetValueOrDefault(name);

    /// <summary>Notes the references that it meets.</summary>
    public static ConfigReader Reader(List<IConfigRef> references) => new(typeof(Catalogue).Assembly, made =>
    {
        if (made is IConfigRef { Key: not "" } reference)
            references.Add(reference);
    });

    public static Catalogue Read(string folder)
    {
        var catalogue = new Catalogue();
        var references = new List<IConfigRef>();
        ConfigReader reader = Reader(references);
        var files = new List<(string Name, object Content)>();
        foreach (string file in Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            try
            {
                files.Add((Path.GetFileNameWithoutExtension(file), reader.Read(file)));
            }
            catch (ConfigException error)
            {
                catalogue.mistakes.Add(error.Message);
            }
        }
        catalogue.AddAssets(files.Where(static file => file.Content is not BaseSerializedConfig));
        catalogue.AddSingle(files.Select(static file => file.Content).OfType<BaseSerializedConfig>());
        foreach (BaseSerializedConfig config in catalogue.assets.Values.Distinct().OfType<IDatabase>().SelectMany(static database => database.All))
        {
            if (catalogue.byGuid.TryGetValue(config.Guid, out List<BaseSerializedConfig>? same))
                same.Add(config);
            else
                catalogue.byGuid[config.Guid] = [config];
        }
        catalogue.mistakes.AddRange(references.Distinct().Where(reference => catalogue.Find(reference.Type, reference.Key) == null)
            .Select(static reference => $"There is no {reference.Type.Name} \"{reference.Key}\", but something refers to it."));
        return catalogue;
    }

    void AddAssets(IEnumerable<(string Name, object Content)> files)
    {
        foreach (IGrouping<Type, (string Name, object Content)> kind in files.GroupBy(static file => file.Content.GetType()))
        {
            if (kind.Count() == 1)
                assets[kind.Key.Name] = kind.First().Content;
            foreach ((string name, object asset) in kind)
                assets[name] = asset;
        }
    }

    /// <summary>Kinds without an asset of their own have an empty database.</summary>
    void AddSingle(IEnumerable<BaseSerializedConfig> configs)
    {
        var databases = new Dictionary<Type, IDatabase>();
        foreach (Type type in typeof(Catalogue).Assembly.GetTypes().Where(static type => !type.IsAbstract && typeof(IDatabase).IsAssignableFrom(type)))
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
    }

    /// <summary>By the Guid of a configuration, or by the name of an asset's file.</summary>
    public object? Find(Type type, string key) => !Guid.TryParse(key, out Guid guid)
        ? Get(key) is { } asset && type.IsInstanceOfType(asset) ? asset : null
        : byGuid.GetValueOrDefault(guid)?.Find(type.IsInstanceOfType);
}
