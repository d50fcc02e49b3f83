using System.Text;
using System.Text.Json;
using Microsoft.Extensions.Logging;

namespace Engine.Data;

/// <summary>Replaces files as a whole: whenever the power fails, either the old or the new content is there.</summary>
public static class SafeFile
{
    public const string BackupSuffix = ".bak", DamagedSuffix = ".damaged";
    const int MoveTries = 10, MoveEvery = 20; // milliseconds

    /// <summary>Keeps what was there before as a backup, if asked to.</summary>
    public static void Write(string file, ReadOnlySpan<byte> content, bool keepBackup = false)
    {
        string fresh = file + ".new";
        using (FileStream stream = File.Create(fresh))
        {
            stream.Write(content);
            stream.Flush(flushToDisk: true);
        }
        if (keepBackup && File.Exists(file))
            File.Copy(file, file + BackupSuffix, overwrite: true);
        for (int tries = 1; ; tries++)
        {
            try
            {
                File.Move(fresh, file, overwrite: true);
                return;
            }
            catch (Exception error) when ((error is IOException or UnauthorizedAccessException) && tries < MoveTries && OperatingSystem.IsWindows())
            {
                Thread.Sleep(MoveEvery); // there a virus scanner or a synchronised folder holds new files for a moment
            }
        }
    }

    public static void Write(string file, string content) => Write(file, Encoding.UTF8.GetBytes(content));

    /// <summary>For what the game can go on without: a full disk is told to the log, and the next attempt may find room.</summary>
    public static bool Keep<T>(string file, T value, ILogger log)
    {
        try
        {
            Write(file, JsonSerializer.Serialize(value));
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            log.LogWarning("{File} can't be kept: {Cause}", file, error.Message);
            return false;
        }
    }

    /// <summary>
    /// Null when there is none, or it is no JSON of this kind: then the log is told what follows from that, and a copy stays,
    /// for whoever wrote a comma too many may want back what the next change replaces.
    /// </summary>
    public static T? Read<T>(string file, ILogger log, string consequence, JsonSerializerOptions? options = null) where T : class
    {
        try
        {
            return File.Exists(file) ? JsonSerializer.Deserialize<T>(File.ReadAllText(file), options) : null;
        }
        catch (JsonException error)
        {
            log.LogWarning("{File} can't be read, so {Consequence}: {Cause}", file, consequence, error.Message);
            KeepDamaged(file, log);
            return null;
        }
    }
    static void KeepDamaged(string file, ILogger log)
    {
        try
        {
            File.Copy(file, file + DamagedSuffix, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            log.LogWarning("No copy of {File} can be kept: {Cause}", file, error.Message);
        }
    }
}
