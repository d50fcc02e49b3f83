using Engine;
using Tests.Accounts;
using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Bench.Promises;

/// <summary>A whole night on a map, with all who come. The hero walks round a square, far from the middle.</summary>
sealed record Evening : Trial
{
    const float Away = 40, Side = 3, CrowdSeconds = 25, Toughness = 50;

    public static readonly Func<HeadlessBattle, Vector2> Square = static battle =>
        ((int)(battle.Director.Time / Side) % 4) switch { 0 => Vector2.UnitX, 1 => Vector2.UnitY, 2 => -Vector2.UnitX, _ => -Vector2.UnitY };

    public string Map { get; init; } = "quay";
    public MapMode Mode { get; init; } = MapMode.Easy;
    /// <summary>Whether he doesn't fight, so that all who have come stand around him.</summary>
    public bool InCrowd { get; init; }
    public Func<HeadlessBattle, Vector2> Steer { get; init; } = Square;
    /// <summary>All that rules wait for: the hero is wounded, healed and felled, and creatures near him burn, freeze, reel and die.</summary>
    public bool IsEventful { get; init; }
    /// <summary>Whether he takes cards. If not, his weapons stay as they are.</summary>
    public bool Learns { get; init; }
    /// <summary>The shortest length of the evening, for what lasts longer once it is used.</summary>
    public float LeastSeconds { get; init; }
    /// <summary>Prepares the night before anything is compared.</summary>
    public Action<HeadlessBattle>? Prepare { get; init; }
    /// <summary>Prepares the account before he goes out.</summary>
    public Action<Account>? Before { get; init; }
    /// <summary>Once he is far out.</summary>
    public Action<HeadlessBattle>? Use { get; init; }

    /// <summary>What is used in the night.</summary>
    public Promise With(NightThing thing) => new(thing.Name, thing.Text, this with { Use = thing.Use }, this);
    /// <summary>What he has before it.</summary>
    public Promise With(string name, string text, Action<Account> before) => new(name, text, this with { Before = before }, this);

    public override Sight Play(float seconds)
    {
        using App app = Balance.NewApp();
        AccountAfter.New.Create(null);
        Before?.Invoke(Account.Instance);
        EveningWatch? watch = null;
        var battle = new HeadlessBattle(app, Database.Get<MapDatabase>().Values.First(map => map.Scene == Map && !map.IsBeginnerMap), seed: 7)
        {
            Steer = battle =>
            {
                watch?.Look();
                return watch == null ? Vector2.Zero : Steer(battle);
            },
            GetsUp = static rules => !rules.NoReviveCount,
        };
        battle.Enter(Mode);
        battle.Battle.Frame.SetGroup("SpriteSheetRenderSystemGroup", false);
        while (!battle.Director.Start)
            battle.Play(0.5f);
        watch = new EveningWatch(battle); // chests and pets are there from the start
        battle.World.Get<Translation>(battle.Hero).XY = FarOut(battle);
        battle.Play(0.1f);
        if (InCrowd)
        {
            ref HPData health = ref battle.World.Get<HPData>(battle.Hero);
            health.ModifyMaxValue(ratio: false, Toughness * health.Hp.MaxValue.BasicValue);
            battle.Gains.WeaponDictionary.ForEach(weapon => battle.World.Add<Disabled>(weapon.WeaponEntity));
            battle.Play(CrowdSeconds);
            battle.Gains.WeaponDictionary.ForEach(weapon => battle.World.Remove<Disabled>(weapon.WeaponEntity));
        }
        if (!Learns)
            battle.Gains.ExpRatio = 0;
        Prepare?.Invoke(battle);
        if (IsEventful)
            watch.BringEvents();
        watch.Begin();
        Use?.Invoke(battle);
        battle.Play(0.05f);
        watch.ReadNumbers();
        battle.Play(Math.Max(seconds, LeastSeconds));
        Sight sight = watch.Finish();
        battle.Leave();
        return sight;
    }

    static Vector2 FarOut(HeadlessBattle battle)
    {
        var ground = battle.Battle.Get<PathFindingGrid>();
        return Enumerable.Range(0, 360).Select(static degrees => Away * EcsMath.ToVector(0.6f + degrees * Constant.Degree))
            .Where(place => Enumerable.Range(-3, 7).All(x => ground.IsWalkable(place + new Vector2(x, 0)) && ground.IsWalkable(place + new Vector2(0, x))))
            .FirstOrDefault(battle.World.Get<Translation>(battle.Hero).XY);
    }
}
