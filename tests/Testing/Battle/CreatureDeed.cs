using Tests.Battle.Director;
using Seen = Tests.Battle.Enemies.CreatureScene;

namespace Tests.Battle.Enemies;

/// <summary>
/// One thing that a creature of the game can do, and what must come of it for a hero who stands still: a rush that begins may
/// still end before him.
/// </summary>
sealed record CreatureDeed(EnemyConfig Kind, EnemyDataConfig Variant, string What, CreatureDeed.Outcome Goal, SkillVariable? Skill = null, int SkillIndex = 0)
{
    /// <summary>What must be seen, where the creature begins, from the hero, and what happens to it first.</summary>
    /// <param name="StaysAway">Whoever does this doesn't come to touch the hero.</param>
    internal sealed record Outcome(Func<Seen, bool> IsSeen, float X = 3.6f, float Y = 4.8f, Action<Seen>? First = null, bool StaysAway = false);

    const float Longest = 25;

    /// <summary>It goes straight at him, and ends at whatever stands between them.</summary>
    public bool IsRush => ReferenceEquals(Goal, outcomes[typeof(Dash)]);

    /// <summary>Where the creature begins, from the hero.</summary>
    public Vector2 From => new(Goal.X, Goal.Y);

    static readonly Outcome touch = new(static it => it.Touches > 0), strike = new(static it => it.Strikes > 0), company = new(static it => it.IsCalledUpon);

    /// <summary>Whom the hero has left behind comes back to him once, and stays.</summary>
    static readonly Outcome comesBack = new(static it => it.Seconds > 3 && it.Jumps < 3 && it.Distance < 60, First: static it => it.Leave());

    /// <summary>Whoever makes a new kind of behaviour says here what must come of it.</summary>
    static readonly Dictionary<Type, Outcome> outcomes = new()
    {
        [typeof(Dash)] = new(static it => it.RushedTo < it.Reach),
        [typeof(SpawnUnit)] = company,
        [typeof(SpawnUnitWhenDead)] = company with { First = static it => it.Hurt(1e9f) },
        [typeof(SkyFalls)] = company,
        [typeof(FollowPath)] = new(static it => it.Way > 5, StaysAway: true),
        [typeof(WildDance)] = strike,
        [typeof(StinkFountain)] = strike,
        [typeof(TentacleImpact)] = strike,
        [typeof(SuddenStrike)] = strike,
        [typeof(SummonGhost)] = strike,
        [typeof(AreaContinuousDamage)] = strike with { X = 0, Y = 1 },
        [typeof(EnemyAttackShape)] = strike,
        [typeof(SelfDestruct)] = strike,
        [typeof(PincerAttack)] = new(static it => it.Strikes > 0 && it.IsHeroHeld),
        [typeof(Grab)] = new(static it => it.Strikes > 0 && it.IsHeroHeld),
        [typeof(ContinuousImprison)] = new(static it => it.IsHeroHeld),
        [typeof(Adhesion)] = new(static it => it.Touches > 0 && it.Has<Adhesing>()),
        [typeof(AddBuffToPlayer)] = new(static it => it.IsHeroSlow),
        [typeof(BlackHole)] = new(static it => it.HeroDrawn > 0.5f),
        [typeof(DropCoinWhenHurt)] = new(static it => it.Lies<Coin>(), First: static it => it.Hurt(0.2f)),
        [typeof(WhenHpArriveValueToEscape)] = new(static it => it.IsGone, First: static it => it.Hurt(0.9f)),
        [typeof(Escape)] = new(static it => it.IsGone, StaysAway: true),
        [typeof(KeepDistanceWithPlayer)] = new(static it => it.Has<KeepDistancing>() && it.Touches == 0, 9, 12, StaysAway: true),
        [typeof(Fuse)] = new(static it => it.HasNoNeighbour),
        [typeof(HurtEnemy)] = new(static it => it.IsNeighbourHurt),
        [typeof(GetHurtByEnemyCollision)] = new(static it => it.IsHurt, 6, 8), // beside the hero it is safe
        [typeof(ProximityEffect)] = touch with { X = 1.5f, Y = 2 },
        [typeof(PlayAnimWhenBirth)] = new(static it => !it.Has<PlayAnimWhenBirth>()),
        [typeof(SwitchSpeedInRange)] = new(static it => it.Has<SwitchingSpeedInRangeState>()),
        [typeof(Shell)] = new(static it => it.HadShell && !it.Has<Shell>(), First: static it => it.Hurt(100)),
        [typeof(GenerateCarryingChampagne)] = new(static it => it.Lies<BoxOpenProp>()),
        [typeof(StraightForwardAndQuit)] = new(static it => it.Has<Dead>(), StaysAway: true),
    };
    /// <summary>The behaviours that only show something.</summary>
    static readonly Type[] plain = [typeof(PointLight), typeof(ColorChange)];

