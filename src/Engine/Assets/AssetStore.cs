using Microsoft.Extensions.Logging;

namespace Engine;

/// <summary>Knows how one kind of asset is read. Runs on the main thread; slow work belongs on another one.</summary>
public interface IAssetLoader<T> where T : class
{
    Task<T?> Load(string address, AssetStore store);
    /// <summary>Shown in place of a missing or broken asset; null when there is nothing sensible to show.</summary>
    T? StandIn { get; }
    void Unload(T asset);
}

/// <summary>One use of an asset. Release it once; the asset goes when nobody uses it.</summary>
public sealed class AssetHandle<T> : IDisposable where T : class
{
    readonly Action release;
    bool released;

    internal AssetHandle(string address, Task<T?> loading, Action release)
    {
        Address = address;
        Loaded = Finish(loading);
        this.release = release;
    }

    public string Address { get; }
    /// <summary>Never fails and never hangs: a missing asset gives its stand-in. A released handle never completes.</summary>
    public Task<T?> Loaded { get; }
    public bool IsDone => Loaded.IsCompleted;
    public T? Result => Loaded.IsCompletedSuccessfully && !released ? Loaded.Result : null;

    async Task<T?> Finish(Task<T?> loading)
    {
        T? asset = await loading;
        if (released)
            await new TaskCompletionSource().Task;
        return asset;
    }

    public void Dispose()
    {
        if (released)
            return;
        released = true;
        release();
    }
}

/// <summary>Loads assets by address and shares them between their users.</summary>
public sealed class AssetStore(string contentFolder, ILogger log) : IDisposable
{
    readonly Dictionary<Type, object> loaders = [];
    readonly Dictionary<(Type, string), Entry> entries = [];

    public string ContentFolder { get; } = contentFolder;

    /// <summary>Assets that somebody uses, each with its picture.</summary>
    public int Count => entries.Count;
    public IEnumerable<string> Addresses => entries.Keys.Select(static key => key.Item2).Order(StringComparer.Ordinal);

    /// <summary>Something is still on its way.</summary>
    public bool IsLoading
    {
        get
        {
            foreach (Entry entry in entries.Values) // asked in every frame of a test: without garbage
            {
                if (!entry.Loading.IsCompleted)
                    return true;
            }
            return false;
        }
    }

    public void Register<T>(IAssetLoader<T> loader) where T : class => loaders[typeof(T)] = loader;

    public AssetHandle<T> Load<T>(AssetRef asset) where T : class
    {
        string address = asset.Address ?? "";
        var key = (typeof(T), address);
        if (!loaders.TryGetValue(typeof(T), out object? known))
            throw new InvalidOperationException($"Nobody reads assets of type {typeof(T).Name}. Register a loader first.");
        var loader = (IAssetLoader<T>)known;
        if (!entries.TryGetValue(key, out Entry? entry))
            entries[key] = entry = new Entry(Read(loader, address));
        entry.Users++;
        return new AssetHandle<T>(address, (Task<T?>)entry.Loading, () => Release(key, entry, loader));
    }

    /// <summary>The files below a folder of content/, in a stable order, as addresses without extension.</summary>
    public IEnumerable<string> List(string folder, string extension)
    {
        string root = Path.Combine(ContentFolder, folder);
        if (!Directory.Exists(root))
            return [];
        return Directory.EnumerateFiles(root, "*" + extension, SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(ContentFolder, file)[..^extension.Length].Replace('\\', '/'))
            .Order(StringComparer.Ordinal);
    }

    async Task<T?> Read<T>(IAssetLoader<T> loader, string address) where T : class
    {
        try
        {
            if (await loader.Load(address, this) is { } asset)
                return asset;
            log.LogError("Missing {Kind} \"{Address}\"", typeof(T).Name, address);
        }
        catch (Exception error)
        {
            log.LogError("Broken {Kind} \"{Address}\": {Cause}", typeof(T).Name, address, error.Message);
        }
        return loader.StandIn;
    }

    void Release<T>((Type, string) key, Entry entry, IAssetLoader<T> loader) where T : class
    {
        if (--entry.Users > 0)
            return;
        entries.Remove(key);
        ((Task<T?>)entry.Loading).ContinueWith(
            done =>
            {
                if (done.Result is { } asset && !ReferenceEquals(asset, loader.StandIn))
                    loader.Unload(asset);
            },
            CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
    }

    public void Dispose() => entries.Clear();

    sealed class Entry(Task loading)
    {
        public readonly Task Loading = loading;
        public int Users;
    }
}
