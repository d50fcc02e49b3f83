using Engine;
using Tests.Accounts;
using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Bench.Promises;

/// <summary>
/// An open field far from the middle of the world. Creatures stand all around the hero and go along with him; where he isn't,
/// others stand whom nothing should ever hit.
/// </summary>
sealed record Field(Scene Scene, WeaponConfig? Weapon = null) : Trial
{
    const int Coins = 300;
    const float Radius = 13, WarmUp = 2;
    static readonly Vector2 middle = new(37, 41);
    /// <summary>Where whoever mixes up places ends: the middle of the world, twice the hero's place, and far aside.</summary>
    static readonly Vector2[] wrongPlaces = [Vector2.Zero, 2 * middle, middle + new Vector2(50, 0)];

    public uint Seed { get; init; } = 5;
    public override Trial Closer => this with { Seed = Seed + 1 };
    public WeaponEvoType Colour { get; init; } = WeaponEvoType.Basic;
    /// <summary>Another part that is on the weapon, too.</summary>
    public PartConfig? Beside { get; init; }
    public PartConfig? Part { get; init; }
    /// <summary>Stands on the weapon with the part and without it.</summary>
    public PartConfig? Counted { get; init; }
    /// <summary>Whom nothing should ever hit.</summary>
    public bool HasBystanders { get; init; } = true;
    public (PartType Colour, AttributeEntryConfig Entry)? Blessing { get; init; }
    /// <summary>What many parts, house rules and endless nights add up to: by which share pauses are shorter, and how many more shots come.</summary>
    public (float Sooner, int Shots) Boost { get; init; }
    public HeroConfig? Hero { get; init; }
    /// <summary>How far the hero has come.</summary>
    public int Breakthroughs { get; init; }
    public int Talents { get; init; }
    public OrnamentConfig? Ornament { get; init; }

    public override Sight Play(float seconds)
    {
        using App app = Balance.NewApp();
        HeroConfig hero = Hero ?? Database.Get<HeroDatabase>().Values[0];
        (AccountAfter.New with { Breakthroughs = Breakthroughs, Talents = Talents }).Create(hero);
        if (Ornament != null)
            OrnamentData.EquipOrnament(hero.Guid, Account.Instance.OrnamentData.AddOrnament(Ornament.Guid));
        FieldWatch? watch = null;
        var battle = new HeadlessBattle(app, Open(Database.Get<MapDatabase>().Values[0]), Seed)
        {
            HeroConfig = hero,
            GetsUp = _ =>
            {
                watch?.Note("falls");
                return true;
            },
            Steer = battle =>
            {
                watch?.Look();
                if (watch != null && Scene.FillsFrenzy)
                    battle.World.Get<FanaticismData>(battle.Hero).Value = 1;
                return Scene.Steer(battle);
            },
        };
        battle.Director.LiquorData = new LiquorData { ReplaceDefaultWeapon = Weapon != null };
        battle.Enter(MapMode.Easy);
        battle.Battle.Frame.SetGroup("SpriteSheetRenderSystemGroup", false);
        while (!battle.Director.Start)
            battle.Play(0.5f);
        battle.Director.CancellationTokenSource.Cancel(); // nobody comes by himself
        battle.Play(0.2f);
        foreach (Entity creature in battle.World.Query<Enemy>().ToList())
            battle.World.Destroy(creature);
        battle.Gains.ExpRatio = 0;
        battle.Gains.ModifyCoin(Coins);
        battle.World.Get<Translation>(battle.Hero).XY = middle;
        battle.Play(0.1f);
        battle.Battle.Frame.Find<LevelStatisticsSystem>()!.KillEnemyCnt = Scene.Kills;
        WeaponDetail held = Arm(battle);
        var crowd = new Crowd(battle, Scene);
        for (float x = -Radius; x <= Radius; x += Scene.Distance)
        {
            for (float y = -Radius; y <= Radius; y += Scene.Distance)
            {
                if (new Vector2(x, y).Length() is var away && away < Radius && away > Scene.Nearest)
                    crowd.Add(new Vector2(x, y));
            }
        }
        foreach (Vector2 place in wrongPlaces)
        {
            for (int i = 0; HasBystanders && i < 25; i++)
                crowd.AddBystander(place + new Vector2(i % 5 - 2, i / 5 - 2) * 2.5f);
        }
        if (Scene.IsFrenzied)
        {
            ref FanaticismData frenzy = ref battle.World.Get<FanaticismData>(battle.Hero);
            (frenzy.Value, frenzy.PropAddTime, frenzy.PerDamageFrameDecreaseValue, frenzy.PerSecondDecreaseValue) = (1, 1000, 0, 0);
        }
        battle.Play(WarmUp);
        watch = new FieldWatch(battle, crowd, held);
        battle.Play(Math.Max(seconds, Scene.LeastSeconds));
        Sight sight = watch.Finish();
        battle.Leave();
        return sight;
    }

    WeaponDetail Arm(HeadlessBattle battle)
    {
        WeaponDetail held = Weapon == null ? battle.Gains.WeaponDictionary[0] : battle.Gains.GetWeapon(Weapon, isDefault: true);
        for (int i = 0; i < 2 && Counted != null; i++)
            battle.Gains.AddPartItem(held, new WeaponPart(Counted));
        foreach (PartConfig part in new[] { Beside, Part }.OfType<PartConfig>())
            battle.Gains.AddPartItem(held, new WeaponPart(part));
        battle.Gains.EvoWeapon(held, Colour); // with all that is on it, as at night
        if (Blessing is var (colour, entry))
            battle.Gains.AddPartItem(held, new BlessPart(colour, entry));
        ref EquipmentData numbers = ref battle.World.Get<EquipmentData>(held.WeaponEntity);
        numbers.Modify(new StatModifer { StatType = StatType.ColdDown, ModiferType = ModiferType.Scale, Value = -Boost.Sooner });
        numbers.Modify(new StatModifer { StatType = StatType.BulletCount, ModiferType = ModiferType.Basic, Value = Boost.Shots });
        return held;
    }

    /// <summary>The same map without its ground. There is one content for all, so it stays so.</summary>
    static MapConfig Open(MapConfig map)
    {
        map.Scene = "";
        return map;
    }
}
