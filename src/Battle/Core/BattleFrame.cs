using System.Reflection;
using Microsoft.Extensions.Logging;

namespace Vornhald.Battle.Core;

/// <summary>
/// One tick of a battle: every system in its order, then everything they recorded. Many rules count on this order, so it
/// is written down here. Only large families of rules that hardly know of each other find their group by
/// <see cref="RunsInAttribute"/>, and whatever order matters among them stands beside the rule: <see cref="AfterAttribute{T}"/>.
/// </summary>
public sealed class BattleFrame
{
    public const string Behaviours = "UnitLogicSystemGroup", Effects = "BuffUpdateSystemGroup", Weapons = "WeaponSystemGroup";

    static readonly OrderedDictionary<string, Type[]> written = new()
    {
        // Contacts are sought from where everybody stands now, also in a pause.
        ["Contacts"] =
        [
            typeof(TriggerEventSystem),
        ],
        ["FirstSystems"] =
        [
            typeof(FlameOutSystem), typeof(MonsterAttraction), typeof(LevelStatisticsSystem), typeof(PointLightLogicSystem),
            typeof(GroundLoot), typeof(Crates), typeof(UpdateSubstitutePositionSystem),
        ],
        // Handlers learn what was raised since the last tick.
        ["Events"] =
        [
            typeof(EcsEventSystem),
        ],
        ["EcsParticleSystemGroup"] =
        [
            typeof(ProxyParticleSystem), typeof(SpriteSheetParticleSystem), typeof(NightLedger),
        ],
        ["SpriteSheetRenderDataPreSystemGroup"] =
        [
            typeof(PlayAnimationSystem), typeof(SpriteSheetAnimationSystem), typeof(SpriteTransformSystem),
        ],
        // Places are worked out before movement, so that pictures and contacts lag one tick together.
        ["Transforms"] =
        [
            typeof(SphericalMapByMovePlayerSystem), typeof(CollapseSystem), typeof(DirectionIndicatorSystem),
            typeof(TransformSystem),
        ],
        ["DataPreSystemGroup"] =
        [
            typeof(PropsSystem), typeof(NumberSystem), typeof(QuadrantSystem), typeof(CollisionVarSystem),
            typeof(EnemyControlSystem), typeof(EndlessGrowthSystem), typeof(UniversalWeaponSystem),
            typeof(PlayerControllerSystem), typeof(ClaimSystem), typeof(HeroGains), typeof(FateCardSystem),
        ],
        ["TerrainSystemGroup"] =
        [
            typeof(FireTerrainSystem), typeof(SwampTerrainSystem), typeof(OxygenTerrainSystem),
        ],
        [Behaviours] = [],
        [Effects] = [],
        ["MoveSystemGroup"] =
        [
            typeof(ORCASystem), typeof(MoveSystem),
        ],
        ["BattleSystemGroup"] =
        [
            typeof(PetSystem), typeof(LifeSystem), typeof(ForceSystem), typeof(AttackSystem), typeof(KillCountSystem),
            typeof(HealingSystem), typeof(InvulnerabilitySystem), typeof(HitReactionSystem), typeof(ShieldSystem),
            typeof(FanaticismSystem), typeof(DamageSystem), typeof(DropSystem), typeof(DeathSystem), typeof(HpBarSystem),
            typeof(AirDropSystem), typeof(SentryGunSystem), typeof(MagicBarrierSystem), typeof(ParkourSystem),
            typeof(RecycleSystem), typeof(PlayerLimitSystem),
        ],
        // Rests until the battle has started.
        [Weapons] = [],
        ["EndOfBattleGroup"] =
        [
            typeof(RecoilLightningSystem), typeof(EndBattleUpdateSystem),
        ],
        ["SpriteSheetRenderSystemGroup"] =
        [
            typeof(ColorChangeSystem), typeof(SpriteSheetUvSystem), typeof(SpriteSheetColorSystem),
            typeof(SpriteSheetMatrixSystem), typeof(SkeletonSkinSystem), typeof(SpriteSheetRenderSystem),
        ],
        ["LateSystems"] =
        [
            typeof(DestroySystem), typeof(EndBuffSystem),
        ],
    };

