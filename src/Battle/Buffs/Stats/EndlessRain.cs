namespace Vornhald.Battle.Buffs;

/// <summary>Lets the weapon hardly stop in a frenzy.</summary>
[Keep]
public struct EndlessRain : IBuffData
{
    /// <summary>Seconds for which it lasts in each frenzy.</summary>
    [Sum] public float MaxEnableTime;
    public float ColdDownProtectTime;

    // These change while it lasts.
    public float EnableTimer;
    public float ColdDownBackUp;
    public bool Enable;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class EndlessRainBuffSystem : BuffSystem<EndlessRain>
{
    const float ShortestPause = 0.2f;

    void Rain(Job j, ref EndlessRain buff, ref EquipmentData weapon)
    {
        bool isFrenzy = j.TryGet(Hero, out FanaticismStatus frenzy) && !frenzy.BeginsAnew;
        if (!isFrenzy)
            buff.EnableTimer = 0;
        else if (buff.Enable)
            buff.EnableTimer += Dt;
        if (!buff.Enable)
        {
            if (isFrenzy && buff.EnableTimer == 0)
                (buff.Enable, buff.ColdDownBackUp) = (true, weapon.ColdDown.BasicValue);
            return;
        }
        buff.Enable = isFrenzy && buff.EnableTimer <= buff.MaxEnableTime;
        // The pause is as short as it can be then: parts that shorten it further would only cut the attack short.
        float shortened = weapon.Pause / weapon.ColdDown.BasicValue;
        weapon.ColdDown.BasicValue = buff.Enable ? Pause(weapon, buff) / Math.Min(shortened, 1) : buff.ColdDownBackUp;
    }

    /// <summary>No longer than the weapon takes for all its shots.</summary>
    static float Pause(in EquipmentData weapon, in EndlessRain buff)
    {
        int volley = weapon.PerMaxSpawnBulletCount.Value;
        float interval = weapon.GenerateInterval.Value;
        if (volley < 1 || interval <= 0)
            return ShortestPause;
        float attack = MathF.Ceiling((float)weapon.BulletCount.Value / volley) * interval;
        return Math.Min(Math.Min(buff.ColdDownBackUp, attack), buff.ColdDownProtectTime);
    }
}
