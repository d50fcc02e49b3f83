namespace Vornhald.Game;

// Switches for whoever films a battle.
public sealed partial class BattleStage
{
    const float FilmSize = 20;

    /// <summary>The key 2 takes away what lies over the picture, and brings it back.</summary>
    public bool RecordMode { get; set; }

    void Record(BattleContext battle)
    {
        if (!RecordMode || !game.App.Input.Keys.Contains(new KeyEvent(Key.Two, IsDown: true)) || game.Forms.Get<BattleInfoUIForm>() is not { } hud)
            return;
        hud.SceneObject.Active = !hud.SceneObject.Active;
        if (hud.SceneObject.Active || !battle.World.TryGet(center.PlayerEntity, out LinkHpBar bar))
            return;
        camera.Size = FilmSize;
        Hide(bar.Entity);
        foreach (Entity part in battle.World.Hierarchy.Of(bar.Entity))
            Hide(part);

        void Hide(Entity part) => battle.World.Get<SpriteColor>(part).BasicColor.W = 0;
    }
}
