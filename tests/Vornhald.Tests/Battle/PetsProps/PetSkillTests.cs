using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.Battle.PetsProps;

/// <summary>What each kind of pet does for the hero.</summary>
public sealed class PetSkillTests : InWholeBattle
{
    public PetSkillTests()
    {
        battle.Enter(MapMode.Easy);
        battle.Play(0.1f); // his first step sets the hero free
        battle.Steer = static _ => Vector2.Zero;
        battle.Battle.Frame.SetGroup(BattleFrame.Weapons, enabled: false);
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 50);
    }

    World World => battle.World;
    Vector2 Place => World.Get<Translation>(battle.Hero).XY + new Vector2(0, 15);

    static GhostWitchBuffValue Of(float value) => new() { ValueList = [value] };

    /// <summary>Puts a pet so far from the hero that he stays out of it.</summary>
    Entity Join(PetBaseConfig pet)
    {
        (pet.Guid, pet.SkillColdDownTime, pet.SkillTime, pet.SpeedRange, pet.ColdDownRange, pet.MaxRange) = (Guid.NewGuid(), [1], [2], default, new(99, 99),
            99);
        pet.SpriteReference = Database.Get<PetsDatabase>().Values[0].SpriteReference;
        return PetFactory.Create(battle.Battle, pet, Place);
    }

    Entity Creature(float away = 1) => World.Create(new Enemy(), new HPData(1000), new Translation(Place + new Vector2(away, 0)), new LocalToWorld(),
        new DefenseData(),
        new ORCAAgent(), new Buf<DamageEvent>(), new Buf<ForceEvent>(), new SpeedData(), new DirectionData(), SpriteColor.White, ColliderShape2D.Circle(0.5f),
        TriggerBody.Enemy);

    float Lost(Entity creature) => 1000 - World.Get<HPData>(creature).Hp.CurrentValue;

    [Fact]
    public void Those_that_strike_hurt_whoever_is_near()
    {
        Entity near = Creature(), far = Creature(away: 9);
        foreach (PetBaseConfig pet in new PetBaseConfig[]
        {
            new MermaidPetConfig { Radius = Of(4), Damage = Of(30), ForceValue = [1] },
            new NianBeastPetConfig { Radius = Of(1), ExplosionRadius = Of(3), IntervalTime = [0.1f], AddDegree = [90], Damage = [10] },
        })
        {
            float before = Lost(near);
            pet.SkillInvoke(battle.Battle, Join(pet));
            battle.Play(2.1f);
            Assert.InRange(Lost(near) - before, 25, 85); // 60 and 40, and hits differ
        }
        Assert.Equal(0, Lost(far));
    }

    [Fact]
    public void The_fungus_waits_until_the_hero_is_hurt()
    {
        Entity near = Creature();
        var fungus = new BurstFungusPetConfig { Radius = Of(3), Damage = Of(50), Repluse = [1], DelayedSkill = true };
        float full = World.Get<HPData>(battle.Hero).Hp.CurrentValue;
        World.Get<HPData>(battle.Hero).Hp.CurrentValue = 5;
        fungus.SkillInvoke(battle.Battle, Join(fungus));
        battle.Play(1);
        World.Get<HPData>(battle.Hero).Hp.CurrentValue = full; // he has healed, or got up again
        battle.Play(1);
        Assert.Equal(0, Lost(near));
        World.Get<HPData>(battle.Hero).Hp.CurrentValue -= 1;
        battle.Play(2);
        Assert.InRange(Lost(near), 30, 70);
    }

    [Fact]
    public void The_magician_holds_creatures_at_each_new_level()
    {
        Entity near = Creature(away: 3);
        Join(new MagicianPetConfig { Damage = Of(5), Num = Of(20), FreezeTime = Of(9), BulletSpeed = [5], BulletTimer = [3], NoActiveSkill = true });
        battle.Play(0.5f);
        Assert.Equal(0, Lost(near));
        battle.Gains.GainExp(battle.Gains.LevelUpNeed(2));
        battle.Play(0.1f);
        int shots = World.Query<MagicianBullet>().Count;
        battle.Battle.Clock.TimeScale = 0; // he has cards to choose from
        battle.Play(1);
        Assert.Equal(shots, World.Query<MagicianBullet>().Count);
        battle.Battle.Clock.TimeScale = 1;
        battle.Play(3);
        Assert.True(World.Has<Imprison>(near));
        Assert.True(Lost(near) > 0);
    }

    /// <summary>Its beam holds only as long as it is long enough.</summary>
    [Fact]
    public void The_robot_holds_a_boss_before_others()
    {
        Entity near = Creature(), boss = Creature(away: 3);
        World.Put(boss, new Boss());
        var robot = new AuxiliaryRobotPetConfig { LockCount = [1], DamageAdd = Of(0.5f), SkillRadius = [5] };
        Entity pet = Join(robot);
        World.Get<PetBehavior>(pet).SwitchTo(PetBehaviorType.Attack);
        battle.Play(0.1f);
        robot.SkillInvoke(battle.Battle, pet);
        battle.Play(0.1f);
        Assert.True(World.Has<Vulnerable>(boss) && World.Has<RobotLockState>(boss) && !World.Has<RobotLockState>(near));
        World.Get<Translation>(boss).XY += new Vector2(9, 0);
        battle.Play(0.1f);
        Assert.False(World.Has<Vulnerable>(boss) || World.Has<RobotLockSkill>(pet));
        Assert.Equal(PetBehaviorType.Search, World.Get<PetBehavior>(pet).Behavior);
    }

    [Theory, InlineData(0.4f), InlineData(0.9f)]
    public void A_cat_and_a_robot_leave_a_creature_the_greater_weakness_of_both(float badLuck)
    {
        Entity near = Creature();
        var cat = new BlackCatPetConfig { Radius = Of(5), BuffTime = Of(1), DamageAdd = Of(badLuck) };
        cat.SkillInvoke(battle.Battle, Join(cat));
        battle.Play(0.1f);
        var robot = new AuxiliaryRobotPetConfig { LockCount = [1], DamageAdd = Of(0.5f), SkillRadius = [5] };
        Entity pet = Join(robot);
        World.Get<PetBehavior>(pet).SwitchTo(PetBehaviorType.Attack);
        robot.SkillInvoke(battle.Battle, pet);
        Assert.Equal(Math.Max(badLuck, 0.5f), World.Get<Vulnerable>(near).DamageAdd);
        battle.Play(0.1f);
        Assert.Equal(Math.Max(badLuck, 0.5f), World.Get<Vulnerable>(near).DamageAdd);
        World.Get<Translation>(near).XY += new Vector2(9, 0); // the beam breaks, and takes only its own along
        battle.Play(0.1f);
        Assert.Equal(badLuck > 0.5f, World.Has<Vulnerable>(near));
    }

    /// <summary>A card of fate lets a glass, and all that it does, last for good.</summary>
    [Fact]
    public void A_cat_takes_no_weakness_away_that_lasts()
    {
        Entity near = Creature();
        World.Put(near, new Vulnerable { DamageAdd = 0.5f, Time = MathUtility.Infinity });
        var cat = new BlackCatPetConfig { Radius = Of(5), BuffTime = Of(1), DamageAdd = Of(0.5f) };
        cat.SkillInvoke(battle.Battle, Join(cat));
        battle.Play(0.1f);
        Assert.Equal(MathUtility.Infinity, World.Get<Vulnerable>(near).Time);
    }

    [Fact]
    public void Others_bring_things_luck_and_haste()
    {
        Join(new GhostWitchPetConfig { SkillAddRatio = [1], NoActiveSkill = true });
        Join(new LogisticsCatPetConfig { ColdDownRatio = Of(0.25f), NoActiveSkill = true });
        var diviner = new DivinerPetConfig { AddLuckyProbability = Of(1), AddLuckyNum = Of(2), UpperLimit = [5] };
        Entity pet = Join(diviner);
        Assert.Equal(0.5f, World.Get<PetBehavior>(pet).ColdDown); // the witch has doubled the cat's quarter
        float luck = World.Get<Player>(battle.Hero).Lucky.Value;
        for (int i = 0; i < 3; i++)
            diviner.SkillInvoke(battle.Battle, pet);
        Assert.Equal(luck + 5, World.Get<Player>(battle.Hero).Lucky.Value);

        var machine = new SlotMachineRobotPetConfig { CoinProbability = [1], ExpProbability = [0], PropProbability = Of(0), CoinRange = new(2, 2) };
        machine.SkillInvoke(battle.Battle, Join(machine));
        battle.Play(2.5f);
        Assert.Equal(4, World.Query<Coin>().Count);
        var maid = new MagneticMaidPetConfig { Radius = Of(3) };
        maid.SkillInvoke(battle.Battle, Join(maid));
        battle.Play(0.1f);
        Assert.All(World.Query<Coin>().ToList(), coin => Assert.True(World.Get<Props>(coin).Pick));
    }
}
