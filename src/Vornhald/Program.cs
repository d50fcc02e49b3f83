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
    var display = new WindowDisplay(Title);
    using var app = new App(new AppOptions(Path.Combine(AppContext.BaseDirectory, "content"), folder.Path, log), display);
    using var game = new GameHost(app, withSoundCard: true);
    if (options.DriveFolder != null)
        _ = new Drive(options.DriveFolder, display);
    game.Start();
    GameLoop.Run(app);
    return 0;
}
catch (StartException error)
{
    Console.Error.WriteLine(error.Message);
    WindowDisplay.ShowMessage(Title, error.Message);
    return 1;
}
