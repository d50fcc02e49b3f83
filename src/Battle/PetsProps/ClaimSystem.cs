namespace Vornhald.Battle.PetsProps;

/// <summary>Pays what has reached the hero.</summary>
public sealed class ClaimSystem : BattleSystem
{
    SharedSum experience;
    int coins;
    bool healed;
    Entity hero;

    /// <summary>Chests stay on the ground, for whoever tries something else.</summary>
    public bool DontClaimTreasure { get; set; }

    protected override void Update()
    {
        hero = Services.CenterControlComponent.GetPlayerEntity;
        (experience.Value, coins, healed) = (0, 0, false);
        base.Update();
        if (healed)
            Services.AudioEvent.StartEvent("event:/PlayerEffect/PickUp-Health");
        if (!Services.EnemySpawn.Start)
            return;
        if (experience.Value > 0)
        {
            Services.AudioEvent.StartEvent("event:/PlayerEffect/PickUp-Experience");
            Services.EnemySpawn.GatherExp(experience.Value);
        }
        if (coins > 0)
        {
            Services.AudioEvent.StartEvent("event:/PlayerEffect/PickUp-Coin");
            Services.EnemySpawn.FindCoins(coins);
        }
    }

    [All<ClaimPropsState>]
    void OnClaimExp(Job j, in Exp exp)
    {
        experience.Add(exp.Count);
        End(j);
    }

    [All<ClaimPropsState>]
    void OnClaimCoin(Job j, in Coin coin)
    {
        Interlocked.Add(ref coins, coin.Count);
        End(j);
    }

    /// <summary>Opens a chest that he has reached. Before the battle has started chests wait.</summary>
    [All<ClaimPropsState>]
    void OnClaimTreasureChest(Job j, in TreasureChest chest)
    {
        if (Services.EnemySpawn.Start && !DontClaimTreasure)
            Raise(j, new OnClaimTreasureChestEvent(chest.Rarity));
    }

    /// <summary>Heals the hero, and cures him, too.</summary>
    [All<ClaimPropsState>]
    void OnClaimRestoreHpProps(Job j, ref Buf<RestoreHpEvent> healing)
    {
        healed = true;
        foreach (ref readonly RestoreHpEvent heal in healing.Span)
            j.Append(hero, heal);
        healing.Clear();
        if (j.Has<OnPoisoned>(hero))
            j.Remove<OnPoisoned>(hero);
        if (j.TryGet(hero, out ParasiticState parasite))
        {
            j.Add<Destroy>(parasite.Particle);
            j.Remove<ParasiticState>(hero);
        }
        End(j);
    }

    [All<ClaimPropsState, Magnet>]
    void OnClaimMagnet(Job j) => Raise(j, new OnClaimMagnetEvent());

    [All<ClaimPropsState, Cd>]
    void OnClaimCd(Job j) => Raise(j, new OnClaimCdEvent());

    [All<ClaimPropsState>]
    void OnClaimMaterial(Job j, in EnemyMaterial material) => Raise(j, new OnClaimMaterialEvent(material.Count, material.Guid));

    [All<ClaimPropsState>]
    void OnClaimAirDropProp(Job j, in BoxOpenProp prop, in Translation place) =>
        Raise(j, new OnClaimAirDropPropsEvent(prop.EffectData, new Vector3(place.XY, place.Z)));

    [All<ClaimPropsState>]
    void OnClaimActivityCoin(Job j, in ActivityCoin coin) => Raise(j, new OnClaimActivityCoinEvent(coin.Count));

    void Raise<T>(Job j, in T claimed) where T : struct
    {
        Events.Raise(j, claimed);
        End(j);
    }

    static void End(Job j)
    {
        j.Remove<ClaimPropsState>(j.Self);
        j.Add<Destroy>(j.Self);
    }
}
