using Tests.Battle.Director;

namespace Tests.Battle.Enemies;

/// <summary>What may come between a creature and the hero whom it holds.</summary>
public enum EndOfHold
{
    CreatureFalls,
    CreatureIsSwallowed,
    HeroIsCarriedOff,
}

/// <summary>A creature, one that stands beside it, and a hero who stands still: what happens to them.</summary>
sealed class CreatureScene : IDisposable
{
    const float Beside = 5, Rooted = 0.5f, RedBefore = 0.2f, Underway = 0.3f;

    /// <summary>A creature that only walks.</summary>
    readonly EnemyDataConfig common = Database.Get<EnemyDatabase>().Values.SelectMany(static kind => kind.EnemyDataConfigs)
        .First(static variant => variant is { IsElite: false, IgnoreObstacle: false, AIVariable: null, UnitLogicVariables.Count: 0 });
    readonly HeadlessBattle battle;
    readonly World world;
    readonly Entity creature, neighbour, skill;
    readonly SkillEntityData? begun;
    readonly HashSet<Entity> called = [];
    Vector2 hero, last;
    float sinceRed = float.MaxValue;
    bool isHurtByCalled, isWarned;

    public CreatureScene(HeadlessBattle battle, CreatureDeed deed, Vector2 hero, Vector2 place)
    {
        (this.battle, this.hero, world, last) = (battle, hero, battle.World, place);
        foreach (Entity old in world.Query<Enemy>().ToList().Concat(world.Query<SpriteSheetParticleData>().ToList()))
            world.Destroy(old);
        world.Remove<Imprison>(battle.Hero);
        world.Remove<SpeedChange>(battle.Hero);
        world.Get<Translation>(battle.Hero).XY = hero;
        battle.Play(BattleClock.Tick);
        foreach (Entity plant in world.Query<HarmfulNeutral>().ToList())
            world.Destroy(plant); // one bite fells small fry
        creature = Call(deed.Variant, place);
        neighbour = Call(common, place + Vector2.UnitX);
        world.Get<AttackData>(neighbour).Atk = 0;
        world.Add<BossAppearance>(creature); // or the battle would wait for his entrance
        if (world.TryGet(creature, out Buf<SkillEntityData> skills))
        {
            if (deed.Skill != null)
            {
                begun = skills[deed.SkillIndex];
                skill = Begin(skills[deed.SkillIndex]);
            }
            world.Put(creature, new Buf<SkillEntityData>()); // it has nothing else in mind
        }
        battle.Steer = Look;
    }

    Entity Call(EnemyDataConfig variant, Vector2 place) =>
        battle.Director.Night.Creatures.GenerateEnemy(variant.Guid, place, new LockPlayEnemySpawnDir { UpdatePlayerPos = true });

    Entity Begin(SkillEntityData begun)
    {
        foreach (UnitLogicEffective logic in (UnitLogicEffective[])[begun.Effective1, begun.Effective2, begun.Effective3])
        {
            if (logic is { IsValid: true, EffectiveObject: EffectiveObject.Default })
                world.Remove<Disabled>(begun.MainEntity);
            else if (logic.IsValid)
                world.Get<Buf<ActingOnEntityUnitLogic>>(begun.MainEntity).Add(new(creature, logic.ComponentType));
        }
        return begun.MainEntity;
    }

    public void Dispose() => battle.Steer = static _ => Vector2.Zero;

