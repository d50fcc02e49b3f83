namespace Vornhald.Services;

static class ServiceFaults
{
    /// <summary>
    /// Nobody is there, the setting names no address, or the built-in servers can't use their files. Anything else is a mistake
    /// in the game, and has to be heard of.
    /// </summary>
    public static bool MeansNoAnswer(this Exception error) => error is HttpRequestException or OperationCanceledException or IOException
        or UnauthorizedAccessException or UriFormatException or InvalidOperationException;
}
