namespace Vornhald.Game;

/// <summary>The folder with the player's saves and settings, held by one running game at a time.</summary>
public sealed class PrivateFolder : IDisposable
{
    const int Tries = 30, TryEvery = 100; // milliseconds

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
            if (OperatingSystem.IsWindows()) // where folders of a user are his own
                Directory.CreateDirectory(path);
            else
                Directory.CreateDirectory(path, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
            string probe = System.IO.Path.Combine(path, "probe");
            File.WriteAllBytes(probe, new byte[4096]);
            File.Delete(probe);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine(error.Message); // there is no log yet
            throw new StartException("Start.NoFolder", path);
        }
        for (int tries = 1; ; tries++)
        {
            try
            {
                return new PrivateFolder(path, new FileStream(System.IO.Path.Combine(path, "running"), FileMode.Create,
                    FileAccess.ReadWrite, FileShare.None, 1, FileOptions.DeleteOnClose));
            }
            catch (IOException) when (tries < Tries)
            {
                Thread.Sleep(TryEvery); // whoever closes the game and starts it again meets the end of the first one
            }
            catch (IOException)
            {
                throw new StartException("Start.IsOpen");
            }
        }
    }

    public void Dispose() => held.Dispose();
}

/// <summary>Why the game can't start: a text for the player, and what it tells.</summary>
public sealed class StartException(string key, params object?[] arguments) : Exception(key)
{
    public string InWords(LocalizationXml texts) => texts.GS(Message, arguments);
}
