using System.Reflection;
using Tests;
using Vornhald.PlayerData;
using Xunit.v3;

[assembly: ForgetsAccount]

namespace Tests;

/// <summary>
/// No test begins with what the one before it on the same thread has earned, spent or never owned. All have the same luck: what
/// went wrong once goes wrong again.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly)]
sealed class ForgetsAccountAttribute : BeforeAfterTestAttribute
{
    public override void Before(MethodInfo methodUnderTest, IXunitTest test) => Luck.Dice = new Random(7);

    public override void After(MethodInfo methodUnderTest, IXunitTest test)
    {
        Account.LoadSave(null);
        Luck.Dice = new Random(7); // for whoever begins a game before the next test does
    }
}
