using Tests.Battle.Director;

namespace Tests.Battle.Buffs;

/// <summary>
/// Lets effects come upon a hero, and end in every way there is. Afterwards all that can be read off him is as if he had never had
/// them, and whatever else he has still works.
/// </summary>
sealed class EffectTrials
{
    /// <summary>What happens to him meanwhile.</summary>
    public enum Event { None, Falls, IsCarriedOff, GetsItAgain }

    const float Second = 0.2f, EventAt = 0.5f, StopAt = 1, Soon = 4, MuchLater = 50;
    const float Health = 1e5f, Blow = 0.3f * Health;
    /// <summary>How much faster time passes in which nothing else happens.</summary>
    const int Quick = 4, Quickest = 20;

    readonly HeadlessBattle battle;
    readonly World world;
    readonly Entity hero, kept;
    readonly List<(Entity Weapon, Entity Kept)> weapons;
    readonly Vector2 start;
    readonly Dictionary<(HeroEffect?, Event), Reading[]> without = [];
    readonly Dictionary<HeroEffect, HashSet<string>> changed = [];
    Reading? usual;
    float time;
    bool walks;

    /// <summary>All that can be read off him in a moment.</summary>
    sealed class Reading() : SortedDictionary<string, double>(StringComparer.Ordinal);

    /// <param name="battle">An endless night that has just begun, as cards and curses exist only there.</param>
    public EffectTrials(HeadlessBattle battle)
    {
        (this.battle, world, hero) = (battle, battle.World, battle.Hero);
        while (!battle.Director.Start)
            battle.Play(0.1f);
        battle.Director.CancellationTokenSource.Cancel(); // nobody comes
        battle.Play(0.1f);
        battle.Director.Night.Creatures.Fighting.ToList().ForEach(world.Destroy);
        battle.Battle.Frame.SetGroup("SpriteSheetRenderSystemGroup", false);
        (battle.Steer, battle.GetsUp) = (_ => Steer(), static _ => true);
        world.Get<HPData>(hero).ModifyMaxValue(ratio: false, Health);
        world.Get<DefenseData>(hero).DamageReduction += 5;
        start = world.Get<Translation>(hero).XY;
        kept = Keep(hero);
        weapons = battle.Gains.WeaponDictionary.ConvertAll(weapon => (weapon.WeaponEntity, Keep(weapon.WeaponEntity)));
    }

    /// <summary>Steers the hero: he pulls the stick round, as dashes ask for, and then stands.</summary>
    Vector2 Steer() => walks ? Vector2.UnitX : time switch
    {
        < EventAt => Vector2.UnitX,
        < EventAt + 0.05f => -Vector2.UnitX,
        < EventAt + 0.1f => Vector2.UnitY,
        < EventAt + 0.3f => Vector2.UnitX,
        _ => Vector2.Zero,
    };

    Entity Keep(Entity unit)
    {
        Entity copy = world.Spawn(new EntityTemplate(unit));
        world.Add<Prefab>(copy);
        return copy;
    }

    void PutBack(Entity unit, Entity copy)
    {
        world.Move(unit, world.ArchetypeOf(copy)!.Without(Component<Prefab>.Id, world.Archetypes));
        foreach (Column column in world.ArchetypeOf(unit)!.Columns)
        {
            world.Find(unit, column.Type, out int to);
            world.Find(copy, column.Type, out int from)!.CopyRow(from, column, to);
        }
    }

    void BeginAnew()
    {
        battle.Battle.Get<EndlessFate>().DropCards(battle.Battle);
        battle.Battle.Get<EndlessFate>().LiftCurses(battle.Battle);
        foreach (Entity part in world.Query<AssemblyPart>().ToList())
            world.Destroy(part);
        PutBack(hero, kept);
        weapons.ForEach(weapon => PutBack(weapon.Weapon, weapon.Kept));
        battle.Battle.Get<WeaponControl>().EnableGenerateJob = true;
        battle.Battle.Clock.DefaultTimeSpeed = 1;
        time = 0;
    }

    void Play(float until, int pace = 1)
    {
        battle.Battle.Clock.GameSpeed = pace;
        for (; time < until; time += BattleClock.Tick * pace)
            battle.Play(BattleClock.Tick);
        battle.Battle.Clock.GameSpeed = 1;
    }

    /// <summary>What is wrong with him after he had one of them, and the other one before it, after it, or not at all.</summary>
    public IEnumerable<string> Faults(HeroEffect one, HeroEffect? other, Event what)
    {
        if (what == Event.Falls && other?.Name == nameof(SelfAssembly))
            yield break; // whether he lies about in parts then, and for how long, is a matter of much else
        if (!without.TryGetValue((other, what), out Reading[]? right))
            without[(other, what)] = right = Run(null, other, isFirst: false, what);
        foreach (bool isFirst in other == null ? [true] : (bool[])[true, false])
        {
            Reading[] now = Run(one, other, isFirst, what);
            bool isOver = one.IsShort && what != Event.GetsItAgain && other is not { IsShort: true, Stop: null }; // two of a kind may last longer
            string[] soon = [.. isOver ? Differences(now[0], right[0]) : what == Event.Falls ? [] : right[0].Keys.Except(now[0].Keys)];
            string[] later = [.. Differences(now[1], right[1])];
            if (soon.Length + later.Length > 0)
                yield return $"{one.Name}{(other == null ? "" : $" {(isFirst ? "before" : "after")} {other.Name}")}, {what}: "
                    + (later.Length > 0 ? string.Join(", ", later) : $"{string.Join(", ", soon)}, for a while");
        }
    }

