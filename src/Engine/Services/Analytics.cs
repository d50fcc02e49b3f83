using System.Text.Json;

namespace Engine.Services;

/// <summary>Told what players do, so that the game can become better.</summary>
public interface IAnalytics
{
    void Track(string name, params (string Key, object? Value)[] properties);
    /// <summary>Goes with every event from now on.</summary>
    void SetUser(string key, object? value);
}

/// <summary>Keeps the events on the player's own computer, a line each. A full file makes room for a new one.</summary>
public sealed class AnalyticsLog(string file) : IAnalytics
{
    const long LargestFile = 1 << 20;

    readonly Dictionary<string, object?> user = [];

    public void SetUser(string key, object? value) => user[key] = value;

    public void Track(string name, params (string Key, object? Value)[] properties)
    {
        try
        {
            if (File.Exists(file) && new FileInfo(file).Length > LargestFile)
                File.Move(file, file + ".old", overwrite: true);
            File.AppendAllText(file, JsonSerializer.Serialize(new
            {
                Time = DateTimeOffset.UtcNow,
                Name = name,
                User = user,
                Properties = properties.ToDictionary(static property => property.Key, static property => property.Value),
            }) + '\n');
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Guard.Report(file, error, App.Current.Log);
        }
    }
}
