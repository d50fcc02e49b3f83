namespace Engine.Data;

/// <summary>Replaces files as a whole: whenever the power fails, either the old or the new content is there.</summary>
public static class SafeFile
{
    public const string BackupSuffix = ".bak";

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
        File.Move(fresh, file, overwrite: true);
    }

    public static void Write(string file, string content) => Write(file, System.Text.Encoding.UTF8.GetBytes(content));
}
