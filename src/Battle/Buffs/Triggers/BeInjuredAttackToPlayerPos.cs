namespace Vornhald.Battle.Buffs;

/// <summary>Lets rockets come down where the hero stands when he is hurt.</summary>
[Keep]
public struct BeInjuredAttackToPlayerPos : IBuffData
{
    public int AttackCount;
    public float ColdDown;

    // These change while it lasts.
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
