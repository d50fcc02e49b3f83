using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Vornhald.Config;

/// <summary>
/// Looks through all content for what would only be noticed while playing: references that lead nowhere, missing texts and
/// pictures, things that exist twice, draws without anything to draw.
/// </summary>
public sealed class ContentValidator
{
    readonly List<string> mistakes = [];
    readonly HashSet<object> seen = new(ReferenceEqualityComparer.Instance);
    readonly Dictionary<Guid, string> known = [];
    readonly List<(Guid Guid, string Where)> references = [];
    readonly string contentFolder;
    readonly TextTables texts;

    ContentValidator(string contentFolder, TextTables texts) => (this.contentFolder, this.texts) = (contentFolder, texts);

    /// <summary>Everything that is wrong, each with the way to it.</summary>
    public static IReadOnlyList<string> Check(string contentFolder, TextTables texts)
    {
        List<string> mistakes = Check(Database.All, contentFolder, texts);
        ContentRules.Check(mistakes);
        return mistakes;
    }

    internal static List<string> Check(IEnumerable<object> assets, string contentFolder, TextTables texts)
    {
        var validator = new ContentValidator(contentFolder, texts);
        foreach (object asset in assets)
            validator.Walk(asset, asset.GetType().Name);
        foreach ((Guid guid, string where) in validator.references.Where(reference => !validator.known.ContainsKey(reference.Guid)))
            validator.mistakes.Add($"{where}: nothing has the Guid {guid}.");
        validator.CheckTexts();
        return validator.mistakes;
    }

    /// <summary>A drawing, or one of its frames.</summary>
    bool HasPicture(string address)
    {
        string drawing = Path.Combine(contentFolder, "art", address);
        return File.Exists(drawing + ".svg") || File.Exists(Path.GetDirectoryName(drawing) + ".svg");
    }

    void Walk(object? value, string where)
    {
        switch (value)
        {
            case null or string:
                return;
            case LocalizedString text:
                if (!text.IsEmpty && !texts.Has(text.Table, text.Key))
                    mistakes.Add($"{where}: there is no text \"{text}\".");
                return;
            case AssetRef asset:
                if (asset.IsValid && !HasPicture(asset.Address.Split('@')[0]))
                    mistakes.Add($"{where}: there is no picture \"{asset}\".");
                return;
            case IDictionary map:
                foreach (DictionaryEntry entry in map)
                    Walk(entry.Value, $"{where}[{entry.Key}]");
                return;
            case IEnumerable list:
                int place = 0;
                foreach (object? item in list)
                    Walk(item, $"{where}[{place++}]");
                return;
        }
        Type type = value.GetType();
        if (type.IsPrimitive || type.IsEnum || type.Assembly != typeof(ContentValidator).Assembly || !type.IsValueType && !seen.Add(value))
            return;
        if (value is LocSerializedConfig { Name.IsEmpty: false } named)
            where += $" {named.Name}";
        // A thing's own name is "Guid", unless the thing is nothing but a pointer to another one.
        bool isPointer = value is RewardBaseConfig or LockStateConfig or MaterialDropBaseConfig or EffectBaseConfig or WeaponParam or EnemyParam;
        for (Type? level = type; level != null && level != typeof(object); level = level.BaseType)
        {
            foreach (FieldInfo field in level.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly))
            {
                if (field.IsDefined(typeof(CompilerGeneratedAttribute)))
                    continue;
                object? member = field.GetValue(value);
                string path = $"{where}.{field.Name}";
                if (member is Guid guid && field.Name == nameof(BaseSerializedConfig.Guid) && !isPointer)
                    Know(guid, path);
                else if (member is Guid other && other != Guid.Empty)
                    references.Add((other, path));
                else if (member is List<Guid> others)
                    references.AddRange(others.Select(one => (one, path)));
                else
                    Walk(member, path);
            }
        }
    }

    void Know(Guid guid, string where)
    {
        if (guid == Guid.Empty)
            mistakes.Add($"{where} is missing: saves couldn't refer to it.");
        else if (!known.TryAdd(guid, where))
            mistakes.Add($"{where} is the same as {known[guid]}.");
    }

    void CheckTexts()
    {
        foreach ((string key, string[] languages) in texts.All)
        {
            for (int i = 0; i < languages.Length; i++)
            {
                if (string.IsNullOrWhiteSpace(languages[i]))
                    mistakes.Add($"The text \"{key}\" is missing in {TextTables.Locales[i]}.");
            }
        }
    }
}
