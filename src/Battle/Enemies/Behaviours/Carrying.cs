namespace Vornhald.Battle.Enemies;

/// <summary>Rides on another creature, and walks on when that has fallen.</summary>
public struct BeCarriedEnemy : IUnitLogic
{
    public Entity ParentEntity;
    /// <summary>Where it sits, seen from the creature that carries it.</summary>
    public Vector2 Offset;
    public float Duration { get; set; }
}

/// <summary>Serves drinks: it leaves a bottle every so many seconds, for whoever takes it.</summary>
public struct GenerateCarryingChampagne : IUnitLogic
{
    public SpriteSheetParticleValue ParticleId;
    /// <summary>The prop in the bottle.</summary>
    public Guid PropGuid;
    public float Interval;
    public float Timer;
    public float Duration { get; set; }
}

public sealed class GenerateCarryingChampagneLogicVariable : UnitLogicVariable<GenerateCarryingChampagne>
{
    public override IEnumerable<int> ParticleIds => [(int)Value.ParticleId];
}

[None<Dead, Destroy>]
sealed class BeCarriedEnemyLogicSystem : UnitLogicSystem<BeCarriedEnemy>
{
    const float InFront = 0.001f;

    [None<StopMove>]
    void Mount(Job j, ref BeCarriedEnemy rider, in Translation place)
    {
        if (j.TryGet(rider.ParentEntity, out LocalToWorld carrier))
            rider.Offset = place.XY - carrier.Position; // who has just been brought is nowhere in the world yet
        j.Add<StopMove>(j.Self);
        j.Add<IgnoreZ>(j.Self);
    }

    [EvenAtRest, All<StopMove>]
    void Ride(Job j, in BeCarriedEnemy rider, ref Translation place, ref SpriteUv picture)
    {
        if (!j.TryGet(rider.ParentEntity, out LocalToWorld carrier))
        {
            j.Remove<StopMove>(j.Self);
            j.Remove<IgnoreZ>(j.Self);
            j.Remove<BeCarriedEnemy>(j.Self);
            return;
        }
        place.XY = carrier.Position + rider.Offset;
        if (place.Z >= carrier.Z)
            place.Z = carrier.Z - InFront * (1 + j.Rng().NextInt(49));
        if (j.TryGet(rider.ParentEntity, out SpriteUv carrierPicture))
            picture.FlipX = carrierPicture.FlipX;
    }
}

sealed class GenerateCarryingChampagneLogicSystem : UnitLogicSystem<GenerateCarryingChampagne>
{
    [None<Dead, Destroy>]
    void Serve(Job j, ref GenerateCarryingChampagne waiter, in LocalToWorld place)
    {
        if ((waiter.Timer += Dt) <= waiter.Interval)
            return;
        waiter.Timer = 0;
        var content = new BoxOpenProp { EffectData = new(waiter.PropGuid, AirDropFrom.Waiter) };
        Particles.CreatePickup(j, (int)waiter.ParticleId, place.Position, content, picked: j.Has<PickUp>(j.Self));
    }
}
