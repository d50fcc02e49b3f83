using Tests.Battle.Director;

namespace Tests.Battle.Buffs;

/// <summary>What a creature suffers from is drawn before it, or on the ground below it.</summary>
public sealed class SignTests : InWholeBattle
{
    [Fact]
    public void No_sign_hides_behind_who_bears_it()
    {
        const float Apart = 0.5f; // nearer ones change places with every step
        battle.Enter(MapMode.Easy);
        World world = battle.World;
        Entity creature = battle.Director.Night.Creatures.GenerateEnemy(
            battle.Director.Night.Creatures.Templates.Keys.First(), battle.Center.Position + Vector2.One, new LockPlayEnemySpawnDir());
        world.Get<HPData>(creature).ModifyMaxValue(ratio: true, 1000);
        foreach (IBuffData status in HeroEffect.AllStatuses())
        {
            status.Time = 10;
            HeroEffect.Give(world, creature, status);
        }
        battle.Play(0.2f);
        Entity[] signs = [.. world.Query<SpriteSheetParticleData, Parent>().ToList().Where(sign => world.Get<Parent>(sign).Value == creature)];
        Assert.True(signs.Length > 5);
        Assert.Empty(signs.Where(sign => Math.Abs(world.Get<SpriteMatrix>(sign).Position.Z - world.Get<SpriteMatrix>(creature).Position.Z) < Apart)
            .Select(sign => (SpriteSheetParticleValue)world.Get<SpriteSheetParticleData>(sign).Id));
    }
}
