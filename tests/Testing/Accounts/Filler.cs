using System.Collections;
using System.Reflection;
using Vornhald.PlayerData;

namespace Tests.Accounts;

/// <summary>Puts something into every field that a save file keeps, and tells what is in there.</summary>
sealed class Filler(int seed)
{
    readonly Random random = new(seed);

    public static Account FullAccount(int seed = 7)
    {
        var account = new Account();
        new Filler(seed).Fill(account);
        return account;
    }

    void Fill(object value)
    {
        foreach (FieldInfo field in SavedType.Of(value.GetType()).Fields)
            field.SetValue(value, Make(field.FieldType));
    }

    object? Make(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type.IsEnum)
            return Enum.GetValues(type) is var values ? values.GetValue(random.Next(values.Length)) : null;
        if (type == typeof(string))
            return "文" + random.Next(1000);
        if (type == typeof(Guid))
            return NewGuid();
        if (type == typeof(DateTime))
            return new DateTime(random.NextInt64(630000000000000000, 650000000000000000), (DateTimeKind)random.Next(3));
        if (type == typeof(Version))
            return new Version(random.Next(9), random.Next(9), random.Next(9));
        if (type == typeof(bool))
            return random.Next(2) == 1;
        if (type.IsPrimitive || type == typeof(decimal))
            return Convert.ChangeType(random.Next(1, 100), type, null);
        if (!type.IsGenericType)
            return MakeRecord(type);
        Type[] of = type.GetGenericArguments();
        if (type.IsValueType)
            return Activator.CreateInstance(type, [.. of.Select(Make)]);
        object made = Activator.CreateInstance(type)!;
        if (made is IDictionary map)
        {
            for (int i = 0; i < 3; i++)
                map[Make(of[0])!] = Make(of[1]);
        }
        else
        {
            // A list of a base class keeps each kind as what it is.
            Type[] kinds = SavedType.Of(of[0]).Fields.Length == 0 ? [of[0]] : [.. GameContent.Types.Where(of[0].IsAssignableFrom)];
            foreach (Type kind in kinds.Concat(kinds))
                type.GetMethod("Add")!.Invoke(made, [Make(kind)]);
        }
        return made;
    }

    object MakeRecord(Type type)
    {
        object made = Activator.CreateInstance(type, nonPublic: true)!;
        Fill(made);
        return made;
    }

    Guid NewGuid()
    {
        byte[] bytes = new byte[16];
        random.NextBytes(bytes);
        return new Guid(bytes);
    }

    /// <summary>Everything that is saved, as text.</summary>
    public static string Describe(object? value) => value switch
    {
        null => "-",
        string or Guid or Version or decimal => $"{value}",
        DateTime time => $"{time.Ticks}{time.Kind}",
        IDictionary map => "{" + string.Join(",", map.Keys.Cast<object>().Select(key => $"{key}:{Describe(map[key])}")) + "}",
        IEnumerable list => "[" + string.Join(",", list.Cast<object>().Select(Describe)) + "]",
        _ when value.GetType() is { IsPrimitive: true } or { IsEnum: true } or { IsValueType: true, IsGenericType: true } => $"{value}",
        _ => value.GetType().Name + "(" + string.Join(",\n", SavedType.Of(value.GetType()).Fields
            .Select(field => $"{field.Name}={Describe(field.GetValue(value))}")) + ")",
    };
}
