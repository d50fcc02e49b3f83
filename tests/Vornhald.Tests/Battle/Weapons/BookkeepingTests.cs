namespace Tests.Battle.Weapons;

/// <summary>What is counted in a battle, and what is cleared away.</summary>
public sealed class BookkeepingTests : IDisposable
{
    readonly TestWorld test = TestWorld.With(typeof(HeroGains), typeof(GroundLoot), typeof(CurseOfGoldSystem));

    public BookkeepingTests() => test.Battle.Get<PathFindingGrid>().SetGrid(10, 10, 10, default, [.. Enumerable.Repeat(true, 100)]);
    public void Dispose() => test.Dispose();

    [Theory]
    [InlineData(2000, 0)]
    [InlineData(2001, 10)]
    public void Too_many_gems_far_away_become_a_few_worth_the_same(int count, int few)
    {
        for (int i = 0; i < count; i++)
            test.Create(new Exp { Count = 2 }, new LocalToWorld { Value = Matrix3x2.CreateTranslation(i < 501 ? 0 : 80, 0) });
        Entity drawn = test.Create(new Exp(), new Props { Pick = true }, new LocalToWorld { Value = Matrix3x2.CreateTranslation(80, 0) });
        test.Battle.Frame.Find<GroundLoot>()!.ResetAllFarExp();
        Assert.False(test.Has<Destroy>(drawn)); // a magnet brings it to him
        test.World.Destroy(drawn);
        List<Entity> left = test.World.Query<Exp>(typeof(Destroy)).ToList();
        Assert.Equal(few == 0 ? count : 501 + few, left.Count);
        Assert.Equal(count * 2, left.Sum(gem => test.Get<Exp>(gem).Count), 2);
        Vector2 view = new Vector2(test.Services.CameraRectWidth, test.Services.CameraRectHeight) / 2;
        Assert.All(left.FindAll(test.Has<Props>), gem => // nothing appears before the player's eyes
            Assert.True(Vector2.Abs(test.Get<Translation>(gem).XY) is var place && (place.X > view.X || place.Y > view.Y)));
    }

    [Theory]
    [InlineData(0, false, 5, 11)]
    [InlineData(20, false, 13, 70)]
    [InlineData(20, true, 5, 11)] // by a magnet
    public void However_often_a_night_is_interrupted_as_much_lies_about_and_what_was_in_view_is(
        float away, bool isDrawn, float nearest, float farthest)
    {
        test.Services.GetPlayerEntity = test.Create(new CurseOfGold { Destruct = { BoomTime = 9 }, TipTime = 9, Time = -1 });
        var place = new Translation(away, 0);
        test.Create(new Coin { Count = 20 }, new Props { Pick = isDrawn }, SpriteColor.White, new NonUniformScale(1), new LocalToWorld(), place);
        test.Create(new Exp { Count = 30 }, new Props { Pick = isDrawn }, new LocalToWorld(), place);
        for (int starts = 0; starts < 3; starts++)
        {
            test.Tick(times: 2);
            var night = new BattleSnapshot();
            GroundLoot ground = test.Battle.Frame.Find<GroundLoot>()!;
            ground.RecordBattleSnapshot(night);
            Lying<Coin>().Concat(Lying<Exp>()).ToList().ForEach(test.World.Destroy);
            ground.ReceiveBattleSnapshot(night);
        }
        test.Tick(times: 2);
        Assert.Equal(isDrawn ? 20 : 40, Lying<Coin>().Sum(coin => test.Get<Coin>(coin).Count)); // the curse has doubled them once, where they lay
        Assert.Equal(30, Lying<Exp>().Sum(gem => test.Get<Exp>(gem).Count), 2);
        Assert.All(Lying<Coin>().Concat(Lying<Exp>()), thing => Assert.InRange(test.Get<Translation>(thing).XY.Length(), nearest, farthest));

        List<Entity> Lying<T>() where T : struct => test.World.Query<T>().ToList();
    }
}