    /// <summary>Ticks in which its touch hurt him, and in which something else of it did.</summary>
    public int Touches { get; private set; }
    public int Strikes { get; private set; }
    /// <summary>How near it came in a rush.</summary>
    public float RushedTo { get; private set; } = float.PositiveInfinity;
    public float Distance => Vector2.Distance(last, hero);
    public float Reach => world.TryGet(creature, out AttackData attack) ? attack.Reach(0) : 0;
    public float Way { get; private set; }
    /// <summary>How often it was somewhere else all at once.</summary>
    public int Jumps { get; private set; }
    public float Seconds { get; private set; }
    public bool HadShell { get; private set; }
    public bool IsGone => !world.Exists(creature);
    public bool IsHurt => world.TryGet(creature, out HPData hp) && hp.Hp.FillAmount < 1;
    public bool IsNeighbourHurt { get; private set; }
    public bool HasNoNeighbour => !world.Exists(neighbour);
    public bool IsHeroHeld { get; private set; }
    public bool IsHeroSlow { get; private set; }
    public float HeroDrawn { get; private set; }
    /// <summary>A skill has struck him on bare ground.</summary>
    public bool IsUnannounced { get; private set; }
    public bool Has<T>() where T : struct => world.Has<T>(creature);
    public bool Lies<T>() where T : struct => !world.Query<T>().IsEmpty;

    /// <summary>Whether others came for its sake. Most of them are upon the hero, or ride on it.</summary>
    public bool IsCalledUpon
    {
        get
        {
            Entity[] here = [.. called.Where(battle.World.Exists)];
            return here.Length > 0 && (isHurtByCalled
                && 2 * here.Count(other => IsRooted(other) || Vector2.Distance(world.Get<Translation>(other).XY, hero) < Beside) >= here.Length
                || Array.TrueForAll(here, world.Has<BeCarriedEnemy>));
        }
    }

    bool IsRooted(Entity other) => world.Get<SpeedData>(other).Value < Rooted && !world.Has<Fall>(other) && !world.Has<Parabola>(other);

    public void Hurt(float share) =>
        world.Get<Buf<DamageEvent>>(creature).Add(new DamageEvent { Attacker = battle.Hero, Damage = share * world.Get<HPData>(creature).Hp.MaxValue.Value });

    public override string ToString() =>
        $"{Touches} touches, {Strikes} strikes, {called.Count} others, rushed to {RushedTo:0.0} m (reach {Reach:0.0}), {Way:0.0} m of way"
        + (IsGone ? ", gone" : $", {Distance:0.0} m away after {Jumps} jumps");

    /// <summary>The hero is far away all at once.</summary>
    public void Leave() => hero += new Vector2(30, 70);

    /// <summary>Whether he can walk as ever soon after that.</summary>
    public bool LetsGo(EndOfHold end)
    {
        const float Longest = 8;
        if (end == EndOfHold.HeroIsCarriedOff)
            Leave();
        else if (end == EndOfHold.CreatureFalls && !world.Has<Boss>(creature) && !world.Has<SmallBoss>(creature)) // the night would end with them
            world.Add<Dead>(creature);
        else
            world.Add<Destroy>(creature);
        for (float seconds = 0; seconds < Longest && IsHeroBound; seconds += 0.1f)
            battle.Play(0.1f);
        return !IsHeroBound;
    }

    /// <summary>What it goes on with while it is frozen or stunned, or where it goes in a cage. Null if nothing.</summary>
    public string? Rests<T>(T status, float seconds) where T : struct, IBuffData
    {
        world.Put(creature, status);
        if (begun is { } one)
        {
            var skills = new Buf<SkillEntityData>();
            skills.Add(one);
            world.Put(creature, skills); // which rest with him
        }
        battle.Play(Underway);
        foreach (ComponentType effect in (ComponentType[])[ComponentTypes.Of(typeof(Imprison)), ComponentTypes.Of(typeof(SpeedChange))])
            world.Remove(battle.Hero, effect);
        (IsHeroHeld, IsHeroSlow, IsNeighbourHurt) = (false, false, false);
        (int touches, int strikes, int others, float way, float drawn, bool wasAlone) = (Touches, Strikes, called.Count, Way, HeroDrawn, HasNoNeighbour);
        battle.Play(seconds);
        if (Way - way > Rooted)
            return $"goes {Way - way:0.0} m";
        if (status is Imprison)
            return null;
        return called.Count > others ? $"calls {called.Count - others}"
            : HeroDrawn - drawn > Rooted ? $"draws him {HeroDrawn - drawn:0.0} m"
            : IsHeroHeld ? "holds him" : IsHeroSlow ? "slows him down"
            : Touches > touches && status is Freeze ? $"touches him {Touches - touches} times"
            : others > 0 ? null // those go on
            : Strikes > strikes ? $"strikes him {Strikes - strikes} times"
            : IsNeighbourHurt || HasNoNeighbour && !wasAlone ? "hurts others" : null;
    }

