namespace Vornhald.Battle.Combat;

/// <summary>Turns the hits of a tick into lost hit points, numbers and deaths.</summary>
[None<Dead>]
[SavedAs("Vornhald.OuterSystem.DamageSystem")]
sealed class DamageSystem : DamageStep, IBattleSnapshotReceive
{
    const float BeginnerMinHp = 10;
    const float MissTipPause = 0.5f;

    float criticalChance;
    SharedSum total;
    /// <summary>Whether a hit of this tick was critical. There is one sound for all of them.</summary>
    volatile bool wasCritical;
    /// <summary>Where one of them was.</summary>
    Vector2 criticalAt;

    /// <summary>All damage dealt to creatures in this battle.</summary>
    public float TotalDamage { get => total.Value; set => total.Value = value; }

    public void RecordBattleSnapshot(BattleSnapshot snapshot) => snapshot.Record(this, TotalDamage);
    public void ReceiveBattleSnapshot(BattleSnapshot snapshot) => TotalDamage = snapshot.Receive(this, TotalDamage);

    protected override bool Begin()
    {
        base.Begin();
        criticalChance = CriticalChance(Lucky);
        if (World.Has<BanCritical>(Hero))
            criticalChance = 0;
        else if (World.TryGet(Hero, out CritWhenLowHp low) && World.TryGet(Hero, out HPData hp)
            && hp.Hp.FillAmount <= low.LowHpRatio)
            criticalChance = 1;
        return true;
    }

    protected override void Update()
    {
        wasCritical = false;
        base.Update();
        if (wasCritical)
            Services.StartEvent("event:/Battle/Hit-Critical", criticalAt);
    }

    /// <summary>The battle is won: the waves end, and everybody who fights goes at once. Only the body of the boss stays for the show.</summary>
    public void KillAllEnemy()
    {
        Services.EnemySpawn.CancellationTokenSource.Cancel();
        var all = World.Query([typeof(Enemy)], [typeof(Destroy)], [typeof(Disabled), typeof(Translation)]); // also who comes back in this very tick
        foreach (var enemy in all.ToList())
        {
            if (World.Has<Boss>(enemy) && World.Has<Dead>(enemy))
                continue;
            World.Add<Dead>(enemy);
            World.Add<Destroy>(enemy);
        }
    }

    /// <summary>The chance of a critical hit. Up to 30 luck is the chance in percent; beyond, it creeps towards 50.</summary>
    internal static float CriticalChance(float lucky) => (lucky > 30 ? 50 - 600 / lucky : lucky) * 0.01f;

    [All<Translation>, None<Player, Shell, Destroy>]
    void DamageJob(Job j, ref HPData hp, in DefenseData defense, ref Buf<DamageEvent> hits, in Translation place)
    {
        if (hits.Count == 0)
            return;
        float damage = 0, leech = 0;
        var last = default(DamageEvent);
        if (hp.Hp.CurrentValue > 0)
        {
            for (int i = 0; i < hits.Count; i++)
            {
                last = hits[i];
                float dealt = Arrive(j, last, isFirst: i == 0, defense.Defense);
                damage += dealt;
                leech += dealt * last.LeechLife;
            }
        }

        var random = j.Rng();
        bool critical = random.NextFloat() < criticalChance;
        if (critical)
            (criticalAt, wasCritical) = (place.XY, true);
        damage = new DamageFactors { IsCritical = critical, Spread = random.NextFloat(-1, 1) }.Apply(damage);
        Numbers.Show((int)damage, place.XY, critical ? TextAppearType.Critical : TextAppearType.Normal);
        total.Add(damage);

        hp.Hp.CurrentValue -= damage;
        if (hp.Hp.CurrentValue <= 0)
        {
            j.Put(j.Self, new Dead { Killer = last.Attacker, KillerBullet = last.AttackerBullet });
            MarkDeathCross(j, hits.Span, place.XY);
        }
        if (leech > 0 && !Hero.IsNull)
            j.Append(Hero, new RestoreHpEvent(leech, RestoreType.LeechLife));
        hits.Clear();
    }

    /// <summary>The first shot that marks deaths marks this one. The shot itself may be gone in the next tick.</summary>
    static void MarkDeathCross(Job j, ReadOnlySpan<DamageEvent> hits, Vector2 place)
    {
        foreach (ref readonly var hit in hits)
        {
            if (!j.TryGet(hit.AttackerBullet, out DeathCross cross) || !j.TryGet(hit.AttackerBullet, out EquipmentData bullet)
                || !j.TryGet(j.Self, out ColliderShape2D shape) || !j.TryGet(j.Self, out NonUniformScale scale))
                continue;
            j.Put(j.Spawn(), new DeathCrossTarget
            {
                Pos = place, EnemyArea = MathF.Sqrt(shape.Acreage) * Math.Abs(scale.X), Cross = cross, Bullet = bullet, Weapon = hit.Attacker,
            });
            return;
        }
    }

