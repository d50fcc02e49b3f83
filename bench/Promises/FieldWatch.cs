using Tests.Battle.Director;

namespace Bench.Promises;

/// <summary>Looks at the field in each tick: who is hit, by what and how hard, what flies, and how the hero fares.</summary>
sealed class FieldWatch(HeadlessBattle battle, Crowd crowd, WeaponDetail held)
{
    const int LeastPickups = 40, TicksFromLookToLook = 6;
    /// <summary>Where a shot can't begin, and how far none flies in a tick.</summary>
    const float FarAway = 30, Leap = 5;
    static readonly Type[] statuses =
        [.. typeof(BattleSystem).Assembly.GetTypes().Where(static type => type.IsValueType && typeof(IBuffData).IsAssignableFrom(type))];

    readonly World world = battle.World;
    readonly Sight sight = new();
    readonly Dictionary<string, double> sums = [];
    readonly Dictionary<Entity, Shot> shots = [];
    readonly HashSet<Entity> pickups = [], coinsSeen = [];
    /// <summary>What a shot has left on its way while it was looked at.</summary>
    readonly HashSet<Entity> laid = [];
    readonly Query flying = battle.World.Query<EquipmentLogicData, LocalToWorld>(), lying = battle.World.Query<Coin, Translation>(),
        trails = battle.World.Query([typeof(LocalToWorld)], any: [typeof(PathGeneratingParticleTrigger), typeof(ChampagneBulletData)]);
    readonly Dictionary<Type, (Query Creatures, Query Hero)> holders = statuses.ToDictionary(static status => status,
        status => (battle.World.Query([status, typeof(Enemy)]), battle.World.Query([status, typeof(Player)])));
    readonly float coins = battle.Gains.Coin;
    readonly Dictionary<float, int> firstHits = [];
    readonly List<float> pausesOfDashes = [], pausesOfFrenzies = [];
    float weakestBlow = float.MaxValue, greatestWeakness, hardestHit, softestHit = float.MaxValue, sinceDash = -1, sinceFrenzy = -1, dashing;
    int ticks;
    float hurt = battle.World.Get<DefenseData>(battle.Hero).TotalHit;
    Vector2 before = battle.World.Get<Translation>(battle.Hero).XY;

    sealed class Shot
    {
        public Vector2 Last;
        public float Way, Size, Reach;
        public int Ticks, LastTick, Look, Hits;
        public bool IsWhole;
    }

    void Sum(string name, double value) => sums[name] = sums.GetValueOrDefault(name) + value;

    public void Note(string happened) => Sum(happened, 1);

    public void Look()
    {
        Vector2 hero = world.Get<Translation>(battle.Hero).XY;
        LookAtHero(hero);
        foreach (Entity shot in flying.ToList())
            LookAtShot(shot, hero);
        foreach (Entity creature in crowd.Living.Where(world.Exists))
            LookAtHits(creature);
        foreach (Entity bystander in crowd.Bystanders)
        {
            foreach (ref readonly DamageEvent hit in world.Get<Buf<DamageEvent>>(bystander).Span)
            {
                if (!shots.ContainsKey(hit.AttackerBullet) && !laid.Contains(hit.AttackerBullet)) // else it has flown there before our eyes
                    sight.Oddities.Add($"hit somebody {Vector2.Distance(hero, world.Get<Translation>(bystander).XY) / 10:0}0 away");
            }
        }
        if (ticks++ % TicksFromLookToLook == 0)
        {
            foreach (var (status, (creatures, heroes)) in holders)
            {
                Sum($"{status.Name} on creatures", creatures.Count * TicksFromLookToLook);
                Sum($"{status.Name} on the hero", heroes.Count * TicksFromLookToLook);
            }
            foreach (Entity left in trails.ToList())
            {
                if (!laid.Contains(left) && shots.Values.Any(shot => shot.LastTick >= ticks - TicksFromLookToLook
                    && Vector2.Distance(shot.Last, world.Get<LocalToWorld>(left).Position) < Leap))
                    laid.Add(left);
            }
            Sum("bubbles", world.TryGet(battle.Hero, out Buf<ShieldEvent> bubbles) ? bubbles.Count * TicksFromLookToLook * BattleClock.Tick : 0);
            StrewPickups(hero);
            foreach (Entity coin in lying.ToList())
            {
                if (coinsSeen.Add(coin) && !pickups.Contains(coin))
                    Sum("worth of new coins", world.Get<Coin>(coin).Count);
            }
        }
        crowd.Restore();
    }

