using Tests.Battle.Director;
using Vornhald.Battle.Buffs;
using Vornhald.Battle.Combat;
using Vornhald.Battle.Entities;
using Vornhald.Battle.PetsProps;
using Vornhald.Battle.Render;
using Vornhald.Battle.Weapons;

namespace Bench.Promises;

/// <summary>Looks at the field in each tick: who is hit, by what and how hard, what flies, and how the hero fares.</summary>
sealed class FieldWatch(HeadlessBattle battle, Crowd crowd, WeaponDetail held)
{
    const int LeastPickups = 40, TicksFromLookToLook = 6;
    const float FarAway = 30;
    static readonly Type[] statuses = [.. typeof(BattleSystem).Assembly.GetTypes().Where(static type => type.IsValueType && typeof(IBuffData).IsAssignableFrom(type))];

    readonly World world = battle.World;
    readonly Sight sight = new();
    readonly Dictionary<string, double> sums = [];
    readonly Dictionary<Entity, Shot> shots = [];
    readonly HashSet<Entity> pickups = [];
    readonly Query flying = battle.World.Query<EquipmentLogicData, LocalToWorld>();
    readonly Dictionary<Type, (Query Creatures, Query Hero)> holders = statuses.ToDictionary(static status => status,
        status => (battle.World.Query([status, typeof(Enemy)]), battle.World.Query([status, typeof(Player)])));
    readonly float coins = battle.Gains.Coin;
    int ticks;
    float hurt = battle.World.Get<DefenseData>(battle.Hero).TotalHit;
    Vector2 before = battle.World.Get<Translation>(battle.Hero).XY;

    sealed class Shot
    {
        public Vector2 Last;
        public float Way, Size, Reach;
        public int Ticks;
    }

    void Sum(string name, double value) => sums[name] = sums.GetValueOrDefault(name) + value;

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
                sight.Oddities.Add($"hit somebody {Vector2.Distance(hero, world.Get<Translation>(bystander).XY) / 10:0}0 away");
        }
        if (ticks++ % TicksFromLookToLook == 0)
        {
            foreach (var (status, (creatures, heroes)) in holders)
            {
                Sum($"{status.Name} on creatures", creatures.Count * TicksFromLookToLook);
                Sum($"{status.Name} on the hero", heroes.Count * TicksFromLookToLook);
            }
            StrewPickups(hero);
        }
        crowd.Restore();
    }

    void LookAtHero(Vector2 hero)
    {
        Sum("way of the hero", Vector2.Distance(hero, before));
        before = hero;
        float now = world.Get<DefenseData>(battle.Hero).TotalHit;
        Sum("hurts of the hero", now - hurt);
        hurt = now;
        foreach (ref readonly RestoreHpEvent healing in world.Get<Buf<RestoreHpEvent>>(battle.Hero).Span)
            Sum("healing of the hero", healing.Value);
        ref HPData health = ref world.Get<HPData>(battle.Hero);
        health.Hp.CurrentValue = health.Hp.MaxValue.Value * crowd.HeroHealth;
    }

    void LookAtShot(Entity shot, Vector2 hero)
    {
        if (world.Get<EquipmentLogicData>(shot).EquipmentEntity is { IsNull: false } owner && owner != held.WeaponEntity)
            return;
        LocalToWorld place = world.Get<LocalToWorld>(shot);
        if (!shots.TryGetValue(shot, out Shot? known))
        {
            shots[shot] = new Shot(); // it stands in its place from the next tick on
            return;
        }
        float away = Vector2.Distance(place.Position, hero);
        if (known.Ticks++ > 0)
            known.Way += Vector2.Distance(place.Position, known.Last);
        else if (away > FarAway)
            sight.Oddities.Add($"a shot began {away / 10:0}0 away");
        known.Last = place.Position;
        known.Size = Math.Max(known.Size, new Vector2(place.Value.M11, place.Value.M12).Length());
        known.Reach = Math.Max(known.Reach, away);
    }

    void LookAtHits(Entity creature)
    {
        float weakness = world.TryGet(creature, out Vulnerable vulnerable) ? vulnerable.DamageAdd : 0;
        bool isElite = world.Get<Enemy>(creature).Elite;
        foreach (ref readonly DamageEvent hit in world.Get<Buf<DamageEvent>>(creature).Span)
        {
            float damage = new DamageFactors
            {
                Vulnerability = weakness, Time = hit.MulByDeltaTime ? BattleClock.Tick : 1,
                AgainstElites = isElite && world.TryGet(hit.AttackerBullet, out ExtraDamageToBossAndElite extra) ? extra.DamageIncrease : 0,
            }.Apply(hit.Damage);
            Sum("damage", damage);
            if (!shots.ContainsKey(hit.AttackerBullet))
                continue;
            Sum("hits", 1);
            Sum("damage of shots", damage);
            Sum("push", hit.RepulseForce);
        }
    }

    /// <summary>There is always something to be fetched.</summary>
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
            sight["size of shots"] = flown.Average(static shot => shot.Size);
            sight["pace of shots"] = flown.Average(static shot => shot.Way / (shot.Ticks * BattleClock.Tick));
            sight["life of shots"] = flown.Average(static shot => shot.Ticks * BattleClock.Tick);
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
