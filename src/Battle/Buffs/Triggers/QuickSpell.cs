namespace Vornhald.Battle.Buffs;

/// <summary>Sends a special shot at whoever hurts the hero.</summary>
[Keep]
public struct QuickSpell : IBuffData
{
    public float BulletRepulseIncrease;
    public float BulletSizeIncrease;
    public float BulletSpeedIncrease;
    public float BulletDuration;
    public float CoolDown;
    public float GreenBulletSpeed;

    // These change while it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class QuickSpellBuffSystem : VolleyBuffSystem<QuickSpell>
{
    void Answer(Job j, ref QuickSpell buff, in EquipmentData weapon, in Buf<EmissionData> steps, in LocalToWorld place)
    {
        if ((buff.Timer += Dt) <= buff.CoolDown || !TryFindAttacker(j, out Vector2 attacker))
            return;
        buff.Timer = 0;
        EquipmentData spell = weapon;
        spell.BulletDuration = buff.BulletDuration;
        spell.BulletSize.More(buff.BulletSizeIncrease);
        spell.RepulseForce.More(buff.BulletRepulseIncrease);
        spell.BulletSpeed.More(buff.BulletSpeedIncrease);
        if (j.Has<Green>(j.Self))
            spell.BulletSpeed = buff.GreenBulletSpeed;
        spell.FollowPlayerMove = false;
        Rng random = j.Rng();
        GenerateJob shot = Prepare(j, spell, ref random, steps.Span, DirType.Constant, place.Position);
        Entity tornado = Bullets.Launch(j, Particles, spell, shot, place.Position, new TornadoLogic { ChangeDir = true });
        j.Set(tornado, new DirectionData { Value = (attacker - place.Position).Direction() });
        TornadoSystem.AddTop(j, Particles, spell, tornado);
        Bullets.Announce(j, tornado, shot);
    }

    /// <summary>The first enemy among those who hurt the hero in this tick.</summary>
    bool TryFindAttacker(Job j, out Vector2 place)
    {
        place = default;
        if (!j.TryGet(Hero, out Buf<DamageEvent> hits))
            return false;
        foreach (ref readonly DamageEvent hit in hits.Span)
        {
            if (!j.Has<Enemy>(hit.Attacker) || !j.TryGet(hit.Attacker, out LocalToWorld attacker))
                continue;
            place = attacker.Position;
            return true;
        }
        return false;
    }
}
