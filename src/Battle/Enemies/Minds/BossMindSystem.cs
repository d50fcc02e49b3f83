namespace Vornhald.Battle.Enemies;

/// <summary>The mind of a great boss.</summary>
public interface IBossMind : IAi
{
    /// <summary>Shortest and longest pause between two wishes for a skill.</summary>
    Vector2 SkillColdDownRange { get; }
}

[KindOfEach("AIVariable")]
public class BossMindVariable<T> : AIVariable<T> where T : struct, IBossMind
{
    const int FirstWish = 3, LastFirstWish = 6;

    /// <summary>Makes the skills wait at first: whoever appears comes closer before he strikes.</summary>
    public override Entity[] AddAI(World world, Entity boss, MapMode mode)
    {
        Entity[] skills = base.AddAI(world, boss, mode);
        world.Get<T>(boss).Timer = world.Random.NextInt(FirstWish, LastFirstWish);
        return skills;
    }
}

/// <summary>Wants a skill after each pause. Who has lost half of the hit points pauses half as long, and may want two.</summary>
[Awake, None<Dead, Destroy>]
[RunsIn(BattleFrame.Behaviours)]
abstract class BossMindSystem<T> : CombatSystem where T : struct, IBossMind
{
    const float Hurt = 0.5f, SecondSkill = 0.3f;

    /// <summary>Whether it plans on while a skill runs, and never hurries.</summary>
    protected virtual bool IsRestless => false;
    /// <summary>The part of a pause that it really waits, there where it stands.</summary>
    protected virtual float Patience(Vector2 place) => 1;
    /// <summary>The behaviour that a hurt boss asks for, once.</summary>
    protected virtual ComponentType? LastResort(ref T mind) => null;

    [All<Buf<SkillEntityData>>]
    void Think(Job j, ref T mind, in HPData hp, in LocalToWorld place)
    {
        if (!IsRestless && j.Has<UseSkill>(j.Self) || (mind.Timer -= Dt) > 0)
            return;
        var random = j.Rng();
        bool isHurt = hp.Hp.FillAmount < Hurt;
        float pause = random.NextFloat(mind.SkillColdDownRange.X, mind.SkillColdDownRange.Y);
        mind.Timer = pause * Patience(place.Position) * (isHurt && !IsRestless ? 0.5f : 1);
        j.Put(j.Self, new UseSkill
        {
            Count = isHurt && random.Chance(SecondSkill) ? 2 : 1,
            LastResort = isHurt ? LastResort(ref mind) : null,
        });
    }
}
