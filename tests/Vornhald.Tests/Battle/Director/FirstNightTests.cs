using Vornhald.PlayerData;

namespace Tests.Battle.Director;

/// <summary>The guided night ends for everybody, and for everybody well.</summary>
public sealed class FirstNightTests
{
    [Theory, InlineData("fights", 180), InlineData("flees", 300), InlineData("stands still", 300)]
    public void Whoever_comes_learns_it_all_and_wins(string how, float most)
    {
        using var app = new TestApp();
        Content.Load<MapDatabase>();
        Account.CreateNew(new Version(1, 0, 0));
        var battle = new HeadlessBattle(app.App, FirstNight.Map!)
        {
            Steer = how switch { "fights" => ScriptedPlayer.Fight, "flees" => ScriptedPlayer.Flee, _ => ScriptedPlayer.StandStill },
        };
        battle.Enter(MapMode.Easy);
        battle.Play(most);
        Assert.Equal(BattleResult.Victory, battle.Result);
        Assert.Equal(2, battle.Gains.WeaponCount);
        Assert.Contains(battle.Gains.WeaponDictionary, static weapon => weapon.IsEvo);
        Assert.True(battle.World.Get<FanaticismData>(battle.Hero).FanaticismTotalTimer > 0);
        Assert.Equal(Database.Get<LessonDatabase>().Tasks, battle.Taught);
        Assert.InRange(battle.Battle.Frame.Find<DamageSystem>()!.TotalDamage, 1, 500_000); // the boss may leave, but not for a million
        battle.Leave();
        Assert.Empty(app.Logged);
    }
}
