using Engine.Data;
using Microsoft.Extensions.Logging.Abstractions;
using Tests.Battle;
using Tests.Config;

namespace Bench;

/// <summary>Tells all that is wrong with the repository's content, as its tests would, but within seconds.</summary>
static class ContentCheck
{
    /// <returns>How many mistakes there are.</returns>
    public static int Print()
    {
        string root = UsedContent.FindRoot(), content = Path.Combine(root, "content");
        IReadOnlyList<string> mistakes = [.. GameContent.Load(content), .. BattleFrame.Forgotten is { } rules ? [rules] : Array.Empty<string>()];
        if (mistakes.Count == 0)
        {
            mistakes =
            [
                .. ContentValidator.Check(content, new TextTables(content, NullLogger.Instance)),
                .. new UsedContent(root).All,
                .. new Unreached(root).All,
                .. BehaviourMarks.Missing,
            ];
        }
        foreach (string mistake in mistakes.OrderBy(static mistake => mistake.Split('(', ':')[0], StringComparer.Ordinal))
            Console.WriteLine(mistake.Replace(root + Path.DirectorySeparatorChar, ""));
        if (mistakes.Count > 0)
            Console.WriteLine("With a field or a kind behind it, the same command tells what may stand there: -- content BulletBuff");
        Console.WriteLine(mistakes.Count == 0 ? "The content has no mistakes." : mistakes.Count == 1 ? "1 mistake." : $"{mistakes.Count} mistakes.");
        return mistakes.Count;
    }
}
