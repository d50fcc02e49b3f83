/*
 * Builds the systems of a battle from a table of names and runs them tick by tick. Create matches
 * the names in Order with the classes that reflection finds, makes one instance for each match and
 * joins them to the battle. Run then walks the groups in table order, leaves out the disabled ones
 * and ends with the playback of the world. Create has to come first, since Run, Find, All and
 * SetGroup work on a list of groups that is empty until then. Two small systems that take their
 * own places in the table follow at the end.
 */
using Microsoft.Extensions.Logging;

namespace Vornhald.Battle.Core;

/// <summary>
/// One tick of a battle: every system in its order, then everything they recorded. Many rules count on this order, so it
/// is written down here as a whole. A name without a class is a rule that isn't built yet.
/// </summary>
public sealed class BattleFrame
{
    /// <summary>
    /// Keys are the group names that SetGroup takes; the strings must equal the class names letter
    /// for letter, so an odd spelling can only change together with its class. The dictionary has
    /// to be an ordered one, because Create takes over its sequence as the running order. A system
    /// listed twice would be created and run twice, and a group key written twice would keep only
    /// the later list.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, string[]> Order = new OrderedDictionary<string, string[]>
    {
        // From where everybody stands now, also in a pause.
        ["Contacts"] =
        [
            "TriggerEventSystem",
        ],
        ["FirstSystems"] =
        [
            "FlameOutSystem", "MonsterAttraction", "LevelStatisticsSystem", "PointLightLogicSystem",
            "OuterSystem.PropsSystem", "OuterSystem.AirDropSystem", "UpdateSubStitutePositionSystem",
        ],
        // What was raised since the last tick.
        ["Events"] =
        [
            "EcsEventSystem",
        ],
        ["EcsParticleSystemGroup"] =
        [
            "ProxyParticleSystem", "SpriteSheetParticleSystem", "OuterSystem.LevelStatisticsSystem",
        ],
        ["SpriteSheetRenderDataPreSystemGroup"] =
        [
            "PlayAnimationSystem", "SpriteSheetAnimationSystem", "SpriteTransformSystem",
        ],
        // Before movement, so pictures and contacts lag one tick together.
        ["Transforms"] =
        [
            "SphericalMapByMovePlayerSystem", "CollapseSystem", "DirectionIndicatorSystem", "TransformSystem",
        ],
        ["DataPreSystemGroup"] =
        [
            "PropsSystem", "NumberSystem", "QuadrantSystem", "CollisionVarSystem", "EnemyControlSystem",
            "EndlessGrowthSystem", "UniversalWeaponSystem", "PlayerControllerSystem", "OuterSystem.PlayerControllerSystem",
            "FateCardSystem",
        ],
        ["TerrainSystemGroup"] =
        [
            "FireTerrainSystem", "SwampTerrainSystem", "OxygenTerrainSystem",
        ],
        ["UnitLogicSystemGroup"] =
        [
            "DashLogicSystem", "FuseLogicSystem", "GrabLogicSystem", "CoinMachinSystem", "ShellLogicSystem",
            "EscapeLogicSystem", "SkyFallsLogicSystem", "AdhesionLogicSysytem", "BlackHoleLogicSystem",
            "HarmfulNeutralSystem", "HellDevilLogicSystem", "HurtEnemyLogicSystem", "LeviathanLogicSystem",
            "SpawnUnitLogicSystem", "UniversalSkillSystem", "WildDanceLogicSystem", "FollowPathLogicSystem",
            "ColorChangeLogicSystem", "EnemyAttackShapeSystem", "FusionDevilLogicSystem", "OnionPrinceLogicSystem",
            "SummonGhostLogicSystem", "ParkourShockLogicSystem", "PincerAttackLogicSystem",
            "SelfDestructLogicSystem", "SuddenStrikeLogicSystem", "DespairShadowLogicSystem",
            "DestroyInAreaLogicSystem", "StinkFountainLogicSystem", "BeCarriedEnemyLogicSystem",
            "TentacleImpactLogicSystem", "ProximityEffectLogicSystem", "DropCoinWhenHurtLogicSystem",
            "KeepDistanceWithPlayerSystem", "PlayAnimWhenBirthLogicSystem", "ContinuousImprisonLogicSystem",
            "SwitchSpeedInRangeLogicSystem", "AreaContinuousDamageLogicSystem", "WhenHpArriveValueToEscapeSystem",
            "StraightForwardAndQuitLogicSystem", "GetHurtByEnemyCollisionLogicSystem",
            "GenerateCarryingChampagneLogicSystem",
        ],
        ["BuffUpdateSystemGroup"] =
        [
            "SpinBuffSystem", "ClimbBuffSystem", "DrunkBuffSystem", "GlintBuffSystem", "SplitBuffSystem",
            "SwingBuffSystem", "TrackBuffSystem", "TrailBuffSystem", "BrokenBuffSystem", "FreezeBuffSystem",
            "HidingBuffSystem", "OnFireBuffSystem", "PickUpBuffSystem", "ShieldBuffSystem", "CurseOfGoldSystem",
            "ExplodeBuffSystem", "IceRoadBuffSystem", "ReboundBuffSystem", "CoinChopBuffSystem",
            "FirePathBuffSystem", "ImprisonBuffSystem", "ParabolaBuffSystem", "RipplingBuffSystem",
            "TurnBackBuffSystem", "DizzinessBuffSystem", "DragEnemyBuffSystem", "InductiveBuffSystem",
            "PenetrateBuffSystem", "RoarPartyBuffSystem", "ShockWaveBuffSystem", "AutoMaticSlashSystem",
            "DeathCrossBuffSystem", "DropPickupBuffSystem", "FlyingBodyBuffSystem", "LastAttackBuffSystem",
            "OnPoisonedBuffSystem", "ParasiticBuffSysytem", "PropulsionBuffSystem", "QuickSpellBuffSystem",
            "ScatteringBuffSystem", "SonicShockBuffSystem", "StickyBombBuffSystem", "StillStateBuffSystem",
            "TurnSprintBuffSystem", "VulnerableBuffSystem", "BackwardDefenseSystem", "CoinHarvestBuffSystem",
            "EndlessRainBuffSystem", "HeartSeekerBuffSystem", "RolePhantomBuffSystem", "SpeedChangeBuffSystem",
            "StaticBonusBuffSystem", "TeleportingBuffSystem", "WeaponShapeBuffSystem", "WildHarvestBuffSystem",
            "WindScatterBuffSystem", "AttackChangeBuffSystem", "AttackSprintBuffSystem", "BulletLockHpBuffSystem",
            "CreatCoinMachineSystem", "FollowTargetBuffSystem", "ImmuneRecoilBuffSystem", "PoisonousFogBuffSystem",
            "SelfAssemblyBuffSystem", "BulletsGatherBuffSystem", "ChampagneWaveBuffSystem",
            "CoinDamageAddBuffSystem", "DelayedFollowBuffSystem", "LaunchGrenadeBuffSystem",
            "ProliferationBuffSystem", "ShootNeedlingBuffSystem",
            "BackToRepulsePlaceSystem", "CausalReversalBuffSystem", "ContinuousChopBuffsystem",
            "CyclotronSlashBuffSystem", "DamageCalcTimeBuffSystem", "DamageDropCoinBuffSystem",
            "DevouringDropsBuffSystem", "ExpConvertCoinBuffSystem", "FollowJoyStickBuffSystem",
            "RepulseReverseBuffSystem", "SpiralSurroundBuffSystem", "AccumulateWoundBuffSystem",
            "AttractingEnemyBuffSystem", "CreateBlackHoleBuffSystem", "DesperateResistBuffSystem",
            "KillToGetTempHpBuffSystem", "MagmaProtectionBuffSystem", "MovingHpControlBuffSystem",
            "NourishingBloodBuffSystem", "SwimmingInChampagneSystem", "AdditionalAttackBuffSystem",
            "ContinuousFiringBuffSystem", "RecoilBuffSystem", "DecelerationRingBuffSystem",
            "JoyStickOppositeBuffSystem", "KillEnemyCoinAddBuffSystem", "MoveWithRotationBuffSystem",
            "FireflyParasitismBuffSystem", "LinearSpeedChangeBuffSystem", "ReboundWithBulletBuffSystem",
            "RocketBombingZoneBuffSystem", "BeDamagedShockWaveBuffSystem", "EnemyHealthControlBuffSystem",
            "ShortDistanceTransportSystem", "EmotionalConnectionBuffSystem", "AmplificationBarrierBuffSystem",
            "ChargePenetrateBulletBuffSystem", "EnemyPercentageDamageBuffSystem", "KillToExtendFanaticalBuffSystem",
            "PathGeneratingParticleBuffSystem", "PlayerPercentageDamageBuffSystem",
            "StandToIncreaseDefenseBuffSystem", "BulletSizeExtraAdditionBuffSystem",
            "KillGetAdditionalAttackBuffSystem", "LoseHpToIncreaseDefenseBuffSystem",
            "ChampagneWaveSizeIncreaseBuffSystem", "ExtraDamageToBossAndEliteBuffSystem",
            "MoveToIncreaseAttackRangeBuffSystem", "BeInjuredAttackToPlayerPosBuffSystem",
            "BulletVolumeIncreaseDamageBuffSystem", "BeInjuredReleaseRoundBulletBuffSystem",
            "KillEnemyCountIncreaseDamageBuffSystem", "KillToGetAdditionalFanaticalBuffSystem",
            "BulletDamageIncreasesOverTimeBuffSystem", "EnemyApproachAdditionalAttackBuffSystem",
        ],
        ["MoveSystemGroup"] =
        [
            "ORCASystem", "MoveSystem",
        ],
        ["BattleSystemGroup"] =
        [
            "PetSystem", "LifeSystem", "ForceSystem", "AttackSystem",
            "KillCountSystem", "HealingSystem", "InvulnerabilitySystem", "HitReactionSystem", "ShieldSystem",
            "FanaticismSystem", "DamageSystem", "DropSystem", "DeathSystem",
            "HpBarSystem", "AirDropSystem", "SentryGunSystem", "MagicBarrierSystem", "ParkourSystem", "RecycleSystem", "PlayerLimitSystem",
        ],
        // Rests until the battle has started.
        ["WeaponSystemGroup"] =
        [
            "BellSystem", "SwampSystem", "FireflySystem", "TornadoSystem", "ChainSawSystem", "ChampagneSystem",
            "HolyLightSystem", "RocketCatSystem", "WordBladeSystem", "LockSickleSystem", "ArcGeneratorSystem",
            "HeartlessBowSystem", "WildfireThreeSystem", "DoubleBarreledShotgunSystem",
        ],
        ["EndOfBattleGroup"] =
        [
            "RecoilLightningSystem", "EndBattleUpdateSystem",
        ],
        ["SpriteSheetRenderSystemGroup"] =
        [
            "ColorChangeSystem", "SpriteSheetUvSystem", "SpriteSheetColorSystem", "SpriteSheetMatrixSystem",
            "SkeletonSkinSystem", "SpriteSheetRenderSystem",
        ],
        ["LateSystems"] =
        [
            "DestroySystem", "EndBuffSystem",
        ],
    };

