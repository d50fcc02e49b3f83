using Engine;
using Engine.Ui;
using SkiaSharp;

namespace Tests.Ui;

public sealed class FigureTests : IDisposable
{
    readonly string content = Directory.CreateTempSubdirectory("figures-").FullName;
    readonly Driver driver;

    public FigureTests()
    {
        Write("art/crowd/flag.svg", """
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 20">
              <defs><rect id="cloth" width="20" height="20"/></defs>
              <g id="shadow"><rect y="18" width="40" height="2" fill="#0000FF"/></g>
              <g id="flag" data-pivot="10 10"><use href="#cloth" fill="#FF0000"/></g>
            </svg>
            """);
        Write("art/motions.json", """{ "crowd": { "blow": [ { "flag": [20] } ] } }""");
        Write("forms/styles.ui", "");
        Write("forms/Mast.ui", "fig Mast c 0,0 400x200 drawing=/crowd/flag@5 motion=blow:1");
        driver = new Driver(content);
    }

    void Write(string file, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(content, file))!);
        File.WriteAllText(Path.Combine(content, file), text);
    }

    [Fact]
    public void Its_parts_follow_a_motion_and_come_to_rest()
    {
        var layouts = new LayoutLibrary(content, driver.App.Assets);
        Figure figure = driver.Finish(layouts.Create("Mast", driver.Ui.Object)).Get<Figure>()!;
        driver.Pass(1);
        Assert.Equal("blue red", Seen());
        figure.Flip = true;
        Assert.Equal("red blue", Seen());
        figure.Flip = false;

        Task once = figure.Play("blow", 0.5f);
        driver.Pass(0.4);
        Assert.False(once.IsCompleted);
        driver.Pass(1);
        Assert.True(once.IsCompleted);
        Assert.Equal("red blue", Seen());
        driver.ExpectNoErrors();
    }

    [Fact]
    public void It_comes_into_sight_from_its_feet_up()
    {
        Write("forms/Mast.ui", "fig Mast c 0,0 400x200 drawing=/crowd/flag@5 appears=1");
        var layouts = new LayoutLibrary(content, driver.App.Assets);
        driver.Finish(layouts.Create("Mast", driver.Ui.Object));
        driver.Pass(0.6);
        Assert.Equal((255, 0), (At(-50, 40).Red, At(-50, -40).Red));
        driver.Pass(1);
        Assert.Equal((255, 255), (At(-50, 40).Red, At(-50, -40).Red));
        driver.ExpectNoErrors();
    }

    [Theory, InlineData("blow"), InlineData("blow:2s")]
    public void A_motion_without_seconds_is_told_with_its_line(string motion)
    {
        Write("forms/Mast.ui", "fig Mast c 0,0 400x200 motion=" + motion);
        var layouts = new LayoutLibrary(content, driver.App.Assets);
        Assert.Contains("Mast.ui:1", Assert.Throws<LayoutException>(() => driver.Finish(layouts.Create("Mast", driver.Ui.Object))).Message);
    }

    [Fact]
    public void It_lets_go_of_every_drawing_it_showed()
    {
        Write("forms/Mast.ui", "fig Mast c 0,0 400x200");
        SceneObject mast = driver.Finish(new LayoutLibrary(content, driver.App.Assets).Create("Mast", driver.Ui.Object));
        int before = driver.App.Assets.Count;
        Figure figure = mast.Get<Figure>()!;
        figure.Show(new AssetRef("/crowd/flag@5"));
        driver.Pass(1);
        figure.Show(new AssetRef("/crowd/flag@6"));
        figure.Show(default); // before the other one is there
        driver.Pass(1);
        Assert.Equal(before, driver.App.Assets.Count);
    }

    /// <summary>The colours at the foot of both halves, where the shadow stays.</summary>
    string Seen()
    {
        string Side(int x) => At(x, 48) is { Red: > 200 } ? "red" : "blue";
        return $"{Side(-50)} {Side(50)}";
    }

    /// <summary>The colour at a place, measured from the middle, y down.</summary>
    SKColor At(int x, int y)
    {
        driver.Display.IsShown = true;
        driver.App.Frame(0);
        using SKBitmap shown = SKBitmap.FromImage(driver.Display.Capture());
        return shown.GetPixel(270 + x, 480 + y);
    }

    public void Dispose()
    {
        driver.Dispose();
        Directory.Delete(content, recursive: true);
    }
}
