/*
 * Frames a battle with its entrance and its closing fade of the music. PlayEnterBattleAnimation
 * holds time still with a close camera, then frees the hero and zooms out; the direction and chest
 * shows are handed on to the screens.
 */
namespace Vornhald.Battle.Director;

// The short shows that frame a battle.
public sealed partial class EnemySpawnComponent
{
    const float EntranceCameraSize = 9, CameraSize = 24, ZoomSeconds = 5, LateCameraSize = 30;

    SoundInstance? music;

    void StopMusic()
    {
        music?.Stop(fadeSeconds: 2);
        music = null;
    }

    /// <summary>The hero arrives while everything waits; the first step, or some seconds, set him free.</summary>
    public async Task PlayEnterBattleAnimation()
    {
        const double LongestEntrance = 5;
        Services.AudioEvent.StartEvent("event:/PlayerEffect/Battle-GameStartAni");
        camera.Size = EntranceCameraSize + LiquorData.AddCameraRigVirtualCameraLen;
        TimeSystem.Pause();
        // With a start at 100 the wait ends at 105, or earlier with the first push of the stick.
        double end = Engine.Time.Now + LongestEntrance;
        await Wait.Until(() => Services.Control.JoyStickValue != Vector2.Zero || Engine.Time.Now >= end, Left);
        // HeroFactory builds him Disabled; he is freed before time goes on, so he takes part from
        // the first moment.
        World.Remove<Disabled>(Hero);
        TimeSystem.Resume();
        camera.Zoom(CameraSize + LiquorData.AddCameraRigVirtualCameraLen, ZoomSeconds);
    }

    public void ShowDirection(bool visible) => screens.ShowDirection(visible);
    public Task OpenTreasureChest(Rarity rarity) => screens.OpenTreasureChest(rarity);
}