    /// <summary>What is wrong with him once they are over, if the night was closed while he had them, and then gone on.</summary>
    public static IEnumerable<string> FaultsAfterClosing(HeadlessBattle battle, params HeroEffect[] effects) =>
        Differences(AfterClosing(battle, effects), AfterClosing(battle, []));

    static Reading AfterClosing(HeadlessBattle battle, HeroEffect[] effects)
    {
        battle.Enter(MapMode.Endless);
        _ = new EffectTrials(battle);
        foreach (HeroEffect effect in effects)
            effect.Begin(battle);
        battle.Play(StopAt);
        battle.Director.SaveMoment();
        BattleSnapshot saved = battle.Director.Snapshot!;
        battle.Leave();
        battle.Resume(saved);
        var trials = new EffectTrials(battle);
        foreach (HeroEffect effect in effects.Where(static effect => effect.Kind != ""))
            effect.Stop!(battle);
        trials.Play(MuchLater, Quickest);
        return trials.Read();
    }

    /// <summary>Whether both change the same: then the end of one may take what the other gives.</summary>
    public bool Meet(HeroEffect one, HeroEffect other) => (one.Kind == "" || one.Kind != other.Kind) && ChangedBy(one).Overlaps(ChangedBy(other));

    HashSet<string> ChangedBy(HeroEffect effect)
    {
        if (!changed.TryGetValue(effect, out HashSet<string>? known))
            changed[effect] = known = [.. Differences(Meanwhile(effect), usual ??= Meanwhile(null)).Select(static found => found.Split(':')[0])];
        return known;
    }

    Reading Meanwhile(HeroEffect? effect)
    {
        BeginAnew();
        effect?.Begin(battle);
        Play(EventAt);
        world.Get<Buf<DamageEvent>>(hero).Add(new DamageEvent { Damage = Blow });
        Play(StopAt);
        Reading now = Read();
        effect?.Stop?.Invoke(battle);
        Play(MuchLater, Quickest);
        return now;
    }

    /// <summary>How he is soon after, and much later.</summary>
    Reading[] Run(HeroEffect? one, HeroEffect? other, bool isFirst, Event what)
    {
        BeginAnew();
        (isFirst ? one : other)?.Begin(battle);
        Play(Second);
        (isFirst ? other : one)?.Begin(battle);
        Play(EventAt);
        world.Get<Buf<DamageEvent>>(hero).Add(new DamageEvent { Damage = what == Event.Falls ? float.MaxValue : Blow });
        if (what == Event.IsCarriedOff)
            world.Get<Translation>(hero).XY = start + new Vector2(50, 30);
        else if (what == Event.GetsItAgain)
            one?.Begin(battle);
        Play(StopAt);
        for (int i = 0; i < (what == Event.GetsItAgain ? 2 : 1); i++)
            one?.Stop?.Invoke(battle);
        Play(Soon, Quick);
        Reading soon = Read();
        Play(MuchLater, Quickest);
        return [soon, Read()];
    }

    Reading Read()
    {
        world.Get<HPData>(hero).Hp.Reset(); // some of his numbers go by it
        world.Get<Translation>(hero).XY = start;
        walks = true;
        battle.Play(6 * BattleClock.Tick);
        walks = false;
        Vector2 way = world.Get<Translation>(hero).XY - start;
        var numbers = new Reading { ["walks right"] = way.X, ["walks up"] = way.Y };
        foreach ((string name, double number) in NightNumbers.Of(battle))
        {
            if (!name.EndsWith("creatures", StringComparison.Ordinal) && !name.EndsWith("elites", StringComparison.Ordinal) // curses lie on them for a loop
                && name is not ("times to get up" or "light of the night")) // who falls uses them up
                numbers[name] = number;
        }
        (SpeedData speed, DefenseData defence) = (world.Get<SpeedData>(hero), world.Get<DefenseData>(hero));
        Vector4 colour = world.Get<SpriteColor>(hero).BasicColor;
        (numbers["red"], numbers["green"], numbers["blue"], numbers["opaque"]) = (colour.X, colour.Y, colour.Z, colour.W);
        (numbers["basic speed"], numbers["more speed"]) = (speed.BasicValue, speed.FixValue.Ratio);
        (numbers["resists"], numbers["has a decoy"]) = (defence.AntiRepulseForce, battle.Center.IsSubstitute ? 1 : 0);
        numbers["fires"] = battle.Battle.Get<WeaponControl>().EnableGenerateJob ? 1 : 0;
        numbers["pace of time"] = battle.Battle.Clock.DefaultTimeSpeed;
        foreach (Column column in world.ArchetypeOf(hero)!.Columns)
            numbers["has " + ComponentTypes.ById(column.Type)] = 1;
        // Some effects come and go by themselves.
        numbers.Remove("has " + nameof(AmplificationBarrierCreateStatus));
        numbers.Remove("has " + nameof(DecelerationRingCreateStatus));
        if (world.Has<FlameOut>(hero))
            numbers.Remove("has " + nameof(FlameOutInit));
        if (world.Has<JoyStickOpposite>(hero))
            (numbers["walks right"], numbers["has " + nameof(JoyStickOppositeInit)]) = (0, 0);
        return numbers;
    }

    static IEnumerable<string> Differences(Reading now, Reading right)
    {
        const double Rounding = 0.002;
        return from name in now.Keys.Union(right.Keys)
               let found = now.GetValueOrDefault(name)
               let was = right.GetValueOrDefault(name)
               where Math.Abs(found - was) > Rounding * Math.Max(1, Math.Abs(was))
               select FormattableString.Invariant($"{name}: {found:0.###} instead of {was:0.###}");
    }
}
