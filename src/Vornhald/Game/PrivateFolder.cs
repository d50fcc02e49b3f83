namespace Vornhald.Game;

/// <summary>The folder with the player's saves and settings, held by one running game at a time.</summary>
public sealed class PrivateFolder : IDisposable
{
    readonly FileStream held;

    PrivateFolder(string path, FileStream held)
    {
        Path = path;
        this.held = held;
    }

    public string Path { get; }

    /// <exception cref="StartException">Another game holds it, or nothing can be written there.</exception>
    public static PrivateFolder Open(string path)
    {
        try
        {
            Directory.CreateDirectory(path);
            string probe = System.IO.Path.Combine(path, "probe");
            File.WriteAllBytes(probe, new byte[4096]);
            File.Delete(probe);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new StartException($"Vornhald can't keep your progress in {path}: {error.Message}\n"
                + "Make room there or allow writing, then start again.");
        }
        try
        {
            return new PrivateFolder(path, new FileStream(System.IO.Path.Combine(path, "running"), FileMode.Create,
                FileAccess.ReadWrite, FileShare.None, 1, FileOptions.DeleteOnClose));
        }
        catch (IOException)
        {
            throw new StartException("Vornhald is already open. Two games at once would overwrite each other's progress.");
        }
    }

    public void Dispose() => held.Dispose();
}

/// <summary>Why the game can't start, in words for the player.</summary>
public sealed class StartException(string message) : Exception(message);
