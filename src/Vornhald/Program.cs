using Microsoft.Extensions.Logging;
using Vornhald.Game;

const string Title = "Vornhald";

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
    string content = Path.Combine(AppContext.BaseDirectory, "content");
    _ = Task.Run(() => Database.LoadDatabase(content)); // the title asks again, and hears of errors
    var display = new WindowDisplay(Title);
    using var app = new App(new AppOptions(content, folder.Path, log), display);
    using var game = new GameHost(app, withSoundCard: true);
    if (options.DriveFolder != null)
        _ = new Drive(options.DriveFolder, display);
    game.Start();
    GameLoop.Run(app);
    return game.StartFailure == null ? 0 : throw new StartException($"Vornhald can't start: {game.StartFailure}");
}
catch (Exception error) when (error is not OutOfMemoryException) // a frame catches its own
{
    Console.Error.WriteLine(error is StartException ? error.Message : $"{error}");
    WindowDisplay.ShowMessage(Title, error.Message);
    return 1;
}
