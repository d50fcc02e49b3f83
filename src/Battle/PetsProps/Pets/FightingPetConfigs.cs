namespace Vornhald.Battle.PetsProps;

// Pets that hurt or hold creatures.

/// <summary>A whirlpool where it stood: it hurts, and draws everybody in.</summary>
public sealed class MermaidPetConfig : PetBaseConfig
{
    // These values go by the pet's level.
    public GhostWitchBuffValue Radius = new();
    /// <summary>Damage a second.</summary>
    public GhostWitchBuffValue Damage = new();
    public List<float> ForceValue = [];

    protected override float Reach => Radius.Value(Level);

    public override void SkillInvoke(BattleContext battle, Entity pet)
    {
        World world = battle.World;
        Entity hero = battle.Hero;
        Vector2 place = world.Get<Translation>(pet).XY;
        float radius = Radius.Value(Level), force = ForceValue[Level], damage = Damage.Value(Level) * (1 + world.Get<PetBehavior>(pet).AttackAddRatio);
        ShowSkill(battle, place, radius, SkillTime[Level]);
        battle.Repeat(SkillTime[Level], () =>
        {
            foreach (ref readonly QuadrantData unit in battle.Get<Quadrants>().Units.Near(place, radius))
            {
                if (unit.Entity == hero || !world.Has<Buf<DamageEvent>>(unit.Entity))
                    continue;
                if (damage != 0)
                    world.Get<Buf<DamageEvent>>(unit.Entity).Add(new DamageEvent { Attacker = hero, Damage = damage, MulByDeltaTime = true });
                world.Get<Buf<ForceEvent>>(unit.Entity).Add(new ForceEvent(force, place - unit.Pos));
            }
        });
    }
}

/// <summary>Waits until the hero is hurt, and then bursts.</summary>
public sealed class BurstFungusPetConfig : PetBaseConfig
{
    const float Swells = 1.2f, Shows = 1.5f;

    // These values go by the pet's level.
    public GhostWitchBuffValue Radius = new();
    public GhostWitchBuffValue Damage = new();
    public List<float> Repluse = [];

    public override void SkillInvoke(BattleContext battle, Entity pet) => battle.Start(async left =>
    {
        World world = battle.World;
        float Hp() => world.TryGet(battle.Hero, out HPData hp) ? hp.Hp.CurrentValue : 0;
        float before = Hp(); // he may lie fallen, or heal meanwhile
        await Wait.Until(() =>
        {
            float last = before;
            before = Hp();
            return before < last;
        }, left);
        PetBehavior behavior = world.Get<PetBehavior>(pet);
        behavior.SwitchTo(PetBehaviorType.Attack);
        behavior.NoActiveSkill = false;
        world.Put(pet, behavior);
        CreateWitchTemplate(battle, pet);
        Vector2 place = world.Get<Translation>(pet).XY;
        await CustomTask.Delay(TimeSpan.FromSeconds(Swells), left);
        float radius = Radius.Value(Level);
        Blast.Strike(battle, place, radius, Damage.Value(Level) * (1 + behavior.AttackAddRatio), null, Repluse[Level]);
        ShowSkill(battle, place, radius, Shows);
    });
}

/// <summary>A ring of crackers, one after the other.</summary>
public sealed class NianBeastPetConfig : PetBaseConfig
{
    const float Burst = 0.6f;

    // These values go by the pet's level.
    /// <summary>How wide the ring is.</summary>
    public GhostWitchBuffValue Radius = new();
    /// <summary>How far a cracker reaches.</summary>
    public GhostWitchBuffValue ExplosionRadius = new();
    public List<float> IntervalTime = [];
    /// <summary>The angle from one cracker to the next, in degrees.</summary>
    public List<float> AddDegree = [];
    public List<float> Damage = [];

    /// <summary>Whether larger crackers look larger.</summary>
    public bool ParticleRatio;

    protected override float Reach => Radius.Value(Level) + ExplosionRadius.Value(Level) / 2;

    public override void SkillInvoke(BattleContext battle, Entity pet) => battle.Start(async left =>
    {
        Vector2 center = battle.World.Get<Translation>(pet).XY;
        for (float angle = 0; angle < 360; angle += AddDegree[Level])
        {
            Vector2 place = center + EcsMath.ToVector(angle * Constant.Degree) * Radius.Value(Level);
            float radius = ExplosionRadius.Value(Level);
            battle.Particles.Create(new(SpriteSheetParticleValue.FirecrackerBomb)
            {
                Position = new(place, 0), Scale = new(ParticleRatio ? radius : 1), LifeTime = Burst,
            });
            Blast.Strike(battle, place, radius, Damage[Level], null, 0);
            await CustomTask.Delay(TimeSpan.FromSeconds(IntervalTime[Level]), left);
        }
    });
}

