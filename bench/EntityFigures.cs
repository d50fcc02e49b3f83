namespace Bench;

/// <summary>The kernel alone: what each pass, command and look-up costs.</summary>
static class EntityFigures
{
    const int Entities = 10_000;

    struct Speed(float value) { public float Value = value; }
    struct Mark;

    sealed class Light : WorldSystem
    {
        void Move(ref Translation place, in Speed speed) => place.X += speed.Value;
    }

    sealed class Heavy : WorldSystem
    {
        void Think(ref Translation place, in Speed speed)
        {
            for (int i = 0; i < 20; i++)
                place.Y = MathF.Sin(place.Y + speed.Value + i);
        }
    }

    sealed class Changing : WorldSystem
    {
        [None<Mark>]
        void Add(Job j, in Speed speed)
        {
            if (j.Index % 10 == 0)
                j.Add<Mark>(j.Self);
        }

        [All<Mark>]
        void Remove(Job j, in Speed speed) => j.Remove<Mark>(j.Self);
    }

    static World Create(int workers, WorldSystem system)
    {
        var world = new World(workers);
        for (int i = 0; i < Entities; i++)
            world.Create(new Translation(i, 0), new Speed(1), new Rotation(), new LocalToWorld());
        system.Join(world);
        for (int i = 0; i < 100; i++)
            Frame(world, system);
        return world;
    }

    static void Frame(World world, WorldSystem system)
    {
        system.Tick();
        world.Playback();
    }

    public static IEnumerable<Figure> All()
    {
        int cores = Math.Min(8, Environment.ProcessorCount);
        foreach ((string name, string tells, int workers, double goal, WorldSystem system) in new (string, string, int, double, WorldSystem)[]
        {
            ("entities.light-pass", $"moves {Entities} entities", 1, 0.03, new Light()),
            ("entities.heavy-pass", $"works out 20 sines for each of {Entities} entities, on {cores} cores", cores, 0.6, new Heavy()),
            ("entities.1000-changes", "gives a component to 1000 entities, or takes it away", 1, 1.5, new Changing()),
        })
        {
            using World world = Create(workers, system);
            yield return new Figure(name, tells, "ms", goal, () => Figure.Milliseconds(100, () => Frame(world, system)));
            yield return new Figure(name + ".garbage", Figure.Left, "bytes", 0, () => Figure.Garbage(100, () => Frame(world, system)));
        }
    }
}
