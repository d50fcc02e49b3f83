using Microsoft.Extensions.Logging;

namespace Vornhald.Battle.Core;

/// <summary>
/// One tick of a battle: every system in its order, then everything they recorded. Many rules count on this order, so it
/// is written down here as a whole.
/// </summary>
public sealed class BattleFrame
{
    static readonly IReadOnlyDictionary<string, Type[]> Order = new OrderedDictionary<string, Type[]>
    {
        // From where everybody stands now, also in a pause.
        ["Contacts"] =
        [
            typeof(TriggerEventSystem),
        ],
        ["FirstSystems"] =
        [
            typeof(FlameOutSystem), typeof(MonsterAttraction), typeof(LevelStatisticsSystem), typeof(PointLightLogicSystem),
            typeof(OuterSystem.PropsSystem), typeof(OuterSystem.AirDropSystem), typeof(UpdateSubStitutePositionSystem),
        ],
        // What was raised since the last tick.
        ["Events"] =
        [
            typeof(EcsEventSystem),
        ],
        ["EcsParticleSystemGroup"] =
        [
            typeof(ProxyParticleSystem), typeof(SpriteSheetParticleSystem), typeof(OuterSystem.LevelStatisticsSystem),
        ],
        ["SpriteSheetRenderDataPreSystemGroup"] =
        [
            typeof(PlayAnimationSystem), typeof(SpriteSheetAnimationSystem), typeof(SpriteTransformSystem),
        ],
        // Before movement, so pictures and contacts lag one tick together.
        ["Transforms"] =
        [
            typeof(SphericalMapByMovePlayerSystem), typeof(CollapseSystem), typeof(DirectionIndicatorSystem),
            typeof(TransformSystem),
        ],
        ["DataPreSystemGroup"] =
        [
            typeof(PropsSystem), typeof(NumberSystem), typeof(QuadrantSystem), typeof(CollisionVarSystem),
            typeof(EnemyControlSystem), typeof(EndlessGrowthSystem), typeof(UniversalWeaponSystem),
            typeof(PlayerControllerSystem), typeof(OuterSystem.PlayerControllerSystem), typeof(FateCardSystem),
        ],
        ["TerrainSystemGroup"] =
        [
            typeof(FireTerrainSystem), typeof(SwampTerrainSystem), typeof(OxygenTerrainSystem),
        ],
        ["UnitLogicSystemGroup"] =
        [
            typeof(DashLogicSystem), typeof(FuseLogicSystem), typeof(GrabLogicSystem), typeof(CoinMachinSystem),
            typeof(ShellLogicSystem), typeof(EscapeLogicSystem), typeof(SkyFallsLogicSystem), typeof(AdhesionLogicSysytem),
            typeof(BlackHoleLogicSystem), typeof(HarmfulNeutralSystem), typeof(HellDevilLogicSystem),
            typeof(HurtEnemyLogicSystem), typeof(LeviathanLogicSystem), typeof(SpawnUnitLogicSystem),
            typeof(UniversalSkillSystem), typeof(WildDanceLogicSystem), typeof(FollowPathLogicSystem),
            typeof(ColorChangeLogicSystem), typeof(EnemyAttackShapeSystem), typeof(FusionDevilLogicSystem),
            typeof(OnionPrinceLogicSystem), typeof(SummonGhostLogicSystem), typeof(ParkourShockLogicSystem),
            typeof(PincerAttackLogicSystem), typeof(SelfDestructLogicSystem), typeof(SuddenStrikeLogicSystem),
            typeof(DespairShadowLogicSystem), typeof(DestroyInAreaLogicSystem), typeof(StinkFountainLogicSystem),
            typeof(BeCarriedEnemyLogicSystem), typeof(TentacleImpactLogicSystem), typeof(ProximityEffectLogicSystem),
            typeof(DropCoinWhenHurtLogicSystem), typeof(KeepDistanceWithPlayerSystem), typeof(PlayAnimWhenBirthLogicSystem),
            typeof(ContinuousImprisonLogicSystem), typeof(SwitchSpeedInRangeLogicSystem),
            typeof(AreaContinuousDamageLogicSystem), typeof(WhenHpArriveValueToEscapeSystem),
            typeof(StraightForwardAndQuitLogicSystem), typeof(GetHurtByEnemyCollisionLogicSystem),
            typeof(GenerateCarryingChampagneLogicSystem),
        ],
        ["BuffUpdateSystemGroup"] =
        [
            typeof(SpinBuffSystem), typeof(ClimbBuffSystem), typeof(DrunkBuffSystem), typeof(GlintBuffSystem),
            typeof(SplitBuffSystem), typeof(SwingBuffSystem), typeof(TrackBuffSystem), typeof(TrailBuffSystem),
            typeof(BrokenBuffSystem), typeof(FreezeBuffSystem), typeof(HidingBuffSystem), typeof(OnFireBuffSystem),
            typeof(PickUpBuffSystem), typeof(ShieldBuffSystem), typeof(CurseOfGoldSystem), typeof(ExplodeBuffSystem),
            typeof(IceRoadBuffSystem), typeof(ReboundBuffSystem), typeof(CoinChopBuffSystem), typeof(FirePathBuffSystem),
            typeof(ImprisonBuffSystem), typeof(ParabolaBuffSystem), typeof(RipplingBuffSystem), typeof(TurnBackBuffSystem),
            typeof(DizzinessBuffSystem), typeof(DragEnemyBuffSystem), typeof(InductiveBuffSystem),
            typeof(PenetrateBuffSystem), typeof(RoarPartyBuffSystem), typeof(ShockWaveBuffSystem),
            typeof(AutoMaticSlashSystem), typeof(DeathCrossBuffSystem), typeof(DropPickupBuffSystem),
            typeof(FlyingBodyBuffSystem), typeof(LastAttackBuffSystem), typeof(OnPoisonedBuffSystem),
            typeof(ParasiticBuffSysytem), typeof(PropulsionBuffSystem), typeof(QuickSpellBuffSystem),
            typeof(ScatteringBuffSystem), typeof(SonicShockBuffSystem), typeof(StickyBombBuffSystem),
            typeof(StillStateBuffSystem), typeof(TurnSprintBuffSystem), typeof(VulnerableBuffSystem),
            typeof(BackwardDefenseSystem), typeof(CoinHarvestBuffSystem), typeof(EndlessRainBuffSystem),
            typeof(HeartSeekerBuffSystem), typeof(RolePhantomBuffSystem), typeof(SpeedChangeBuffSystem),
            typeof(StaticBonusBuffSystem), typeof(TeleportingBuffSystem), typeof(WeaponShapeBuffSystem),
            typeof(WildHarvestBuffSystem), typeof(WindScatterBuffSystem), typeof(AttackChangeBuffSystem),
            typeof(AttackSprintBuffSystem), typeof(BulletLockHpBuffSystem), typeof(CreatCoinMachineSystem),
            typeof(FollowTargetBuffSystem), typeof(ImmuneRecoilBuffSystem), typeof(PoisonousFogBuffSystem),
            typeof(SelfAssemblyBuffSystem), typeof(BulletsGatherBuffSystem), typeof(ChampagneWaveBuffSystem),
            typeof(CoinDamageAddBuffSystem), typeof(DelayedFollowBuffSystem), typeof(LaunchGrenadeBuffSystem),
            typeof(ProliferationBuffSystem), typeof(ShootNeedlingBuffSystem), typeof(BackToRepulsePlaceSystem),
            typeof(CausalReversalBuffSystem), typeof(ContinuousChopBuffsystem), typeof(CyclotronSlashBuffSystem),
            typeof(DamageCalcTimeBuffSystem), typeof(DamageDropCoinBuffSystem), typeof(DevouringDropsBuffSystem),
            typeof(ExpConvertCoinBuffSystem), typeof(FollowJoyStickBuffSystem), typeof(RepulseReverseBuffSystem),
            typeof(SpiralSurroundBuffSystem), typeof(AccumulateWoundBuffSystem), typeof(AttractingEnemyBuffSystem),
            typeof(CreateBlackHoleBuffSystem), typeof(DesperateResistBuffSystem), typeof(KillToGetTempHpBuffSystem),
            typeof(MagmaProtectionBuffSystem), typeof(MovingHpControlBuffSystem), typeof(NourishingBloodBuffSystem),
            typeof(SwimmingInChampagneSystem), typeof(AdditionalAttackBuffSystem), typeof(ContinuousFiringBuffSystem),
            typeof(RecoilBuffSystem), typeof(DecelerationRingBuffSystem), typeof(JoyStickOppositeBuffSystem),
            typeof(KillEnemyCoinAddBuffSystem), typeof(MoveWithRotationBuffSystem), typeof(FireflyParasitismBuffSystem),
            typeof(LinearSpeedChangeBuffSystem), typeof(ReboundWithBulletBuffSystem), typeof(RocketBombingZoneBuffSystem),
            typeof(BeDamagedShockWaveBuffSystem), typeof(EnemyHealthControlBuffSystem),
            typeof(ShortDistanceTransportSystem), typeof(EmotionalConnectionBuffSystem),
            typeof(AmplificationBarrierBuffSystem), typeof(ChargePenetrateBulletBuffSystem),
            typeof(EnemyPercentageDamageBuffSystem), typeof(KillToExtendFanaticalBuffSystem),
            typeof(PathGeneratingParticleBuffSystem), typeof(PlayerPercentageDamageBuffSystem),
            typeof(StandToIncreaseDefenseBuffSystem), typeof(BulletSizeExtraAdditionBuffSystem),
            typeof(KillGetAdditionalAttackBuffSystem), typeof(LoseHpToIncreaseDefenseBuffSystem),
            typeof(ChampagneWaveSizeIncreaseBuffSystem), typeof(ExtraDamageToBossAndEliteBuffSystem),
            typeof(MoveToIncreaseAttackRangeBuffSystem), typeof(BeInjuredAttackToPlayerPosBuffSystem),
            typeof(BulletVolumeIncreaseDamageBuffSystem), typeof(BeInjuredReleaseRoundBulletBuffSystem),
            typeof(KillEnemyCountIncreaseDamageBuffSystem), typeof(KillToGetAdditionalFanaticalBuffSystem),
            typeof(BulletDamageIncreasesOverTimeBuffSystem), typeof(EnemyApproachAdditionalAttackBuffSystem),
        ],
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
        ["WeaponSystemGroup"] =
        [
            typeof(BellSystem), typeof(SwampSystem), typeof(FireflySystem), typeof(TornadoSystem), typeof(ChainSawSystem),
            typeof(ChampagneSystem), typeof(HolyLightSystem), typeof(RocketCatSystem), typeof(WordBladeSystem),
            typeof(LockSickleSystem), typeof(ArcGeneratorSystem), typeof(HeartlessBowSystem), typeof(WildfireThreeSystem),
            typeof(DoubleBarreledShotgunSystem),
        ],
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

    readonly BattleContext battle;
    readonly List<Group> groups = [];
    readonly Dictionary<Type, BattleSystem> found = [];

    internal BattleFrame(BattleContext battle) => this.battle = battle;

    static readonly Type[] forgotten = [.. typeof(BattleFrame).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(BattleSystem)) && !type.IsAbstract)
        .Except(Order.Values.SelectMany(static systems => systems))];

    /// <summary>Creates all systems, or only some for a test.</summary>
    public void Create(IReadOnlyCollection<Type>? only = null)
    {
        if (forgotten.Length > 0)
            throw new InvalidOperationException($"Say in {nameof(BattleFrame)} when these run: {string.Join(", ", (object[])forgotten)}.");
        battle.Events.FindHandlers();
        foreach ((string name, Type[] systems) in Order)
        {
            groups.Add(new Group(name, [.. systems.Where(type => only == null || only.Contains(type))
                .Select(static type => (BattleSystem)Activator.CreateInstance(type, nonPublic: true)!)]));
        }
        foreach (BattleSystem system in groups.SelectMany(static group => group.Systems))
            system.Join(battle);
    }

    /// <summary>Asked for many times a tick.</summary>
    public T? Find<T>() where T : BattleSystem
    {
        if (!found.TryGetValue(typeof(T), out BattleSystem? system) && All<T>().FirstOrDefault() is { } first)
            found[typeof(T)] = system = first;
        return (T?)system;
    }

    /// <summary>Those that can do something, in the order in which they run.</summary>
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