    public static IEnumerable<CreatureDeed> All(MapMode tide)
    {
        foreach (EnemyConfig kind in Database.Get<EnemyDatabase>().Values)
        {
            foreach (EnemyDataConfig variant in kind.EnemyDataConfigs.Where(static variant =>
                !variant.TemplateTags.Exists(static tag => tag is ParkourEnemyAuthoring)))
            {
                Type[] own = [.. KindsOf(variant.UnitLogicVariables, tide)];
                if (variant.Atk > 0 && !Array.Exists(own, static logic => OutcomeOf(logic).StaysAway))
                    yield return new(kind, variant, "touch", own.Contains(typeof(ProximityEffect)) ? outcomes[typeof(ProximityEffect)] : touch);
                if (variant.UnitRecycleType == UnitRecycleType.AlwaysRecycle)
                    yield return new(kind, variant, "comes back", comesBack);
                foreach (Type logic in own)
                    yield return new(kind, variant, logic.Name, OutcomeOf(logic));
                SkillVariable[] skills = [.. variant.AIVariable?.SkillVariables.Where(skill => skill.IsKnownIn(tide)) ?? []];
                for (int i = 0; i < skills.Length; i++)
                {
                    foreach (Type logic in KindsOf(skills[i].UnitLogicEffectiveConfigs.ConvertAll(static part => part.UnitLogicVariable!), tide))
                        yield return new(kind, variant, $"\"{skills[i].Name}\"", OutcomeOf(logic), skills[i], i);
                }
            }
        }
    }

    static IEnumerable<Type> KindsOf(List<UnitLogicVariableBase> behaviours, MapMode tide) =>
        from logic in behaviours
        where logic.ComponentType != null && logic.SupportMode.HasFlag(tide)
        let kind = logic is SpawnUnitWhenDeadLogicVariable ? typeof(SpawnUnitWhenDead) : logic.ComponentType!.Type
        where !plain.Contains(kind)
        select kind;

    static Outcome OutcomeOf(Type logic) => outcomes.GetValueOrDefault(logic)
        ?? throw new InvalidOperationException($"What must come of {logic.Name}? Say it in {nameof(CreatureDeed)}.{nameof(outcomes)}.");

    /// <summary>A night in which everybody can come, and nobody comes by himself.</summary>
    public static void Prepare(HeadlessBattle battle)
    {
        while (!battle.Director.Start)
            battle.Play(BattleClock.Tick);
        battle.Director.CancellationTokenSource.Cancel();
        battle.Battle.Frame.SetGroup(BattleFrame.Weapons, enabled: false);
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 1e6f);
        foreach (EnemyConfig kind in Database.Get<EnemyDatabase>().Values)
            kind.EnemyDataConfigs.ForEach(variant => battle.Director.Night.Creatures.Templates.TryAdd(variant.Guid,
                new EntityTemplateHandle(kind, variant) { Value = default }));
        battle.Director.Night.Creatures.Change();
        battle.Play(0.1f);
    }

    /// <summary>What was wrong with it.</summary>
    /// <param name="end">How it ends for a hero who is held or slowed down.</param>
    public string? Try(HeadlessBattle battle, Vector2 hero, EndOfHold end = default)
    {
        using var scene = new Seen(battle, this, hero, hero + From);
        Action<Seen>? first = Goal.First;
        for (float seconds = 0; seconds < Longest; seconds += 0.1f)
        {
            battle.Play(0.1f);
            if (seconds > 0.15f)
            {
                first?.Invoke(scene);
                first = null;
            }
            if (first == null && Goal.IsSeen(scene))
                return scene.IsUnannounced ? $"{this} strikes where no red lies" : scene.LetsGo(end) ? null : $"{this} holds the hero for good: {end}";
        }
        return $"{this} doesn't come to it: {scene}";
    }

    /// <summary>What it goes on with though it is frozen, stunned or caged.</summary>
    /// <param name="isBegun">That comes upon it in the middle of what it does, and not before.</param>
    public string? TryToRest<T>(HeadlessBattle battle, Vector2 hero, T status, bool isBegun) where T : struct, IBuffData
    {
        const float Begun = 6, Rest = 2;
        using var scene = new Seen(battle, this, hero, hero + From);
        battle.Play(0.1f);
        for (float seconds = 0; isBegun && seconds < Begun && !Goal.IsSeen(scene); seconds += 0.1f)
            battle.Play(0.1f);
        if (status is Imprison && Skill != null) // no boss is ever caged
            return null;
        string? deed = scene.IsGone || scene.Has<Dead>() ? null : scene.Rests(status, Rest);
        return deed == null ? null : $"{this}, {typeof(T).Name}{(isBegun ? " later" : "")}: {deed}";
    }

    public override string ToString() => $"{Path.GetFileNameWithoutExtension(Database.FileOf(Kind))} {Variant.Name}: {What}";
}
