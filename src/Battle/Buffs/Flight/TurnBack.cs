namespace Vornhald.Battle.Buffs;

/// <summary>The shot may come back to the hero when its life is over.</summary>
public struct TurnBack : IBuffData
{
    [Max] public float Probability;
    /// <summary>How many lives of a shot it has to arrive.</summary>
    [Max] public int ForcedDestructionCycle;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>The shot will come back.</summary>
public struct TurnBackState
{
    public bool ResetSpeed;
    /// <summary>Seconds that it has for the way back.</summary>
    public float ForcedDestructionTimer;
}

[After<SwingBuffSystem>, After<TrackBuffSystem>, After<ParabolaBuffSystem>] // on its way back a shot flies to the hero, whatever else turned it
sealed class TurnBackBuffSystem : BuffSystem<TurnBack>
{
    const float Caught = 1.5f; // squared distance

    [None<TurnBackState, Destroy>]
    void Decide(Job j, ref TurnBack buff, ref EquipmentLogicData bullet, in EquipmentData data)
    {
        if (!j.Rng().Chance(buff.Probability))
        {
            buff.Time = 0;
            return;
        }
        bullet.AutoDestroy = false;
        j.Put(j.Self, new TurnBackState { ForcedDestructionTimer = data.BulletDuration.Value * buff.ForcedDestructionCycle });
    }

    [None<Destroy>]
    void Return(Job j, ref TurnBackState state, ref EquipmentLogicData bullet, ref DirectionData direction, ref SpeedData speed,
        in EquipmentData data, in LocalToWorld place)
    {
        bool isOnItsWayBack = bullet.Timer >= data.BulletDuration.Value;
        if (!state.ResetSpeed && isOnItsWayBack)
        {
            (state.ResetSpeed, speed.BasicValue) = (true, data.BulletSpeed.Value);
            if (!j.Has<MoveWithRotation>(j.Self))
                j.Add<SyncRotation>(j.Self);
        }
        if (!isOnItsWayBack || !j.TryGet(bullet.PlayerEntity, out LocalToWorld hero))
            return;
        direction.Value = (hero.Position - place.Position).Direction();
        if (Vector2.DistanceSquared(hero.Position, place.Position) < Caught || (state.ForcedDestructionTimer -= Dt) < 0)
            bullet.AutoDestroy = true;
    }
}
