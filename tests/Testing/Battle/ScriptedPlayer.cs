namespace Tests.Battle.Director;

/// <summary>Ways to play, from hopeless to sensible.</summary>
static class ScriptedPlayer
{
    const int Directions = 16;
    const float Sight = 10, Step = 2.5f, TooNear = 4, OutOfReach = 5.5f;
    /// <summary>Seconds from one decision to the next: people don't look round sixty times a second.</summary>
    const float Reaction = 0.25f;
    /// <summary>Seconds for which he stands somewhere in the last minutes.</summary>
    const float LongestStand = 4;
    /// <summary>The time from one tap of a finger to the next, how near somebody must be for a dash, and how far it leads.</summary>
    const float Tap = 0.05f, UponHim = 2.5f, Dash = 5;

    /// <summary>All that he knows: the battle, where he goes now, and where he went last.</summary>
    readonly record struct Eyes(BattleContext Battle, EnemySpawnComponent Director, Vector2 JoyStickValue, Vector2 LastJoyStickValue)
    {
        public World World => Battle.World;
        public Entity Hero => Battle.Hero;
        public Surroundings Around => Battle.Get<Surroundings>();
    }

    /// <summary>Where the things are that he minds. He looks round once for each decision.</summary>
    sealed class Surroundings
    {
        public readonly Things Plants = new([typeof(HarmfulNeutral)]), Fires = new([typeof(FireTerrain)]), Mud = new([typeof(SwampTerrain)]),
            Bubbles = new([typeof(OxygenTerrain)]), Shadows = new([typeof(DespairShadow)], typeof(Dead)),
            Chests = new([typeof(TreasureChest)], typeof(Destroy)),
            Planks = new([typeof(AssemblyPart), typeof(Props)], typeof(Destroy)), Foes = new([typeof(Enemy)], typeof(Dead), typeof(Destroy));

        public void Look(World world)
        {
            foreach (Things things in (ReadOnlySpan<Things>)[Plants, Fires, Mud, Bubbles, Shadows, Chests, Planks, Foes])
                things.Look(world);
        }
    }

    sealed class Things(Type[] all, params Type[] none)
    {
        readonly List<Entity> found = [];
        Query? query;

        public List<Vector2> Places { get; } = [];

        public void Look(World world)
        {
            query ??= world.Query([.. all, typeof(Translation)], none);
            found.Clear();
            query.Collect(found);
            Places.Clear();
            foreach (Entity thing in found)
                Places.Add(world.Get<Translation>(thing).XY);
        }

        /// <summary>None where there is nothing of the kind.</summary>
        public float? Nearest(Vector2 from)
        {
            float? nearest = null;
            foreach (Vector2 place in Places)
                nearest = Math.Min(nearest ?? float.MaxValue, Vector2.Distance(place, from));
            return nearest;
        }
    }

    static Eyes Of(HeadlessBattle battle) => new(battle.Battle, battle.Director, battle.JoyStickValue, battle.LastJoyStickValue);

    static bool IsEach(float seconds, Eyes battle) => battle.Director.Time % seconds <= BattleClock.Tick;

    public static Vector2 StandStill(HeadlessBattle battle) => Vector2.Zero;

    /// <summary>Away from whoever is near, without a thought for anything else.</summary>
    public static Vector2 Flee(HeadlessBattle battle) => Steer(Of(battle), greed: 0);

    /// <summary>Keeps his distance, stays within reach of his foes and gathers what lies about.</summary>
    public static Vector2 Fight(HeadlessBattle battle) => Steer(Of(battle), greed: 1);
    /// <summary>The same on a stage with screens.</summary>
    public static Vector2 Fight(EnemySpawnComponent director, Vector2 now, Vector2 last) => Choose(new(BattleContext.Current!, director, now, last), greed: 1);

    static Vector2 Steer(Eyes battle, float greed)
    {
        if (battle.World.TryGet(battle.Hero, out TurnSprint dash) && dash.Stage < TurnSprintStage.Dashing && IsSomebodyUponHim(battle))
            return IsEach(Tap, battle) ? TapTwice(battle, dash.Stage, greed) : battle.JoyStickValue;
        return IsEach(Reaction, battle) ? Choose(battle, greed) : battle.JoyStickValue;
    }

    static bool IsSomebodyUponHim(Eyes battle)
    {
        Vector2 hero = battle.Battle.Services.CenterControlComponent.PlayerPosProp;
        foreach (ref readonly QuadrantData unit in battle.Battle.Get<Quadrants>().Units.Near(hero, UponHim))
        {
            if (unit.Entity != battle.Hero)
                return true;
        }
        return false;
    }

    /// <summary>Lets go, and then there, off and there again.</summary>
    static Vector2 TapTwice(Eyes battle, TurnSprintStage stage, float greed) =>
        stage == TurnSprintStage.Turned || (stage == TurnSprintStage.Ready && battle.JoyStickValue != Vector2.Zero)
        ? Vector2.Zero : Choose(battle, greed, Dash);

