using Engine;
using Tests;
using Vornhald.UI;

namespace Bench;

/// <summary>
/// All pictures that a newcomer's first evening shows, drawn once: a published game brings them along, and no player's
/// machine needs to draw them.
/// </summary>
static class FirstEvening
{
    public static void Draw(string folder)
    {
        string own = Directory.CreateTempSubdirectory("evening-").FullName;
        Driver.PictureCache = own;
        using (var game = new GameDriver(1920, 1080)) // a wide window shows more
        {
            game.Game.Start();
            game.Press("Agreement");
            game.Press("StartGame");
            game.WaitFor("first night", static () => BattleContext.Current != null);
            game.Pass(2);
            game.Finish(game.Game.LeaveBattle());
            game.WaitFor<HallUIForm>();
            game.Pass(2);
        }
        if (Directory.Exists(folder))
            Directory.Delete(folder, recursive: true);
        new AtlasCache(own).PackInto(folder);
        Directory.Delete(own, recursive: true);
    }
}
