using System.Collections.Concurrent;
using System.Reflection;

namespace Vornhald.Config;

/// <summary>All content of the game, loaded once from content/config. It is the same for everybody and never changes.</summary>
public static class Database
{
    static readonly Lock loading = new();
    static readonly ConcurrentDictionary<string, object> set = new();
    static Catalogue? catalogue;

    /// <param name="others">Where those kinds of content lie that a battle doesn't know.</param>
    /// <summary>Loads everything once, and tells all at once what is wrong. Until that is mended it is read anew at each call.</summary>
    public static IReadOnlyList<string> LoadDatabase(string contentFolder, params Assembly[] others)
    {
        lock (loading)
        {
            if (catalogue is not { Mistakes.Count: 0 })
                catalogue = Catalogue.Read(Path.Combine(contentFolder, "config"), others);
            return catalogue.Mistakes;
        }
    }

    /// <summary>
    /// Finds all content of a kind. It is never null: the game doesn't start without all of its content, and what a test has left out
    /// is empty.
    /// </summary>
    public static T Get<T>() where T : class => Get<T>(typeof(T).Name) ?? Activator.CreateInstance<T>();
    public static T? Get<T>(string name) where T : class => (set.GetValueOrDefault(name) ?? catalogue?.Get(name)) as T;
    /// <summary>Puts a thing in place of what was loaded.</summary>
    /// <param name="key">The thing's Guid. A database needs none, as it has the name of its class.</param>
    public static void SetConfig<T>(T config, string? key = null) where T : class => set[key ?? typeof(T).Name] = config;

    public static IEnumerable<object> All => catalogue?.Assets ?? [];
    /// <summary>Tells the file of an asset, or of a configuration with a file of its own.</summary>
    public static string? FileOf(object content) => catalogue?.FileOf(content);
    public static Catalogue Loaded => catalogue ?? throw new InvalidOperationException("No content was loaded.");

    internal static T? Find<T>(string key) where T : class => (set.GetValueOrDefault(key) ?? catalogue?.Find(typeof(T), key)) as T;
}
