using System.Reflection;
using Tests.Battle.Director;
using Vornhald.PlayerData;
using Event = Tests.Battle.Buffs.EffectTrials.Event;

namespace Tests.Battle.Buffs;

/// <summary>Whatever can come upon a hero ends, and takes nothing else along. `effects` of bench tries more of them together.</summary>
public sealed class EffectEndTests : IDisposable
{
    readonly TestApp app = new();
    readonly HeadlessBattle battle;
    readonly EffectTrials trials;
    readonly HeroEffect[] all;

    public EffectEndTests()
    {
        Content.Load<HeroDatabase>();
        Account.CreateNew(new Version(1, 0, 0));
        battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values[0]);
        battle.Enter(MapMode.Endless);
        trials = new EffectTrials(battle);
        all = [.. HeroEffect.All()];
    }

    public void Dispose()
    {
        battle.Leave();
        Account.LoadSave(null);
        app.Dispose();
        Assert.Empty(app.Logged);
    }

    [Fact]
    public void Nothing_stays_of_what_is_over()
    {
        string[] faults = [..
            from effect in all.Where(static effect => !effect.IsForGood).Concat(HeroEffect.LearntForAWhile())
            from what in Enum.GetValues<Event>()
            from fault in trials.Faults(effect, null, what)
            select fault];
        Assert.True(faults.Length == 0, string.Join('\n', faults));
    }

    [Fact]
    public void Who_loses_one_thing_keeps_the_other()
    {
        var pairs = (
            from effect in all
            where !effect.IsForGood
            from other in all
            where other != effect && trials.Meet(effect, other)
            select (effect, other)).ToArray();
        string[] faults = [.. pairs.SelectMany(pair => trials.Faults(pair.effect, pair.other, Event.None))];
        Assert.True(faults.Length == 0, string.Join('\n', faults));
        Assert.True(pairs.Length > 100);
    }

    /// <summary>The night has all effects at once, and all cards in one hand.</summary>
    [Fact]
    public void A_night_that_was_closed_brings_back_no_more_than_there_was()
    {
        List<FateCardEntryConfig> cards = [.. Database.Get<FateCardDatabase>().Values.SelectMany(static group => group.All)];
        HeroEffect hand = all.First(static effect => effect.Kind == "hand") with
        {
            Begin = battle => battle.Battle.Get<EndlessFate>().TakeCards(battle.Battle, cards),
        };
        HeroEffect[] most = [hand, .. all.Where(static effect => !effect.IsForGood && effect.Kind is "" or "curses")];
        Assert.Empty(EffectTrials.FaultsAfterClosing(battle, most));
    }

    /// <summary>Else whoever closed the game would have such a thing again at once, or wait for it once more.</summary>
    [Fact]
    public void Whatever_counts_long_on_him_goes_on_with_an_interrupted_night()
    {
        const int Second = 60, Long = 9;
        string[] known =
        [
            "AutomaticSlash.Timer", "KillToGetTempHp.Timer", "MoveData.StopTime", "RecoilLightning.Timer", // only their first seconds matter
            "FanaticismData.FanaticismTotalTimer", "FanaticismStatus.Timer", "MoveData.MaxStopTime", // HeroRecord brings them back
            "HpRecoveryPropState.Timer", "OverloadChipPropState.Timer", // so does the prop that goes on
        ];
        var counts = new Dictionary<FieldInfo, (float Last, int Ticks)>();
        var forgotten = new SortedSet<string>();
        battle.Steer = _ => battle.Director.Time % 2 < 1 ? new Vector2(0.6f, 0.8f) : default;
        foreach (HeroEffect effect in all.OrderByDescending(static effect => effect.IsForGood))
        {
            effect.Begin(battle);
            for (int tick = 0; tick < (effect.IsForGood ? 1 : Second); tick++)
            {
                battle.Play(BattleClock.Tick);
                foreach (Column column in battle.World.ArchetypeOf(battle.Hero)!.Columns)
                    Watch(column);
            }
            effect.Stop?.Invoke(battle);
        }
        Assert.True(forgotten.Count == 0, $"These need [GoesOn]: {string.Join(", ", forgotten)}");

        void Watch(Column column)
        {
            battle.World.Find(battle.Hero, column.Type, out int row);
            object component = ((Array)column.GetType().GetField("Items")!.GetValue(column)!).GetValue(row)!;
            foreach (FieldInfo field in component.GetType().GetFields())
            {
                if (field.GetValue(component) is not float now || field.IsDefined(typeof(GoesOnAttribute)))
                    continue;
                (float last, int ticks) = counts.GetValueOrDefault(field);
                bool counted = Math.Abs(Math.Abs(now - last) - battle.Battle.Clock.Delta) < 1e-5f;
                counts[field] = (now, counted ? ticks + 1 : 0);
                if (ticks > Second / 2 && now > Long && $"{field.DeclaringType!.Name}.{field.Name}" is var name && !known.Contains(name))
                    forgotten.Add(name);
            }
        }
    }
}
