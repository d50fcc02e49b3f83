namespace Vornhald.OuterSystem;

/// <summary>
/// Brings the props that the player carries, one crate after the other. Keeps what waits, what lies about and what the
/// hero has taken.
/// </summary>
public sealed class AirDropSystem : BattleSystem, IBattleSnapshotReceive
{
    const float CrateSize = 1.5f, FirstSpeed = 10;

    List<AirDropData> waiting = [], created = [], used = [];
    bool isPacked;

    public List<AirDropData> WaitPropList => waiting;
    /// <summary>Fallen and not yet taken.</summary>
    public List<AirDropData> CreatePropList => created;
    public List<AirDropData> UsedPropList => used;

    /// <summary>Seconds between two crates, and to the next one.</summary>
    public float ColdTime { get; private set; }
    public float Timer { get; private set; }

    static PropData Luggage => Account.Instance.PropData;

    /// <summary>Counts real time: whoever plays faster gets no more crates.</summary>
    protected override void Update()
    {
        if (!Services.EnemySpawn.Start || Clock.IsPaused || Services.Resources.isParkour
            || Database.Get<PropsDatabase>() is not { } props)
            return;
        if (!isPacked)
        {
            waiting.AddRange(Luggage.CarryPropList.Select(static prop => new AirDropData(prop, AirDropFrom.Default)));
            Timer = ColdTime = OfLevel(props.AirDropCdLevelList, Luggage.AirDropColdLevel);
            isPacked = true;
        }
        if (waiting.Count == 0)
        {
            Timer = ColdTime;
            return;
        }
        if ((Timer -= Clock.FrameDelta) > 0)
            return;
        Timer = ColdTime;
        DropNext(OfLevel(props.AirDropDistanceLevelList, Luggage.AirDropDistanceLevel));
    }

    void DropNext(float distance)
    {
        int next = World.Random.NextInt(waiting.Count);
        var prop = waiting[next];
        waiting.RemoveAt(next);
        if (Luggage.ImitationPropDic.GetValueOrDefault(prop.Guid) is var meant && meant != Guid.Empty)
            prop = new(meant, AirDropFrom.Imitation);
        created.Add(prop);
        Span<Vector2> place = stackalloc Vector2[1];
        var view = new Vector2(Services.CameraControl.CameraRectWidth, Services.CameraControl.CameraRectHeight);
        var hero = Services.CenterControlComponent;
        new EllipseEnemySpawnShape { a = 2 * distance, b = 2 * distance }.Scatter(
            ref World.Random, new SpawnField(hero.PlayerPosProp, view, Map), hero.PlayerPosProp, place);
        Drop(new() { AirDropData = prop }, World.Has<StillState>(hero.GetPlayerEntity) ? hero.PlayerPosProp : place[0]);
    }

    /// <summary>Lets a crate fall.</summary>
    public Entity Drop(AirDrop content, Vector2 place)
    {
        float height = Services.CameraControl.CameraRectHeight / 2;
        var crate = Battle.Particles.Create(new(SpriteSheetParticleValue.AirDrop)
        {
            Position = new(place.X, place.Y + height, place.Y * Constant.YRatio), Scale = new(CrateSize), IgnoreZ = true,
            LifeTime = MathUtility.Infinity,
        });
        World.Put(crate, content with { Pos = new(place, place.Y * Constant.YRatio) });
        World.Put(crate, new DirectionData());
        World.Put(crate, new Fall { TargetPoint = place, Speed = -FirstSpeed });
        return crate;
    }

    static float OfLevel(List<Int2> levels, int level) =>
        levels.Count == 0 ? 0 : levels[Math.Clamp(level - 1, 0, levels.Count - 1)].X;

    public void RecordBattleSnapshot(BattleSnapshot snapshot)
    {
        foreach (List<AirDropData> list in (List<AirDropData>[])[waiting, created, used])
            snapshot.Record(this, list.ToList());
    }

    public void ReceiveBattleSnapshot(BattleSnapshot snapshot)
    {
        isPacked |= snapshot.TryReceive(this, ref waiting);
        snapshot.TryReceive(this, ref created);
        snapshot.TryReceive(this, ref used);
    }
}
