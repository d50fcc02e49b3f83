namespace Vornhald.Framework;

/// <summary>Something that is said to whoever listens.</summary>
public sealed class UIMessage;

/// <summary>Something that is said, and what it is about.</summary>
public sealed class UIMessage<T>;

/// <summary>Brings whatever is said to all who listen, so that nobody has to know them.</summary>
public sealed class UIMessages
{
    readonly Dictionary<object, Delegate?> receivers = [];

    public void Add(UIMessage message, Action receiver) => Join(message, receiver);
    public void Add<T>(UIMessage<T> message, Action<T> receiver) => Join(message, receiver);
    void Join(object message, Delegate receiver) => receivers[message] = Delegate.Combine(receivers.GetValueOrDefault(message), receiver);
    public void Remove(object message, Delegate receiver) => receivers[message] = Delegate.Remove(receivers.GetValueOrDefault(message), receiver);

    /// <summary>All who listen now are told, in the order in which they registered, before this returns.</summary>
    public void Send(UIMessage message) => ((Action?)receivers.GetValueOrDefault(message))?.Invoke();
    public void Send<T>(UIMessage<T> message, T about) => ((Action<T>?)receivers.GetValueOrDefault(message))?.Invoke(about);
}