    void LookAtHero(Vector2 hero)
    {
        bool isFrenzied = world.Has<FanaticismStatus>(battle.Hero);
        if (isFrenzied && sinceFrenzy > 0)
            pausesOfFrenzies.Add(sinceFrenzy);
        sinceFrenzy = isFrenzied ? 0 : sinceFrenzy >= 0 ? sinceFrenzy + BattleClock.Tick : -1;
        float step = Vector2.Distance(hero, before);
        Sum("way of the hero", step);
        before = hero;
        if (world.Has<TurnSprintStartDash>(battle.Hero))
        {
            if (sinceDash > 0)
                pausesOfDashes.Add(sinceDash);
            sinceDash = 0;
            dashing += BattleClock.Tick;
            Sum("way in dashes", step);
        }
        else if (sinceDash >= 0)
        {
            sinceDash += BattleClock.Tick;
        }
        float now = world.Get<DefenseData>(battle.Hero).TotalHit;
        Sum("hurts of the hero", now - hurt);
        hurt = now;
        foreach (ref readonly RestoreHpEvent healing in world.Get<Buf<RestoreHpEvent>>(battle.Hero).Span)
            Sum("healing of the hero", healing.Value);
        ref HPData health = ref world.Get<HPData>(battle.Hero);
        float full = health.Hp.MaxValue.Value * crowd.HeroHealth;
        Sum("health lost", Math.Max(0, full - health.Hp.CurrentValue));
        Sum("borrowed health", health.CurTmpHp * BattleClock.Tick);
        health.Hp.CurrentValue = full;
    }

    void LookAtShot(Entity shot, Vector2 hero)
    {
        if (world.Get<EquipmentLogicData>(shot).EquipmentEntity is { IsNull: false } owner && owner != held.WeaponEntity)
            return;
        LocalToWorld place = world.Get<LocalToWorld>(shot);
        if (!shots.TryGetValue(shot, out Shot? known))
        {
            shots[shot] = new Shot
            {
                IsWhole = ticks > 0,
                Look = world.Get<EquipmentData>(shot).ParticleParam.Id
            }; // it stands in its place from the next tick on
            return;
        }
        float away = Vector2.Distance(place.Position, hero);
        float step = known.Ticks++ == 0 ? 0 : Vector2.Distance(place.Position, known.Last);
        known.Way += step;
        if (known is { Ticks: 1, IsWhole: true } && away > FarAway) // else it has flown there while nobody looked yet
            sight.Oddities.Add($"a shot began {away / 10:0}0 away");
        else if (step > Leap && away > FarAway)
            sight.Oddities.Add($"a shot leapt {step:0}, to {away / 10:0}0 away");
        known.Last = place.Position;
        known.LastTick = ticks;
        known.Size = Math.Max(known.Size, new Vector2(place.Value.M11, place.Value.M12).Length());
        known.Reach = Math.Max(known.Reach, away);
    }

    void LookAtHits(Entity creature)
    {
        float weakness = world.TryGet(creature, out Vulnerable vulnerable) ? vulnerable.DamageAdd : 0;
        greatestWeakness = Math.Max(greatestWeakness, weakness);
        weakestBlow = Math.Min(weakestBlow, world.Get<AttackData>(creature).Touch);
        bool isElite = world.Get<Enemy>(creature).Elite;
        foreach (ref readonly DamageEvent hit in world.Get<Buf<DamageEvent>>(creature).Span)
        {
            float damage = new DamageFactors
            {
                Vulnerability = weakness, Time = hit.MulByDeltaTime ? BattleClock.Tick : 1,
                AgainstElites = isElite && world.TryGet(hit.AttackerBullet, out ExtraDamageToBossAndElite extra) ? extra.DamageIncrease : 0,
            }.Apply(hit.Damage);
            Sum("damage", damage);
            if (hit.Attacker != held.WeaponEntity)
                Sum("damage by others", damage);
            bool isOfGround = hit is { DamageColdDown: 0, RepulseForce: 0 };
            if (isOfGround || hit.Attacker != held.WeaponEntity && !shots.ContainsKey(hit.AttackerBullet))
                continue;
            if (shots.TryGetValue(hit.AttackerBullet, out Shot? shot) && shot.Hits++ == 0)
            {
                float rounded = MathF.Round(damage, 1);
                firstHits[rounded] = firstHits.GetValueOrDefault(rounded) + 1;
            }
            hardestHit = Math.Max(hardestHit, damage);
            softestHit = Math.Min(softestHit, damage);
            Sum("hits", 1);
            Sum("damage of shots", damage);
            Sum("push", hit.RepulseForce);
        }
    }

