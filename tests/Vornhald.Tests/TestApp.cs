
namespace Tests;

/// <summary>An application without a window or an interface on the test's own thread, whose frames pass as the test asks.</summary>
sealed class TestApp(int width = 9, int height = 16) : Driver(width, height, "content", privateFolder: null)
{
    public string Folder => PrivateFolder;
}
