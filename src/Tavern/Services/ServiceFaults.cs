using System.Net;

namespace Vornhald.Services;

public static class ServiceFaults
{
    /// <summary>
    /// Nobody is there, the setting names no address, or the built-in servers can't use their files. Anything else is a mistake
    /// in the game, and has to be heard of.
    /// </summary>
    public static bool MeansNoAnswer(this Exception error) => error is HttpRequestException or OperationCanceledException or IOException
        or UnauthorizedAccessException or UriFormatException or InvalidOperationException or NotSupportedException;

    /// <summary>The server has understood the question and will never answer it otherwise. Whatever may pass is worth another try.</summary>
    public static bool MeansNever(this HttpStatusCode answer) => answer is HttpStatusCode.BadRequest or HttpStatusCode.Forbidden
        or HttpStatusCode.RequestEntityTooLarge or HttpStatusCode.UnprocessableEntity;

    /// <summary>Who was asked for what. The rest of an address may open doors, and the log goes with each report.</summary>
    public static string InLog(this Uri? address) => address is { IsAbsoluteUri: true } ? address.Host + address.AbsolutePath : "An address that is none";
}
