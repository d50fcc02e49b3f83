namespace Tests.UI;

public class LayoutTests
{
    [Fact]
    public void First()
    {
        using var driver = new Driver();
        var layouts = new LayoutLibrary(driver.App.Options.ContentFolder, driver.App.Assets);
        var ui = new UIComponent(layouts);
        driver.Finish(layouts.Create("TitleUIForm", ui.Root.Object));
        driver.Photograph("title");
        Assert.Empty(driver.Errors);
    }
}
