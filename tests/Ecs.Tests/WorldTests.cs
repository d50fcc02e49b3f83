namespace Tests;

public sealed class WorldTests
{
    struct Speed(float value) { public float Value = value; }
    struct Hunter(Entity prey) { public Entity Prey = prey; public Nested Inside; }
    struct Nested { public Entity Friend; }
    struct Burning { public int Frames; }
    struct Tired;

    [None<Tired>]
    sealed class Move : WorldSystem
    {
        void Go(ref Translation place, in Speed speed) => place.X += speed.Value;

        [Even(typeof(Tired))]
        void Age(ref Translation place, in Speed _) => place.Y++;

        [Changed<Translation>]
        static void Help(ref Translation place) => place.X = -1; // static: a helper, no pass
    }

    sealed class Burn : WorldSystem
    {
        [All<Speed>]
        void Catch(Job j, ref Translation place)
        {
            if (place.X > 2)
                j.Add<Burning>(j.Self);
        }

        void Hurt(Job j, ref Burning burning)
        {
            if (++burning.Frames == 2)
                j.Kill(j.Self);
        }
    }

    [Fact]
    public void Passes_visit_what_their_parameters_and_filters_describe()
    {
        using var world = new World();
        Entity walker = world.Create(new Translation(0, 0), new Speed(4));
        Entity tired = world.Create(new Translation(0, 0), new Speed(4), new Tired());
        Entity resting = world.Create(new Translation(0, 0), new Speed(4), new Disabled());
        var move = new Move();
        move.Join(world);
        move.Tick();
        Assert.Equal([new(4, 1), new(0, 1), new(0, 0)], new[] { walker, tired, resting }.Select(entity => world.Get<Translation>(entity).XY));
    }

    interface IOrder { static abstract string[] Steps { get; } }
    struct TurnBow : IOrder { public static string[] Steps => ["Turn", "Bow"]; }
    struct Bow : IOrder { public static string[] Steps => ["Bow"]; }
    struct BowTurnJump : IOrder { public static string[] Steps => ["Bow", "Turn", "Jump"]; }

    sealed class Dance<TOrder> : WorldSystem where TOrder : IOrder
    {
        public readonly List<string> Steps = [];
        protected override string[] PassOrder => TOrder.Steps;
        void Bow(in Speed _) => Steps.Add("bow");
        void Turn(in Speed _) => Steps.Add("turn");
    }

    [Fact]
    public void Passes_run_in_the_order_that_their_system_names_and_none_is_forgotten()
    {
        using var world = new World();
        world.Create(new Speed(1));
        var dance = new Dance<TurnBow>();
        dance.Join(world);
        dance.Tick();
        Assert.Equal(["turn", "bow"], dance.Steps);
        Assert.Contains("Missing: Turn", Assert.Throws<InvalidOperationException>(() => new Dance<Bow>().Join(world)).Message);
        Assert.Contains("no pass: Jump", Assert.Throws<InvalidOperationException>(() => new Dance<BowTurnJump>().Join(world)).Message);
    }

    [Fact]
    public void Recorded_changes_take_effect_at_the_end_of_the_frame()
    {
        using var world = new World();
        Entity walker = world.Create(new Translation(3, 0), new Speed(0));
        var burn = new Burn();
        burn.Join(world);
        var log = new List<string>();
        for (int frame = 0; frame < 4; frame++)
        {
            burn.Tick();
            log.Add(world.TryGet(walker, out Burning burning) ? $"{burning.Frames}" : world.Exists(walker) ? "-" : "gone");
            world.Playback();
        }
        Assert.Equal(["-", "1", "2", "gone"], log); // adding again keeps the value that is there
    }

    [Fact]
    public void Components_come_and_go_without_disturbing_neighbours()
    {
        using var world = new World();
        Entity[] all = [.. Enumerable.Range(0, 50).Select(i => world.Create(new Translation(i, 0), new Speed(i)))];
        for (int i = 0; i < 50; i += 3)
            world.Put(all[i], new Burning { Frames = i });
        for (int i = 0; i < 50; i += 5)
            world.Remove<Speed>(all[i]);
        for (int i = 0; i < 50; i += 7)
            world.Destroy(all[i]);
        for (int i = 0; i < 50; i++)
        {
            Assert.Equal(i % 7 != 0, world.Exists(all[i]));
            if (i % 7 == 0)
                continue;
            Assert.Equal(i, world.Get<Translation>(all[i]).X);
            Assert.Equal(i % 5 != 0, world.TryGet(all[i], out Speed speed) && speed.Value == i);
            Assert.Equal(i % 3 == 0, world.TryGet(all[i], out Burning burning) && burning.Frames == i);
        }
        Assert.False(world.Exists(all[0]));
        Entity reborn = world.Create(new Speed(1));
        Assert.False(world.Has<Speed>(all[0]));
        Assert.Equal(1, world.Get<Speed>(reborn).Value);
    }

