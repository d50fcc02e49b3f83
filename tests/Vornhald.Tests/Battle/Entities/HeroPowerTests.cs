using System.Reflection;
using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.Battle.Entities;

/// <summary>Every hero with all that he can learn, in a battle of his own.</summary>
public sealed class HeroPowerTests
{
    static readonly MethodInfo describe = typeof(HeroPowerTests).GetMethod(nameof(Describe), BindingFlags.Static | BindingFlags.NonPublic)!;

    /// <summary>What is on the hero, without what only counts time.</summary>
    static string[] PowersOf(HeadlessBattle battle) => [.. typeof(IBuffData).Assembly.GetTypes()
        .Where(static type => type.IsValueType && typeof(IBuffData).IsAssignableFrom(type) && type != typeof(LockHp))
        .Select(type => (string?)describe.MakeGenericMethod(type).Invoke(null, [battle.World, battle.Hero])).OfType<string>()];

    static string? Describe<T>(World world, Entity hero) where T : struct => world.TryGet(hero, out T power)
        ? typeof(T).Name + string.Concat(typeof(T).GetFields().Select(field => field.GetValue(power) switch
        {
            FloatNumeric number => $" {field.Name} {number.Value}",
            IntNumeric number => $" {field.Name} {number.Value}",
            float number when !field.Name.Contains("Time") && !field.Name.Contains("Count") => $" {field.Name} {number}",
            _ => "",
        }))
        : null;

    [Fact]
    public void Nobody_loses_or_doubles_his_power_by_getting_up_or_by_an_interruption()
    {
        using var app = new TestApp();
        Content.Load<HeroDatabase>();
        foreach (HeroConfig config in Database.Get<HeroDatabase>().Values)
        {
            LearnEverything(config);
            var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values[0]) { HeroConfig = config, Steer = ScriptedPlayer.Fight };
            battle.Enter(MapMode.Easy);
            string[] atFirst = PowersOf(battle);
            Assert.NotEmpty(atFirst);
            battle.Play(20);
            string[] before = PowersOf(battle);
            HeroRevival.GetUp(battle.Battle, battle.Hero, config);
            Assert.Equal(before, PowersOf(battle));
            battle.Director.Night.Diary.SaveBattleSnapshot();
            battle.Leave();
            battle.Resume(battle.Saved!);
            Assert.Equal(atFirst, PowersOf(battle));
            battle.Leave();
        }
        Assert.Empty(app.Logged);
    }

    [Fact]
    public void Balena_flings_small_creatures_off_and_her_charge_leaves_fire()
    {
        const int WideFire = 15; // cells; without her last skill it is ten
        using var app = new TestApp();
        HeroConfig balena = Content.Load<HeroDatabase>().Values.Find(static hero => hero.Name.Key == "Hero.Balena.Name")!;
        LearnEverything(balena);
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values[0]) { HeroConfig = balena, Steer = Charge };
        battle.Enter(MapMode.Easy);
        var fell = new Dictionary<Entity, (Vector2 Place, float Size)>();
        bool Flew(Entity body)
        {
            (Vector2 place, float size) = (battle.World.Get<Translation>(body).XY, battle.World.Get<NonUniformScale>(body).X);
            return !fell.TryAdd(body, (place, size)) && Vector2.Distance(fell[body].Place, place) > 3 && size > 1.2f * fell[body].Size;
        }
        bool flew = false;
        int fires = 0;
        for (float seconds = 0; seconds < 120 && !(flew && fires >= WideFire); seconds += BattleClock.Tick)
        {
            battle.Play(BattleClock.Tick);
            flew |= battle.World.Query<Enemy, FlyingBody>().ToList().Exists(Flew);
            fires = Math.Max(fires, battle.World.Query<FirePathTag>().Count);
        }
        battle.Leave();
        Assert.Equal((true, true), (flew, fires >= WideFire));
    }

    [Theory]
    [InlineData(MapMode.Easy, true)]
    [InlineData(MapMode.Standard, false)]
    public void On_the_long_watch_house_rules_stay_at_home_and_ornaments_come_along(MapMode mode, bool doRulesCount)
    {
        using var app = new TestApp();
        HeroConfig hero = Content.Load<HeroDatabase>().Values[0];
        Account account = Account.CreateNew(new Version(1, 0, 0));
        account.HeroData.AddHero(hero.Guid);
        (account.IsCompleteBeginnerTutorial, account.CurrentHeroGuid) = (true, hero.Guid);
        float bare = Health();
        account.GlobalEnhancementData.UpgradeLevel(Database.Get<GlobalEnhancementOverSeaDatabase>(GlobalEnhancementOverSeaDatabase.Player)!.Values[0].Guid);
        float ruled = Health();
        Assert.Equal(doRulesCount, ruled > bare);
        OrnamentConfig button = Database.Get<OrnamentDatabase>().Values.Last(static ornament => ornament.Name.Key == "Ornament.Button.Name");
        OrnamentData.EquipOrnament(hero.Guid, account.OrnamentData.AddOrnament(button.Guid));
        Assert.True(Health() > ruled);

        float Health()
        {
            var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values[0]) { HeroConfig = hero };
            battle.Enter(mode);
            float health = battle.World.Get<HPData>(battle.Hero).Hp.MaxValue.Value;
            battle.Leave();
            return health;
        }
    }

    /// <summary>Dashes at the nearest creature, with two taps, as often as the hero can.</summary>
    static Vector2 Charge(HeadlessBattle battle)
    {
        TurnSprintStage stage = battle.World.Get<TurnSprint>(battle.Hero).Stage;
        if (stage == TurnSprintStage.Turned || (stage == TurnSprintStage.Ready && battle.JoyStickValue != default))
            return default;
        Vector2 here = battle.Battle.Services.CenterControlComponent.PlayerPosProp;
        return (WeaponSystemUtility.FindNearestEnemy(battle.Battle.Get<Quadrants>().Units, here, battle.Hero) - here)?.Direction() ?? default;
    }

    static void LearnEverything(HeroConfig config)
    {
        HeroItemData hero = Account.CreateNew(new Version(1, 0, 0)).HeroData.AddHero(config.Guid);
        for (int i = 0; i < config.LevelDetailDescs.Count; i++)
        {
            hero.AddHeroExp(1_000_000);
            hero.BreakThrough();
        }
        for (int i = 0; i < config.OverseasHeroProficiencyConfigList.Count; i++)
            hero.LearnTalent();
        Account.Instance.IsCompleteBeginnerTutorial = true;
        Account.Instance.CurrentHeroGuid = config.Guid;
    }
}
