namespace Vornhald.Battle.Buffs;

/// <summary>Champagne heals the hero and makes him fast.</summary>
[Keep]
public struct SwimmingInChampagne : IBuffData
{
    public float SpeedAddition;
    /// <summary>The point that must be in it, seen from the hero.</summary>
    public Vector2 Offset;
    /// <summary>Hit points of which he gets half each time.</summary>
    public int HPHealPerSecond;
    /// <summary>Seconds for which it lasts once he is out.</summary>
    public float BuffTimeWhenLeave;
    public float HealFrequency;

    // These change while it lasts.
    public float Timer;
    public float HealTime;
    public bool SpeedUp;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class SwimmingInChampagneSystem : BuffSystem<SwimmingInChampagne>
{
    const float Share = 0.5f;

    ContactBody swimmer;
    volatile bool isIn;

    protected override bool Begin()
    {
        bool begins = base.Begin();
        isIn = false;
        Vector2 offset = World.TryGet(Hero, out SwimmingInChampagne buff) ? buff.Offset : default;
        swimmer = new ContactBody(Hero, TriggerBody.Enemy, ColliderShape2D.Circle(0), Matrix3x2.CreateTranslation(HeroPos + offset));
        return begins;
    }

    [All<ChampagneBulletData>, None<Destroy>]
    void Search(in TriggerBody body, in ColliderShape2D shape, in LocalToWorld place)
    {
        if (new ContactBody(default, body, shape, place.Value).Touches(swimmer))
            isIn = true;
    }

    void Swim(ref SwimmingInChampagne buff, ref SpeedData speed, ref Buf<RestoreHpEvent> healing)
    {
        if (isIn)
        {
            buff.Timer = buff.BuffTimeWhenLeave;
            if ((buff.HealTime += Dt) >= buff.HealFrequency)
            {
                buff.HealTime = 0;
                healing.Add(new RestoreHpEvent(buff.HPHealPerSecond * Share));
            }
        }
        else if (buff.Timer > 0)
        {
            buff.Timer -= Dt;
        }
        else
        {
            buff.HealTime = 0;
        }
        bool isFast = isIn || buff.Timer > 0;
        if (isFast == buff.SpeedUp)
            return;
        buff.SpeedUp = isFast;
        speed.FixValue.Ratio += isFast ? buff.SpeedAddition : -buff.SpeedAddition;
    }
}
