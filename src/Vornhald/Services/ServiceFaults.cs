namespace Vornhald.Services;

static class ServiceFaults
{
    /// <summary>Nobody is there, or the setting names no address. Anything else is a mistake in the game, and has to be heard of.</summary>
    public static bool MeansNoAnswer(this Exception error) => error is HttpRequestException or OperationCanceledException or IOException
        or UriFormatException or InvalidOperationException;
}