    static Vector2 Choose(Eyes battle, float greed, float step = Step)
    {
        Vector2 hero = battle.Battle.Services.CenterControlComponent.PlayerPosProp;
        if (battle.World.Has<ParkourState>(battle.Hero))
            return Dodge(battle, hero);
        battle.Around.Look(battle.World);
        Vector2 best = Vector2.Zero;
        // However safe a place is, at last the water takes whoever stays there.
        bool mustMove = battle.Director.Night.Rounds.IsEnding && battle.Director.Time % LongestStand <= Reaction;
        float most = mustMove ? float.MinValue : Worth(battle, hero, greed);
        for (int i = 0; i < Directions; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / Directions);
            var direction = new Vector2(cosine, sine);
            // Who once goes somewhere goes on, or he would tremble between two ways.
            float worth = Worth(battle, hero + direction * step, greed) + Vector2.Dot(direction, battle.LastJoyStickValue) * 0.1f;
            if (step > Step) // nor is it worth while to dash through the thick of them
                worth = Math.Min(worth, Worth(battle, hero + direction * Step, greed));
            if (worth > most)
                (most, best) = (worth, direction);
        }
        return best;
    }

    static float Worth(Eyes battle, Vector2 place, float greed)
    {
        var quadrants = battle.Battle.Get<Quadrants>();
        float worth = battle.Battle.Get<PathFindingGrid>().IsWalkable(place) ? 0 : -100, nearest = float.MaxValue;
        foreach (ref readonly QuadrantData unit in quadrants.Units.Near(place, Sight))
        {
            if (unit.Entity == battle.Hero)
                continue;
            float distance = Vector2.Distance(unit.Pos, place);
            nearest = Math.Min(nearest, distance);
            worth -= 1 / (distance * distance + 0.2f);
            if (distance < TooNear)
                worth -= (TooNear - distance) * 0.5f;
        }
        foreach (Vector2 plant in battle.Around.Plants.Places)
            worth -= 4 * Math.Max(0, 1 - Vector2.Distance(plant, place) / TooNear);
        worth += Ground(battle, place);
        if (greed == 0)
            return worth;
        foreach (ref readonly QuadrantData pickup in quadrants.Props.Near(place, Sight))
            worth += greed * 0.4f / (Vector2.Distance(pickup.Pos, place) + 1);
        // However far it is, something shows the way: who forgets a chest has one weapon all night, who leaves his planks falls for good.
        if (battle.Around.Chests.Nearest(place) is { } chest)
            worth += greed * (4 / (chest + 1) - 0.2f * chest);
        if (battle.Around.Planks.Nearest(place) is { } plank)
            worth -= greed * plank;
        if (nearest == float.MaxValue)
            nearest = battle.Around.Foes.Nearest(place) ?? OutOfReach;
        return worth - greed * Math.Max(0, nearest - OutOfReach) * 0.3f;
    }

    /// <summary>Steers on a run into whatever comes next.</summary>
    public static Vector2 Collide(HeadlessBattle battle)
    {
        Vector2 hero = battle.Battle.Services.CenterControlComponent.PlayerPosProp;
        Vector2 next = battle.World.Query<ParkourObstacle, Translation>(typeof(Destroy)).ToList().Select(thing => battle.World.Get<Translation>(thing).XY)
            .Where(thing => thing.Y > hero.Y).DefaultIfEmpty(hero).MinBy(static thing => thing.Y);
        return new Vector2(Math.Clamp(next.X - hero.X, -1, 1), 0);
    }

    /// <summary>Steers on a run to the column with the most room ahead, of those that the hero can reach.</summary>
    static Vector2 Dodge(Eyes battle, Vector2 hero)
    {
        const float Sight = 24, Body = 2;
        Vector2[] ahead = [.. battle.World.Query<ParkourObstacle, Translation>(typeof(Destroy)).ToList()
            .Select(thing => battle.World.Get<Translation>(thing).XY).Where(thing => thing.Y > hero.Y - 1 && thing.Y < hero.Y + Sight)];
        float Room(float x) => ahead.Where(thing => Math.Abs(thing.X - x) < Body).Select(thing => thing.Y - hero.Y).DefaultIfEmpty(Sight)
            .Min() - Math.Abs(x - hero.X) * 0.4f;
        float best = Enumerable.Range(-15, 31).Select(static x => x / 2f).MaxBy(Room);
        return new Vector2(Math.Clamp((best - hero.X) * 2, -1, 1), 0);
    }

    /// <summary>Out of the fire, round the mud, ahead of the dark, and to a bubble before the air is gone.</summary>
    static float Ground(Eyes battle, Vector2 place)
    {
        const float Thirst = 50, Tile = 1.2f, Lead = 6;
        float worth = 0;
        foreach (Vector2 fire in battle.Around.Fires.Places)
            worth -= Vector2.Distance(fire, place) < Tile ? 3 : 0;
        foreach (Vector2 mud in battle.Around.Mud.Places)
            worth -= Vector2.Distance(mud, place) < 2 * Tile ? 0.7f : 0;
        foreach (Vector2 shadow in battle.Around.Shadows.Places)
            worth -= Math.Max(0, shadow.Y + Lead - place.Y) * 0.6f;
        if (battle.World.TryGet(battle.Hero, out LimitData air) && air.Value < Thirst && battle.Around.Bubbles.Nearest(place) is { } bubble)
            worth -= (Thirst - air.Value) * 0.3f * bubble;
        return worth;
    }
}
