namespace Tests.Battle.Buffs;

public sealed class BuffTests : IDisposable
{
    readonly TestWorld test = TestWorld.With(typeof(PickUpBuffSystem), typeof(EndBuffSystem));

    public void Dispose() => test.Dispose();

    Entity Weapon() => test.Create(new Buf<BulletBuffCreatorData>(), new Buf<AttackBuffCreatorData>());

    Entity CreatorOf(BuffVariableBase buff)
    {
        Entity weapon = Weapon();
        buff.AddAttackBuff(test.World, weapon);
        return test.Get<Buf<AttackBuffCreatorData>>(weapon)[0].Value;
    }

    void Request(Entity creator, Entity target) =>
        test.Get<Buf<ActingOnEntityBuffer>>(creator).Add(new ActingOnEntityBuffer(creator, target));

    [Fact]
    public void A_request_gives_the_buff_once_until_its_time_is_up()
    {
        Entity creator = CreatorOf(new BuffVariable<PickUp> { Value = new PickUp { Time = 1 } });
        Entity target = test.Create(new Translation());
        Request(creator, target);
        test.Tick(0.25f);
        Assert.Equal(1, test.Get<PickUp>(target).Time);
        Assert.Equal(creator, test.Get<PickUp>(target).Creator);
        Assert.Equal(0, test.Get<Buf<ActingOnEntityBuffer>>(creator).Count);

        test.Tick(0.25f);
        Request(creator, target);
        test.Tick(0.25f); // asking again changes nothing
        Assert.Equal(0.5f, test.Get<PickUp>(target).Time);
        test.Tick(0.25f, times: 2);
        Assert.False(test.Has<PickUp>(target));
    }

    [Theory, InlineData(0, true), InlineData(1, false)]
    public void Immunity_refuses_as_often_as_it_says(float probability, bool isGiven)
    {
        var immunities = new Buf<ImmuneBuffData>();
        immunities.Add(new ImmuneBuffData(ComponentTypes.Of(typeof(Freeze)), 1)); // another kind
        immunities.Add(new ImmuneBuffData(ComponentTypes.Of(typeof(PickUp)), probability));
        Entity target = test.Create(new Translation(), immunities);
        Request(CreatorOf(new BuffVariable<PickUp> { Value = new PickUp { Time = -1 } }), target);
        test.Tick();
        Assert.Equal(isGiven, test.Has<PickUp>(target));
    }

    [Fact]
    public void Nobody_dead_or_without_a_place_gets_a_buff()
    {
        Entity creator = CreatorOf(new BuffVariable<PickUp> { Value = new PickUp { Time = -1 } });
        foreach (Entity target in (Entity[])[test.Create(), test.Create(new Translation(), new Dead()), test.Create(new Translation(), new Destroy())])
        {
            Request(creator, target);
            test.Tick();
            Assert.False(test.Has<PickUp>(target));
        }
    }

    [Fact]
    public void A_weapon_has_one_entry_for_each_kind()
    {
        Entity weapon = Weapon();
        new BuffVariable<Penetrate> { Value = new Penetrate { Count = 2, Time = -1 } }.AddBulletBuff(test.World, weapon);
        new BuffVariable<PickUp> { Value = new PickUp { Time = 1 } }.AddBulletBuff(test.World, weapon);
        new BuffVariable<Penetrate> { Value = new Penetrate { Count = 3, Time = 5 }, Probability = 0.5f }.AddBulletBuff(test.World, weapon);
        ref var entries = ref test.Get<Buf<BulletBuffCreatorData>>(weapon);
        Assert.Equal(2, entries.Count);
        Assert.Equal(1, entries[1].Probability); // more of what is certain never makes it less so
        Assert.Equal((5, -1), (test.Get<Penetrate>(entries[1].Value).Count, test.Get<Penetrate>(entries[1].Value).Time));
    }

