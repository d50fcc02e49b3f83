using Engine.Data;
using Microsoft.Extensions.Logging.Abstractions;

namespace Tests.Config;

public sealed class ContentTests
{
    static readonly string content = Path.Combine(AppContext.BaseDirectory, "content");

    [Fact]
    public void Content_has_no_mistakes()
    {
        IReadOnlyList<string> mistakes = Database.LoadDatabase(content);
        Assert.True(mistakes.Count == 0, string.Join('\n', mistakes));
        mistakes = ContentValidator.Check(content, new TextTables(content, NullLogger.Instance));
        Assert.True(mistakes.Count == 0, string.Join('\n', mistakes));
    }
}
