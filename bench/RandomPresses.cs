using Tests;

namespace Bench;

/// <summary>Small hands on the whole game, each seed a game of its own. Tests try one of them.</summary>
static class RandomPresses
{
    const int Presses = 600, Games = 24, MostThreads = 4;

    public static int Print(string[] words)
    {
        int[] seeds = words.Length == 0 ? [.. Enumerable.Range(1, Games)] : [.. words.Select(static word => int.TryParse(word, out int seed) ? seed
            : throw new WrongWordException($"\"{word}\" is no number."))];
        return Balance.InParallel(seeds, static seed =>
        {
            string? fault = SmallHands.FindFault(seed, Presses);
            Console.WriteLine(fault == null ? $"{seed}: nothing breaks" : $"{seed}: {fault}\n  To see it again: bench -- presses {seed}");
            return fault == null ? 0 : 1;
        }, MostThreads).Sum();
    }
}
