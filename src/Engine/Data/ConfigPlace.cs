using System.Text.Json;

namespace Engine.Data;

/// <summary>Finds again where something stands in a file, to tell what is wrong with it once all files are known.</summary>
public static class ConfigPlace
{
    /// <summary>The first line with this text in quotes.</summary>
    public static int LineOfText(string file, string text) =>
        Math.Max(Array.FindIndex(File.ReadAllLines(file), line => line.Contains($"\"{text}\"")), 0) + 1;

    /// <summary>The line of a value by the way to it, such as "Waves[2].Creatures[0].Weight". What was left out has the line of what it belongs to.</summary>
    public static int LineOf(string file, string path)
    {
        byte[] text = File.ReadAllBytes(file);
        var reader = new Utf8JsonReader(text, ConfigReader.Format);
        reader.Read();
        long found = reader.TokenStartIndex;
        foreach (string step in path.Split(['.', '[', ']'], StringSplitOptions.RemoveEmptyEntries))
        {
            if (!Enter(ref reader, step))
                break;
            found = reader.TokenStartIndex;
        }
        return text.AsSpan(0, (int)found).Count((byte)'\n') + 1;
    }

    /// <summary>Steps from the beginning of a list or a thing to one of its values.</summary>
    static bool Enter(ref Utf8JsonReader reader, string step)
    {
        if (reader.TokenType is not (JsonTokenType.StartArray or JsonTokenType.StartObject))
            return false;
        bool isList = reader.TokenType == JsonTokenType.StartArray;
        for (int place = 0; reader.Read() && reader.TokenType is not (JsonTokenType.EndArray or JsonTokenType.EndObject); place++)
        {
            bool isIt = isList ? step == $"{place}" : reader.GetString() == step;
            if (!isList)
                reader.Read();
            if (isIt)
                return true;
            reader.Skip();
        }
        return false;
    }
}
