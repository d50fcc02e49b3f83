namespace Vornhald.Battle.Buffs;

/// <summary>Recoil gathers, and strikes as lightning where the hero is.</summary>
[Keep]
public struct RecoilLightning : IBuffData
{
    public float DamageRadiusRate;
    /// <summary>Damage for each unit of force, and as much more as the weapon's shots do. Push and size grow with the force, too.</summary>
    [Sum] public float DamageRate;
    public float ImpackRate;
    public float LightningRate;
    public float ColdDownTime;
    public float LightningLifeTime;
    public float DizzinessTime;

    // While it lasts.
    public bool CanLightning;
    public float AllForce;
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>Marks the ground that a discharge strikes.</summary>
public struct LightningDamageArea { public RecoilLightning Buff; }

sealed class RecoilLightningSystem : BuffSystem<RecoilLightning>
{
    const float Once = 999;

    void Gather(Job j, ref RecoilLightning buff, in Buf<ForceEvent> pushes, in LocalToWorld place)
    {
        buff.Timer += Dt;
        if (pushes.Count > 0 && !buff.CanLightning && buff.Timer >= buff.ColdDownTime)
        {
            buff.CanLightning = true;
            foreach (ForceEvent push in pushes.Span)
            {
                if (j.TryGet(push.ForceAdder, out Recoil recoil))
                    (buff.AllForce, buff.Creator) = (buff.AllForce + recoil.RepulseForce, push.ForceAdder);
            }
        }
        else if (pushes.Count == 0 && buff.CanLightning)
        {
            (buff.CanLightning, buff.Timer) = (false, 0);
            Events.Raise(j, new OnCreateLightning(place.Position, buff));
            buff.AllForce = 0;
        }
    }

    void Strike(Job j, in LightningDamageArea area, in Buf<CollisionEvent> contacts)
    {
        if (!j.TryGet(Hero, out RecoilLightning buff))
            return;
        float strength = j.TryGet(area.Buff.Creator, out EquipmentData weapon) ? weapon.Atk.Value / weapon.Atk.BasicValue : 1;
        foreach (CollisionEvent contact in contacts.Span)
        {
            Vector2 way = j.TryGet(contact.Other, out LocalToWorld unit) ? (unit.Position - HeroPos).Direction() : default;
            float force = area.Buff.AllForce;
            j.Give(contact.Other, new Dizziness { Creator = j.Self, Time = area.Buff.DizzinessTime });
            j.Append(contact.Other, new DamageEvent
            {
                Attacker = area.Buff.Creator, AttackerBullet = j.Self, Damage = buff.DamageRate * force * strength, DamageColdDown = Once,
            });
            j.Append(contact.Other, ForceEvent.Over(buff.ImpackRate * force, way, j.Self));
        }
    }
}
