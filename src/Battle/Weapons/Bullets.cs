namespace Vornhald.Battle.Weapons;

/// <summary>Makes the shots of the visited weapon. The logic says which kind of weapon lets them age and hit.</summary>
static class Bullets
{
    /// <summary>Makes an ordered shot. With a parent it stays beside that, else it stands in the world.</summary>
    public static Entity Create<TLogic>(Job j, Particles particles, in EquipmentData weapon, in GenerateJob shot, Vector2 place,
        in TLogic logic, Entity parent = default) where TLogic : struct, IEquipmentLogic
    {
        var request = new CreateParticleEvent(weapon.ParticleParam)
        {
            Position = new Vector3(shot.CurrentPos + (parent.IsNull ? place : default), 0),
            Scale = new Vector3(weapon.BulletSize.Value),
            LifeTime = MathUtility.Infinity,
        };
        if (!parent.IsNull)
            request.Parent = parent;
        Entity bullet = particles.Create(j, request);
        j.Put(bullet, weapon);
        j.Put(bullet, logic);
        j.Put(bullet, weapon.ColliderShape2D);
        j.Add<DisableLogic>(bullet);
        j.Add<EquipmentLogicData>(bullet);
        j.Add<Buf<CollisionEvent>>(bullet);
        j.Add<Buf<ImmuneCollision>>(bullet);
        j.Add<Buf<AttackBuffCreatorData>>(bullet);
        return bullet;
    }

    /// <summary>Makes an ordered shot that flies straight on, in the weapon's space when it goes along with the hero.</summary>
    public static Entity Launch<TLogic>(Job j, Particles particles, in EquipmentData weapon, in GenerateJob shot, Vector2 place,
        in TLogic logic) where TLogic : struct, IEquipmentLogic
    {
        Entity bullet = Create(j, particles, weapon, shot, place, logic, weapon.FollowPlayerMove ? j.Self : default);
        j.Put(bullet, new DirectionData { Value = EcsMath.ToVector(shot.CurrentAngle) });
        j.Put(bullet, new SpeedData { BasicValue = weapon.BulletSpeed.Value });
        return bullet;
    }

    /// <summary>The weapon hands its buffs to the shot in the next tick; from then on it counts.</summary>
    public static void Announce(Job j, Entity bullet, in GenerateJob shot, bool ignoresBuffs = false) =>
        j.Append(j.Self, new NewGenerateEquipmentLogicData { Value = bullet, GenerateJob = shot, IgnoreBulletBuff = ignoresBuffs });
}
