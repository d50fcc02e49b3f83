using Tests.Battle.Director;

namespace Bench.Promises;

/// <summary>Creatures around the hero. They are put back where they belong in each tick, and who falls is replaced.</summary>
sealed class Crowd
{
    const float Pause = 0.7f, Straying = 4;
    /// <summary>All go round the hero, now nearer, now farther, or a weapon would hit or miss the same ones in each of its rounds.</summary>
    const float Turning = 0.11f, Swaying = 0.25f, SwaysAt = 0.7f;
    const int Blows = 30;
    const float Blow = 6, BetweenBlows = 0.1f;

    readonly HeadlessBattle battle;
    readonly World world;
    readonly Scene scene;
    readonly List<Member> members = [];
    readonly List<(Entity Who, Vector2 Place)> bystanders = [];

    /// <summary>Where the middle of the crowd is: near the hero, however he is pushed about.</summary>
    Vector2 middle;
    float passed;
    int blows;

    sealed class Member
    {
        public Entity Who;
        /// <summary>The creature's place, measured from the middle, and where it was put last.</summary>
        public Vector2 Place, Put;
        public float Gone;
    }

    public Crowd(HeadlessBattle battle, Scene scene)
    {
        (this.battle, this.scene, world) = (battle, scene, battle.World);
        middle = Hero;
    }

    /// <summary>Drinks and blessings have it made anew.</summary>
    EntityTemplate Kind => (battle.Director.Night.Creatures.Templates.Values.FirstOrDefault(kind => world.Get<Enemy>(kind.Value.Root).Elite == scene.IsElite
        && !world.Has<Boss>(kind.Value.Root))
        ?? battle.Director.Night.Creatures.Templates.Values.First()).Value;
    Vector2 Hero => world.Get<Translation>(battle.Hero).XY;

    public IEnumerable<Entity> Living => members.Where(static member => member.Gone == 0).Select(static member => member.Who);
    public IEnumerable<Entity> Bystanders => bystanders.Select(static one => one.Who).Where(world.Exists);
    public float HeroHealth => scene.HeroHealth;
    public int Fallen { get; private set; }
    /// <summary>How far they came to the hero by themselves, all in all.</summary>
    public float Drawn { get; private set; }

    public void Add(Vector2 place) => members.Add(new Member { Who = Spawn(middle + place), Place = place, Put = middle + place });
    public void AddBystander(Vector2 place) => bystanders.Add((Spawn(place), place));

    Entity Spawn(Vector2 place)
    {
        Entity creature = world.Spawn(Kind);
        world.Get<Translation>(creature).XY = place;
        world.Put(creature, new UpdateDir());
        if (world.Has<Recycle>(creature))
            world.Remove<Recycle>(creature);
        world.Get<Enemy>(creature).Elite = scene.IsElite;
        ref HPData health = ref world.Get<HPData>(creature);
        health.ModifyMaxValue(ratio: false, scene.Health);
        health.Hp.Reset();
        return creature;
    }

    /// <summary>Puts the crowd back after somebody has looked at the tick.</summary>
    public void Restore()
    {
        if (scene == Scene.Walks || Vector2.Distance(Hero, middle) > Straying)
            middle = Hero;
        passed += BattleClock.Tick;
        if (passed > blows / Blows * scene.SecondsBetweenBlows + blows % Blows * BetweenBlows && scene.SecondsBetweenBlows < float.MaxValue)
        {
            blows++;
            world.Get<Buf<DamageEvent>>(battle.Hero).Add(new DamageEvent { Damage = Blow });
        }
        foreach (Member member in members)
        {
            Vector2 home = middle + member.Place.Rotate(passed * Turning) * (1 + Swaying * MathF.Sin(passed * SwaysAt + member.Place.X + 2 * member.Place.Y));
            if (member.Gone > 0 || !world.Exists(member.Who) || world.Has<Dead>(member.Who) || world.Has<Destroy>(member.Who))
            {
                Fallen += member.Gone == 0 ? 1 : 0;
                member.Gone += BattleClock.Tick;
                if (member.Gone > Pause)
                    (member.Who, member.Put, member.Gone) = (Spawn(home), home, 0);
                continue;
            }
            ref Translation place = ref world.Get<Translation>(member.Who);
            Drawn += Vector2.Dot(place.XY - member.Put, (Hero - member.Put).Direction());
            place.XY = member.Put = home;
            if (scene.Health > 1000)
                world.Get<HPData>(member.Who).Hp.Reset();
        }
        foreach (var (who, place) in bystanders)
        {
            if (!world.Exists(who))
                continue;
            world.Get<Translation>(who).XY = place;
            world.Get<HPData>(who).Hp.Reset();
        }
    }
}