    [Fact]
    public void Mixtures_that_nobody_has_any_more_are_forgotten_and_may_come_again()
    {
        using var world = new World();
        Query burning = world.Query<Speed, Burning>();
        Entity walker = world.Create(new Translation(0, 0), new Speed(4));
        for (int round = 1; round <= 3; round++)
        {
            world.Put(walker, new Burning { Frames = round });
            Assert.Equal([walker], burning.ToList());
            Assert.Equal(round, world.Get<Burning>(walker).Frames);
            world.Remove<Burning>(walker);
            for (int frame = 0; frame < 2 * World.FramesBetweenTidying; frame++)
                world.Playback();
            Assert.Empty(burning.ToList());
        }
        Assert.Equal(4, world.Get<Speed>(walker).Value);
    }

    [Fact]
    public void New_mixtures_take_the_memory_of_forgotten_ones()
    {
        using var world = new World();
        Entity walker = world.Create(new Speed(4));
        Burn();
        long before = GC.GetAllocatedBytesForCurrentThread();
        Burn();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());

        void Burn()
        {
            world.Put(walker, new Burning());
            world.Remove<Burning>(walker);
            for (int frame = 0; frame < 2 * World.FramesBetweenTidying; frame++)
                world.Playback();
        }
    }

    sealed class Breed : WorldSystem
    {
        public EntityTemplate Template;

        void Go(Job j, ref Speed speed)
        {
            if (speed.Value-- > 0)
                j.Spawn(speed.Value == 0 ? Template : new EntityTemplate(new Entity(900, 7)));
        }
    }

    [Fact]
    public void A_mistake_in_one_frame_is_not_made_again_in_the_next()
    {
        using var world = new World();
        var breed = new Breed { Template = world.MakeTemplate(world.Create(new Burning())) };
        breed.Join(world);
        Entity parent = world.Create(new Speed(1));
        world.Create(new Speed(2));
        breed.Tick();
        Assert.Throws<InvalidOperationException>(world.Playback);
        world.Destroy(parent);
        world.Playback();
        Assert.Single(world.Query<Burning>().ToList());
    }

    [Fact]
    public void Copies_of_a_template_refer_to_each_other_and_share_no_list()
    {
        using var world = new World();
        Entity stranger = world.Create();
        Entity child = world.Create(new Translation(1, 0), new Disabled());
        var list = new Buf<Hunter>();
        list.Add(new Hunter(child));
        Entity root = world.Create(new Hunter(child) { Inside = new Nested { Friend = stranger } }, list);
        world.Put(child, new Parent(root));
        EntityTemplate template = world.MakeTemplate(root, child);

        Entity copy = world.Spawn(template);
        Hunter hunter = world.Get<Hunter>(copy);
        Assert.NotEqual(child, hunter.Prey);
        Assert.Equal(copy, world.Get<Parent>(hunter.Prey).Value);
        Assert.Equal(stranger, hunter.Inside.Friend);
        Assert.Equal(hunter.Prey, world.Get<Buf<Hunter>>(copy)[0].Prey);
        Assert.True(world.Has<Disabled>(hunter.Prey));
        world.Get<Buf<Hunter>>(copy).Add(default);
        Assert.Equal(1, world.Get<Buf<Hunter>>(root).Count);
        world.Destroy(copy);
        Assert.False(world.Exists(hunter.Prey));
        Assert.True(world.Exists(child));
    }

    [Fact]
    public void Matrices_count_in_all_parents()
    {
        using var world = new World();
        Entity hero = world.Create(new Translation(10, 0), new NonUniformScale(-2, 2), new LocalToWorld());
        Entity arm = world.Create(new Translation(1, 0), new Rotation(MathF.PI / 2), new Parent(hero), new LocalToWorld());
        Entity blade = world.Create(new Translation(1, 0), new Parent(arm), new LocalToWorld());
        world.Hierarchy.Place();
        Assert.Equal(8, world.Get<LocalToWorld>(arm).Position.X, 0.001);
        Assert.Equal(2, world.Get<LocalToWorld>(blade).Position.Y, 0.001);
        Assert.Equal([arm], ChildrenOf(hero));
        world.Put(blade, new Parent(hero));
        world.Hierarchy.Refresh();
        Assert.Equal(2, ChildrenOf(hero).Count);
        world.Destroy(hero);
        Assert.Empty(ChildrenOf(world.Create())); // he has the hero's place, but not his arms

        List<Entity> ChildrenOf(Entity parent)
        {
            var children = new List<Entity>();
            foreach (Entity child in world.Hierarchy.Of(parent))
                children.Add(child);
            return children;
        }
    }

    /// <summary>Spawns, hurts and kills by chance, so any difference in order shows.</summary>
    sealed class Chaos : WorldSystem
    {
        public EntityTemplate Template;

        void Live(Job j, ref Translation place, in Speed speed)
        {
            Rng rng = j.Rng();
            place.X += rng.NextFloat(-1, 1) * speed.Value;
            for (int i = 0; i < 40; i++) // enough work to be shared
                place.Y += MathF.Sin(place.X + i);
            if (rng.Chance(0.05f))
            {
                Entity child = j.Spawn(Template);
                j.Put(child, place);
                j.Put(child, new Hunter(j.Self));
            }
            if (rng.Chance(0.04f))
                j.Kill(j.Self);
            if (rng.Chance(0.1f))
                j.Put(j.Self, new Burning { Frames = j.Index });
        }

        void Cool(Job j, in Burning burning)
        {
            if (burning.Frames % 2 == 0)
                j.Remove<Burning>(j.Self);
        }
    }

    [Fact]
    public void The_number_of_workers_changes_nothing()
    {
        static List<(float, float, int)> Run(int workers)
        {
            using var world = new World(workers, seed: 9);
            var chaos = new Chaos();
            chaos.Join(world);
            chaos.Template = world.MakeTemplate(world.Create(new Translation(0, 0), new Speed(2)));
            for (int i = 0; i < 3000; i++)
                world.Create(new Translation(i, 0), new Speed(1));
            for (int frame = 0; frame < 60; frame++)
            {
                chaos.Tick();
                world.Playback();
            }
            return [.. world.Query<Translation>().ToList().Select(entity => (world.Get<Translation>(entity).X,
                world.Get<Translation>(entity).Y, world.TryGet(entity, out Burning burning) ? burning.Frames : -1))];
        }
        List<(float, float, int)> alone = Run(1);
        Assert.True(alone.Count > 1000);
        Assert.Equal(alone, Run(8));
    }

    [Fact]
    public void Random_numbers_follow_the_known_sequence()
    {
        var random = new Rng(1);
        Assert.Equal(270369u, random.State);
        Assert.Equal(528 / 8388608f, random.NextFloat());
        Assert.Equal(67634689u, random.State);
        Assert.Equal(1349503032u, Rng.FromIndex(0).State);
    }

    sealed class Broken : WorldSystem
    {
        [All<Speed>]
        void ByValue(Translation place) => _ = place.X;
    }

    [Fact]
    public void A_method_that_can_be_no_pass_is_named()
    {
        using var world = new World();
        var error = Assert.Throws<InvalidOperationException>(() => new Broken().Join(world));
        Assert.Contains("Broken.ByValue", error.Message);
    }

    sealed class Watch : WorldSystem
    {
        public int Seen;

        [Changed<Speed>]
        void Look(ref Speed speed, in Translation place) => Seen++;
    }

    [Fact]
    public void A_pass_for_changes_overlooks_its_own()
    {
        using var world = new World();
        Entity walker = world.Create(new Translation(0, 0), new Speed(1));
        var watch = new Watch();
        watch.Join(world);
        var seen = new List<int>();
        for (int frame = 0; frame < 5; frame++)
        {
            if (frame == 3)
                world.Get<Speed>(walker).Value = 2;
            watch.Tick();
            seen.Add(watch.Seen);
        }
        Assert.Equal([1, 1, 1, 2, 2], seen);
    }
}
