using System.Reflection;

namespace Vornhald.Config;

/// <summary>All content: what the battle reads, and what only the tavern around it knows.</summary>
public static class GameContent
{
    static readonly Assembly own = typeof(GameContent).Assembly;

    /// <summary>Where the kinds of content lie, and all that is saved.</summary>
    public static IReadOnlyList<Assembly> Assemblies { get; } = [typeof(Database).Assembly, own];
    internal static IEnumerable<Type> Types => Assemblies.SelectMany(static assembly => assembly.GetTypes());

    /// <inheritdoc cref="Database.LoadDatabase"/>
    public static IReadOnlyList<string> Load(string contentFolder) => Database.LoadDatabase(contentFolder, own);

    /// <summary>Reads another content folder, to look at it and not to play with it.</summary>
    internal static Catalogue Read(string folder) => Catalogue.Read(folder, own);
    /// <summary>Reads single files of content.</summary>
    internal static ConfigReader Reader { get; } = Catalogue.Reader([], own);
}
