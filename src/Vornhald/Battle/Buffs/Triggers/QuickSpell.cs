namespace Vornhald.Battle.Buffs;

/// <summary>Whoever hurts the hero gets a special shot.</summary>
[Keep]
public struct QuickSpell : IBuffData
{
    public float BulletRepulseIncrease;
    public float BulletSizeIncrease;
    public float BulletSpeedIncrease;
    public float BulletDuration;
    public float CoolDown;
    public float GreenBulletSpeed;

    // While it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class QuickSpellBuffVariable : BuffVariable<QuickSpell>;
