using System.Reflection;
using Tests;
using Vornhald.PlayerData;
using Xunit.v3;

[assembly: ForgetsAccount]

namespace Tests;

/// <summary>No test begins with what the one before it on the same thread has earned, spent or never owned.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
sealed class ForgetsAccountAttribute : BeforeAfterTestAttribute
{
    public override void After(MethodInfo methodUnderTest, IXunitTest test) => Account.LoadSave(null);
}