    readonly BattleContext battle;
    /// <summary>
    /// In table order, which Run, All and Find rely on. Create appends to it, so it is meant to be
    /// called once per frame object: a second call would add another set of systems and join the
    /// first set again.
    /// </summary>
    readonly List<Group> groups = [];

    internal BattleFrame(BattleContext battle) => this.battle = battle;

    /// <summary>The systems of the table that have no class yet.</summary>
    public static IEnumerable<string> Missing => Order.Values.SelectMany(static names => names).Except(Types.Keys);

    /// <summary>
    /// Found once per process, by the name used in the table. Classes in Vornhald.OuterSystem get a
    /// prefix, so that PropsSystem and OuterSystem.PropsSystem can stand side by side. Two classes
    /// that end up with the same key make ToDictionary throw, so a system's name must be unique
    /// across the other namespaces.
    /// </summary>
    static Dictionary<string, Type> Types { get; } = typeof(BattleFrame).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(BattleSystem)) && !type.IsAbstract)
        .ToDictionary(static type => type.Namespace == "Vornhald.OuterSystem" ? "OuterSystem." + type.Name : type.Name);

    /// <summary>Creates all systems that exist, or only some for a test.</summary>
    public void Create(IReadOnlyCollection<Type>? only = null)
    {
        battle.Events.FindHandlers();
        // The opposite check to Missing: classes that the table doesn't name. It looks at the
        // whole assembly even when only is given, so a test with a single system also fails on an
        // unlisted class. It comes before the loop, so no group exists yet when it throws.
        string[] unknown = [.. Types.Keys.Except(Order.Values.SelectMany(static names => names))];
        if (unknown.Length > 0)
            throw new InvalidOperationException($"Say in {nameof(BattleFrame)} when these run: {string.Join(", ", unknown)}.");
        foreach ((string name, string[] members) in Order)
        {
            var systems = new List<BattleSystem>();
            foreach (string member in members)
            {
                // A name without a class, or one that only leaves out, is passed over without an
                // error. The nonPublic argument lets a system have a parameterless constructor
                // that isn't public.
                if (Types.TryGetValue(member, out Type? type) && (only == null || only.Contains(type)))
                    systems.Add((BattleSystem)Activator.CreateInstance(type, nonPublic: true)!);
            }
            // Added even when it is empty, so SetGroup knows every name in the table, whatever was
            // created. With only TransformSystem asked for, Transforms holds one system and the
            // other groups none.
            groups.Add(new Group(name, [.. systems]));
        }
        // A second pass, so that Find sees the full set from the first Join on. DamageStep looks
        // up DamageSystem in its OnCreate, and ShieldSystem, which is such a step, stands before
        // DamageSystem in the table; joined while the groups were still being filled, it could
        // miss it.
        foreach (BattleSystem system in groups.SelectMany(static group => group.Systems))
            system.Join(battle);
    }

    /// <summary>
    /// The first match in running order, or null if none was created, as can happen when Create was
    /// given a selection. T may be a base class, too. Callers must cope with null: DamageStep then
    /// carries on as if DamageSystem were enabled.
    /// </summary>
    public T? Find<T>() where T : BattleSystem => All<T>().FirstOrDefault();

    /// <summary>Those that can do something, in the order in which they run.</summary>
    public IEnumerable<T> All<T>() => groups.SelectMany(static group => group.Systems).OfType<T>();

    /// <summary>
    /// Run reads the switch when it reaches the group. A system in BattleSystemGroup that turns off
    /// WeaponSystemGroup therefore stops it in the same tick, while one in LateSystems affects it
    /// from the next tick on. Turning off the group that is just running doesn't cut it short.
    /// </summary>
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
                // The lambda is static and gets the system as an argument, so no closure is
                // allocated for each system in each tick. The 0 only fills the state argument,
                // which the lambda ignores.
                Guard.Run(system, static (s, _) => s.Tick(), 0, battle.Log);
                // Asked after each system and not once per tick, since whatever follows would work
                // on a disposed battle. If it happens in EcsEventSystem, all groups after Events
                // are left out, and so is the playback below.
                if (battle.IsDisposed) // a handler has left the battle
                    return;
            }
        }
        // Reached even if all groups are disabled, but not when the battle was disposed during the
        // tick.
        battle.World.Playback();
    }

    sealed class Group(string name, BattleSystem[] systems)
    {
        public readonly string Name = name;
        public readonly BattleSystem[] Systems = systems;
        /// <summary>
        /// Groups start enabled, so WeaponSystemGroup, too, rests only after a call to SetGroup.
        /// </summary>
        public bool Enabled = true;
    }
}

/// <summary>Hands the events of the last tick to their handlers.</summary>
sealed class EcsEventSystem : BattleSystem
{
    /// <summary>
    /// Events raised by a group further down, such as BattleSystemGroup, wait for this call in the
    /// next tick.
    /// </summary>
    protected override void Update() => Events.Drain();
}

/// <summary>Works out where everybody really stands.</summary>
sealed class TransformSystem : BattleSystem
{
    /// <summary>
    /// MoveSystem runs later in the tick, so the steps it makes show up in these places one tick
    /// afterwards.
    /// </summary>
    protected override void Update() => World.Hierarchy.Place();
}
