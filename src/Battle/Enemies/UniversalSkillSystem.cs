namespace Vornhald.Battle.Enemies;

/// <summary>The simplest mind: a skill every so many seconds.</summary>
public struct UniversalAi : IAi
{
    public float SkillColdDown;
    public float Timer { get; set; }
}

public sealed class UniversalAIVariable : AIVariable<UniversalAi>;

/// <summary>A boss wants to use skills.</summary>
public struct UseSkill
{
    public int Count;
    /// <summary>Seconds until it may want the next.</summary>
    public float WaitTime;
    /// <summary>The first is the one with this behaviour, if the boss has it.</summary>
    public ComponentType? LastResort;
}

/// <summary>Chooses skills by their weights of the moment, and switches their behaviours on.</summary>
[None<Dead, Destroy>]
[RunsIn(BattleFrame.Behaviours)]
sealed class UniversalSkillSystem : CombatSystem
{
    /// <summary>Lets the skills of a boss wait who can't move. He goes on where he was.</summary>
    void Rest(Job j, in Buf<SkillEntityData> skills)
    {
        bool rests = j.IsResting(j.Self);
        foreach (ref readonly SkillEntityData skill in skills.Span)
        {
            if (rests == j.Has<SkillWaits>(skill.MainEntity))
                continue;
            if (rests)
                j.Add<SkillWaits>(skill.MainEntity);
            else
                j.Remove<SkillWaits>(skill.MainEntity);
        }
    }

    /// <summary>
    /// Stops the red ground of a skill that waits, unless its boss has fallen in the frost. What other creatures do is no skill: they wait
    /// themselves.
    /// </summary>
    void Hold(Job j, in SkillMark mark, ref SpriteSheetParticleData red) =>
        red.PlaySpeed = j.IsResting(mark.Skill) && !j.Has<Disabled>(mark.Skill) ? 0 : 1;

    [Awake, All<Buf<SkillEntityData>>, None<UseSkill>]
    void Think(Job j, ref UniversalAi mind)
    {
        if ((mind.Timer -= Dt) > 0)
            return;
        mind.Timer = mind.SkillColdDown;
        j.Put(j.Self, new UseSkill { Count = 1 });
    }

    [Awake]
    void Use(Job j, ref UseSkill wish, ref Buf<SkillEntityData> skills, in HPData hp, in LifeData life, in LocalToWorld place)
    {
        if (wish.Count > 0)
        {
            int sum = Weigh(j, skills.Span, hp.Hp.FillAmount, life.Timer, place.Position - HeroPos);
            var random = j.Rng();
            for (int i = 0; i < wish.Count && sum > 0; i++)
            {
                ref readonly var skill = ref Pick(j, skills.Span, wish.LastResort, random.NextInt(sum));
                wish.LastResort = null;
                Begin(j, skill, place.Position);
                if (skill.ColdDownIncludeDuration)
                    wish.WaitTime += skill.Duration;
            }
            wish.Count = 0;
        }
        if ((wish.WaitTime -= Dt) <= 0)
            j.Remove<UseSkill>(j.Self);
    }

    static int Weigh(Job j, Span<SkillEntityData> skills, float hp, float lived, Vector2 fromHero)
    {
        int sum = 0;
        foreach (ref var skill in skills)
        {
            float weight = skill.BasicWeight;
            if (j.TryGet(skill.MainEntity, out Buf<SkillWeightFunData> terms))
            {
                foreach (ref readonly var term in terms.Span)
                    weight += term.CalcWeight(term.WeightParamX switch
                    {
                        WeightParamX.Hp => hp,
                        WeightParamX.Distance => fromHero.Length(),
                        WeightParamX.ExistTime => lived,
                        _ => fromHero.Y,
                    });
            }
            skill.Weight = float.IsFinite(weight) ? Math.Max((int)weight, 0) : 0;
            sum += skill.Weight;
        }
        return sum;
    }

    static ref readonly SkillEntityData Pick(Job j, ReadOnlySpan<SkillEntityData> skills, ComponentType? lastResort, int left)
    {
        for (int last = skills.Length - 1; last >= 0 && lastResort != null; last--)
        {
            if (j.Has(skills[last].MainEntity, lastResort))
                return ref skills[last];
        }
        int i = 0;
        while ((left -= skills[i].Weight) >= 0)
            i++;
        return ref skills[i];
    }

    static void Begin(Job j, in SkillEntityData skill, Vector2 place)
    {
        var own = Entity.Null;
        foreach (var logic in (ReadOnlySpan<UnitLogicEffective>)[skill.Effective1, skill.Effective2, skill.Effective3])
        {
            if (!logic.IsValid)
                continue;
            if (logic.EffectiveObject == EffectiveObject.Default)
            {
                j.Remove<Disabled>(skill.MainEntity);
                continue;
            }
            if (logic.EffectiveObject == EffectiveObject.Independent && own.IsNull)
                own = CreateOwn(j, skill.Duration, place);
            Entity holder = logic.EffectiveObject == EffectiveObject.Self ? j.Self : own;
            j.Append(skill.MainEntity, new ActingOnEntityUnitLogic(holder, logic.ComponentType));
        }
    }

    static Entity CreateOwn(Job j, float duration, Vector2 place)
    {
        var own = j.Spawn();
        j.Put(own, new Translation(place));
        j.Add<LocalToWorld>(own);
        j.Put(own, new SelfDestroy(duration));
        return own;
    }
}
