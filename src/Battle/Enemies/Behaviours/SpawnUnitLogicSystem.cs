namespace Vornhald.Battle.Enemies;

/// <summary>Spawners are few, so they bring their creatures on the main thread, at once.</summary>
sealed class SpawnUnitLogicSystem : UnitLogicSystem<SpawnUnit>
{
    const int Attempts = 26;
    const float WarningRadius = 10, WarningLasts = 1, ShoulderHeight = 0.7f;

    readonly List<Entity> spawners = [];
    Query living = null!;
    Vector2 view;

    protected override void OnCreate() =>
        living = World.Query([typeof(SpawnUnit), typeof(SpawnUnitSource), typeof(LocalToWorld)],
            [typeof(Dead), typeof(Destroy), typeof(SpawnUnitWhenDead), .. Resting.Marks]);

    /// <summary>A pass of its own, as this rule rests while all others are frozen: a body lies there until its company has come.</summary>
    [EvenAtRest, All<Dead>, None<Destroy>, SingleThread]
    void Fall(Job j, in SpawnUnit _) => spawners.Add(j.Self);

    protected override void Update()
    {
        spawners.Clear();
        living.Collect(spawners);
        base.Update();
        view = Services.CameraControl.Field + new Vector2(2 * Places.Unseen);
        foreach (var spawner in spawners)
        {
            if (World.Has<Dead>(spawner) && !SpawnsWhenDead(spawner))
                World.Remove<SpawnUnit>(spawner);
            else
                Advance(spawner);
        }
    }

    bool SpawnsWhenDead(Entity spawner) => World.TryGet(spawner, out SpawnUnitWhenDead end)
        && (!end.OnlyLifeRunOut || World.TryGet(spawner, out LifeData life) && life.Timer >= life.MaxLife
            && World.TryGet(spawner, out HPData hp) && hp.Hp.CurrentValue > 0);

    void Advance(Entity spawner)
    {
        var spawn = World.Get<SpawnUnit>(spawner);
        var owner = World.TryGet(spawner, out Parent parent) ? parent.Value : spawner;
        if (owner != spawner && World.Has<Dead>(owner))
            return; // his skills end in this very tick
        var place = World.Get<LocalToWorld>(spawner).Position;
        float distance = Vector2.Distance(place, HeroPos);
        if (spawn.GeneratedInDistance && (distance <= spawn.GeneratedDis.X || distance >= spawn.GeneratedDis.Y))
            return;

        if (spawn.WaitAnimFinish)
        {
            Cast(owner, ref spawn);
            spawn.WaitAnimFinish = spawn.IsCasting;
            World.Get<SpawnUnit>(spawner) = spawn;
            if (!spawn.IsCasting)
                Complete(spawner);
            return;
        }
        spawn.Timer -= Dt;
        if (spawn.WarningAreaType != WarningAreaType.None && !spawn.GeneratedWarning && spawn.Timer <= spawn.WarningTime)
        {
            spawn.GeneratedWarning = true;
            Events.Raise(new CreateWarningEvent(
                spawn.WarningAreaType, default, WarningRadius, spawn.WarningTime + WarningLasts));
        }
        bool isDue = spawn.Timer <= 0 && Cast(owner, ref spawn);
        World.Get<SpawnUnit>(spawner) = spawn;
        if (isDue)
            SpawnBatch(spawner, owner, place, spawn);
    }

    /// <summary>Plays the animation of the owner; true once the batch may come.</summary>
    bool Cast(Entity owner, ref SpawnUnit spawn)
    {
        if (spawn.AnimId == 0 || spawn.PlayAnimState == PlaySpawnAnimState.None
            || !World.Has<SpriteSheetAnimatorData>(owner))
            return true;
        if (!spawn.IsCasting)
        {
            (spawn.IsCasting, spawn.AnimTimer) = (true, 0);
            World.Put(owner, new PlayAnim(spawn.AnimId));
            if (spawn.StopWhenPlay)
                World.Add<StopMove>(owner);
            return spawn.PlayAnimState == PlaySpawnAnimState.Meanwhile;
        }
        spawn.AnimTimer += Dt;
        bool played = spawn.PlayAnimTime > 0
            ? spawn.AnimTimer > spawn.PlayAnimTime
            : World.TryGet(owner, out SpriteIndex frame) && frame.IsPlayEnd
                || World.Get<SpriteSheetAnimatorData>(owner).AnimationIndex != spawn.AnimId; // it does something else by now
        if (!played)
            return false;
        spawn.IsCasting = false;
        World.Put(owner, new PlayAnim(Animations.Walk));
        World.Remove<StopMove>(owner);
        return spawn.PlayAnimState == PlaySpawnAnimState.Before;
    }

