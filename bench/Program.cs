using Bench;

// Prints figures against their goals: dotnet run --project bench -c Release -- [group ...]. It informs and never fails.
var groups = new OrderedDictionary<string, Func<IEnumerable<Figure>>>
{
    ["entities"] = EntityFigures.All,
};
foreach (string name in args.Length > 0 ? args : [.. groups.Keys])
{
    if (!groups.TryGetValue(name, out Func<IEnumerable<Figure>>? figures))
    {
        Console.Error.WriteLine($"No group {name}. There are: {string.Join(", ", groups.Keys)}.");
        return 2;
    }
    foreach (Figure figure in figures())
        figure.Print();
}
return 0;