    /// <summary>Gives hits back before the defence has taken anything off.</summary>
    void DamageReturnJob(Job j, in DoubleReturn back, in Buf<DamageEvent> hits)
    {
        foreach (ref readonly var hit in hits.Span)
        {
            if (hit.Damage <= 0 || !j.TryGet(hit.Attacker, out LocalToWorld attacker))
                continue;
            Particles.Create(j, new(SpriteSheetParticleValue.BackWound) { Position = new(attacker.Position, 0) });
            if (hit.Attacker == Hero)
                return;
            j.Append(hit.Attacker, new DamageEvent
            {
                Attacker = j.Self, RepulseVector = (attacker.Position - HeroPos).Direction(), RepulseForce = back.Repluse,
                Damage = hit.Damage * back.DamageRatio,
            });
        }
    }

    [All<Player>, None<Beginner>]
    void PlayerDamageJob(
        Job j, ref HPData hp, ref DefenseData defense, ref Buf<DamageEvent> hits, in SpeedData speed, in Translation place)
    {
        if (defense.IsHasMissEffect)
            defense.MissTipTimer -= Dt;
        if (hits.Count == 0)
            return;
        bool poisoned = j.Has<OnPoisoned>(j.Self);
        var random = j.Rng();
        var killer = Entity.Null;
        float lost = 0;
        for (int i = 0; i < hits.Count && hp.Hp.CurrentValue > 0; i++)
        {
            DamageEvent hit = hits[i];
            killer = hit.Attacker.IsNull ? hit.AttackerBullet : hit.Attacker;
            float damage = Arrive(j, hit, isFirst: i == 0, poisoned || hit.IgnoreDefense ? 0 : defense.Defense,
                defense.Misses(random.NextFloat(), speed.DeltaValue));
            if (damage == 0)
                TipMiss(ref defense, place.XY);
            lost += Lose(j, ref hp, damage);
            if (j.TryGet(j.Self, out EmergencyTreatment treatment))
                j.Set(j.Self, treatment with { Timer = treatment.MaxTime });
        }
        defense.TotalHit += lost;
        defense.Hits += lost > 0 ? 1 : 0;
        if (lost > 0 && j.TryGet(j.Self, out SpeedUpWhenHurt run))
            j.Put(j.Self, new SpeedChange { Time = run.SpeedUpTime, FixValue = new(run.SpeedUpRatio, 0) });
        if (hp.Hp.CurrentValue <= 0)
            SelfAssembly.FallOrDie(j, killer);
        hits.Clear();
    }

    /// <summary>Borrowed hit points go first; some buffs keep the last ones.</summary>
    static float Lose(Job j, ref HPData hp, float damage)
    {
        float left = hp.CurTmpHp - damage;
        hp.CurTmpHp = Math.Max(left, 0);
        float rest = Math.Max(-left, 0);
        float before = hp.Hp.CurrentValue;
        float after = BulletLockHp.Keep(j, before, before - rest);
        if (j.TryGet(j.Self, out ShortDistanceTransport transport) && transport.IsReady && after < transport.TransportHp
            && after == before - rest)
        {
            hp.Hp.CurrentValue = transport.TransportHp;
            j.Add<ShortDistanceTransporting>(j.Self);
            j.Put(j.Self, new LockHp { Time = transport.LockHpTime });
            return 0;
        }
        hp.Hp.CurrentValue = after;
        return before - hp.Hp.CurrentValue;
    }

    /// <summary>The guided first battle can't be lost.</summary>
    [All<Player, Beginner>]
    void BeginnerDamageJob(
        Job j, ref HPData hp, ref DefenseData defense, ref Buf<DamageEvent> hits, in SpeedData speed, in Translation place)
    {
        if (defense.IsHasMissEffect)
            defense.MissTipTimer -= Dt;
        if (hits.Count == 0)
            return;
        var random = j.Rng();
        for (int i = 0; i < hits.Count && hp.Hp.CurrentValue > 0; i++)
        {
            float damage = Arrive(j, hits[i], isFirst: i == 0, defense.Defense, defense.Misses(random.NextFloat(), speed.DeltaValue));
            if (damage == 0)
                TipMiss(ref defense, place.XY);
            defense.TotalHit += Lose(j, ref hp, damage);
        }
        hp.Hp.CurrentValue = Math.Max(hp.Hp.CurrentValue, BeginnerMinHp);
        hits.Clear();
    }

    void TipMiss(ref DefenseData defense, Vector2 position)
    {
        if (defense.MissTipTimer > 0)
            return;
        defense.MissTipTimer = MissTipPause;
        Numbers.ShowTip(position + new Vector2(0, 3), TextAppearType.Miss, 0.52f, 0.26f, 0.25f, 1.25f);
    }

    /// <summary>Heals a badly hurt hero whom nothing has hit for a while.</summary>
    [All<Player>]
    void EmergencyTreatmentLogic(Job j, ref EmergencyTreatment treatment, in HPData hp)
    {
        float missing = hp.Hp.MaxValue.Value * treatment.HpMaxRatio - hp.Hp.CurrentValue;
        if (missing <= 0)
            treatment.Timer = treatment.MaxTime;
        else if (treatment.Timer > 0)
            treatment.Timer -= Dt;
        else
        {
            j.Append(j.Self, new RestoreHpEvent(Math.Min(missing, treatment.AddValue)));
            treatment.Timer++;
        }
    }
}
