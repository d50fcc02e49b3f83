namespace Vornhald.Battle.Buffs;

/// <summary>The saw in the hero's hand pushes enemies along, while he is slower.</summary>
[Keep]
public struct DesperateResist : IBuffData
{
    /// <summary>The resistance from which on nobody is pushed.</summary>
    [Sum] public float AntiRepulseForceLimitValue;
    [Sum] public float PlayerSpeedReduceRatio;
    public int SkillAnimId;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>The hero pushes creatures with his saw.</summary>
public struct DesperateResistBulletPlayerTrigger
{
    public float PlayerSpeedReduceRatio;
    public int SkillAnimId;
    public bool HasBegun;
    /// <summary>The part of his speed that he has lost.</summary>
    public float LostRatio;
    public Vector2 Dir;
    /// <summary>Seconds without anybody on the saw.</summary>
    public float Timer;
}

/// <summary>The hero has pushed, and can't do so again for a while.</summary>
public struct DesperateResistDisabledTrigger { public float Timer; }

/// <summary>The hero pushes this enemy, who gets this back afterwards.</summary>
public struct DesperateResistBulletEnemyTrigger
{
    public Entity Saw;
    public float SpeedValueBackUp;
    public float AntiRepulseForceBackUp;
}

sealed class DesperateResistBuffSystem : BuffSystem<DesperateResist>
{
    const float Pace = 1.2f, LetsGoAfter = 0.04f, Pause = 0.3f, Sideways = 0.70710677f;

    Query pushed = null!;
    bool isPushing, hasAny;
    Vector2 heroWay;
    SpeedData heroSpeed;

    protected override void OnCreate() => pushed = World.Query<DesperateResistBulletEnemyTrigger>(typeof(Dead), typeof(Destroy));

    protected override bool Begin()
    {
        bool begins = base.Begin();
        isPushing = World.Has<DesperateResistBulletPlayerTrigger>(Hero);
        hasAny = pushed.Count > 0;
        heroWay = World.TryGet(Hero, out DirectionData direction) ? direction.Value : default;
        World.TryGet(Hero, out heroSpeed);
        return begins;
    }

    [None<Destroy>]
    void Catch(Job j, in DesperateResist buff, in ChainSawLogic saw, in EquipmentData data, in Buf<CollisionEvent> contacts)
    {
        if (saw.State > SawStage.Open || heroSpeed.DeltaValue <= 0 || heroSpeed.Value <= 0 || buff.PlayerSpeedReduceRatio >= 1
            || j.Has<DesperateResistDisabledTrigger>(Hero))
            return;
        float pause = data.DamageColdDown.Value;
        float push = data.RepulseForce.Value / (pause == 0 ? 1 : pause);
        foreach (CollisionEvent contact in contacts.Span)
        {
            Entity enemy = contact.Other;
            if (!j.TryGet(enemy, out DefenseData defense) || !j.TryGet(enemy, out SpeedData speed) || !j.TryGet(enemy, out DirectionData way)
                || !j.TryGet(enemy, out LocalToWorld place) || j.Has<DesperateResistBulletEnemyTrigger>(enemy))
                continue;
            Vector2 toHero = HeroPos - place.Position;
            bool isTooStrong = defense.AntiRepulseForce > buff.AntiRepulseForceLimitValue;
            bool isThrownBack = push > speed.Value + defense.AntiRepulseForce + heroSpeed.Value;
            if (isTooStrong || isThrownBack || speed.Value <= 0 || Vector2.Dot(toHero, way.Value) <= 0 || Vector2.Dot(toHero, heroWay) >= 0)
                continue;
            j.Put(enemy, new DesperateResistBulletEnemyTrigger
            {
                Saw = j.Self, SpeedValueBackUp = speed.BasicValue, AntiRepulseForceBackUp = defense.AntiRepulseForce,
            });
            if (!isPushing)
                j.Put(Hero, new DesperateResistBulletPlayerTrigger { PlayerSpeedReduceRatio = buff.PlayerSpeedReduceRatio, SkillAnimId = buff.SkillAnimId });
        }
    }

    [None<Dead>]
    void Resist(Job j, ref DesperateResistBulletPlayerTrigger effort, ref SpeedData speed, in DirectionData direction)
    {
        if (!effort.HasBegun)
        {
            effort.HasBegun = true;
            effort.LostRatio = Math.Clamp(speed.FixValue.Ratio + effort.PlayerSpeedReduceRatio, 0, effort.PlayerSpeedReduceRatio);
            speed.FixValue.Ratio -= effort.LostRatio;
            effort.Dir = direction.Value;
            if (effort.SkillAnimId != Animations.Idle) // else he goes on walking
                j.PlayAnimation(j.Self, effort.SkillAnimId);
            return;
        }
        effort.Timer = hasAny ? effort.Timer : effort.Timer + Dt;
        if (effort.Timer < LetsGoAfter && speed.DeltaValue > 0 && Vector2.Dot(effort.Dir, direction.Value) > 0)
            return;
        speed.FixValue.Ratio += effort.LostRatio;
        j.Remove<DesperateResistBulletPlayerTrigger>(j.Self);
        j.Add<DesperateResistDisabledTrigger>(j.Self);
    }

    void Rest(Job j, ref DesperateResistDisabledTrigger rest)
    {
        if ((rest.Timer += Dt) >= Pause)
            j.Remove<DesperateResistDisabledTrigger>(j.Self);
    }

    [None<Dead, Destroy>]
    void Push(Job j, in DesperateResistBulletEnemyTrigger held, ref SpeedData speed, ref DefenseData defense, ref Translation place, in DirectionData direction)
    {
        if (!isPushing || j.Has<Imprison>(j.Self) || Vector2.Dot(heroWay, -direction.Value) < Sideways || !Touches(j, held.Saw))
        {
            (speed.BasicValue, defense.AntiRepulseForce) = (held.SpeedValueBackUp, held.AntiRepulseForceBackUp);
            j.Remove<DesperateResistBulletEnemyTrigger>(j.Self);
            return;
        }
        (speed.BasicValue, defense.AntiRepulseForce) = (0, 0);
        place.XY = Map.Push(place.XY, (place.XY - HeroPos).Direction() * (Pace * Dt));
    }

    static bool Touches(Job j, Entity saw)
    {
        j.TryGet(saw, out Buf<CollisionEvent> contacts);
        foreach (ref readonly CollisionEvent contact in contacts.Span)
        {
            if (contact.Other == j.Self)
                return true;
        }
        return j.TryGet(saw, out Buf<ImmuneCollision> immune) && CollisionVarSystem.IsImmune(immune.Span, j.Self);
    }
}
