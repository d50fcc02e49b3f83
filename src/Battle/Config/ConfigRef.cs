namespace Vornhald.Config;

/// <summary>Refers to other content by its Guid, or to an asset by the name of its file. Found when it is asked for.</summary>
public readonly record struct ConfigRef<T>(string Key) : IConfigRef where T : class
{
    public bool IsEmpty => string.IsNullOrEmpty(Key);
    public T? Value => IsEmpty ? null : Database.Find<T>(Key);
    public static implicit operator T?(ConfigRef<T> reference) => reference.Value;
    public static implicit operator ConfigRef<T>(string key) => new(key);
    Type IConfigRef.Type => typeof(T);
    public override string ToString() => Key ?? "";
}

/// <summary>A reference in the content, noted so that all can be checked once everything is loaded.</summary>
public interface IConfigRef
{
    Type Type { get; }
    string Key { get; }
}
