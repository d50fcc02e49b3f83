/*
 * Reads the JSON files under a folder once and files the results in one table by name, which Get,
 * Find and All read without the lock. Load works in steps that build on each other: it makes empty
 * databases, reads the files, lets databases read from files replace the empty ones, hands out the
 * single configurations, and at last checks the references. Mistakes in content are gathered as
 * texts, not thrown.
 */
using System.Collections.Concurrent;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vornhald.Config;

/// <summary>
/// All content of the game, loaded once from content/config. A file holds one configuration, which joins the database of
/// its kind, or a whole asset, which is found by its type and, where there are several, by its file's name.
/// </summary>
public static class Database
{
    static readonly ConcurrentDictionary<string, object> assets = new();
    static readonly Lock loading = new();
    static List<string>? mistakes;

    /// <summary>Loads everything at the first call. What is wrong is told all at once, each with its file and line.</summary>
    public static IReadOnlyList<string> LoadDatabase(string contentFolder)
    {
        // A second caller waits here and gets the same list, whatever folder it names. If Load
        // throws, the field stays null and the next call loads again.
        lock (loading)
            return mistakes ??= Load(Path.Combine(contentFolder, "config"));
    }

    static List<string> Load(string folder)
    {
        var found = new List<string>();
        var references = new List<(Type Type, string Key)>();
        var reader = new ConfigReader(typeof(Database).Assembly, new LocalizedString.Converter(), new AssetRefConverter(),
            new ConfigRefConverter(references));
        Dictionary<Type, IDatabase> databases = typeof(Database).Assembly.GetTypes()
            .Where(static type => !type.IsAbstract && typeof(IDatabase).IsAssignableFrom(type))
            .Select(static type => (IDatabase)Activator.CreateInstance(type)!)
            .DistinctBy(static database => database.ElementType).ToDictionary(static database => database.ElementType);
        var loaded = new List<(string Name, object Asset)>();
        var single = new List<BaseSerializedConfig>();
        foreach (string file in Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            try
            {
                object read = reader.Read(file);
                // Set aside until all files are read, because its database may itself come from a
                // later file.
                if (read is BaseSerializedConfig config)
                    single.Add(config);
                else
                    loaded.Add((Path.GetFileNameWithoutExtension(file), read));
            }
            catch (ConfigException error)
            {
                found.Add(error.Message);
            }
        }
        foreach (IGrouping<Type, (string Name, object Asset)> kind in loaded.GroupBy(static asset => asset.Asset.GetType()))
        {
            if (kind.Count() == 1)
                assets[kind.Key.Name] = kind.First().Asset;
            foreach ((string name, object asset) in kind)
                assets[name] = asset;
            // The database from the file, with its own settings, takes the place of the empty one
            // before any configuration is added.
            if (kind.First().Asset is IDatabase database)
                databases[database.ElementType] = database;
        }
        foreach (BaseSerializedConfig config in single)
        {
            Type? element = config.GetType();
            // Climbs to the nearest type that has a database: EndlessLevelupConfig has none of its
            // own and joins under SellEndlessBaseConfig.
            while (element != null && !databases.ContainsKey(element))
                element = element.BaseType;
            if (element == null)
                found.Add($"{config.GetType().Name} {config.Guid} has no database.");
            else
                databases[element].Add(config);
        }
        // Must come before the reference check, since Find sees only databases in the table.
        // TryAdd leaves a name that is taken.
        foreach (IDatabase database in databases.Values)
            assets.TryAdd(database.GetType().Name, database);
        // Waits until everything is loaded, as a reference may be read before its target. Distinct
        // reports each missing target once.
        found.AddRange(references.Distinct().Where(static reference => Find(reference.Type, reference.Key) == null)
            .Select(static reference => $"There is no {reference.Type.Name} \"{reference.Key}\", but something refers to it."));
        return found;
    }

    public static T? Get<T>() where T : class => Get<T>(typeof(T).Name);
    public static T? Get<T>(string name) where T : class => assets.GetValueOrDefault(name) as T;
    /// <summary>
    /// Files the object under the name of T, not of its actual type, and replaces what was there.
    /// </summary>
    public static void SetConfig<T>(T config) where T : class => assets[typeof(T).Name] = config;

    /// <summary>
    /// An asset can stand under both its type's name and its file's name.
    /// </summary>
    public static IEnumerable<object> All => assets.Values.Distinct();

    internal static T? Find<T>(string key) where T : class => Find(typeof(T), key) as T;

    static object? Find(Type type, string key)
    {
        // A key that parses as a Guid is sought among the databases' configurations; any other key
        // is an asset's name.
        if (!Guid.TryParse(key, out Guid guid))
            return assets.TryGetValue(key, out object? asset) && type.IsInstanceOfType(asset) ? asset : null;
        // A database may hold a base type of the one asked for, or a narrower one, so each
        // configuration's own type is checked too.
        return assets.Values.OfType<IDatabase>().Where(database => database.ElementType.IsAssignableFrom(type) || type.IsAssignableFrom(database.ElementType))
            .SelectMany(static database => database.All).FirstOrDefault(config => config.Guid == guid && type.IsInstanceOfType(config));
    }

    internal sealed class AssetRefConverter : JsonConverter<AssetRef>
    {
        public override AssetRef Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => new(reader.GetString() ?? "");
        public override void Write(Utf8JsonWriter writer, AssetRef value, JsonSerializerOptions options) =>
            writer.WriteStringValue(value.Address);
    }
}