    bool IsHeroBound => world.Has<SpeedChange>(battle.Hero) && !IsInMud
        || Array.Exists(HoldsAttribute.All, status => world.Has(battle.Hero, ComponentTypes.Of(status)));

    /// <summary>There he is slow whatever a creature does.</summary>
    bool IsInMud => world.Query<SwampTerrain, TerrainData>().ToList().Exists(mud =>
    {
        Vector2 away = Vector2.Abs(world.Get<LocalToWorld>(mud).Position - hero);
        return Math.Max(away.X, away.Y) < world.Get<TerrainData>(mud).Radius;
    });

    /// <summary>Notes in each tick what the creature does.</summary>
    Vector2 Look(HeadlessBattle _)
    {
        Seconds += BattleClock.Tick;
        ref Translation stands = ref world.Get<Translation>(battle.Hero);
        bool escorts = Has<NoActivityCoinDrop>();
        if (escorts)
            hero = stands.XY;
        HeroDrawn += Vector2.Distance(stands.XY, hero);
        foreach (Entity other in battle.Director.Night.Creatures.Fighting.ToList())
        {
            if (other == creature || other == neighbour)
                continue;
            called.Add(other);
            if (IsRooted(other))
                hero = world.Get<Translation>(other).XY; // he treads on what can't come to him
        }
        List<RedGround> reds = RedGround.In(world);
        if (!isWarned && !skill.IsNull && reds.Count > 0)
        {
            isWarned = true; // what is announced must come
            hero = reds.Select(red => red.Foot + red.Way / 2 + (hero - red.Foot).Direction() * red.Radius / 2).MinBy(red => Vector2.Distance(red, hero));
        }
        stands.XY = hero;
        IsHeroHeld |= world.Has<Imprison>(battle.Hero);
        IsHeroSlow |= world.Has<SpeedChange>(battle.Hero);
        sinceRed = reds.Exists(red => red.Holds(hero)) ? 0 : sinceRed + BattleClock.Tick;
        foreach (ref readonly DamageEvent hit in world.Get<Buf<DamageEvent>>(battle.Hero).Span)
        {
            if (hit.Damage <= 0)
                continue;
            if (called.Contains(hit.Attacker))
                isHurtByCalled = true;
            else if (hit.Attacker == creature && !hit.IsEnemySkillDamage)
                Touches++;
            else if (hit.IsEnemySkillDamage || world.Has<SkillData>(hit.AttackerBullet)) // the ground may hurt him, too
            {
                Strikes++;
                IsUnannounced |= !skill.IsNull && sinceRed > RedBefore && !IsHeroHeld;
            }
        }
        IsNeighbourHurt |= world.TryGet(neighbour, out Buf<DamageEvent> hits) && hits.Count > 0;
        if (!world.TryGet(creature, out Translation place))
            return Vector2.Zero;
        HadShell |= world.Has<Shell>(creature);
        if (Vector2.Distance(place.XY, last) > Beside)
            Jumps++;
        Way += Vector2.Distance(place.XY, last);
        last = place.XY;
        if (world.TryGet(creature, out Dashing rush) && rush.Stage != DashStage.WindUp)
            RushedTo = Math.Min(RushedTo, Vector2.Distance(place.XY, hero));
        return escorts ? (last + world.Get<DirectionData>(creature).Value - hero).Direction() : Vector2.Zero; // he walks before a cart
    }
}
