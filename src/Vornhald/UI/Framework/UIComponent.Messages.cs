namespace Vornhald.UI;

public delegate void MessageReceiver(object? userData);

// Forms talk to each other, and the game to them, by keys of UIMessageKey.
public sealed partial class UIComponent
{
    readonly Dictionary<string, MessageReceiver?> receivers = [];

    public void RegisterUIMessageReceiver(string messageKey, MessageReceiver messageReceiver) =>
        receivers[messageKey] = receivers.GetValueOrDefault(messageKey) + messageReceiver;

    public bool HasReceiver(string messageKey) => receivers.GetValueOrDefault(messageKey) != null;

    public void RemoveUIMessageReceiver(string messageKey, MessageReceiver messageReceiver)
    {
        if (receivers.TryGetValue(messageKey, out MessageReceiver? known))
            receivers[messageKey] = known - messageReceiver;
    }

    internal void Tell(string messageKey, object? userData) => receivers.GetValueOrDefault(messageKey)?.Invoke(userData);
}
