using System.Collections;
using System.Reflection;
using Vornhald.PlayerData;

namespace Tests.Accounts;

/// <summary>Every single value that a save holds, by its place, to tell what has changed between two of them.</summary>
sealed class Ledger
{
    /// <summary>Talk and tallies: they are most of it, and nobody is paid by them.</summary>
    static readonly Type[] others = [typeof(DialogData), typeof(StatisticsData), typeof(CommentData), typeof(SettingData)];

    readonly Dictionary<string, double> values = [];

    public Ledger(Account account) => Read("", account);

    /// <summary>What has become more or less, by its place.</summary>
    public IEnumerable<(string Place, double Change)> Since(Ledger before) => values.Keys.Union(before.values.Keys)
        .Select(place => (place, values.GetValueOrDefault(place) - before.values.GetValueOrDefault(place))).Where(static change => change.Item2 != 0);

    /// <summary>The same thing twice in a list counts two.</summary>
    void Add(string place, double value) => values[place] = values.GetValueOrDefault(place) + value;

    void Read(string place, object? value)
    {
        switch (value)
        {
            case null:
                break;
            case bool isSo:
                Add(place, isSo ? 1 : 0);
                break;
            case Enum or string or Guid or Version or DateTime:
                Add($"{place}={value}", 1);
                break;
            case IDictionary map:
                foreach (DictionaryEntry entry in map)
                    Read($"{place}[{entry.Key}]", entry.Value);
                break;
            case IEnumerable list:
                foreach (object? item in list)
                    Read(item is null or ValueType or string ? place : $"{place}{{{NameOf(item)}}}", item);
                break;
            case ValueType when value.GetType() is { IsPrimitive: true } || value is decimal:
                Add(place, Convert.ToDouble(value, null));
                break;
            case ValueType when value.GetType().IsGenericType:
                Add($"{place}={value}", 1);
                break;
            case var part when others.Contains(part.GetType()):
                break;
            default:
                foreach (FieldInfo field in SavedType.Of(value.GetType()).Fields)
                    Read($"{place}.{SavedType.NameOf(field)}", field.GetValue(value));
                break;
        }
    }

    /// <summary>Things in a list are known by what they are, as their places change.</summary>
    static string NameOf(object item) =>
        $"{SavedType.Of(item.GetType()).Fields.FirstOrDefault(static field => field.FieldType == typeof(Guid))?.GetValue(item) ?? item.GetType().Name}";
}
