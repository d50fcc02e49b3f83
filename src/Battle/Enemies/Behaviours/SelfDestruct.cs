using System.Text.Json.Serialization;

namespace Vornhald.Battle.Enemies;

/// <summary>A walking bomb: near the hero, or killed, it counts down and explodes.</summary>
public struct SelfDestruct : IUnitLogic
{
    /// <summary>The ring that shows how far the explosion reaches.</summary>
    public ParticleParam RangeIndicatorParticleParam;
    /// <summary>Whether it keeps its colour, instead of flashing while it counts.</summary>
    public bool IsNotChangeColor;
    /// <summary>Seconds into the countdown at which the explosion is seen; 0 is at its end.</summary>
    public float BoomTime;
    /// <summary>The explosion.</summary>
    public ParticleParam ParticleParam;
    /// <summary>Whether the explosion has been seen.</summary>
    [JsonIgnore] public bool HasReleasedBoomParticle;
    public float Damage;
    public float Range;
    public float CountDown;
    /// <summary>Seconds at first in which nothing sets it off.</summary>
    public float SafeCountDown;
    /// <summary>How near the hero sets it off; -1 if nearness doesn't.</summary>
    public float TriggerDistance;
    public bool TriggerWhenDead;
    /// <summary>Whether other creatures are hit, too.</summary>
    public bool SelfDestructRound;
    public float DamageToEnemy;
    public float SelfDestructRepluse;
    /// <summary>Whether it dies and pays its drops, instead of just going.</summary>
    public bool UseDeadLogic;
    public float Duration { get; set; }
}

/// <summary>The countdown of a bomb runs.</summary>
public struct SelfDestructTriggerSession { public float Timer; }

public sealed class SelfDestructLogicVariable : UnitLogicVariable<SelfDestruct>
{
    public override IEnumerable<int> ParticleIds => [Value.ParticleParam.Id, Value.RangeIndicatorParticleParam.Id];
}

[None<Destroy>]
sealed class SelfDestructLogicSystem : UnitLogicSystem<SelfDestruct>
{
    const float SlowestFlash = 1.2f, FastestFlash = 0.4f;

    [None<SelfDestructTriggerSession, Dead>]
    void Notice(Job j, ref SelfDestruct bomb, in LocalToWorld place)
    {
        if (bomb.SafeCountDown > 0)
            bomb.SafeCountDown -= Dt;
        if (bomb.SafeCountDown <= 0 && !MathUtility.IsInfinity(bomb.TriggerDistance)
            && Vector2.Distance(place.Position, HeroPos) <= bomb.TriggerDistance)
            Trigger(j, bomb);
    }

    [EvenAtRest, All<Dead>, None<SelfDestructTriggerSession>]
    void Fall(Job j, in SelfDestruct bomb)
    {
        if (bomb.TriggerWhenDead && bomb.SafeCountDown <= 0)
            Trigger(j, bomb);
        else
            j.Remove<SelfDestruct>(j.Self);
    }

    void Trigger(Job j, SelfDestruct bomb)
    {
        j.Add<SelfDestructTriggerSession>(j.Self);
        float size = j.TryGet(j.Self, out NonUniformScale scale) ? Math.Abs(scale.X) : 1;
        Particles.Create(j, new(bomb.RangeIndicatorParticleParam)
        {
            Parent = j.Self, Scale = new(2 * bomb.Range / size), FollowWithNoRotate = true,
        });
    }

    /// <summary>Takes the bomb from whoever dies before it goes off, also while he is frozen: his body would wait for it for ever.</summary>
    [EvenAtRest, All<Dead, SelfDestructTriggerSession>]
    void CallOff(Job j, in SelfDestruct bomb)
    {
        if (bomb.TriggerWhenDead)
            return;
        j.Remove<SelfDestruct>(j.Self);
        j.Remove<SelfDestructTriggerSession>(j.Self);
    }

    void Count(
        Job j, ref SelfDestruct bomb, ref SelfDestructTriggerSession countdown, ref SpriteColor color, in LocalToWorld place)
    {
        if (!bomb.TriggerWhenDead && j.Has<Dead>(j.Self))
            return;
        countdown.Timer += Dt;
        bool explodes = countdown.Timer >= bomb.CountDown;
        if (!bomb.HasReleasedBoomParticle && (bomb.BoomTime == 0 ? explodes : countdown.Timer >= bomb.BoomTime))
        {
            bomb.HasReleasedBoomParticle = true;
            Particles.Create(j, new(bomb.ParticleParam) { Position = new(place.Position, 0) });
        }
        if (explodes)
            Explode(j, bomb, place.Position);
        else if (!bomb.IsNotChangeColor)
            color.BasicColor = Flash(countdown.Timer, bomb.CountDown);
    }

    /// <summary>The colour of a bomb that counts: white and red in turns, ever faster.</summary>
    static Vector4 Flash(float time, float countDown)
    {
        float period = Math.Max(SlowestFlash * (1 - MathF.Pow(time / countDown, 4)), FastestFlash);
        float red = MathF.Abs(MathF.Cos(MathF.Tau * time / period));
        return new(1, 1 - red, 1 - red, 1);
    }

    void Explode(Job j, in SelfDestruct bomb, Vector2 place)
    {
        if (Vector2.Distance(place, HeroPos) <= bomb.Range)
        {
            j.Append(Hero, new DamageEvent { AttackerBullet = j.Self, Damage = bomb.Damage, IsEnemySkillDamage = true });
            BuffHandOver.ToHero(j, Hero);
        }
        if (bomb.SelfDestructRound)
        {
            foreach (ref readonly var unit in Units.Near(place, bomb.Range))
            {
                if (unit.Entity != Hero)
                    j.Append(unit.Entity, new DamageEvent
                    {
                        Attacker = Hero, Damage = bomb.DamageToEnemy, RepulseForce = bomb.SelfDestructRepluse,
                        RepulseVector = unit.Pos - place,
                    });
            }
        }
        j.Remove<SelfDestruct>(j.Self);
        j.Remove<SelfDestructTriggerSession>(j.Self);
        if (bomb.UseDeadLogic)
            j.Add<Dead>(j.Self); // whoever has killed it keeps the credit
        else
            j.Add<Destroy>(j.Self);
    }
}
