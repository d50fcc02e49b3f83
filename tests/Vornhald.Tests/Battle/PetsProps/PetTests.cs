using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.Battle.PetsProps;

public sealed class PetTests : IDisposable
{
    readonly TestApp app = new();

    [Fact]
    public void The_cat_stays_near_and_brings_bad_luck_to_others()
    {
        var cat = Content.Load<PetsDatabase>().Values.OfType<BlackCatPetConfig>().Single();
        new PetRewardConfig { PetGuid = cat.Guid }.GetReward();
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>()!.Values[0]) { Steer = static _ => Vector2.UnitX };
        battle.Enter(Vornhald.PlayerData.MapMode.Easy);
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 50);
        battle.Play(cat.SkillColdDownTime[0] + 1);
        Entity pet = battle.World.Query<Pet>().ToList().Single();
        Vector2 place = battle.World.Get<Translation>(pet).XY;
        Assert.InRange(Vector2.Distance(place, battle.World.Get<Translation>(battle.Hero).XY), 0, 3 * cat.MaxRange);
        Entity near = battle.World.Create(new Enemy(), new Translation(place), new LocalToWorld(), new ORCAAgent());
        battle.Play(0.1f);
        Assert.Equal(cat.DamageAdd[0], battle.World.Get<Vulnerable>(near).DamageAdd);
        Assert.False(battle.World.Has<Vulnerable>(battle.Hero));
        battle.Leave();
        Assert.Empty(app.Logged);
    }

    public void Dispose()
    {
        Account.LoadSave(null);
        BattleContext.Current?.Dispose();
        app.Dispose();
    }
}
