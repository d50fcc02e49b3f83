namespace Tests.Battle.Weapons;

/// <summary>
/// A hero with real weapons and parts. Creatures stand around him, and nothing can kill or move them. He stands away from the
/// world's middle, where a place in the world and one beside him would be the same; tests count all places from him.
/// </summary>
sealed class WeaponFight : IDisposable
{
    const float Life = 1e5f;
    /// <summary>All but those who would push the creatures aside.</summary>
    static readonly Type[] systems = [.. typeof(BattleSystem).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(BattleSystem)) && !type.IsAbstract && type.Name != "ORCASystem")];
    readonly List<Entity> crowd = [];
    readonly Vector2 middle;
    readonly Query shots;

    public WeaponFight(int creatures = 60, int workers = 1, Vector2? middle = null)
    {
        this.middle = middle ?? new Vector2(128, -64);
        Test = TestWorld.With(workers, systems);
        Test.Battle.Get<PathFindingGrid>().SetGrid(100, 100, 1, this.middle - new Vector2(50), [.. Enumerable.Repeat(true, 10000)]);
        shots = Test.World.Query<EquipmentLogicData, EquipmentData>(typeof(Destroy));
        Test.Services.Coin = 1000; // some want to be paid
        HeroConfig barkeep = Content.Load<HeroDatabase>().Values[0];
        Hero = HeroFactory.Build(Test.Battle, barkeep, barkeep.HeroSkinConfigs[0], reviveCount: 0);
        Test.World.Remove<Disabled>(Hero);
        Move(Hero, default);
        Test.Get<MoveData>(Hero).LastPos = new Vector3(this.middle, 0); // he hasn't run there
        Test.Services.PlayerPosProp = this.middle;
        for (int i = 0; i < creatures; i++)
            Place(EcsMath.ToVector(i * 0.7f) * (3 + i * 0.12f));
    }

    public TestWorld Test { get; }
    public Entity Hero { get; }
    public HeroGains Gains => Test.Battle.Frame.Find<HeroGains>()!;
    public IReadOnlyList<Entity> Crowd => crowd;
    public float Damage => crowd.Sum(Lost);

    /// <summary>A place seen from where the hero began, like all places here.</summary>
    public Translation Spot(float x, float y) => new(middle + new Vector2(x, y));
    public Translation Spot(Vector2 place) => new(middle + place);
    public void Move(Entity unit, Vector2 place) => Test.Get<Translation>(unit).XY = middle + place;
    public Vector2 At(Entity unit) => (Test.Has<Parent>(unit) ? Test.Get<LocalToWorld>(unit).Position : Test.Get<Translation>(unit).XY) - middle;

    public Entity Place(Vector2 place, float hp = Life)
    {
        crowd.Add(Test.Create(new Enemy(), new HPData(hp), new DefenseData { AntiRepulseForce = 1e6f }, Spot(place),
            new LocalToWorld(), new ORCAAgent(), new SpeedData(), new DirectionData(), new BoneData { HeadPos = new Vector3(0, 2, 0) },
            new SpriteUv { SpriteQuadScale = Vector2.One }, ColliderShape2D.Circle(1, new Vector2(0, 1)), TriggerBody.Enemy, new Buf<DamageEvent>(),
            new Buf<ForceEvent>(), new Buf<ImmuneCollision>()));
        return crowd[^1];
    }

    public IEnumerable<Entity> Shots => shots.ToList();

    /// <summary>Whether it happens within so many seconds.</summary>
    public bool Sees(float seconds, Func<bool> sign)
    {
        for (int i = 0; i < seconds * 60; i++)
        {
            Test.Tick();
            if (sign())
                return true;
        }
        return false;
    }

    public bool Sees<T>(float seconds) where T : struct => Sees(seconds, () => Test.World.Query<T>().Count > 0);
    public bool SeesOnCreature<T>(float seconds) where T : struct => Sees(seconds, () => crowd.Exists(Test.Has<T>));
    public bool SeesShot(float seconds, Func<Entity, bool> sign) => Sees(seconds, () => Shots.Any(sign));

    /// <summary>A shot that flies another way than it did: back, unless less is enough.</summary>
    public bool SeesTurn(float seconds, float cosine = -0.5f)
    {
        var first = new Dictionary<Entity, Vector2>();
        return SeesShot(seconds, shot =>
        {
            if (!Test.World.TryGet(shot, out DirectionData direction) || direction.Value == default)
                return false;
            first.TryAdd(shot, direction.Value);
            return Vector2.Dot(first[shot], direction.Value) < cosine;
        });
    }

    /// <summary>Shots made in this time.</summary>
    public float Made(float seconds)
    {
        var seen = new HashSet<Entity>();
        Sees(seconds, () =>
        {
            seen.UnionWith(Shots);
            return false;
        });
        return seen.Count;
    }

    /// <summary>The most that anybody lost in a tick.</summary>
    public float HardestBlow(float seconds)
    {
        float most = 0;
        float[] before = [.. crowd.Select(Lost)];
        Sees(seconds, () =>
        {
            for (int i = 0; i < before.Length; i++)
            {
                most = Math.Max(most, Lost(crowd[i]) - before[i]);
                before[i] = Lost(crowd[i]);
            }
            return false;
        });
        return most;
    }

    public float Lost(Entity creature) => Test.World.TryGet(creature, out HPData hp) ? Life - hp.Hp.CurrentValue : Life;

    /// <param name="weapon">The weapon's name in its texts, such as "Bow".</param>
    public static WeaponConfig Find(string weapon) =>
        Content.Load<WeaponDatabase>().Values.Find(config => config.Name.Subject == weapon) ?? throw new ArgumentException(weapon);

    public static PartConfig FindPart(WeaponConfig weapon, string part) =>
        weapon.OverseasPartConfigs.Find(config => config.Name.Subject == part) ?? throw new ArgumentException(part);

    /// <param name="parts">The names of its parts in their texts, such as "Echo".</param>
    public WeaponDetail Hold(WeaponConfig weapon, WeaponEvoType color = WeaponEvoType.Basic, params string[] parts)
    {
        WeaponDetail held = Gains.GetWeapon(weapon);
        if (color != WeaponEvoType.Basic)
            Gains.EvoWeapon(held, color, weapon.WeaponLogicVariable!.GetSuperEquipmentConfig(color)!);
        Array.ForEach(parts, part => Put(held, part));
        return held;
    }

    public void Put(WeaponDetail held, string part) => Gains.AddPartItem(held, new WeaponPart(FindPart(held.WeaponConfig, part)));

    public void Hurt(float damage = 1) => Test.Get<Buf<DamageEvent>>(Hero).Add(new DamageEvent { Damage = damage });

    public void Dispose()
    {
        Test.Dispose();
        Assert.Empty(Test.Logged);
    }
}
