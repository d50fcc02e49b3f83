using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json;
using Microsoft.Extensions.Logging;
using Microsoft.Win32.SafeHandles;

namespace Engine.Data;

/// <summary>
/// Replaces files as a whole: whenever the power fails, either the old or the new content is there. Reads what is a file and
/// of a sensible length, and nothing that may never end.
/// </summary>
public static class SafeFile
{
    public const string BackupSuffix = ".bak", DamagedSuffix = ".damaged";
    const string FreshSuffix = ".new";
    const int MoveTries = 10, MoveEvery = 20; // milliseconds
    const long Largest = 64 << 20;

    /// <summary>Hears of each file that its thread has replaced. A game that is killed leaves them as they are then.</summary>
    [ThreadStatic] internal static Action<string>? Replaced;

    /// <summary>
    /// Keeps what was there before as a backup, if asked to. A link stays one: what it leads to is replaced, and the backup lies
    /// beside the link, where it is looked for.
    /// </summary>
    public static void Write(string file, ReadOnlySpan<byte> content, bool keepBackup = false)
    {
        string backup = file + BackupSuffix;
        file = TargetOf(file);
        string fresh = file + FreshSuffix;
        using (FileStream stream = File.Create(fresh))
        {
            stream.Write(content);
            stream.Flush(flushToDisk: OperatingSystem.IsWindows());
            Sync(stream.SafeFileHandle);
        }
        if (keepBackup && File.Exists(file))
        {
            File.Copy(file, backup + FreshSuffix, overwrite: true);
            Move(backup + FreshSuffix, backup);
        }
        Move(fresh, file);
        Replaced?.Invoke(file);
    }

    public static void Write(string file, string content) => Write(file, Encoding.UTF8.GetBytes(content));

    static void Move(string from, string to)
    {
        for (int tries = 1; ; tries++)
        {
            try
            {
                File.Move(from, to, overwrite: true);
                return;
            }
            catch (Exception error) when ((error is IOException or UnauthorizedAccessException) && tries < MoveTries && OperatingSystem.IsWindows())
            {
                Thread.Sleep(MoveEvery); // there a virus scanner or a synchronised folder holds new files for a moment
            }
        }
    }

    static string TargetOf(string file) => File.Exists(file) ? new FileInfo(file).ResolveLinkTarget(returnFinalTarget: true)?.FullName ?? file : file;

    /// <summary>.NET says nothing when the disk refuses, and the good old file would give way to a bad one.</summary>
    static void Sync(SafeFileHandle file)
    {
        const int Failed = 5, Full = 28, OverQuota = 122, OverQuotaOnMac = 69; // some file systems know no such thing, which is none of these
        if (!OperatingSystem.IsWindows() && fsync(file) != 0 && Marshal.GetLastPInvokeError() is Failed or Full or OverQuota or OverQuotaOnMac)
            throw new IOException($"The disk refuses it: {Marshal.GetLastPInvokeErrorMessage()}.");
    }

    [DllImport("libc", SetLastError = true), DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    static extern int fsync(SafeFileHandle file);

    /// <summary>A pipe has no length either, and whoever opened it would wait for ever.</summary>
    /// <exception cref="IOException">Also when it is empty, or far too large.</exception>
    public static byte[] Read(string file)
    {
        file = TargetOf(file);
        return new FileInfo(file).Length switch
        {
            0 => throw new IOException("It is empty."),
            > Largest => throw new IOException("It is far too large."),
            _ => File.ReadAllBytes(file),
        };
    }

    /// <summary>Writes what the game can go on without: a full disk is told to the log, and the next attempt may find room.</summary>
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
    /// Null when there is none, or it can't be read, or is no JSON of this kind: then the log is told what follows from that,
    /// and it stays under another name, for whoever wrote a comma too many may want back what the next change replaces.
    /// </summary>
    public static T? Read<T>(string file, ILogger log, string consequence, JsonSerializerOptions? options = null) where T : class
    {
        try
        {
            return File.Exists(file) ? Json.Read<T>(new MemoryStream(Read(file)), options) : null;
        }
        catch (Exception error) when (error is JsonException or IOException or UnauthorizedAccessException)
        {
            log.LogWarning("{File} can't be read, so {Consequence}: {Cause}", file, consequence, error.Message);
            KeepDamaged(file, log, isReadable: error is JsonException);
            return null;
        }
    }

    static void KeepDamaged(string file, ILogger log, bool isReadable)
    {
        try
        {
            if (isReadable)
                File.Copy(file, file + DamagedSuffix, overwrite: true);
            else
                File.Move(file, file + DamagedSuffix, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            log.LogWarning("{File} can't be kept as it is: {Cause}", file, error.Message);
        }
    }
}
