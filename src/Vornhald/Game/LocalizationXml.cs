using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Vornhald.Game;

/// <summary>
/// The few texts that are needed while nothing else is there: why the game can't start. They stand together in an XML file,
/// a dictionary for each language.
/// </summary>
public sealed class LocalizationXml
{
    readonly Dictionary<string, string> texts = [];

    /// <summary>Empty when the file can't be read: who is telling of a failure must not meet another one.</summary>
    public static LocalizationXml Load(string file, Language language)
    {
        var dictionary = new LocalizationXml();
        try
        {
            dictionary.Parse(File.ReadAllText(file), language);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or XmlException or RegexParseException)
        {
            dictionary.texts.Clear();
        }
        return dictionary;
    }

    /// <summary>The first text of a key counts.</summary>
    /// <exception cref="XmlException">Nothing of it is to be trusted.</exception>
    internal void Parse(string xml, Language language)
    {
        using var reader = XmlReader.Create(new StringReader(xml), new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit });
        XElement root = XDocument.Load(reader).Root!;
        if (root.Name != "Dictionaries")
            throw new XmlException("These are no dictionaries.");
        foreach (XElement text in root.Elements("Dictionary").Where(of => Of(of, "Language") == $"{language}").Elements("String"))
            texts.TryAdd(Of(text, "Key"), Regex.Unescape(Of(text, "Value")));
    }

    static string Of(XElement element, string name) => element.Attribute(name)?.Value ?? throw new XmlException($"A {element.Name} has no {name}.");

    /// <summary>A text that is missing, or wants more than there is to tell, shows its key, and what it was to tell.</summary>
    public string GS(string key, params object?[] arguments)
    {
        try
        {
            if (texts.TryGetValue(key, out string? text))
                return string.Format(CultureInfo.CurrentCulture, text, arguments);
        }
        catch (FormatException)
        {
            // as if it were missing
        }
        return $"<NoKey>{key} {string.Join(' ', arguments)}".TrimEnd();
    }
}
