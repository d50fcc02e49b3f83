using Tests;
using Xunit.Sdk;
using Xunit.v3;

// Each test has a game of its own, so those of one class needn't wait for each other.
[assembly: Parallelization(Mode = ParallelMode.All)]
[assembly: TestCollectionOrderer<LongestFirst>]

namespace Tests;

/// <summary>Marks a class that has tests of half a minute.</summary>
[AttributeUsage(AttributeTargets.Class)]
sealed class TakesLongAttribute : Attribute;

/// <summary>Whatever takes long begins first. At the end it would run alone, with all other cores idle.</summary>
sealed class LongestFirst : ITestCollectionOrderer
{
    static readonly HashSet<string> longest = [.. typeof(LongestFirst).Assembly.GetTypes()
        .Where(static type => type.IsDefined(typeof(TakesLongAttribute), false)).Select(static type => type.FullName!)];

    public IReadOnlyCollection<T> OrderTestCollections<T>(IReadOnlyCollection<T> testCollections) where T : ITestCollection =>
        [.. testCollections.OrderByDescending(static tests => tests.TestCollectionDisplayName.Split(' ').Any(longest.Contains))];
}
