namespace Vornhald.OuterSystem;

/// <summary>
/// Brings the props that the player carries, one crate after the other. Keeps what waits, what lies about and what the
/// hero has taken.
/// </summary>
public sealed class AirDropSystem : BattleSystem
{
    const float CrateSize = 1.5f, FirstSpeed = 10;

    bool isPacked;

    public List<AirDropData> WaitPropList { get; private set; } = [];
    /// <summary>Fallen and not yet taken.</summary>
    public List<AirDropData> CreatePropList { get; } = [];
    public List<AirDropData> UsedPropList { get; private set; } = [];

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
            WaitPropList.AddRange(Luggage.CarryPropList.Select(static prop => new AirDropData(prop, AirDropFrom.Default)));
        isPacked = true;
        if (ColdTime == 0)
            Timer = ColdTime = OfLevel(props.AirDropCdLevelList, Luggage.AirDropColdLevel);
        if (WaitPropList.Count == 0)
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
        int next = World.Random.NextInt(WaitPropList.Count);
        var prop = WaitPropList[next];
        WaitPropList.RemoveAt(next);
        if (Luggage.ImitationPropDic.GetValueOrDefault(prop.Guid) is var meant && meant != Guid.Empty)
            prop = new(meant, AirDropFrom.Imitation);
        CreatePropList.Add(prop);
        DropNearHero(new() { AirDropData = prop }, distance);
    }

    /// <summary>Lets a crate fall somewhere within the distance. A hero who can't walk gets it where he stands.</summary>
    public void DropNearHero(AirDrop content, float distance)
    {
        Span<Vector2> place = stackalloc Vector2[1];
        var hero = Services.CenterControlComponent;
        new EllipseEnemySpawnShape { a = 2 * distance, b = 2 * distance }.Scatter(
            ref World.Random, SpawnField.Of(Battle), hero.PlayerPosProp, place);
        Drop(content, World.Has<StillState>(hero.GetPlayerEntity) ? hero.PlayerPosProp : place[0]);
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

    public void Record(BattleSnapshot snapshot)
    {
        snapshot.m_WaitingProps = WaitPropList.ConvertAll(static prop => (prop.Guid, prop.From));
        snapshot.m_UsedProps = UsedPropList.ConvertAll(static prop => (prop.Guid, prop.From));
        snapshot.m_LyingProps = World.Query([typeof(Translation)], [typeof(Destroy), typeof(ClaimPropsState)], [typeof(AirDrop), typeof(BoxOpenProp)])
            .ToList().ConvertAll(lying =>
            {
                var (crate, place) = (World.TryGet(lying, out AirDrop drop), World.Get<Translation>(lying));
                var prop = crate ? drop.AirDropData : World.Get<BoxOpenProp>(lying).EffectData;
                return ((prop.Guid, prop.From), place.X, place.Y);
            });
    }

    /// <summary>What lay about falls once more, in crates.</summary>
    public void Receive(BattleSnapshot snapshot)
    {
        WaitPropList = snapshot.m_WaitingProps.ConvertAll(static prop => new AirDropData(prop.Prop, prop.From));
        UsedPropList = snapshot.m_UsedProps.ConvertAll(static prop => new AirDropData(prop.Prop, prop.From));
        foreach (var ((prop, from), x, y) in snapshot.m_LyingProps)
        {
            CreatePropList.Add(new(prop, from));
            Drop(new() { AirDropData = new(prop, from) }, new(x, y));
        }
        isPacked = true;
    }
}
