using System.Diagnostics;
using System.Globalization;
using System.Text.Json;

namespace Tests;

/// <summary>
/// The game as its own process in a real window. It tells where its widgets, its hero and the creatures are; everything
/// else goes through <see cref="Hands"/>.
/// </summary>
sealed class GameProcess : IDisposable
{
    static readonly JsonSerializerOptions json = new() { PropertyNameCaseInsensitive = true };
    static readonly TimeSpan stall = TimeSpan.FromSeconds(20);

    readonly Process process;
    readonly string driveFolder;
    readonly Hands hands;
    readonly string pictures;
    int stations;
    double worstCrowd = 1, longestFrame;

    /// <summary>Each name is a folder of artifacts/ for the pictures and the log.</summary>
    public GameProcess(string name, string privateFolder, Hands hands, bool isOffline = false)
    {
        this.hands = hands;
        pictures = Path.Combine(Root, "artifacts", name);
        if (Directory.Exists(pictures))
            Directory.Delete(pictures, recursive: true);
        Directory.CreateDirectory(pictures);
        PrivateFolder = privateFolder;
        driveFolder = Directory.CreateTempSubdirectory("drive-").FullName;
        string game = Path.Combine(Root, "src/Vornhald/bin/Release/net10.0/Vornhald.dll");
        string[] command = ["dotnet", game, "--private", privateFolder, "--drive", driveFolder];
        if (isOffline && CanUnplug)
            command = ["unshare", "-rn", .. command];
        process = Process.Start(new ProcessStartInfo(command[0], command[1..]) { Environment = { ["DISPLAY"] = hands.Screen } })!;
    }

    /// <summary>Some containers don't let a process go without their network.</summary>
    static bool CanUnplug
    {
        get
        {
            using var probe = Process.Start("unshare", ["-rn", "true"]);
            probe.WaitForExit();
            return probe.ExitCode == 0;
        }
    }

    static string Root { get; } = FindRoot();
    public string PrivateFolder { get; }
    public long Memory { get { process.Refresh(); return process.WorkingSet64; } }

    static string FindRoot()
    {
        string folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Vornhald.slnx")))
            folder = Path.GetDirectoryName(folder)!;
        return folder;
    }

    /// <summary>All clocks alike run this much faster; the rules stay the same.</summary>
    public float Haste { set => File.WriteAllText(Path.Combine(driveFolder, "haste"), FormattableString.Invariant($"{value}")); }

    /// <summary>
    /// How many times longer everything may take because others use the machine, too. The average of the last minute comes first in
    /// that file, and doesn't know of those who have just begun; whoever runs now is counted in its fourth place.
    /// </summary>
    static double Crowd => File.Exists("/proc/loadavg") && File.ReadAllText("/proc/loadavg").Split(' ', '/') is [var average, _, _, var running, ..]
        ? Math.Max(1, Math.Max(double.Parse(average, CultureInfo.InvariantCulture),
        int.Parse(running, CultureInfo.InvariantCulture)) / Environment.ProcessorCount) : 1;

    public GameView Look()
    {
        string file = Path.Combine(driveFolder, "view.json");
        for (var clock = Stopwatch.StartNew(); clock.Elapsed < stall * Crowd; Thread.Sleep(20))
        {
            if (process.HasExited)
                Assert.Fail($"The game ended by itself with code {process.ExitCode}. See {pictures}.");
            if (!File.Exists(file))
                continue;
            GameView view = JsonSerializer.Deserialize<GameView>(File.ReadAllText(file), json)!;
            (longestFrame, worstCrowd) = (view.LongestFrame, Math.Max(worstCrowd, Crowd));
            return view;
        }
        throw new TimeoutException("The game doesn't show anything.");
    }

