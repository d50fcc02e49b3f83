using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.Battle.Enemies;

/// <summary>The view rests on a fallen boss for seconds, and nothing that he had begun goes on.</summary>
public sealed class FallenBossTests : IDisposable
{
    readonly TestApp app = new();

    public void Dispose()
    {
        Account.LoadSave(null);
        app.Dispose();
    }

    [Fact]
    public void He_stays_down_and_nobody_comes_after_him()
    {
        Content.Load<HeroDatabase>();
        Account.CreateNew(new Version(1, 0, 0));
        List<string> faults = [];
        int skills = 0;
        foreach (MapConfig map in Database.Get<MapDatabase>()!.Values.Where(static map => map is not ParkourMapConfig && map.GetEnemyGroupConfigAsset(MapMode.Easy) != null))
        {
            var battle = new HeadlessBattle(app.App, map);
            battle.Enter(MapMode.Easy);
            battle.Play(10);
            battle.Director.CancellationTokenSource.Cancel();
            battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 1e4f);
            foreach (EntityTemplateHandle template in battle.Director.EnemyDataDic.Values.Where(template => battle.World.Has<Boss>(template.Value.Root)).ToList())
            {
                int count = battle.World.TryGet(template.Value.Root, out Buf<SkillEntityData> all) ? all.Count : 0;
                for (int i = 0; i < count; i++, skills++)
                {
                    if (Kill(battle, template, i) is { } fault)
                        faults.Add($"{map.Scene}: {template.EnemyConfig.Name.Key}, skill {i}: {fault}");
                }
            }
            battle.Leave();
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
        Assert.True(skills > 30);
        Assert.Empty(app.Logged);
    }

    static string? Kill(HeadlessBattle battle, EntityTemplateHandle template, int skill)
    {
        World world = battle.World;
        foreach (Entity other in battle.Director.EnemyEntityQuery.ToList())
            world.Destroy(other);
        Entity boss = world.Spawn(template.Value);
        world.Get<Translation>(boss).XY = world.Get<Translation>(battle.Hero).XY + new Vector2(6, 3);
        SkillEntityData begun = world.Get<Buf<SkillEntityData>>(boss)[skill];
        battle.Play(BattleClock.Tick);
        foreach (UnitLogicEffective logic in (UnitLogicEffective[])[begun.Effective1, begun.Effective2, begun.Effective3])
        {
            if (logic is { IsValid: true, EffectiveObject: EffectiveObject.Default })
                world.Remove<Disabled>(begun.MainEntity);
            else if (logic.IsValid)
                world.Get<Buf<ActingOnEntityUnitLogic>>(begun.MainEntity).Add(new(boss, logic.ComponentType));
        }
        battle.Play(3.2f); // whoever falls from the sky has begun to
        world.Put(boss, new Dead { Killer = battle.Hero, HandleDeadEvent = true });
        battle.Play(0.2f);
        int creatures = battle.Director.EnemyCount;
        for (int i = 0; i < 60; i++)
        {
            battle.Play(0.05f);
            if (world.Get<SpriteSheetAnimatorData>(boss).AnimationIndex is not Animations.Fall and var other)
                return $"after {i * 0.05f + 0.2f:0.0} s he plays {other}";
        }
        return battle.Director.EnemyCount > creatures ? $"{battle.Director.EnemyCount - creatures} more came" : null;
    }
}