/// <summary>Shots that find creatures by themselves and hold them, at each new level of the hero.</summary>
public sealed class MagicianPetConfig : LevelUpPetConfig
{
    const float BetweenShots = 0.03f;

    // These values go by the pet's level.
    public GhostWitchBuffValue Damage = new();
    public GhostWitchBuffValue Num = new();
    public GhostWitchBuffValue FreezeTime = new();
    public List<float> BulletSpeed = [];
    public List<float> BulletTimer = [];

    /// <summary>The point where the shots leave the pet.</summary>
    public Vector2 Offset;

    protected override void CelebrateLevel(BattleContext battle, Entity pet) => battle.Start(async left =>
    {
        Vector2 place = battle.World.Get<Translation>(pet).XY + Offset;
        for (int i = (int)Num.Value(Level); i > 0; i--)
        {
            await CustomTask.Delay(TimeSpan.FromSeconds(BetweenShots), left); // the cards for the new level come first
            Shoot(battle, place);
        }
    });

    void Shoot(BattleContext battle, Vector2 place)
    {
        World world = battle.World;
        float angle = world.Random.NextFloat(MathF.Tau), seconds = BulletTimer[Level];
        Entity shot = battle.Particles.Create(new(SpriteSheetParticleValue.MagicianPetBullet) { Position = new(place, 0), LifeTime = seconds });
        world.Put(shot, new Rotation(angle));
        world.Put(shot, new DirectionData { Value = EcsMath.ToVector(angle) });
        world.Put(shot, new SpeedData(BulletSpeed[Level]));
        world.Put(shot, new Buffs.Track { PerSecMaxOffset = 100, Radius = 20, IsChangeRotation = true, Time = seconds });
        world.Put(shot, new MagicianBullet { Timer = seconds, Damage = Damage.Value(Level), FreezeTime = FreezeTime.Value(Level) });
        world.Put(shot, ColliderShape2D.Box(Vector2.One));
        world.Put(shot, TriggerBody.Weapon);
        world.Add<Buf<CollisionEvent>>(shot);
        world.Add<Buf<ImmuneCollision>>(shot);
    }
}

/// <summary>Holds some creatures in its beams, in which everything hurts more: bosses before elites before whoever is near.</summary>
public sealed class AuxiliaryRobotPetConfig : PetBaseConfig
{
    // These values go by the pet's level.
    public List<int> LockCount = [];
    public GhostWitchBuffValue DamageAdd = new();
    public List<float> SkillRadius = [];

    protected override float Reach => SkillRadius[Level];

    public override void SkillInvoke(BattleContext battle, Entity pet)
    {
        World world = battle.World;
        float radius = SkillRadius[Level];
        Vector2 place = world.Get<Translation>(pet).XY;
        var near = new List<(Entity Entity, int Rank, float Distance)>();
        foreach (ref readonly QuadrantData unit in battle.Get<Quadrants>().Units.Near(place, radius))
        {
            if (world.TryGet(unit.Entity, out Enemy enemy) && !world.Has<RobotLockState>(unit.Entity))
                near.Add((unit.Entity, world.Has<Boss>(unit.Entity) ? 0 : enemy.Elite ? 1 : 2, Vector2.Distance(unit.Pos, place)));
        }
        Entity[] held = [.. near.OrderBy(static unit => (unit.Rank, unit.Distance)).Take(LockCount[Level]).Select(static unit => unit.Entity)];
        foreach (Entity target in held)
        {
            world.Give(target, new Vulnerable { DamageAdd = DamageAdd.Value(Level), Time = SkillTime[Level], Creator = pet }, anew: true);
            world.Put(target, new RobotLockState { RobotEntity = pet, SkillRadiusSq = radius * radius });
            if (SkillEffectTemplate.IsValid)
                world.Put(ShowSkill(battle, place, 1, SkillTime[Level]), new RobotLine(pet, target));
        }
        world.Put(pet, new RobotLockSkill { Target0 = held.ElementAtOrDefault(0), Target1 = held.ElementAtOrDefault(1), Target2 = held.ElementAtOrDefault(2) });
    }
}
