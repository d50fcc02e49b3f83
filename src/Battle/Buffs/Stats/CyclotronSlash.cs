namespace Vornhald.Battle.Buffs;

/// <summary>Makes the weapon larger and stronger for a while when the hero turns around.</summary>
public struct CyclotronSlash : IBuffData
{
    [Sum] public float SizeAddition;
    [Sum] public float Duration;
    [Sum] public float DamageAddition;
    [Keep] public float ColdTime;

    // These change while it lasts.
    public float Timer;
    /// <summary>Whether the hero looked to the left.</summary>
    public bool LastFilpX;
    public bool Init;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>What the weapon has gained by the turn, and for how long.</summary>
public struct CyclotronSlashEffect { public float SizeAddition; public float Duration; public float DamageAddition; }

sealed class CyclotronSlashBuffSystem : BuffSystem<CyclotronSlash>
{
    /// <summary>The pause runs from one gain to the next. A turn while the weapon is still stronger changes nothing.</summary>
    void Start(Job j, ref CyclotronSlash buff, ref EquipmentData weapon)
    {
        bool looksLeft = j.TryGet(Hero, out SpriteUv hero) && hero.FlipX;
        bool turns = looksLeft != buff.LastFilpX;
        buff.LastFilpX = looksLeft;
        buff.Timer = buff.Init ? buff.Timer + Dt : buff.ColdTime;
        buff.Init = true;
        if (!turns || buff.Timer < buff.ColdTime || j.Has<CyclotronSlashEffect>(j.Self))
            return;
        buff.Timer = 0;
        weapon.BulletSize.More(buff.SizeAddition);
        weapon.Atk.More(buff.DamageAddition);
        j.Put(j.Self, new CyclotronSlashEffect
        {
            SizeAddition = buff.SizeAddition, Duration = buff.Duration, DamageAddition = buff.DamageAddition,
        });
    }

    void End(Job j, ref CyclotronSlashEffect effect, ref EquipmentData weapon)
    {
        if ((effect.Duration -= Dt) > 0)
            return;
        weapon.BulletSize.NoMore(effect.SizeAddition);
        weapon.Atk.NoMore(effect.DamageAddition);
        j.Remove<CyclotronSlashEffect>(j.Self);
    }
}
