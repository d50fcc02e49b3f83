using System.Collections.Concurrent;
using System.Reflection;

namespace Vornhald.UI;

/// <summary>The path of the child that a field means, where its name alone doesn't tell. An empty path is the object itself.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AtAttribute(string path) : Attribute
{
    public string Path { get; } = path;
}

/// <summary>
/// Binds fields to the children of a layout: m_ + name of the child + type of the widget. An array takes all numbered
/// children from 0 or 1 on, for [At("Slot_{0}")]. A field that may be null is left alone.
/// </summary>
static class UIBinding
{
    sealed record Plan(FieldInfo Field, Type Type, string[] Names, string? Path, bool IsGroup);

    static readonly ConcurrentDictionary<Type, Plan[]> plans = [];

    public static void Install(UIBase widget, List<UIGroupBase> groups)
    {
        Plan[] fields = plans.GetOrAdd(widget.GetType(), Prepare);
        foreach (Plan field in fields.Where(static field => field.IsGroup))
            field.Field.SetValue(widget, Bind(field, widget, place => AddGroup(field, widget, place, groups)));
        foreach (Plan field in fields.Where(static field => !field.IsGroup))
            field.Field.SetValue(widget, Bind(field, widget, place => Pick(field.Type, place)));
    }

    static UIGroupBase AddGroup(Plan field, UIBase owner, SceneObject place, List<UIGroupBase> groups)
    {
        var group = (UIGroupBase)Activator.CreateInstance(field.Type)!;
        group.BindParent(owner);
        group.BindSceneObject(place);
        groups.Add(group);
        return group;
    }

    static object? Pick(Type type, SceneObject place) => type == typeof(SceneObject)
        ? place
        : place.Components.FirstOrDefault(type.IsInstanceOfType);

    static object Bind(Plan field, UIBase widget, Func<SceneObject, object?> take)
    {
        if (field.Field.FieldType.IsArray)
        {
            var found = new List<object>();
            int first = Numbered(field, widget, 0) == null ? 1 : 0;
            while (Numbered(field, widget, first + found.Count) is { } next)
                found.Add(take(next) ?? throw Missing(field, widget));
            if (found.Count == 0)
                throw Missing(field, widget);
            var all = Array.CreateInstance(field.Type, found.Count);
            for (int i = 0; i < found.Count; i++)
                all.SetValue(found[i], i);
            return all;
        }
        SceneObject place = (field.Path switch
        {
            null => FindByName(field, widget),
            "" => widget.SceneObject,
            _ => widget.SceneObject.Find(field.Path),
        }) ?? throw Missing(field, widget);
        return take(place) ?? throw Missing(field, widget);
    }

    static SceneObject? Numbered(Plan field, UIBase widget, int number) =>
        widget.SceneObject.Find(field.Path!.Replace("{0}", number.ToString(System.Globalization.CultureInfo.InvariantCulture)));

    /// <summary>The nearest child with the name; two equally near are a mistake.</summary>
    static SceneObject? FindByName(Plan field, UIBase widget)
    {
        List<SceneObject> level = [widget.SceneObject];
        if (field.Names.Contains(widget.SceneObject.Name) && !field.IsGroup && Pick(field.Type, widget.SceneObject) != null)
            return widget.SceneObject;
        while (level.Count > 0)
        {
            level = [.. level.SelectMany(static thing => thing.Children)];
            SceneObject[] found = [.. level.Where(thing => field.Names.Contains(thing.Name)
                && (field.IsGroup || Pick(field.Type, thing) != null))];
            if (found.Length > 1)
            {
                throw new InvalidOperationException($"{widget.GetType().Name}.{field.Field.Name} could be {found[0].Path} or "
                    + $"{found[1].Path}. Say which with [At(\"path\")].");
            }
            if (found.Length == 1)
                return found[0];
        }
        return null;
    }

    static InvalidOperationException Missing(Plan field, UIBase widget) => new(
        $"{widget.GetType().Name}.{field.Field.Name}: the layout of {widget.SceneObject.Name} has no child "
        + $"\"{field.Path ?? field.Names[0]}\" with a {field.Type.Name}. Add it there, or correct the name of the field.");

    static Plan[] Prepare(Type type)
    {
        var chain = new Stack<Type>();
        for (Type? level = type; level != null && level != typeof(UIBase); level = level.BaseType)
            chain.Push(level);
        return [.. chain.SelectMany(static level => level
            .GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
            .OrderBy(static field => field.MetadataToken)
            .Select(static field => (Field: field, At: field.GetCustomAttribute<AtAttribute>(), Type: field.FieldType.GetElementType() ?? field.FieldType))
            .Where(static found => found.At != null
                || found.Field.Name.StartsWith("m_", StringComparison.Ordinal) && !found.Field.FieldType.IsArray
                && !found.Field.IsInitOnly && IsWidget(found.Type) && !MayBeNull(found.Field))
            .Select(static found => new Plan(
                found.Field, found.Type, Names(found.Field.Name, found.Type), found.At?.Path, found.Type.IsSubclassOf(typeof(UIGroupBase)))))];
    }

    static bool MayBeNull(FieldInfo field) => new NullabilityInfoContext().Create(field).ReadState == NullabilityState.Nullable;

    static bool IsWidget(Type type) => type == typeof(SceneObject)
        || type.IsSubclassOf(typeof(Component)) || type.IsSubclassOf(typeof(UIGroupBase)) && !type.IsAbstract;

    static string[] Names(string field, Type type)
    {
        string name = field.StartsWith("m_", StringComparison.Ordinal) ? field[2..] : field;
        return name.EndsWith(type.Name, StringComparison.Ordinal) && name.Length > type.Name.Length
            ? [name[..^type.Name.Length], name]
            : [name];
    }
}
