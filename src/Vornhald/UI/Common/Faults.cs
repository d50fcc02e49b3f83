namespace Vornhald.UI;

/// <summary>What a player is told of an error, in his own language. The rest stands in the log.</summary>
static class Faults
{
    public static string InWords(Exception error) => error switch
    {
        HttpRequestException => Ls("Fault.Net"),
        IOException or UnauthorizedAccessException => Ls("Fault.File"),
        _ => Ls("Fault.Other"),
    };
}
