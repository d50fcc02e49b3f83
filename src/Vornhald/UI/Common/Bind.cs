using System.Runtime.CompilerServices;

namespace Vornhald.UI;

/// <summary>Puts pictures that have yet to be loaded into widgets. The latest wins.</summary>
public static class Bind
{
    static readonly ConditionalWeakTable<Image, AssetHandle<Sprite>> shown = [];

    /// <summary>An empty reference shows nothing.</summary>
    public static async void Sprite(UIBase owner, Image image, AssetRef sprite, bool native = false, float fadeSeconds = 0.3f)
    {
        if (!sprite.IsValid)
        {
            shown.Remove(image);
            image.Sprite = null;
            return;
        }
        if (shown.TryGetValue(image, out AssetHandle<Sprite>? before) && before.Address == sprite.Address
            && before.Result != null && image.Sprite == before.Result)
        {
            return; // lists and instruments write everything anew when one thing changes
        }
        AssetHandle<Sprite> handle = owner.AddDependency(App.Current.Assets.Load<Sprite>(sprite));
        shown.AddOrUpdate(image, handle);
        bool isReady = handle.IsDone;
        Sprite? loaded = await handle.Loaded;
        if (!image.IsAlive() || !shown.TryGetValue(image, out AssetHandle<Sprite>? latest) || latest != handle)
            return;
        image.Sprite = loaded;
        if (native)
            image.SetNativeSize();
        if (isReady || fadeSeconds <= 0)
            return;
        image.Alpha = 0;
        image.Fade(1, fadeSeconds).Forget();
    }
}
