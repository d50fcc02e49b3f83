namespace Vornhald.Battle.PetsProps;

/// <summary>The hero moves and heals faster; what he gained is taken back exactly.</summary>
public struct HpRecoveryPropState
{
    public float Timer;
    public float HpRecoveryAdd;
    public float HpRecoverySpeedRatio;
}

/// <summary>The hero's weapons run hot, then have to cool.</summary>
public struct OverloadChipPropState
{
    public float Timer;
    /// <summary>The weapons cool, and don't fire.</summary>
    public bool ColdState;
    public float ColdTime;
    /// <summary>The change that shortens the weapons' pauses meanwhile.</summary>
    public StatModifer Haste;
}

/// <summary>Crates that have landed wait for the hero; what props have done to him runs out.</summary>
sealed class AirDropSystem : CombatSystem
{
    const float Reach = 4;

    [None<AirDropCreated, Fall>]
    void Land(Job j, in AirDrop _, ref Translation place)
    {
        place.Z = place.Y * Constant.YRatio;
        j.Remove<IgnoreZ>(j.Self);
        j.Add<AirDropCreated>(j.Self);
        Events.Raise(j, new OnCreateAirDropEvent(j.Self));
    }

    [All<AirDropCreated>, None<Destroy>]
    void Open(Job j, in AirDrop crate, in Translation place)
    {
        if (Vector2.Distance(place.XY, HeroPos) >= Reach)
            return;
        Events.Raise(j, new OnOpenAirDropEvent(
            crate.AirDropData, new(place.XY, place.Z), crate.LiquorSource, crate.ExtraEnemyTrigger));
        j.Add<Destroy>(j.Self);
    }

    [All<Player>, None<Dead, Destroy>]
    void EndRecovery(Job j, ref HpRecoveryPropState boost, ref HPData hp, ref SpeedData speed)
    {
        if ((boost.Timer -= Dt) >= 0)
            return;
        hp.HpRecovery -= boost.HpRecoveryAdd;
        speed.FixValue.Ratio -= boost.HpRecoverySpeedRatio;
        j.Remove<HpRecoveryPropState>(j.Self);
    }

    [All<Player>, None<Dead, Destroy>]
    void EndOverload(Job j, ref OverloadChipPropState chip)
    {
        if ((chip.Timer -= Dt) >= 0)
            return;
        if (chip.ColdState)
        {
            j.Remove<OverloadChipPropState>(j.Self);
            Events.Raise(j, new OverloadChipCooledEvent());
            return;
        }
        (chip.ColdState, chip.Timer) = (true, chip.ColdTime);
        Events.Raise(j, new OverloadChipColdDownEvent());
    }
}