    void SpawnBatch(Entity spawner, Entity owner, Vector2 place, SpawnUnit spawn)
    {
        var source = World.Get<SpawnUnitSource>(spawner).Value;
        var facing = World.TryGet(owner, out DirectionData direction) ? direction.Value : Vector2.Zero;
        if (spawn.Offset != Vector2.Zero && facing != Vector2.Zero)
            place += spawn.Offset.Rotate(facing.Angle());
        Show(spawn.CastFrontParticleParam, Constant.FrontLayer, owner);
        Show(spawn.CastBackParticleParam, Constant.EnemyBackLayer, owner);

        if (source.EnemyGuid != null && !(spawn.SpecialOnlySpawnOnce && spawn.CurSpawnCount > 0))
            Spawn(source.EnemyGuid, source, place, Vector2.Zero, spawn);
        bool isDone = false;
        for (int i = 0; i < spawn.PerEnemySpawnCount && !isDone; i++)
        {
            if (Weighted.Pick(source.SpawnParams, static creature => creature.Weight, ref World.Random) is not { } creature)
                break;
            var (center, offset) = FindPlace(source, place, facing, spawn);
            var unit = Spawn(creature, source, center + offset, offset, spawn);
            Mark(unit, owner, spawn);
            isDone = ++spawn.CurSpawnCount >= spawn.SpawnMaxLimit;
        }
        spawn.Timer = World.Random.NextFloat(spawn.SpawnInterval.X, spawn.SpawnInterval.Y);
        if (isDone) // whoever still points walks on when he has done so
            (spawn.CurSpawnCount, spawn.GeneratedWarning, spawn.WaitAnimFinish) = (0, false, spawn.IsCasting);
        World.Get<SpawnUnit>(spawner) = spawn;
        if (isDone && !spawn.IsCasting)
            Complete(spawner);
    }

    void Complete(Entity spawner)
    {
        if (World.Has<PincerAttack>(spawner))
        {
            World.Get<SpawnUnit>(spawner).Timer = float.MaxValue; // it lets the hero go first, and nobody else comes until then
            return;
        }
        if (World.Has<DisableWhenComplete>(spawner))
            World.Add<Disabled>(spawner);
        else
            World.Remove<SpawnUnit>(spawner);
    }

    (Vector2 Center, Vector2 Offset) FindPlace(
        SpawnUnitLogicVariable source, Vector2 place, Vector2 facing, in SpawnUnit spawn)
    {
        var field = new SpawnField(spawn.RelativePlayer ? HeroPos : place, view, Map);
        for (int i = 1; ; i++)
        {
            var offset = spawn.FaceToPlayer
                ? facing.Direction() * spawn.DistanceToParent
                : source.EnemySpawnShape.GetRandomPos(ref World.Random, view);
            var center = source.EnemySpawnCenter.GetCenter(ref World.Random, field);
            if (i == Attempts || !Map.Valid || Map.IsWalkable(center + offset))
                return (center, offset);
        }
    }

    Entity Spawn(EnemyParam creature, SpawnUnitLogicVariable source, Vector2 place, Vector2 offset, in SpawnUnit spawn)
    {
        var template = Services.EnemySpawn.FindTemplate(creature.DataGuid);
        if (template.IsNull)
            return Entity.Null;
        var unit = World.Spawn(template);
        World.Put(unit, new Translation(place, place.Y * Constant.YRatio));
        source.EnemySpawnDir.SetDir(World, unit, offset, ref World.Random);
        // What is called leaves nothing, or who lets it come would grow rich. A thief brings his purse wherever he comes from.
        if (creature.GetEnemyDataConfig() is (_, { DropConfigs: [ActivityCoinInGameDropConfig purse] }))
            purse.SetDropData(World, unit, 1);
        Show(spawn.BackParticleParam, Constant.EnemyBackLayer, unit);
        Show(spawn.FrontParticleParam, Constant.FrontLayer, unit);
        return unit;
    }

    void Mark(Entity unit, Entity owner, SpawnUnit spawn)
    {
        if (spawn.CarryUnit)
        {
            World.Put(unit, new BeCarriedEnemy { ParentEntity = owner, Duration = MathUtility.Infinity });
            if (World.TryGet(owner, out BoneData body) && World.TryGet(owner, out SpriteTransform picture))
                World.Get<Translation>(unit).Y += body.HeadPos.Y * picture.Scale * ShoulderHeight;
        }
        if (spawn.FollowParent)
            World.Put(unit, new UpdateDirByEntity { TargetEntity = owner });
        if (spawn.RandomLifeTime)
            World.Put(unit, new LifeData(World.Random.NextFloat(spawn.RandomLifeRange.X, spawn.RandomLifeRange.Y)));
        if (!spawn.AddUnitScale)
            return;
        if (World.Has<AttackData>(unit))
            World.Get<AttackData>(unit).AttackRange *= spawn.AddUnitScaleRatio;
        if (World.Has<SpriteTransform>(unit))
            World.Get<SpriteTransform>(unit).Scale *= spawn.AddUnitScaleRatio;
    }

    void Show(in ParticleParam particle, float depth, Entity parent)
    {
        if (particle.IsValid)
            Particles.Create(new(particle) { Position = new(0, 0, depth), Parent = parent, IgnoreZ = true });
    }
}
