namespace Vornhald.Battle.Buffs;

/// <summary>Gates open that carry the hero ahead and freeze those around his way.</summary>
public struct Teleporting : IHeroBuff
{
    [Sum] public FloatNumeric Distance;
    [Sum] public FloatNumeric FreezeTime;
    public float Duration;
    public float Interval;
    public float FreezeRadius;
    /// <summary>Gates at a time.</summary>
    public Int2 TeleportCount;
    /// <summary>The gates open anywhere near the hero, not ahead of him.</summary>
    public bool IsRandomPoint;
    public float RandomPointRange;

    // These change while it lasts.
    [GoesOn] public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>Where an entry leads. It works both ways.</summary>
public struct TeleportGate
{
    public Entity Exit;
    /// <summary>The hero has come through, and still stands there.</summary>
    public bool IsUsed;
}

sealed class TeleportingBuffSystem : BuffSystem<Teleporting>
{
    const float Ahead = 10, Width = 1, FreezeWidth = 2;

    [All<Player>]
    void Open(Job j, ref Teleporting buff)
    {
        if ((buff.Timer -= Dt) >= 0)
            return;
        buff.Timer = buff.Interval;
        Rng random = j.Rng();
        int count = random.NextInt(buff.TeleportCount.X, buff.TeleportCount.Y + 1);
        for (int i = 0; i < count; i++)
        {
            Vector2 way = Services.Control.LastJoyStickValue.Direction();
            Vector2 entry = buff.IsRandomPoint
                ? FindPlace(ref random, HeroPos, new Vector2(0, buff.RandomPointRange), new Vector2(0, 360)) : FindFree(HeroPos + way * Ahead);
            Vector2 exit = FindFree(entry + way * buff.Distance.Value);
            j.Put(CreateGate(j, entry, buff.Duration), new TeleportGate { Exit = CreateGate(j, exit, buff.Duration) });
        }
    }

    Entity CreateGate(Job j, Vector2 place, float seconds) =>
        Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.TeleportGate) { Position = new Vector3(place, 0), LifeTime = seconds });

    /// <summary>The place itself, or the first free one in line with it.</summary>
    Vector2 FindFree(Vector2 place)
    {
        int most = Math.Max(Map.Width, Map.Height);
        for (int i = 0; i < most; i++)
        {
            foreach (Vector2 beside in (ReadOnlySpan<Vector2>)[new(0, i), new(0, -i), new(i, 0), new(-i, 0)])
            {
                if (Map.PlayerMayStand(place + beside))
                    return place + beside;
            }
        }
        return place;
    }

    [None<Destroy>]
    void Carry(Job j, ref TeleportGate gate, in LocalToWorld entry)
    {
        if (!j.TryGet(gate.Exit, out LocalToWorld exit) || !j.TryGet(Hero, out Teleporting buff) || !j.TryGet(Hero, out SpeedData speed)
            || j.TryGet(Hero, out Climb climb) && climb.InClimb)
            return;
        bool isAtEntry = Vector2.Distance(HeroPos, entry.Position) < Width;
        if (!isAtEntry && Vector2.Distance(HeroPos, exit.Position) >= Width)
        {
            gate.IsUsed = false;
            return;
        }
        if (gate.IsUsed)
            return;
        gate.IsUsed = true;
        (Vector2 from, Vector2 to) = isAtEntry ? (entry.Position, exit.Position) : (exit.Position, entry.Position);
        j.Set(Hero, new Translation(to));
        if (!j.Has<TransportTag>(Hero))
            j.Put(Hero, TransportTag.After(speed));
        Events.Raise(j, new OnTeleportCompleteEvent(to, from - to, Vector2.Distance(from, to)));
        Freeze(j, buff, from, to);
    }

    /// <summary>Freezes whoever was in the way, and whoever is near him now.</summary>
    void Freeze(Job j, in Teleporting buff, Vector2 from, Vector2 to)
    {
        float seconds = buff.FreezeTime.Value;
        if (seconds <= 0)
            return;
        Vector2 way = (to - from).Direction();
        for (float passed = 0; passed < Vector2.Distance(from, to); passed++)
            Freeze(j, from + way * passed, FreezeWidth, seconds);
        Freeze(j, to, buff.FreezeRadius, seconds);
    }

    void Freeze(Job j, Vector2 place, float reach, float seconds)
    {
        foreach (ref readonly QuadrantData unit in Units.Near(place, reach))
        {
            if (j.Has<Enemy>(unit.Entity))
                j.Give(unit.Entity, new Freeze { Creator = j.Self, Time = seconds });
        }
    }
}
