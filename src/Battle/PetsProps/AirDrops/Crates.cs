namespace Vornhald.Battle.PetsProps;

/// <summary>
/// Brings the props that the player carries, one crate after the other. Keeps what waits, what lies about and what the
/// hero has taken.
/// </summary>
[SavedAs("Vornhald.OuterSystem.AirDropSystem")]
public sealed class Crates : BattleSystem, IBattleSnapshotReceive
{
    const float CrateSize = 1.5f, FirstSpeed = 10, LabelHeight = 1.1f, LabelSize = 0.55f;

    Query? props;
    bool isPacked;

    public List<AirDropData> WaitPropList { get; private set; } = [];
    /// <summary>Props that have fallen, and that nobody has taken yet.</summary>
    public List<AirDropData> CreatePropList { get; private set; } = [];
    public List<AirDropData> UsedPropList { get; private set; } = [];

    /// <summary>Seconds between two crates, and to the next one.</summary>
    public float ColdTime { get; private set; }
    public float Timer { get; private set; }

    Loadout Luggage => Battle.Loadout;

    /// <summary>Counts real time: whoever plays faster gets no more crates.</summary>
    protected override void Update()
    {
        for (int i = atWork.Count - 1; i >= 0; i--)
        {
            if ((atWork[i].m_Left -= Clock.Delta) <= 0)
                atWork.RemoveAt(i);
        }
        if (!Services.EnemySpawn.Start || Clock.IsPaused || Services.Resources.isParkour)
            return;
        Pack();
        if (ColdTime == 0)
        {
            ColdTime = OfLevel(Content.Props.AirDropCdLevelList, Luggage.CrateColdLevel);
            Timer = Timer > 0 ? Timer : ColdTime; // some of it has passed when an interrupted night goes on
        }
        if (WaitPropList.Count == 0)
        {
            Timer = ColdTime;
            return;
        }
        if ((Timer -= Clock.FrameDelta) > 0)
            return;
        Timer = ColdTime;
        DropNext(OfLevel(Content.Props.AirDropDistanceLevelList, Luggage.CrateDistanceLevel));
    }

    void Pack()
    {
        if (!isPacked)
            WaitPropList.AddRange(Luggage.Props.Select(static prop => new AirDropData(prop, AirDropFrom.Default)));
        isPacked = true;
    }

