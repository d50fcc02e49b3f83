using System.Globalization;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Vornhald.PlayerData;

public enum LoadState { Missing, Loaded, Unreadable }

/// <summary>What became of an attempt to load: "there is none" and "it can't be read" are different things.</summary>
public readonly record struct LoadResult<T>(LoadState State, T? Value, int SubVersion = 0, string Cause = "") where T : class;

/// <summary>
/// Keeps objects in files: a header of four numbers (signature, main version, sub version, length), then the packed
/// objects. Files are replaced as a whole, and the one before stays as a backup.
/// </summary>
public sealed class SaveComponent(string privateFolder) : FrameworkComponent
{
    const int Signature = 0x4D61E29B, MainVersion = 0, HeaderSize = 16;
    public const int SubVersion = 24;
    const long LargestPayload = 64 << 20;
    /// <summary>How many files of a kind that were put aside are kept. Whoever wants one back does so soon.</summary>
    const int Kept = 5;
    const string Damaged = "damaged", Before = "before", Aside = "aside";

    const float ShortestInterval = 10;
    public static readonly JsonSerializerOptions FieldsToo = new() { IncludeFields = true };

    (Action Save, float Interval)? autoSave;
    float sinceAutoSave;

    /// <summary>Saves whose file couldn't be read. It is put aside, with its backup, before anything takes its place.</summary>
    readonly HashSet<string> damaged = [];

    readonly string folder = Path.Combine(privateFolder, "Save");
    /// <summary>What <see cref="SaveBeside"/> hasn't written yet.</summary>
    Task writing = Task.CompletedTask;

    /// <summary>Whoever asks for it, or for a file in it, waits until all is there that was saved before.</summary>
    public string DirPath
    {
        get
        {
            FinishWriting();
            return folder;
        }
    }

