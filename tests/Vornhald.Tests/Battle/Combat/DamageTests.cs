namespace Tests.Battle.Combat;

/// <summary>Every factor of damage alone, from the blow to the lost hit points. A blow of 10 is the measure.</summary>
public sealed class DamageTests : IDisposable
{
    readonly TestWorld test = TestWorld.With(typeof(DoubleBarreledShotgunSystem), typeof(AttackSystem), typeof(HitReactionSystem),
        typeof(ShieldSystem), typeof(DamageSystem));
    readonly Entity hero, creature, shot;

    public DamageTests()
    {
        test.Services.GetPlayerEntity = hero = test.Create(new Player { AtkAddition = 1 }, new HPData(1000), new DefenseData(), new SpeedData(1),
            new Translation(), new LocalToWorld(), new Buf<DamageEvent>(), new Buf<RestoreHpEvent>(), new Buf<ForceEvent>());
        creature = test.Create(new Enemy(), new AttackData { Atk = 20, InitAtk = 10 }, new HPData(1000), new DefenseData(),
            new Translation(9, 0), new LocalToWorld(), new Buf<DamageEvent>(), new Buf<ForceEvent>());
        var contacts = new Buf<CollisionEvent>();
        contacts.Add(new CollisionEvent(creature));
        shot = test.Create(new DoubleBarreledShotgunLogic(), new EquipmentData { Atk = 10, BulletDuration = 9 }, new EquipmentLogicData(),
            new LocalToWorld(), new SpriteColor(), contacts, new Buf<AttackBuffCreatorData>());
    }

    public void Dispose()
    {
        test.Dispose();
        Assert.Empty(test.Logged);
    }

    float Lost(Entity who) => 1000 - test.Get<HPData>(who).Hp.CurrentValue;

    /// <summary>Luck moves each result by up to a fifth, so each factor is larger than that.</summary>
    [Theory]
    [InlineData("nothing", 10)]
    [InlineData("a strong hero", 30)]
    [InlineData("a vulnerable creature", 20)]
    [InlineData("a shot against elites", 20)]
    [InlineData("a shot against elites, at anybody else", 10)]
    [InlineData("defence", 4)]
    [InlineData("defence after weakness", 14)]
    [InlineData("more defence than damage", 0)]
    [InlineData("a critical hit", 20)]
    [InlineData("a boss who has just come", 10)]
    [InlineData("a weary boss", 20)]
    [InlineData("a weary boss without end", 10)]
    public void What_a_shot_does(string factor, float damage)
    {
        if (factor.Contains("strong"))
            test.Get<Player>(hero).AtkAddition = 3;
        if (factor.Contains("vulnerable") || factor.Contains("weakness"))
            test.World.Put(creature, new Vulnerable { DamageAdd = 1 });
        if (factor.Contains("elites"))
            test.World.Put(shot, new ExtraDamageToBossAndElite { DamageIncrease = 1 });
        test.Get<Enemy>(creature).Elite = factor.EndsWith("elites", StringComparison.Ordinal);
        if (factor.Contains("defence"))
            test.Get<DefenseData>(creature).DamageReduction = factor.Contains("more") ? 16 : 6;
        if (factor.Contains("critical"))
            test.World.Put(hero, new CritWhenLowHp { LowHpRatio = 1 });
        if (factor.Contains("boss"))
        {
            test.World.Put(creature, new Boss { EndGameTime = 600 });
            test.World.Put(creature, new LifeData(-1) { Timer = factor.Contains("weary") ? 80 : 50 });
        }
        test.Services.IsEndless = factor.EndsWith("without end", StringComparison.Ordinal);
        test.Tick(times: 2);
        Assert.InRange(Lost(creature), 0.8f * damage, 1.2f * damage);
    }

    [Theory]
    [InlineData("nothing", 10)]
    [InlineData("a vulnerable hero", 15)]
    [InlineData("an endless night", 20)]
    [InlineData("an endless night, by one without an attack", 10)]
    [InlineData("defence", 4)]
    [InlineData("defence, poisoned", 10)]
    [InlineData("defence that doesn't count", 10)]
    [InlineData("by the second", 1)]
    [InlineData("defence, by the second", 0.4f)]
    [InlineData("a shield", 0, 10)]
    [InlineData("a shield in an endless night", 0, 20)]
    public void What_a_creature_does(string factor, float damage, float toShield = 0)
    {
        if (factor.Contains("vulnerable"))
            test.World.Put(hero, new Vulnerable { DamageAdd = 0.5f });
        test.Services.IsEndless = factor.Contains("endless");
        if (factor.Contains("without"))
            test.Get<AttackData>(creature) = default;
        test.Get<DefenseData>(hero).DamageReduction = factor.Contains("defence") ? 6 : 0;
        if (factor.Contains("poisoned"))
            test.World.Put(hero, new OnPoisoned { Time = 9 });
        var layers = new Buf<ShieldEvent>();
        if (factor.Contains("shield"))
            layers.Add(new ShieldEvent { Hp = 100 });
        test.World.Put(hero, layers);
        test.World.Put(hero, new MechanicsData());
        test.Get<Buf<DamageEvent>>(hero).Add(new DamageEvent
        {
            Attacker = creature, Damage = 10, IsEnemySkillDamage = true,
            MulByDeltaTime = factor.Contains("second"), IgnoreDefense = factor.Contains("doesn't count"),
        });
        test.Tick(0.1f);
        Assert.Equal(damage, Lost(hero), 3);
        if (toShield > 0)
            Assert.Equal(100 - toShield, test.Get<Buf<ShieldEvent>>(hero)[0].Hp);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(5, 0.8f)]
    [InlineData(90, 0.25f)]
    public void The_faster_he_runs_the_more_hits_miss_him_but_never_all(float speed, float found)
    {
        const int Hits = 900;
        test.Get<DefenseData>(hero).MissProbValue = 0.04f;
        test.Get<SpeedData>(hero).DeltaValue = speed;
        for (int i = 0; i < Hits; i++)
            test.Get<Buf<DamageEvent>>(hero).Add(new DamageEvent { Attacker = creature, Damage = 1 });
        test.Tick();
        Assert.Equal(found, Lost(hero) / Hits, 0.05f);
    }
}