    void DropNext(float distance)
    {
        int next = Battle.Night?.Diary.Recording is { m_ControlAirDrop: true } ? 0 : World.Random.NextInt(WaitPropList.Count);
        var prop = WaitPropList[next];
        WaitPropList.RemoveAt(next);
        if (Luggage.Imitations.GetValueOrDefault(prop.Guid) is var meant && meant != Guid.Empty)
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

    /// <summary>Lets a crate fall, from above all that is seen.</summary>
    public Entity Drop(AirDrop content, Vector2 place)
    {
        float from = Math.Max(place.Y, Services.CenterControlComponent.PlayerPosProp.Y) + Services.CameraControl.CameraRectHeight / 2 + Places.Unseen;
        var crate = Battle.Particles.Create(new(SpriteSheetParticleValue.AirDrop)
        {
            Position = new(place.X, from, place.Y * Constant.YRatio), Scale = new(CrateSize), IgnoreZ = true,
            LifeTime = MathUtility.Infinity,
        });
        World.Put(crate, content with { Pos = new(place, place.Y * Constant.YRatio) });
        World.Put(crate, new DirectionData());
        World.Put(crate, new Fall { TargetPoint = place, Speed = -FirstSpeed });
        if (Content.Props.Find(content.AirDropData.Guid) is { } prop) // a picture of it is pinned to the lid
            Battle.Particles.Create(new((ParticleParam)prop.ParticleId)
            {
                Parent = crate, Position = new(0, LabelHeight, 0.001f), Scale = new(LabelSize),
                LifeTime = MathUtility.Infinity
            });
        return crate;
    }

    static float OfLevel(List<Int2> levels, int level) =>
        levels.Count == 0 ? 0 : levels[Math.Clamp(level - 1, 0, levels.Count - 1)].X;

    /// <summary>What he has taken and what still helps, with its seconds of battle time.</summary>
    readonly List<PropAtWork> atWork = [];
    public IEnumerable<(LastingPropConfig Prop, float Seconds)> AtWork =>
        from work in atWork let prop = Content.Props.Find(work.m_Prop) as LastingPropConfig where prop != null select (prop, work.m_Left);

    /// <summary>Does what the prop is for.</summary>
    public void Use(PropBaseConfig prop, Vector2 place)
    {
        if (prop is LastingPropConfig lasting)
            Use(lasting, place, lasting.Seconds);
        else
            prop.Invoke(Battle, place);
    }

    void Use(LastingPropConfig prop, Vector2 place, float seconds)
    {
        prop.Invoke(Battle, place, seconds);
        if (prop.LastsLonger && atWork.Find(other => other.m_Prop == prop.Guid) is { } running)
            running.m_Left += seconds;
        else
            atWork.Add(new() { m_Prop = prop.Guid, m_Pos = place, m_Left = seconds });
        Battle.News.PropUsed?.Invoke(prop, seconds);
    }

    /// <summary>What still works; a run is over too soon for that.</summary>
    public List<PropAtWork> RecordWork()
    {
        if (Services.Resources.isParkour)
            return [];
        Guid barrier = Content.Props.Values.Find(static prop => prop is MagicBarrierPropConfig)?.Guid ?? default;
        return
        [
            .. atWork.Select(static prop => new PropAtWork { m_Prop = prop.m_Prop, m_Pos = prop.m_Pos, m_Left = prop.m_Left }),
            .. World.Query<MagicBarrier, Translation>(typeof(Destroy)).ToList().Select(thing => new PropAtWork
            {
                m_Prop = barrier, m_Pos = World.Get<Translation>(thing).XY, m_Left = World.Get<MagicBarrier>(thing).Hp,
            }),
        ];
    }

    public void GoOn(PropAtWork prop)
    {
        PropBaseConfig? config = Content.Props.Find(prop.m_Prop);
        if (config is LastingPropConfig lasting && prop.m_Left > lasting.LeastLeft)
            Use(lasting, prop.m_Pos, prop.m_Left);
        else if (config is MagicBarrierPropConfig barrier)
            barrier.Close(Battle, prop.m_Pos, prop.m_Left);
    }

    public void RecordBattleSnapshot(BattleSnapshot snapshot)
    {
        Pack();
        foreach (object value in (object[])[WaitPropList, CreatePropList, UsedPropList, Timer])
            snapshot.Record(this, value);
    }

    public void ReceiveBattleSnapshot(BattleSnapshot snapshot)
    {
        WaitPropList = snapshot.Receive(this, WaitPropList);
        CreatePropList = snapshot.Receive(this, CreatePropList);
        UsedPropList = snapshot.Receive(this, UsedPropList);
        Timer = snapshot.Receive(this, Timer);
        isPacked = true;
    }

    /// <summary>Tells what lies about, in its crate or out of it.</summary>
    public List<BattlePropDetail> GetAllProps() =>
        (props ??= World.Query([typeof(Translation)], [typeof(Destroy)], [typeof(AirDrop), typeof(BoxOpenProp)])).ToList()
        .ConvertAll<BattlePropDetail>(lying =>
        {
            Translation place = World.Get<Translation>(lying);
            var pos = World.TryGet(lying, out Fall fall) ? new Vector3(fall.TargetPoint, 0) : new Vector3(place.X, place.Y, place.Z);
            return World.TryGet(lying, out AirDrop crate)
                ? new BattleAirDropDetail
                {
                    m_EffectData = crate.AirDropData, m_Pos = pos, m_LiquorSource = crate.LiquorSource, m_NeedGenerateExtraEnemy = crate.ExtraEnemyTrigger,
                }
                : new BattleOpenBoxPropDetail { m_EffectData = World.Get<BoxOpenProp>(lying).EffectData, m_Pos = pos };
        });

    /// <summary>Lets a crate fall once more, or puts its prop back.</summary>
    public void PutBack(BattlePropDetail lying)
    {
        var place = new Vector2(lying.m_Pos.X, lying.m_Pos.Y);
        if (lying is BattleAirDropDetail crate)
            Drop(new() { AirDropData = lying.m_EffectData, LiquorSource = crate.m_LiquorSource, ExtraEnemyTrigger = crate.m_NeedGenerateExtraEnemy }, place);
        else if (Content.Props.Find(lying.m_EffectData.Guid) is { } prop)
        {
            Entity thing = prop.Create(Battle, lying.m_EffectData, place);
            if (lying.m_EffectData.From != AirDropFrom.Waiter)
                Battle.News.ThingCame?.Invoke(thing);
        }
    }
}
