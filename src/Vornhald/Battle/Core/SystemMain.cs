/*
 * Passes static calls on to the battle that is current at that moment. Nothing is cached, so a new
 * battle is picked up at once, and access without one throws.
 */
namespace Vornhald.Battle.Core;

/// <summary>The services of the current battle, for code on the main thread; systems use those of their own battle.</summary>
public static class SystemMain
{
    static BattleServices Services => BattleContext.Current?.Services
        ?? throw new InvalidOperationException("There is no battle. Its services exist only while one runs.");

    public static ICenterControlComponent CenterControlComponent => Services.CenterControlComponent;
    public static IEnemySpawnComponent EnemySpawn => Services.EnemySpawn;
    public static IControlComponent Control => Services.Control;
    public static IResourcesComponent Resources => Services.Resources;
    public static ICameraControlComponent CameraControl => Services.CameraControl;
    public static IAccount Account => Services.Account;
    public static IAudioEvent AudioEvent => Services.AudioEvent;
    /// <summary>
    /// Comes from the context and not from its services, so the same message appears without a
    /// battle and before the control is set.
    /// </summary>
    public static IPlayerControlSystem PlayerControlSystem => BattleContext.Current?.PlayerControlSystem
        ?? throw new InvalidOperationException("The battle has no hero control yet.");
}