    static readonly Type[] unwritten = [.. typeof(BattleFrame).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(BattleSystem)) && !type.IsAbstract)
        .Except(written.Values.SelectMany(static systems => systems))];

    static readonly (string Group, Type[] Systems)[] order = [.. written.Select(static group => (group.Key, group.Value is [] ? InOrder(
        [.. unwritten.Where(type => type.GetCustomAttribute<RunsInAttribute>()?.Group == group.Key)]) : group.Value))];

    readonly BattleContext battle;
    readonly List<Group> groups = [];
    readonly Dictionary<Type, BattleSystem> found = [];

    internal BattleFrame(BattleContext battle) => this.battle = battle;

    /// <summary>Says which rules would never run, or would keep a night from being saved. Null when there are none.</summary>
    internal static string? Forgotten { get; } =
        Name($"Say in {nameof(BattleFrame)} when these run", unwritten.Except(order.SelectMany(static group => group.Systems)))
        ?? Name("Without a [SavedAs] name for these no night can be saved", order.SelectMany(static group => group.Systems)
            .Where(static type => type.IsAssignableTo(typeof(IBattleSnapshotReceive)) && !type.IsDefined(typeof(SavedAsAttribute), inherit: false)));

    static string? Name(string mistake, IEnumerable<Type> forgotten) => forgotten.Any() ? $"{mistake}: {string.Join(", ", forgotten)}." : null;

    /// <summary>
    /// Sorts systems by name, but for what is to come after others. A seed stands for one night only as long as there is one order.
    /// </summary>
    internal static Type[] InOrder(Type[] systems)
    {
        Dictionary<Type, Type[]> earlier = systems.ToDictionary(static type => type,
            static type => type.GetCustomAttributes<RunsAfterAttribute>().Select(static mark => mark.Earlier).ToArray());
        List<Type> waiting = [.. systems.OrderBy(static type => type.Name, StringComparer.Ordinal)];
        var order = new List<Type>();
        while (waiting.Count > 0)
        {
            Type next = waiting.Find(type => Array.TrueForAll(earlier[type], order.Contains)) ?? throw new InvalidOperationException(
                $"These wait for each other, or for a rule of another group: {string.Join(", ", waiting.Select(static type => type.Name))}.");
            order.Add(next);
            waiting.Remove(next);
        }
        return [.. order];
    }

    /// <summary>Creates all systems, or only some for a test.</summary>
    public void Create(IReadOnlyCollection<Type>? only = null)
    {
        if (Forgotten is { } mistake)
            throw new InvalidOperationException(mistake);
        battle.Events.FindHandlers();
        foreach ((string name, Type[] systems) in order)
        {
            groups.Add(new Group(name, [.. systems.Where(type => only == null || only.Contains(type))
                .Select(static type => (BattleSystem)Activator.CreateInstance(type, nonPublic: true)!)]));
        }
        foreach (BattleSystem system in groups.SelectMany(static group => group.Systems))
            system.Join(battle);
    }

    /// <summary>Finds one system. Somebody asks many times a tick, so it is remembered.</summary>
    public T? Find<T>() where T : BattleSystem
    {
        if (!found.TryGetValue(typeof(T), out BattleSystem? system) && All<T>().FirstOrDefault() is { } first)
            found[typeof(T)] = system = first;
        return (T?)system;
    }

    /// <summary>Finds all systems that can do something, in the order in which they run.</summary>
    public IEnumerable<T> All<T>() => groups.SelectMany(static group => group.Systems).OfType<T>();

    public void SetGroup(string name, bool enabled) =>
        (groups.Find(group => group.Name == name) ?? throw new ArgumentException($"There is no group {name}.")).Enabled = enabled;

    internal void Run()
    {
        foreach (Group group in groups)
        {
            if (!group.Enabled)
                continue;
            foreach (BattleSystem system in group.Systems)
            {
                Guard.Run(system, static (s, _) => s.Tick(), 0, battle.Log);
                if (battle.IsDisposed) // a handler has left the battle
                    return;
            }
        }
        battle.World.Playback();
    }

    sealed class Group(string name, BattleSystem[] systems)
    {
        public readonly string Name = name;
        public readonly BattleSystem[] Systems = systems;
        public bool Enabled = true;
    }
}

/// <summary>Hands the events of the last tick to their handlers.</summary>
sealed class EcsEventSystem : BattleSystem
{
    protected override void Update() => Events.Drain();
}

/// <summary>Works out where everybody really stands.</summary>
sealed class TransformSystem : BattleSystem
{
    protected override void Update() => World.Hierarchy.Place();
}

/// <summary>The group of the <see cref="BattleFrame"/> in which this rule runs, and those that are derived from it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RunsInAttribute(string group) : Attribute
{
    public string Group => group;
}

[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public abstract class RunsAfterAttribute(Type earlier) : Attribute
{
    public Type Earlier => earlier;
}

/// <summary>The rule needs what another one of its group has done in the same tick.</summary>
public sealed class AfterAttribute<T>() : RunsAfterAttribute(typeof(T)) where T : BattleSystem;
