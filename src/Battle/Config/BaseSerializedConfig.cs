namespace Vornhald.Config;

/// <summary>A thing of the game's content. The account refers to it by its Guid, so a Guid once given stays.</summary>
public abstract class BaseSerializedConfig
{
    public Guid Guid;
}

/// <summary>Content with a name of its own.</summary>
public abstract class LocSerializedConfig : BaseSerializedConfig
{
    [Needed] public LocalizedString Name;
}

public abstract class SerializedConfig : BaseSerializedConfig;

/// <summary>All content of one kind, by its place and then in the order of its files and of each file's list.</summary>
public abstract class SerializedDatabase<T> : IDatabase where T : BaseSerializedConfig
{
    public string Comment = "";
    public List<T> Source = [];

    public List<T> Values => Source;
    Type IDatabase.ElementType => typeof(T);

    public T? Find(Guid guid) => Source.Find(config => config.Guid == guid);
    /// <summary>Finds a thing by its Guid as a text, in lower case and with hyphens.</summary>
    public T? Find(string guid) => Source.Find(config => config.Guid.ToString() == guid);

    /// <summary>Where the thing stands in the list, if the order counts: else a file's name would decide what players begin with.</summary>
    protected virtual int PlaceOf(T config) => 0;

    void IDatabase.Add(BaseSerializedConfig config) => Source.Add((T)config);
    void IDatabase.Sort() => Source = [.. Source.OrderBy(PlaceOf)];
    IEnumerable<BaseSerializedConfig> IDatabase.All => Source;
}

public interface IDatabase
{
    Type ElementType { get; }
    IEnumerable<BaseSerializedConfig> All { get; }
    void Add(BaseSerializedConfig config);
    void Sort();
}
