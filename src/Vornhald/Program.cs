using System.Globalization;
using System.Runtime.InteropServices;
using Microsoft.Extensions.Logging;

const string Title = "Vornhald";
string content = Path.Combine(AppContext.BaseDirectory, "content");

if (StartOptions.Read(args) is not { } options)
{
    Console.Error.WriteLine(StartOptions.Help);
    return 2;
}
StartException? fault;
try
{
    using PrivateFolder folder = PrivateFolder.Open(options.PrivateFolder);
    using var log = new LogFile(Path.Combine(folder.Path, "vornhald.log"));
    fault = Play(folder, log) is { } key ? new StartException(key, Path.Combine(folder.Path, "vornhald.log")) : null;
}
catch (StartException error)
{
    fault = error;
}
if (fault == null)
    return 0;
LocalizationXml texts = LocalizationXml.Load(Path.Combine(content, "text", "LocalizationScriptDictionary.xml"), Languages.Spoken(CultureInfo.CurrentUICulture));
Console.Error.WriteLine(fault.InWords(texts));
WindowDisplay.ShowMessage(Title, fault.InWords(texts));
return 1;

// Null when all went well, else the text for the player.
string? Play(PrivateFolder folder, LogFile log)
{
    WindowDisplay? display = null;
    try
    {
        log.LogInformation("Vornhald {Version} on {System}, {Memory} MB, {Language}",
            GameHost.AppVersion, DeviceFacts.System, DeviceFacts.SystemMemoryMegabytes, DeviceFacts.Language.EnglishName);
        _ = Task.Run(() => GameContent.Load(content)); // the title asks again, and hears of errors
        display = new WindowDisplay(Title, Path.Combine(content, "icon.ico"));
        using var session = new SessionEnd();
        using var app = new App(new AppOptions(content, folder.Path, log), display);
        using var game = new GameHost(app, withSoundCard: true);
        session.Quit = app.Quit;
        if (options.DriveFolder != null)
            _ = new Drive(options.DriveFolder, display);
        // Whoever shuts the computer down, or the terminal from which it was started, closes the window.
        void Close(PosixSignalContext signal)
        {
            signal.Cancel = true;
            app.Quit();
        }

        using var end = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Close);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Close);
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Close);
        game.Start();
        GameLoop.Run(app);
        return game.HasFailed ? "Start.Failed" : null;
    }
    catch (InvalidOperationException error) when (display == null) // no screen, or none for a game: no fault of anything here
    {
        log.LogError("{Cause}", error.Message);
        return "Start.NoWindow";
    }
    catch (Exception error) when (error is not OutOfMemoryException) // a frame catches its own
    {
        log.LogCritical(error, "The game can't go on");
        // A library that the system lacks is no fault of its screen.
        return display == null && error is not TypeInitializationException ? "Start.NoWindow" : "Start.Failed";
    }
}
