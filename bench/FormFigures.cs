using Engine;
using Engine.Ui;
using Tests;
using Vornhald.Game;
using Vornhald.PlayerData;
using Vornhald.UI;

namespace Bench;

/// <summary>What the interface costs: forms at rest, and a form that opens.</summary>
static class FormFigures
{
    public static IEnumerable<Figure> All() => Forms().Concat(Labels());

    static IEnumerable<Figure> Forms()
    {
        using var game = new GameDriver(1080, 1920);
        game.Finish(game.Game.LoadResource(null));
        Account.CreateNew(Version.Parse(GameHost.AppVersion));
        game.Open<SettingUIForm>();
        game.Pass(2.5); // its main button has just taken a breath, and rests for the next two seconds
        yield return new Figure("forms.still.redrawn", "is drawn anew in a frame of a form in which nothing moves", "layers", 0, () =>
        {
            game.Frames();
            return UiRoot.Current.ChangedLayers;
        });
        yield return new Figure("forms.still.garbage", Figure.Left, "bytes", 0, () => Figure.Garbage(19, () => game.Frames()));
        yield return new Figure("forms.open", "until the settings have opened", "ms", 100, () =>
        {
            game.Forms.Close<SettingUIForm>();
            game.Forms.Release<SettingUIForm>();
            game.Frames();
            return Figure.Milliseconds(1, () =>
            {
                game.Forms.Open<SettingUIForm>();
                game.WaitFor<SettingUIForm>();
            });
        });
    }

    /// <summary>Measures texts on a small picture, as a card fills in the pixels of a real one.</summary>
    static IEnumerable<Figure> Labels()
    {
        const int Count = 100;
        using var game = new GameDriver(54, 96);
        for (int i = 0; i < Count; i++)
        {
            SceneObject label = UiRoot.Current.Object.AddChild($"Label {i}");
            label.Add(new RichText()).Text = $"Barrel {i}";
            label.Rect().SizeDelta = new(200, 40);
            label.Rect().AnchoredPosition = new(i % 5 * 210 - 420, i / 5 * 50 - 480);
        }
        game.Frames(20);
        yield return new Figure("forms.labels", $"draws {Count} texts", "ms", 0.5, () => Figure.Milliseconds(20, () => UiRoot.Current.Draw(game.Display)));
    }
}