    /// <summary>Strews pickups, so that there is always something to be fetched.</summary>
    void StrewPickups(Vector2 hero)
    {
        foreach (Entity gone in pickups.Where(pickup => !world.Exists(pickup)).ToList())
        {
            pickups.Remove(gone);
            Sum("fetched", 1);
        }
        while (pickups.Count < LeastPickups)
        {
            Vector2 place = hero + EcsMath.ToVector(world.Random.NextFloat(0, 2 * MathF.PI)) * world.Random.NextFloat(3.2f, 14);
            pickups.Add(pickups.Count % 2 == 0
                ? battle.Battle.Particles.CreatePickup(world, new ParticleParam((int)SpriteSheetParticleValue.Exp1), place, new Exp { Count = 1 })
                : battle.Battle.Particles.CreatePickup(world, new ParticleParam((int)SpriteSheetParticleValue.Coin), place, new Coin { Count = 1 }));
        }
    }

    public Sight Finish()
    {
        double seconds = ticks * BattleClock.Tick, hits = Math.Max(1, sums.GetValueOrDefault("hits"));
        sight["damage of a hit"] = sums.GetValueOrDefault("damage of shots") / hits;
        sight["push of a hit"] = sums.GetValueOrDefault("push") / hits;
        if (hardestHit > 0)
            (sight["hardest hit"], sight["softest hit"], sight["usual first hit"]) = (hardestHit, softestHit, firstHits.MaxBy(static hits => hits.Value).Key);
        (sight["greatest weakness"], sight["weakest blow"]) = (greatestWeakness, Math.Min(weakestBlow, 100));
        if (dashing > 0)
            sight["pace of a dash"] = sums["way in dashes"] / dashing;
        if (pausesOfDashes.Count > 0)
            sight["pause after a dash"] = pausesOfDashes.Average();
        if (pausesOfFrenzies.Count > 0)
            sight["pause after a frenzy"] = pausesOfFrenzies.Average();
        sums.Remove("way in dashes");
        sums.Remove("damage of shots");
        sums.Remove("push");
        foreach (var (name, sum) in sums)
            sight[name.Contains(" on ") ? name : $"{name} a second"] = sum / (name.Contains(" on ") ? ticks : seconds);
        sight["fallen a second"] = crowd.Fallen / seconds;
        sight["drawn a second"] = crowd.Drawn / seconds;
        sight["coins a second"] = (battle.Gains.Coin - coins) / seconds;
        Shot[] flown = [.. shots.Values.Where(static shot => shot.Ticks > 1)];
        sight["shots a second"] = flown.Length / seconds;
        if (flown.Length > 0)
        {
            // What comes of a shot, or goes along with it, isn't what a text calls one.
            int look = world.Get<EquipmentData>(held.WeaponEntity).ParticleParam.Id;
            Shot[] own = flown.Any(shot => shot.Look == look) ? [.. flown.Where(shot => shot.Look == look)] : flown;
            sight["size of shots"] = own.Average(static shot => shot.Size);
            sight["pace of shots"] = flown.Average(static shot => shot.Way / (shot.Ticks * BattleClock.Tick));
            sight["largest shot"] = flown.Max(static shot => shot.Size);
            // Shots whose beginning or end nobody saw are left out: they would say less than they are.
            Shot[] whole = [.. own.Where(shot => shot.IsWhole && shot.LastTick < ticks - 1)];
            sight["life of shots"] = (whole.Length > 0 ? whole : own).Average(static shot => shot.Ticks * BattleClock.Tick);
            sight["reach of shots"] = flown.Average(static shot => shot.Reach);
        }
        float pause = world.Get<EquipmentData>(held.WeaponEntity).ColdDown.Value;
        sight["attacks a second"] = pause > 0 ? 1 / pause : 0;
        NoteHero();
        return sight;
    }

    void NoteHero()
    {
        Player player = world.Get<Player>(battle.Hero);
        HPData health = world.Get<HPData>(battle.Hero);
        foreach (var (name, value) in (ReadOnlySpan<(string, float)>)[("luck", player.Lucky.Value), ("reach for things", player.PickRange.Value),
            ("more coins", player.CoinAddition.Value), ("more experience", player.ExpAddition.Value), ("more damage", player.AtkAddition.Value),
            ("most health", health.Hp.MaxValue.Value), ("recovery", health.HpRecovery), ("defence", world.Get<DefenseData>(battle.Hero).Defense),
            ("pace of the hero", world.Get<SpeedData>(battle.Hero).Value), ("frenzy lasts", world.Get<FanaticismData>(battle.Hero).FanaticismStatusDuration)])
        {
            sight[name] = value;
            sight.Certain.Add(name);
        }
    }
}
