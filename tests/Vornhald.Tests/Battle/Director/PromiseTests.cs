using Engine.Data;
using Microsoft.Extensions.Logging.Abstractions;
using Vornhald.PlayerData;

namespace Tests.Battle.Director;

/// <summary>The numbers in the texts of what changes a night are those of the night.</summary>
public sealed class PromiseTests : InWholeBattle
{
    static readonly TextTables texts = new("content", NullLogger.Instance);
    static string Say(LocalizedString text) => texts.Find(text.Table, text.Key)![0];

    [Fact]
    public void Things_do_as_much_as_their_texts_say()
    {
        battle.Enter(MapMode.Normal);
        battle.Steer = static _ => default;
        while (!battle.Director.Start)
            battle.Play(0.5f);
        var broken = new List<string>();
        int kept = 0;
        foreach (NightThing thing in (NightThing[])[.. NightThing.Mixes(Say), .. NightThing.Cards(Say), .. NightThing.Curses(Say), .. NightThing.Goods(Say),
            .. NightThing.Rules(Say), .. NightThing.Drinks(Say)])
        {
            Action putBack = NightNumbers.Keep(battle);
            NightNumbers before = NightNumbers.Of(battle);
            thing.Use(battle);
            battle.Play(0.02f);
            NightNumbers after = NightNumbers.Of(battle);
            kept += before.Count(number => after.TryGetValue(number.Key, out double now) && now != number.Value);
            broken.AddRange(NightNumbers.Broken(thing.Text, before, after).Select(fault => $"{thing.Name}, \"{thing.Text}\": {fault}"));
            putBack();
            battle.Play(0.02f);
        }
        Assert.True(kept > 100, $"Only {kept} numbers have changed.");
        Assert.True(broken.Count == 0, string.Join('\n', broken));
    }
}
