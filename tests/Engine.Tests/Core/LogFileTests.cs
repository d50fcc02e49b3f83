using Engine;
using Microsoft.Extensions.Logging;

namespace Tests.Core;

public class LogFileTests
{
    /// <summary>Players send it to others, and their home folder has their name.</summary>
    [Fact]
    public void A_log_names_nobody()
    {
        string home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), file = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
        using (var log = new LogFile(file))
            log.LogError(new IOException($"Access to '{Path.Combine(home, "Save", "Account")}' is denied."), "Nothing is wrong: a test tries the log");
        string text = File.ReadAllText(file);
        File.Delete(file);
        Assert.Contains($"'{Path.Combine(home.Length > 1 ? "~" : home, "Save", "Account")}' is denied", text);
        if (home.Length > 1) // an account without a home has nothing to hide
            Assert.DoesNotContain(home + Path.DirectorySeparatorChar, text);
    }
}
