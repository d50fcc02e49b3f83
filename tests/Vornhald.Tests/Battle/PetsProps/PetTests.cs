using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.Battle.PetsProps;

public sealed class PetTests : InWholeBattle
{
    [Fact]
    public void The_cat_stays_near_and_brings_bad_luck_to_others()
    {
        var cat = Content.Load<PetsDatabase>().Values.OfType<BlackCatPetConfig>().First();
        new PetRewardConfig { PetGuid = cat.Guid }.GetReward();
        battle.Enter(MapMode.Easy);
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 50);
        new PetTransportPropConfig().Invoke(battle.Battle, battle.World.Get<Translation>(battle.Hero).XY);
        battle.Play(cat.SkillColdDownTime[0] + 1);
        Entity pet = battle.World.Query<Pet>().ToList().Single();
        Vector2 place = battle.World.Get<Translation>(pet).XY;
        Assert.InRange(Vector2.Distance(place, battle.World.Get<Translation>(battle.Hero).XY), 0, 3 * cat.MaxRange);
        Entity near = battle.World.Create(new Enemy(), new Translation(place), new LocalToWorld(), new ORCAAgent());
        battle.Play(0.1f);
        Assert.Equal(cat.DamageAdd.Value(0), battle.World.Get<Vulnerable>(near).DamageAdd);
        Assert.False(battle.World.Has<Vulnerable>(battle.Hero));
    }

    [Fact]
    public void The_hound_fetches_the_greatest_heap_of_gems()
    {
        var hound = Content.Load<PetsDatabase>().Values.OfType<AlienHoundPetConfig>().First();
        new PetRewardConfig { PetGuid = hound.Guid }.GetReward();
        battle.Enter(MapMode.Easy);
        battle.Play(0.1f); // his first step sets the hero free
        battle.Steer = static _ => Vector2.Zero;
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 50);
        new PetTransportPropConfig().Invoke(battle.Battle, battle.World.Get<Translation>(battle.Hero).XY);
        battle.Play(hound.SkillColdDownTime[0] - 1);
        Vector2 hero = battle.World.Get<Translation>(battle.Hero).XY;
        Entity Gem(Vector2 place) => battle.World.Create(new Translation(place), new LocalToWorld(), new Props(), new Exp { Count = 0 });
        Entity[] heap = [.. Enumerable.Range(0, 200).Select(i => Gem(hero + new Vector2(8 + i % 10 * 0.1f, 0)))];
        Entity alone = Gem(hero + new Vector2(-8, 0));
        battle.Play(6);
        Assert.All(heap, gem => Assert.False(battle.World.Exists(gem)));
        Assert.True(battle.World.Exists(alone));
        Entity pet = battle.World.Query<Pet>().ToList().Single();
        Assert.InRange(Vector2.Distance(battle.World.Get<Translation>(pet).XY, hero), 0, 2 * hound.MaxRange);
    }
}
