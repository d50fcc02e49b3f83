using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;

namespace Tests.Battle.Core;

public sealed class BattleFrameTests
{
    [Fact]
    public void All_systems_join_one_world_and_an_empty_battle_runs_clean()
    {
        using TestWorld test = TestWorld.With([.. typeof(BattleSystem).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(BattleSystem)) && !type.IsAbstract)]);
        test.Tick(times: 10);
        Assert.Empty(test.Logged);
    }

    abstract class Rule : BattleSystem;
    sealed class Bark : Rule;
    [After<Harvest>] sealed class Cider : Rule;
    sealed class Harvest : Rule;
    [After<Egg>] sealed class Chicken : Rule;
    [After<Chicken>] sealed class Egg : Rule;

    [Fact]
    public void Rules_that_find_their_group_by_themselves_run_by_name_and_after_what_they_need()
    {
        Assert.Equal([typeof(Bark), typeof(Harvest), typeof(Cider)], BattleFrame.InOrder([typeof(Cider), typeof(Harvest), typeof(Bark)]));
        Assert.Contains("Chicken", Assert.Throws<InvalidOperationException>(() => BattleFrame.InOrder([typeof(Bark), typeof(Chicken), typeof(Egg)])).Message);
        Assert.Contains("Cider", Assert.Throws<InvalidOperationException>(() =>
            BattleFrame.InOrder([typeof(Cider)])).Message); // nobody presses what isn't there
    }

    /// <summary>The compiler takes files by name: without an order of its own, a renamed file would change the rules.</summary>
    [Fact]
    public void Systems_in_several_files_say_the_order_of_their_passes()
    {
        const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        using var symbols = MetadataReaderProvider.FromPortablePdbStream(
            File.OpenRead(Path.ChangeExtension(typeof(BattleSystem).Assembly.Location, "pdb")));
        MetadataReader reader = symbols.GetMetadataReader();
        Type[] split = [.. typeof(BattleSystem).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(WorldSystem))
            && type.GetMethods(Own).Where(PassPlan.Fits).Select(FileOf).Distinct().Count() > 1)];
        Assert.Contains(typeof(ArcGeneratorSystem), split);
        Assert.DoesNotContain(split, static type => type.GetProperty("PassOrder", Own) == null);

        DocumentHandle FileOf(MethodInfo pass) =>
            reader.GetMethodDebugInformation((MethodDefinitionHandle)MetadataTokens.EntityHandle(pass.MetadataToken)).Document;
    }

    [Fact]
    public void A_behaviour_that_turns_its_creature_or_ends_with_it_bears_the_mark_for_it()
    {
        Assert.Contains(BehaviourMarks.Turning, static pass => pass.Asked.Contains(typeof(Fall)));
        Assert.Contains(BehaviourMarks.Ending, static pass => pass.Asked.Contains(typeof(ContinuousImprison)));
        Assert.Empty(BehaviourMarks.Missing);
    }

    [Fact]
    public void Paces_multiply_and_a_pause_stops_battle_time_only()
    {
        using TestWorld test = TestWorld.With();
        BattleClock clock = test.Battle.Clock;
        (clock.DefaultTimeSpeed, clock.GameSpeed) = (1.5f, 1.5f);
        Assert.Equal(2.25f * BattleClock.Tick, TimeSystem.DeltaTime, 0.0001f);
        TimeSystem.Pause();
        TimeSystem.Pause();
        Assert.Equal(0, TimeSystem.DeltaTime);
        test.Services.OpenForms = 2;
        TimeSystem.TryResume();
        Assert.Equal(0, TimeSystem.DeltaTime);
        test.Services.OpenForms = 1;
        TimeSystem.TryResume();
        Assert.Equal(2.25f * BattleClock.Tick, TimeSystem.DeltaTime, 0.0001f);
    }

    [Theory, InlineData(0.1f, false, 4), InlineData(0.1f, true, 6), InlineData(0.005f, false, 0)]
    public void Slow_machines_play_slowly_unless_they_must_catch_up(float seconds, bool catchesUp, int ticks)
    {
        using TestWorld test = TestWorld.With();
        test.Battle.Advance(seconds + 0.0001f, catchesUp);
        Assert.Equal(ticks, test.Battle.Clock.Ticks);
    }

    [Fact]
    public void Frames_that_come_a_little_early_or_late_have_one_tick_each()
    {
        using TestWorld test = TestWorld.With();
        test.Battle.Advance(1); // after a hitch, too
        long before = test.Battle.Clock.Ticks;
        for (int i = 1; i < 10; i++)
        {
            test.Battle.Advance(BattleClock.Tick + (i % 2 == 0 ? 0.003f : -0.003f));
            Assert.Equal(before + i, test.Battle.Clock.Ticks);
        }
    }

    [Fact]
    public void A_rule_that_fails_is_named_and_the_others_go_on()
    {
        using TestWorld test = TestWorld.With(typeof(PickUpBuffSystem), typeof(UniversalWeaponSystem), typeof(DoubleBarreledShotgunSystem));
        Entity timed = test.Create(new PickUp { Time = 1 });
        new DoubleBarreledShotgunLogicVariable { EquipmentData = new EquipmentData { DirType = (DirType)99 } }.CreateWeapon(test.World,
            test.Create(new Player()));
        test.Tick(0.25f, times: 3);
        Assert.Contains(nameof(DoubleBarreledShotgunSystem), Assert.Single(test.Logged));
        Assert.Equal(0.25f, test.Get<PickUp>(timed).Time);
    }
}
