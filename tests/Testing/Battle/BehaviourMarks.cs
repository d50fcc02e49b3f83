using System.Reflection;

namespace Tests.Battle;

/// <summary>Marks without which a behaviour seems to work, until something else happens to its creature.</summary>
static class BehaviourMarks
{
    /// <summary>Each pass with all that its creature has.</summary>
    static readonly (MethodInfo Pass, Type[] Asked)[] all = [..
        from type in typeof(BattleSystem).Assembly.GetTypes()
        where !type.IsAbstract && type.GetCustomAttribute<RunsInAttribute>()?.Group == BattleFrame.Behaviours
        from pass in type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic).Where(PassPlan.Fits)
        select (pass, pass.GetParameters().Where(static it => it.ParameterType.IsByRef).Select(static it => it.ParameterType.GetElementType()!)
            .Concat(pass.GetCustomAttributes<FilterAttribute>().Where(static it => it is AllAttribute or AnyAttribute)
                .SelectMany(static it => it.Types)).ToArray())];

    /// <summary>What turns its creature. Without the mark it would be turned back to the hero in the next tick.</summary>
    public static IEnumerable<(MethodInfo Pass, Type[] Asked)> Turning => all.Where(static it =>
        it.Pass.GetParameters().Any(static read => !read.IsIn && read.ParameterType == typeof(DirectionData).MakeByRefType()));

    /// <summary>What ends with its creature. Without the mark it would never end if that falls frozen or stunned.</summary>
    public static IEnumerable<(MethodInfo Pass, Type[] Asked)> Ending => all.Where(static it =>
        it.Asked.Contains(typeof(Dead)) && it.Pass.ReflectedType!.IsDefined(typeof(AwakeAttribute)));

    public static IEnumerable<string> Missing =>
    [
        .. from it in Turning
           where !it.Asked.Intersect(SteersAttribute.All).Any()
           select $"{it.Pass.ReflectedType!.Name} turns its creature: the struct that makes it do so needs [Steers].",
        .. from it in Ending
           where !it.Pass.IsDefined(typeof(EvenAtRestAttribute))
           select $"{it.Pass.ReflectedType!.Name}.{it.Pass.Name} is for the fallen, and some fall in the frost: it needs [EvenAtRest].",
    ];
}
