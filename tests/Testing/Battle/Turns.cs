using System.Reflection;

namespace Tests.Battle;

/// <summary>The passes of behaviours that turn their creature. Without the mark for it, it would be turned back to the hero in the next tick.</summary>
static class Turns
{
    /// <summary>Each with all that its creature has.</summary>
    public static IReadOnlyList<(Type System, Type[] Asked)> All { get; } = [..
        from type in typeof(BattleSystem).Assembly.GetTypes()
        where !type.IsAbstract && type.GetCustomAttribute<RunsInAttribute>()?.Group == BattleFrame.Behaviours
        from pass in type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic).Where(Pass.Fits)
        let read = pass.GetParameters().Select(static parameter => (parameter.IsIn, Type: parameter.ParameterType.GetElementType()!)).ToArray()
        where read.Contains((false, typeof(DirectionData)))
        select (type, read.Select(static it => it.Type).Concat(pass.GetCustomAttributes<AllAttribute>().SelectMany(static all => all.Types)).ToArray())];

    public static IEnumerable<string> Unmarked => All.Where(static pass => !pass.Asked.Intersect(SteersAttribute.All).Any())
        .Select(static pass => $"{pass.System.Name} turns its creature: the struct that makes it do so needs [Steers].");
}
