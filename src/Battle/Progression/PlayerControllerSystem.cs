namespace Vornhald.OuterSystem;

/// <summary>
/// What the hero has gained in this battle: experience, coins, weapons with their parts, blessings. It does nothing by
/// itself; the director, the screens and handlers of events call it on the main thread.
/// </summary>
public sealed partial class PlayerControllerSystem : BattleSystem, IPlayerControlSystem
{
    /// <summary>Thrown anew for each battle, so that one seed gives one battle.</summary>
    Random dice = new();

    protected override void OnCreate()
    {
        dice = new Random((int)World.Random.NextUInt());
        Battle.PlayerControlSystem = this;
    }

    Entity Hero => Services.CenterControlComponent.GetPlayerEntity;
    bool IsEndless => Services.EnemySpawn.IsEndless;

    public Action? OnExpChanged { get; set; }
    public Action? OnCoinChanged { get; set; }
    /// <summary>A weapon was taken, changed or has evolved.</summary>
    public Action? OnItemChanged { get; set; }

    public int TreasureChestCount { get; set; }
    /// <summary>A record was picked up.</summary>
    public bool HasCd { get; set; }
    public int ActivityCoin { get; set; }
}
