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
}
