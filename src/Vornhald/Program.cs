using System.Globalization;
using System.Runtime.InteropServices;
using Microsoft.Extensions.Logging;
using Vornhald.Game;

const string Title = "Vornhald", Failed = "Start.Failed";
string content = Path.Combine(AppContext.BaseDirectory, "content");

if (StartOptions.Read(args) is not { } options)
{
    Console.Error.WriteLine(StartOptions.Help);
    return 2;
}
try
{
    using PrivateFolder folder = PrivateFolder.Open(options.PrivateFolder);
    using var log = new LogFile(Path.Combine(folder.Path, "vornhald.log"));
    log.LogInformation("Vornhald {Version} on {System}, {Memory} MB, {Language}",
        GameHost.AppVersion, DeviceFacts.System, DeviceFacts.SystemMemoryMegabytes, DeviceFacts.Language.EnglishName);
    _ = Task.Run(() => GameContent.Load(content)); // the title asks again, and hears of errors
    var display = new WindowDisplay(Title);
    using var app = new App(new AppOptions(content, folder.Path, log), display);
    using var game = new GameHost(app, withSoundCard: true);
    if (options.DriveFolder != null)
        _ = new Drive(options.DriveFolder, display);
    // Whoever shuts the computer down closes the window.
    using var end = PosixSignalRegistration.Create(PosixSignal.SIGTERM, signal =>
    {
        signal.Cancel = true;
        app.Quit();
    });
    game.Start();
    GameLoop.Run(app);
    return game.StartFailure == null ? 0 : throw new StartException(Failed, game.StartFailure);
}
catch (Exception error) when (error is not OutOfMemoryException) // a frame catches its own
{
    LocalizationXml texts = LocalizationXml.Load(Path.Combine(content, "text", "LocalizationScriptDictionary.xml"), Languages.Spoken(CultureInfo.CurrentUICulture));
    string told = (error as StartException ?? new StartException(Failed, error.Message)).InWords(texts);
    Console.Error.WriteLine(error is StartException ? told : $"{error}");
    WindowDisplay.ShowMessage(Title, told);
    return 1;
}
