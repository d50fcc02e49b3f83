namespace Vornhald.Battle.Buffs;

/// <summary>How a shot falls into pieces, whatever made it do so.</summary>
readonly struct ShotPieces
{
    const float DefaultScale = 0.5f, DefaultFan = MathF.PI / 3;

    public int Count { get; init; }
    /// <summary>The pieces fly as the values below say. Without it they fan out over 60 degrees.</summary>
    public bool IsCustom { get; init; }
    public BulletFlyType FlyType { get; init; }
    /// <summary>Degrees between two in a fan.</summary>
    public float FanAngle { get; init; }
    /// <summary>The distance between two pieces side by side.</summary>
    public float Distance { get; init; }
    /// <summary>Degrees between two that stand side by side and turn away from each other.</summary>
    public float TurnAngle { get; init; }
    public float LeastScale { get; init; }
    public float LeastAttack { get; init; }
    /// <summary>How long the pieces live, as a part of a whole shot's life. Without it they live on for what is left of that.</summary>
    public float? Duration { get; init; }
    public bool TurnsPicture { get; init; }

    /// <summary>Shares out what the whole had: the more pieces, the smaller and weaker they are, down to a limit.</summary>
    public void Weaken(ref NonUniformScale scale, ref EquipmentData data)
    {
        float share = Count == 0 ? 0 : (Count + 1) / (2f * Count);
        float size = Math.Max(MathF.Sqrt(share), IsCustom ? LeastScale : DefaultScale);
        scale = new NonUniformScale(scale.X * size, scale.Y * size);
        data.Atk.BasicValue *= IsCustom ? Math.Max(share, LeastAttack) : share;
    }

    /// <summary>A copy of the visited shot, beside it and on its own way.</summary>
    public Entity Create(Job j, int piece, in EquipmentData data, in EquipmentLogicData bullet, in Translation place)
    {
        Entity copy = CopyShot(j, bullet);
        if (Duration is { } part)
        {
            EquipmentData own = data;
            own.BulletDuration.BasicValue *= part;
            j.Set(copy, own);
            j.Set(copy, bullet with { Timer = 0 });
        }
        if (!j.TryGet(j.Self, out DirectionData direction))
            return copy;
        bool isBeside = IsCustom && FlyType != BulletFlyType.Sector;
        if (isBeside)
            j.Set(copy, new Translation(place.XY + direction.Value.Left() * (Lane(piece) * Distance), place.Z));
        direction.Value = direction.Value.Rotate(Turn(piece));
        j.Set(copy, direction);
        if (TurnsPicture)
            j.Set(copy, new Rotation(direction.Value.Angle()));
        if (j.TryGet(j.Self, out Parabola arc))
        {
            Vector2 aside = arc.LaunchDirection.Direction().Left() * (Lane(piece) * (IsCustom ? Distance : FanAngle));
            arc.Pos += new Vector3(aside, 0);
            j.Set(copy, arc);
        }
        return copy;
    }

    /// <summary>The copy has all the shot has at the end of the tick, but a sound of its own.</summary>
    public static Entity CopyShot(Job j, in EquipmentLogicData bullet)
    {
        Entity copy = j.Spawn(new EntityTemplate(j.Self));
        j.Remove<Destroy>(copy); // one that explodes is at its end already
        if (j.Has<ParticleAudioEventInstance>(j.Self))
            j.Put(copy, new ParticleAudioEventInstance());
        j.Append(bullet.EquipmentEntity, new BulletData { BulletEntity = copy });
        return copy;
    }

    /// <summary>The lane of a piece, from one side to the other, with the middle at 0.</summary>
    float Lane(int piece) => piece - (Count - 1) / 2f;

    /// <summary>How far its way turns from that of the whole.</summary>
    public float Turn(int piece)
    {
        if (!IsCustom)
            return Count == 1 ? 0 : DefaultFan * (piece / (Count - 1f) - 0.5f);
        return FlyType switch
        {
            BulletFlyType.Sector => Fan(piece, FanAngle),
            BulletFlyType.AbreastOverlaySector => Fan(piece, TurnAngle),
            _ => 0,
        };
    }

    /// <summary>An even number leaves the middle free. In a full circle two would fly backwards, so one flies ahead.</summary>
    float Fan(int piece, float degrees)
    {
        int step = piece - Count / 2;
        if (Count % 2 == 0 && step >= 0)
            step++;
        float angle = step * degrees * Constant.Degree;
        return angle > MathF.PI - 0.001f ? 0 : angle;
    }
}