    [Fact]
    public void Two_matters_of_chance_are_two_chances()
    {
        Entity weapon = Weapon();
        foreach (float chance in (float[])[0.2f, 0.1f])
            new BuffVariable<Freeze> { Value = new Freeze { Time = 1 }, Probability = chance }.AddAttackBuff(test.World, weapon);
        Assert.Equal([(0.2f, 1f), (0.1f, 1f)], test.Get<Buf<AttackBuffCreatorData>>(weapon).Span.ToArray()
            .Select(entry => (entry.Probability, test.Get<Freeze>(entry.Value).Time)));
    }

    public static TheoryData<object, object, object> Sums => new()
    {
        // Endless stays endless, within a small tolerance.
        { new Freeze { Time = 2 }, new Freeze { Time = 3 }, new Freeze { Time = 5 } },
        { new Freeze { Time = -1.0005f }, new Freeze { Time = 5 }, new Freeze { Time = -1 } },
        { new Penetrate { Count = -1, Time = -1 }, new Penetrate { Count = 3, Time = -1 }, new Penetrate { Count = -1, Time = -1 } },
        // Every kind has rules of its own.
        { new Broken { Count = -1, MinAtkParam = 1 }, new Broken { Count = 3, MinAtkParam = 2 }, new Broken { Count = 2, MinAtkParam = 1 } },
        { new OnFire { Damage = 3, Time = 2 }, new OnFire { Damage = 4, Time = 6 }, new OnFire { Damage = 7, Time = 2 } },
        { new OnPoisoned { Damage = 3, DamageColdDown = 0.5f, Time = 2 }, new OnPoisoned { Damage = 4, DamageColdDown = 0.5f, Time = 2 },
            new OnPoisoned { Damage = 7, DamageColdDown = 0.5f, Time = 4 } },
        // Twice as often, not eight times as much.
        { new CoinHarvest { Probability = 0.1f, DropCount = 2, Worth = 2 }, new CoinHarvest { Probability = 0.1f, DropCount = 2, Worth = 2 },
            new CoinHarvest { Probability = 0.2f, DropCount = 2, Worth = 2 } },
        { new Parasitic { Damage = 10, Time = 5 }, new Parasitic { Damage = 20, WaitTime = 1, Time = 3 }, new Parasitic { Damage = 20, Time = 3 } },
        { new Shield { ShieldCount = new(2), ResetTimer = 3 }, new Shield { ShieldCount = new(2) }, new Shield { ShieldCount = new(4), ResetTimer = 3 } },
        {
            new Explode { Damage = 10, OnFire = new OnFire { Damage = 1, Time = 1 } },
            new Explode { Damage = 15, IsAddFireBuff = true, DelayExplode = 1, OnFire = new OnFire { Damage = 2, Time = 9 } },
            new Explode { Damage = 15, IsAddFireBuff = true, OnFire = new OnFire { Damage = 3, Time = 1 } }
        },
    };

    [Theory, MemberData(nameof(Sums))]
    public void Two_of_a_kind_add_up(object present, object added, object sum) =>
        Assert.Equivalent(sum, StackAttribute.AddAll(present, added), strict: true);

    /// <summary>A curse may give what he has of his own.</summary>
    [Fact]
    public void Whoever_loses_a_part_keeps_the_rest()
    {
        var own = new Shield { ShieldCount = new(1), ShieldHp = new(20), ResetColdDown = new(5), Time = -1 };
        var cursed = new BuffVariable<Shield> { Value = new() { ShieldCount = new(2), ShieldHp = new(5), Time = -1 } };
        Entity hero = test.Create(own);
        cursed.AddBuff(test.World, hero);
        cursed.RemoveBuff(test.World, hero);
        Assert.Equal(own, test.Get<Shield>(hero));
        new BuffVariable<Shield> { Value = own }.RemoveBuff(test.World, hero);
        Assert.False(test.Has<Shield>(hero));
    }

    [Fact]
    public void All_kinds_can_meet_their_like()
    {
        foreach (Type kind in typeof(IBuffData).Assembly.GetTypes().Where(type => type.IsValueType && type.IsAssignableTo(typeof(IBuffData))))
        {
            object buff = Activator.CreateInstance(kind)!;
            Assert.IsType(kind, StackAttribute.AddAll(buff, buff));
        }
    }
}
