using Vornhald.PlayerData;

namespace Tests.Battle.Director;

/// <summary>The first minute decides whether there is a second one.</summary>
public sealed class OpeningTests
{
    const int Nights = 20;

    [Theory]
    [InlineData(true, 15, 45)]
    [InlineData(false, 45, float.PositiveInfinity)]
    public void There_is_something_to_choose_before_anybody_is_bored(bool fights, float choice, float weapon)
    {
        using var app = new TestApp();
        MapConfig quay = Content.Load<MapDatabase>().Values[0];
        var (choices, weapons) = (new List<float>(), new List<float>());
        for (uint seed = 1; seed <= Nights; seed++)
        {
            var battle = new HeadlessBattle(app.App, quay, seed) { Steer = fights ? ScriptedPlayer.Fight : ScriptedPlayer.Flee };
            battle.Enter(MapMode.Easy);
            battle.Play(46);
            choices.Add(battle.Choices.Append(99).First());
            weapons.Add(battle.TakenAt.Values.Append(99).First());
            battle.Leave();
        }
        Assert.True(Median(choices) <= choice, $"First choices at {string.Join(' ', choices.Order())}");
        Assert.True(Median(weapons) <= weapon, $"Second weapons at {string.Join(' ', weapons.Order())}");
    }

    [Fact]
    public void Nobody_walks_alone_at_low_tide()
    {
        const int Fewest = 20;
        using var app = new TestApp();
        var seen = new List<(string Place, int Creatures)>();
        foreach (MapConfig map in Content.Load<MapDatabase>().OnMap.Where(static map => map is not ParkourMapConfig))
        {
            var battle = new HeadlessBattle(app.App, map) { Steer = ScriptedPlayer.Fight, GetsUp = static _ => true };
            battle.Enter(MapMode.Easy);
            battle.Play(20);
            seen.Add((map.Scene, (int)Enumerable.Range(0, 7).Average(_ => // a single look may meet the moment after a wave
            {
                battle.Play(3);
                return battle.CreaturesInView;
            })));
            battle.Leave();
        }
        Assert.True(seen.Count > 5 && seen.TrueForAll(static one => one.Creatures >= Fewest), string.Join(", ", seen));
    }

    static float Median(List<float> values) => values.Order().ElementAt(Nights / 2);
}
