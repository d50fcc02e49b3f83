namespace Vornhald.Config;

/// <summary>Refers to other content by its Guid, or to an asset by the name of its file. Found when it is asked for.</summary>
public readonly record struct ConfigRef<T>(string Key) where T : class
{
    public bool IsEmpty => string.IsNullOrEmpty(Key);
    public T? Value => IsEmpty ? null : Database.Find<T>(Key);
    public static implicit operator T?(ConfigRef<T> reference) => reference.Value;
    public override string ToString() => Key ?? "";
}
