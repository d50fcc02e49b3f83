/*
 * Runs boss skills in headless battles against a hero who stands still, and gathers what breaks
 * the rules as lines of text. WithEachSkill walks maps, tides and bosses, has Begin put a lone
 * boss with one skill switched on beside the hero, and hands both to the test's watcher, which
 * returns null or a fault. The strike and frost tests share Strike, which listens through the
 * battle's Steer callback while time is played. The account is static state, so Dispose resets it
 * after a test.
 */
using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.Battle.Enemies;

/// <summary>All skills of all bosses, at every tide.</summary>
public sealed class BossSkillTests : IDisposable
{
    static readonly MapMode[] tides = [MapMode.Easy, MapMode.Normal, MapMode.Nightmare];

    readonly TestApp app = new();

    public void Dispose()
    {
        Account.LoadSave(null);
        app.Dispose();
    }

    /// <summary>Switches each skill on, beside a hero who can stand everything. Returns what went wrong.</summary>
    List<string> WithEachSkill(Func<HeadlessBattle, Entity, string?> watch, params Vector2[] places)
    {
        Content.Load<HeroDatabase>();
        Account.CreateNew(new Version(1, 0, 0));
        List<string> faults = [];
        // Shared by all maps and tides: a boss is examined where its Guid first turns up and
        // skipped afterwards, even if a later tide gives it other skills.
        HashSet<Guid> seen = [];
        foreach (MapConfig map in Database.Get<MapDatabase>().Values.Where(static map => map is not ParkourMapConfig))
        {
            foreach (MapMode tide in tides.Where(tide => map.GetEnemyGroupConfigAsset(tide) != null))
            {
                var battle = new HeadlessBattle(app.App, map);
                battle.Enter(tide);
                battle.Play(10);
                battle.Director.CancellationTokenSource.Cancel();
                // One hero serves all the skills of a battle, so he must outlive the blows of
                // those before.
                battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 1e6f);
                foreach (EntityTemplateHandle boss in battle.Director.Night.Creatures.Templates.Values.ToList())
                {
                    if (!battle.World.Has<Boss>(boss.Value.Root) || !seen.Add(boss.EnemyDataConfig.Guid)
                        || !battle.World.TryGet(boss.Value.Root, out Buf<SkillEntityData> skills))
                        continue;
                    for (int i = 0; i < skills.Count; i++)
                    {
                        // The i-th skill entity is matched to the i-th variable known in this
                        // tide. This holds only while both keep the same order; a shorter list
                        // makes ElementAt throw.
                        string name = boss.EnemyDataConfig.AIVariable!.SkillVariables.Where(skill => skill.IsKnownIn(tide)).ElementAt(i).Name;
                        foreach (Vector2 place in places)
                        {
                            if (watch(battle, Begin(battle, boss.Value, i, place)) is { } fault)
                                faults.Add($"{map.Scene} {tide}, {boss.EnemyConfig.Name.Key} {boss.EnemyDataConfig.Name}, \"{name}\" from {place}: {fault}");
                        }
                    }
                }
                battle.Leave();
            }
        }
        // Without this, a walk that finds no bosses would return no faults and pass.
        Assert.True(seen.Count > 20);
        Assert.Empty(app.Logged);
        return faults;
    }

    static Entity Begin(HeadlessBattle battle, EntityTemplate template, int skill, Vector2 place)
    {
        World world = battle.World;
        // Clears fighters and sprite particles left by the previous skill, so that they can't
        // strike or be counted in this one. The lists are copied because destroying changes what
        // is being walked.
        foreach (Entity other in battle.Director.Night.Creatures.Fighting.ToList().Concat(world.Query<SpriteSheetParticleData>().ToList()))
            world.Destroy(other);
        Entity boss = world.Spawn(template);
        world.Get<Translation>(boss).XY = world.Get<Translation>(battle.Hero).XY + place;
        world.Get<AttackData>(boss).Atk = 0; // his touch is another matter
        SkillEntityData begun = world.Get<Buf<SkillEntityData>>(boss)[skill];
        battle.Play(BattleClock.Tick);
        // Meets the skill's conditions by hand: a Default one by enabling the skill entity, the
        // others by entering the boss as acted on under that condition's component type. Invalid
        // slots are passed over.
        foreach (UnitLogicEffective logic in (UnitLogicEffective[])[begun.Effective1, begun.Effective2, begun.Effective3])
        {
            if (logic is { IsValid: true, EffectiveObject: EffectiveObject.Default })
                world.Remove<Disabled>(begun.MainEntity);
            else if (logic.IsValid)
                world.Get<Buf<ActingOnEntityUnitLogic>>(begun.MainEntity).Add(new(boss, logic.ComponentType));
        }
        return boss;
    }

    /// <summary>The view rests on a fallen boss for seconds.</summary>
    [Fact]
    public void Who_falls_stays_down_and_nobody_comes_after_him()
    {
        List<string> faults = WithEachSkill(Watch, new Vector2(6, 3));
        Assert.True(faults.Count == 0, string.Join("\n", faults));

        static string? Watch(HeadlessBattle battle, Entity boss)
        {
            battle.Battle.Frame.SetGroup(BattleFrame.Weapons, false); // some creatures let others out when they fall
            battle.Play(3.2f); // whoever falls from the sky has begun to
            battle.World.Put(boss, new Dead { Killer = battle.Hero, HandleDeadEvent = true });
            battle.Play(0.2f);
            // Counted 0.2 s after death, so only creatures that come later are held against him.
            int creatures = battle.Director.EnemyCount;
            for (int i = 0; i < 40; i++)
            {
                battle.Play(0.05f);
                // The time named is that of the step's start: i = 10 gives 10 * 0.05 + 0.2 = 0.7
                // s.
                if (battle.World.Get<SpriteSheetAnimatorData>(boss).AnimationIndex is not Animations.Fall and var other)
                    return $"after {i * 0.05f + 0.2f:0.0} s he plays {other}";
            }
            return battle.Director.EnemyCount > creatures ? $"{battle.Director.EnemyCount - creatures} more came" : null;
        }
    }

    [Fact]
    public void Whom_a_skill_strikes_stood_in_red()
    {
        List<string> faults = WithEachSkill(static (battle, boss) => Strike(battle, boss, 5), new(3, 4), new(0, -9));
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <summary>One frost in five holds a boss, too.</summary>
    [Fact]
    public void In_the_frost_a_skill_waits_and_so_does_its_red()
    {
        List<string> faults = WithEachSkill(Watch, new Vector2(3, 4));
        Assert.True(faults.Count == 0, string.Join("\n", faults));

        static string? Watch(HeadlessBattle battle, Entity boss)
        {
            const float Frost = 3;
            // Half a second lets the skill get under way, so the frost catches it midway.
            if (Strike(battle, boss, 0.5f) is { } early)
                return early;
            battle.World.Put(boss, new Freeze { Time = Frost });
            battle.Play(0.1f); // who was on his way has come
            int creatures = battle.Director.EnemyCount;
            Vector2 place = battle.World.Get<Translation>(boss).XY;
            float lost = 0;
            battle.Steer = battle =>
            {
                foreach (ref readonly DamageEvent hit in battle.World.Get<Buf<DamageEvent>>(battle.Hero).Span)
                    lost += hit.IsEnemySkillDamage && battle.World.Has<SkillData>(hit.Attacker) ? hit.Damage : 0;
                return Vector2.Zero;
            };
            // With the 0.1 s above this makes 2.9 of the 3 s, so the sums end before the frost
            // does.
            battle.Play(Frost - 0.2f);
            return lost > 0 ? "he strikes in the frost"
                : battle.Director.EnemyCount > creatures ? $"{battle.Director.EnemyCount - creatures} came in the frost"
                : Vector2.Distance(battle.World.Get<Translation>(boss).XY, place) > 0.5f ? "he moves in the frost"
                : Strike(battle, boss, 5, warned: Frost);
        }
    }

    /// <summary>What was wrong with the blows that a hero gets who stands still.</summary>
    static string? Strike(HeadlessBattle battle, Entity boss, float seconds, float warned = 0)
    {
        World world = battle.World;
        string? fault = null;
        battle.Steer = _ =>
        {
            bool isRed = IsRed(world, world.Get<Translation>(battle.Hero).XY);
            // Adds up over the whole watch and doesn't restart when the red goes out: 0.3 s, a gap
            // and 0.2 s more make 0.5 s.
            warned += isRed ? BattleClock.Tick : 0;
            foreach (ref readonly DamageEvent hit in world.Get<Buf<DamageEvent>>(battle.Hero).Span)
            {
                bool isSkill = hit is { IsEnemySkillDamage: true, Damage: > 0 } && !world.Has<Enemy>(hit.Attacker);
                // A held hero may be struck outside the red, but still falls to the next test and
                // needs 0.5 s of red in all.
                if (isSkill && !isRed && !world.Has<Imprison>(battle.Hero)) // who is held has had his warning
                    fault ??= $"struck where no red lies, {world.Get<Translation>(boss).XY - world.Get<Translation>(battle.Hero).XY} from the boss";
                else if (isSkill && warned < 0.5f)
                    fault ??= $"struck {warned:0.00} s after the red";
            }
            return Vector2.Zero;
        };
        battle.Play(seconds);
        // Takes the listener off, so that later play no longer adds to this watch.
        battle.Steer = static _ => Vector2.Zero;
        return fault;
    }

    static bool IsRed(World world, Vector2 place) => RedGround.In(world).Exists(red => red.Holds(place));
}