    internal void FinishWriting() => writing.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing).GetAwaiter().GetResult();

    public string FileOf(string name) => name.Length > 0 && name.All(static letter => char.IsLetterOrDigit(letter) || letter == '.')
        ? Path.Combine(DirPath, name) : throw new ArgumentException($"\"{name}\" is no name for a save.");

    public void BinarySave(string fileName, object saveObject) => Replace(FileOf(fileName), Pack(saveObject));

    /// <summary>
    /// Saves it as it is now, but the game goes on while a slow disk writes it, one after the other. Whoever kills the game
    /// meanwhile finds what was saved before, so this is only for what nobody has been promised.
    /// </summary>
    public Task SaveBeside(string fileName, object saveObject)
    {
        (string file, ReadOnlyMemory<byte> save) = (Path.Combine(folder, fileName), Pack(saveObject));
        return writing = writing.ContinueWith(_ => Replace(file, save), TaskScheduler.Default);
    }

    static ReadOnlyMemory<byte> Pack(object saveObject)
    {
        using var content = new MemoryStream();
        content.SetLength(HeaderSize);
        content.Position = HeaderSize;
        using (var packed = new GZipStream(content, CompressionLevel.Fastest, leaveOpen: true))
            GraphWriter.Write(packed, saveObject);
        content.Position = 0;
        using (var header = new BinaryWriter(content, Encoding.UTF8, leaveOpen: true))
        {
            header.Write(Signature);
            header.Write(MainVersion);
            header.Write(SubVersion);
            header.Write((int)content.Length - HeaderSize);
        }
        return content.GetBuffer().AsMemory(0, (int)content.Length);
    }

    void Replace(string file, ReadOnlyMemory<byte> save)
    {
        Directory.CreateDirectory(folder);
        string fileName = Path.GetFileName(file);
        if (damaged.Contains(fileName))
        {
            PutAside(file, file, Damaged);
            PutAside(file + SafeFile.BackupSuffix, file, Before);
        }
        SafeFile.Write(file, save.Span, keepBackup: true);
        damaged.Remove(fileName); // not before it is written
    }

    /// <summary>A file that can't be read stays, and so does its backup: whatever the player decides now, nothing is written over them.</summary>
    public LoadResult<T> BinaryLoad<T>(string fileName) where T : class
    {
        string file = FileOf(fileName);
        if (!File.Exists(file))
        {
            damaged.Add(fileName); // a backup that is there all the same is the last one
            return new(LoadState.Missing, null);
        }
        LoadResult<T> result = Read<T>(file);
        if (result.State == LoadState.Loaded)
        {
            if (result.SubVersion != SubVersion)
                KeepOther(file, result.SubVersion);
            return result;
        }
        Log.Warning($"The save {file} can't be read: {result.Cause}");
        damaged.Add(fileName);
        return result;
    }

    public bool Exists(string fileName) => File.Exists(FileOf(fileName));

    public void Write(string fileName, byte[] save)
    {
        Directory.CreateDirectory(DirPath);
        SafeFile.Write(FileOf(fileName), save);
        damaged.Remove(fileName);
    }

    /// <summary>One save takes the place of another.</summary>
    public void Copy(string from, string to) => Write(to, SafeFile.Read(FileOf(from)));

    /// <summary>Whether two saves hold the same.</summary>
    public bool AreEqual(string one, string other)
    {
        try
        {
            return Exists(one) && Exists(other) && SafeFile.Read(FileOf(one)).AsSpan().SequenceEqual(SafeFile.Read(FileOf(other)));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>A short mark by which a save is known again: another one has another mark.</summary>
    public string MarkOf(string name) => Convert.ToHexString(SHA256.HashData(SafeFile.Read(FileOf(name))))[..16];

    /// <summary>Something else is about to take its place. It stays under another name.</summary>
    public void SetAside(string fileName)
    {
        if (!Exists(fileName))
            return;
        string file = FileOf(fileName);
        if (damaged.Contains(fileName))
        {
            PutAside(file, file, Aside); // nobody can read it to copy it
            return;
        }
        SafeFile.Write(NameAside(file, Aside), SafeFile.Read(file));
        ClearAway(file, Aside);
    }

    static string NameAside(string file, string kind) => $"{file}.{kind}-{DateTime.Now.ToString("yyyyMMdd-HHmmss", CultureInfo.InvariantCulture)}";

    /// <summary>Puts a file aside by changing only its name, for which a full disk has room and which needs nobody to read it.</summary>
    static void PutAside(string file, string origin, string kind)
    {
        if (!File.Exists(file))
            return;
        File.Move(file, NameAside(origin, kind), overwrite: true);
        ClearAway(origin, kind);
    }

    static IEnumerable<string> FindAside(string file, string kind) => !Directory.Exists(Path.GetDirectoryName(file)) ? []
        : Directory.GetFiles(Path.GetDirectoryName(file)!, $"{Path.GetFileName(file)}.{kind}-*").OrderDescending(StringComparer.Ordinal);

    static void ClearAway(string file, string kind)
    {
        foreach (string old in FindAside(file, kind).Skip(Kept))
            File.Delete(old);
    }

    /// <summary>
    /// The next save brings it up to date, or, when a newer game wrote it, loses what this one doesn't know. A full disk is no
    /// reason not to play: that save is told of it.
    /// </summary>
    static void KeepOther(string file, int version)
    {
        try
        {
            File.Copy(file, $"{file}.version-{version}", overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{file} can't be kept as it was: {error.Message}");
        }
    }

    /// <summary>The state before the last save, or else the next one before it that can be read.</summary>
    public LoadResult<T> LoadBackup<T>(string fileName) where T : class
    {
        string file = FileOf(fileName);
        LoadResult<T> result = new(LoadState.Missing, null);
        foreach (string backup in FindAside(file, Before).Prepend(file + SafeFile.BackupSuffix).Where(File.Exists))
        {
            result = Read<T>(backup);
            if (result.State == LoadState.Loaded)
                break;
        }
        return result;
    }

    /// <summary>
    /// Saves as text, by its public fields, what people should be able to read and change. Nothing in the game needs it yet.
    /// </summary>
    public void JsonSave<T>(string fileName, T saveObject) where T : class
    {
        Directory.CreateDirectory(DirPath);
        SafeFile.Write(FileOf(fileName) + ".json", JsonSerializer.Serialize(saveObject, FieldsToo));
    }

    /// <summary>What <see cref="JsonSave"/> has written. Null when there is none.</summary>
    public T? JsonLoad<T>(string fileName) where T : class => File.Exists(FileOf(fileName) + ".json")
        ? JsonSerializer.Deserialize<T>(File.ReadAllText(FileOf(fileName) + ".json"), FieldsToo) : null;

    /// <summary>
    /// Saves by itself from now on, every so many seconds, never more often than every ten. The game itself saves after each
    /// change, and by this only what had no room.
    /// </summary>
    public void EnableAutoSave(Action saveAction, float autoSaveInterval)
    {
        if (autoSaveInterval >= ShortestInterval)
            autoSave = (saveAction, autoSaveInterval);
    }

    public override void OnShutdown() => FinishWriting();

    public override void Tick()
    {
        if (autoSave is not var (save, interval) || (sinceAutoSave += Time.UnscaledDelta) <= interval)
            return;
        sinceAutoSave = 0;
        save();
    }

    static LoadResult<T> Read<T>(string file) where T : class
    {
        try
        {
            using var stream = new MemoryStream(SafeFile.Read(file));
            using var header = new BinaryReader(stream);
            if (header.ReadInt32() != Signature)
                Log.Warning($"{file} has another signature.");
            int mainVersion = header.ReadInt32(), subVersion = header.ReadInt32(), length = header.ReadInt32();
            if (mainVersion < MainVersion)
                return new(LoadState.Unreadable, null, subVersion, "it is of a version that is too old");
            if (length < 0 || length > stream.Length - HeaderSize)
                return new(LoadState.Unreadable, null, subVersion, "it is cut off");
            byte[] payload = header.ReadBytes(length);
            using MemoryStream plain = payload is [0x1F, 0x8B, ..] ? Unpack(payload) : new MemoryStream(payload);
            T? value = GraphReader.Read<T>(plain);
            return value == null ? new(LoadState.Unreadable, null, subVersion, "it holds something else")
                : new(LoadState.Loaded, value, subVersion);
        }
        catch (Exception error) when (error is not OutOfMemoryException)
        {
            return new(LoadState.Unreadable, null, 0, error.Message);
        }
    }

    /// <summary>All of it has arrived, as far as can be told without making what it holds.</summary>
    public static bool IsWhole(byte[] save)
    {
        if (save.Length <= HeaderSize || BitConverter.ToInt32(save, HeaderSize - sizeof(int)) is var length
            && (length < 0 || length > save.Length - HeaderSize))
            return false;
        try
        {
            byte[] payload = save[HeaderSize..(HeaderSize + length)];
            return payload is not [0x1F, 0x8B, ..] || Unpack(payload).Length > 0;
        }
        catch (InvalidDataException)
        {
            return false;
        }
    }

    static MemoryStream Unpack(byte[] payload)
    {
        using var packed = new GZipStream(new MemoryStream(payload), CompressionMode.Decompress);
        var plain = new MemoryStream();
        byte[] part = new byte[64 << 10];
        for (int read; (read = packed.Read(part)) > 0;)
        {
            plain.Write(part, 0, read);
            if (plain.Length > LargestPayload)
                throw new InvalidDataException("it is far too large");
        }
        plain.Position = 0;
        return plain;
    }
}
