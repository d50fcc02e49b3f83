namespace Vornhald.Battle.Buffs;

/// <summary>When the hero is hurt, rockets come down on his place.</summary>
[Keep]
public struct BeInjuredAttackToPlayerPos : IBuffData
{
    public int AttackCount;
    public float ColdDown;

    // While it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class BeInjuredAttackToPlayerPosBuffSystem : VolleyBuffSystem<BeInjuredAttackToPlayerPos>
{
    void Fire(Job j, ref BeInjuredAttackToPlayerPos buff, in EquipmentData weapon, in Buf<EmissionData> steps, in LocalToWorld place)
    {
        if ((buff.Timer -= Dt) > 0 || !IsHeroHit(j))
            return;
        buff.Timer = buff.ColdDown;
        Rng random = j.Rng();
        for (int i = 0; i < buff.AttackCount; i++)
        {
            GenerateJob shot = Prepare(j, weapon, ref random, steps.Span, DirType.None, place.Position);
            RocketCatSystem.Launch(j, Particles, weapon, shot, place.Position, HeroPos);
        }
    }
}