    public GameView WaitFor(string what, Func<GameView, bool> condition, double seconds = 30)
    {
        long lastFrame = -1;
        var sinceFrame = Stopwatch.StartNew();
        double crowd = 1;
        for (var clock = Stopwatch.StartNew(); clock.Elapsed.TotalSeconds < seconds * crowd; Thread.Sleep(30))
        {
            crowd = Math.Max(crowd, Crowd);
            GameView view = Look();
            if (view.Frame != lastFrame)
                sinceFrame.Restart();
            lastFrame = view.Frame;
            Assert.True(sinceFrame.Elapsed.TotalSeconds < 2 * crowd, $"The game stood still for 2 s while waiting for {what}.");
            if (condition(view))
                return view;
        }
        Photograph("missed");
        throw new TimeoutException($"No {what} within {seconds} s. Open forms: {string.Join(", ", Look().Forms)}.");
    }

    public GameView WaitForForm(string form, double seconds = 30) =>
        WaitFor(form, view => view.Forms.Contains(form), seconds);

    /// <summary>Presses a widget in its middle, as soon as it can be pressed.</summary>
    public void Click(string widget, double seconds = 30) => WaitFor(widget, _ => TryClick(widget), seconds);

    /// <summary>Presses it if it is there.</summary>
    public bool TryClick(string widget) => TryClick(Look(), widget);

    /// <summary>Presses the first of these that was seen there: what came since then isn't meant.</summary>
    public bool TryClick(GameView seen, params string[] widgets)
    {
        if (widgets.Select(seen.Find).FirstOrDefault(static place => place != null) is not [var left, var top, var width, var height])
            return false;
        hands.Move(left + width / 2, top + height / 2);
        Thread.Sleep(60);
        hands.Press();
        Thread.Sleep(60);
        hands.Press(false);
        return true;
    }

    /// <summary>Holds the joystick to the right, by a share of the screen's width, while something is done.</summary>
    public void Drag(float share, Action meanwhile)
    {
        const float Width = 1080, Height = 1920;
        hands.Move(Width / 2, Height * 0.7f);
        Thread.Sleep(60);
        hands.Press();
        Thread.Sleep(60);
        hands.Move(Width * (0.5f + share), Height * 0.7f);
        meanwhile();
        hands.Press(false);
    }

    public void Photograph(string station) =>
        hands.SavePicture(Path.Combine(pictures, $"{++stations:00}-{station}.png"));

    public void WaitForEnd()
    {
        Assert.InRange(longestFrame, 0, 2 * worstCrowd);
        Assert.True(process.WaitForExit(TimeSpan.FromSeconds(10 * Crowd)), "The game doesn't end.");
        Assert.Equal(0, process.ExitCode);
    }

    /// <summary>Ends it as a power cut does.</summary>
    public void Kill()
    {
        process.Kill();
        process.WaitForExit();
    }

    public string Log()
    {
        string file = Path.Combine(PrivateFolder, "vornhald.log");
        string log = File.Exists(file) ? File.ReadAllText(file) : "Error: the game has written no log.";
        File.WriteAllText(Path.Combine(pictures, "vornhald.log"), log);
        return log;
    }

    public void Dispose()
    {
        if (!process.HasExited)
            Kill();
        Log();
        Directory.Delete(driveFolder, recursive: true);
    }
}

/// <summary>What the game tells about itself. Places are left, top, width, height on the screen.</summary>
sealed record GameView(long Frame, double LongestFrame, string[] Forms, Dictionary<string, float[]> Widgets, BattleView? Battle)
{
    /// <summary>Finds a widget by the end of its path, such as "OperateGroup/StartGame". Null while it can't be pressed.</summary>
    public float[]? Find(string widget) =>
        Widgets.FirstOrDefault(pair => pair.Key == widget || pair.Key.EndsWith('/' + widget)).Value;
}

/// <summary>What a player sees of a battle, in units of its world. A weapon is its id and those of what is on it.</summary>
sealed record BattleView(
    float Time, int Round, int Level, float Coin, int Kills, string[] Weapons, float[] Hero, float[][] Enemies, float[][] Gems, float[][] Chests);
