namespace Vornhald.Battle.Buffs;

/// <summary>Brings the shot once more when it has killed somebody.</summary>
public struct ContinuousChop : IBuffData
{
    /// <summary>How far from the weapon the new shot may appear.</summary>
    public Vector2 RandomRange;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class ContinuousChopVariable : BuffVariable<ContinuousChop>
{
    public override void AddBulletBuff(World world, Entity weapon)
    {
        base.AddBulletBuff(world, weapon);
        world.Add<Buf<ContinuousBuffer>>(weapon);
    }
}

/// <summary>A shot of the weapon that rests until its time has come.</summary>
public struct ContinuousBuffer
{
    public float Timer;
    public Entity BulletEntity;
    /// <summary>The place of the shot, seen from the weapon.</summary>
    public Vector3 BulletPos;
}

sealed class ContinuousChopBuffsystem : BuffSystem<ContinuousChop>
{
    /// <summary>The most shots at once. More would hide whoever stands below them, and fell no more.</summary>
    const int Most = 12;
    const float Behind = 0.1f;
    static readonly SpriteColor faint = new(new Vector4(1, 1, 1, 0.1f));

    Query shots = null!;

    protected override void OnCreate() => shots = World.Query<ContinuousChop, EquipmentLogicData>(typeof(Destroy));

    [None<Destroy>]
    void Answer(Job j, in ContinuousChop buff, in EquipmentData data, in EquipmentLogicData bullet, in SpriteSheetParticleData particle)
    {
        if (shots.Count >= Most || !HasKilled(j.Self))
            return;
        Entity copy = ShotPieces.CopyShot(j, bullet);
        j.Add<Disabled>(copy);
        j.Set(copy, bullet with { Timer = 0 });
        ParticleParam look = particle.Id == data.ParticleParam.Id ? data.SubstituteParticleParam : data.ParticleParam;
        Particles.Switch(j, copy, look.Id);
        j.Set(copy, faint);
        Rng random = j.Rng();
        Vector2 range = buff.RandomRange;
        var place = data.EmissionPosOffset + new Vector2(random.NextFloat(range.X, range.Y), random.NextFloat(range.X, range.Y));
        j.Append(bullet.EquipmentEntity, new ContinuousBuffer
        {
            Timer = data.GenerateInterval.Value, BulletEntity = copy, BulletPos = new Vector3(place, Behind),
        });
    }

    bool HasKilled(Entity bullet)
    {
        foreach (Kill kill in Battle.Get<Kills>().All)
        {
            if (kill.Bullet == bullet)
                return true;
        }
        return false;
    }

    [None<Destroy>]
    void Release(Job j, ref Buf<ContinuousBuffer> waiting, in LocalToWorld place)
    {
        for (int i = waiting.Count - 1; i >= 0; i--)
        {
            if ((waiting[i].Timer -= Dt) >= 0)
                continue;
            (Entity shot, Vector3 offset) = (waiting[i].BulletEntity, waiting[i].BulletPos);
            Vector2 spot = j.Beside(shot, place.Position + new Vector2(offset.X, offset.Y));
            j.Set(shot, new Translation(spot, j.Has<Parent>(shot) ? offset.Z : place.Z + offset.Z));
            j.Remove<Disabled>(shot);
            waiting.RemoveSwap(i);
        }
    }
}
