namespace Vornhald.Battle.Enemies;

public enum AmbushStage
{
    Arriving,
    Waiting,
    Waking,
    Chasing,
}

/// <summary>Waits below a light, unhurt by anything, and wakes when the hero comes near.</summary>
public struct ProximityEffect : IUnitLogic
{
    public int ChaseAnimationId;
    public int SpecialAnimationId;
    /// <summary>Seconds from the waking to the chase.</summary>
    public float SpecialTime;
    [Needed] public float Radius;
    /// <summary>No light gives it away.</summary>
    public bool IsUnlit;
    public float AnimationTimer;
    /// <summary>The entity of the light.</summary>
    public Entity Entity;
    public AmbushStage Stage;
    public float Duration { get; set; }
}

[All<Enemy>, None<Dead, Destroy>]
sealed class ProximityEffectLogicSystem : UnitLogicSystem<ProximityEffect>
{
    static readonly Vector3 lightPlace = new(-0.1f, 0.7f, 0.001f);

    void Lurk(Job j, ref ProximityEffect ambush, ref ORCAAgent agent, in LocalToWorld place)
    {
        switch (ambush.Stage)
        {
            case AmbushStage.Arriving:
                j.Add<StopMove>(j.Self);
                j.PlayAnimation(j.Self, Animations.Idle);
                j.Put(j.Self, new LockHp { Creator = j.Self, Time = MathUtility.Infinity });
                agent.IgnoreQuadrant = true; // nobody aims at whom he can't hurt
                Particles.Create(j, new(SpriteSheetParticleValue.BasicMonsterSpawn) { Position = new(place.Position, 0) }); // he comes in full view
                if (!ambush.IsUnlit)
                    ambush.Entity = Particles.Create(j, new(SpriteSheetParticleValue.TreasureChestLight) { Position = lightPlace, Parent = j.Self });
                ambush.Stage = AmbushStage.Waiting;
                break;

            case AmbushStage.Waiting when Vector2.Distance(place.Position, HeroPos) <= ambush.Radius:
                j.PlayAnimation(j.Self, ambush.SpecialAnimationId);
                if (!ambush.Entity.IsNull)
                    j.Add<Destroy>(ambush.Entity);
                j.Remove<LockHp>(j.Self);
                agent.IgnoreQuadrant = false;
                (ambush.Entity, ambush.Stage) = (Entity.Null, AmbushStage.Waking);
                break;

            case AmbushStage.Waking when (ambush.AnimationTimer += Dt) >= ambush.SpecialTime:
                j.PlayAnimation(j.Self, ambush.ChaseAnimationId);
                j.Remove<StopMove>(j.Self);
                ambush.Stage = AmbushStage.Chasing;
                break;
        }
    }
}
