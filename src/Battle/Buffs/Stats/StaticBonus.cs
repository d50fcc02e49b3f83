namespace Vornhald.Battle.Buffs;

/// <summary>The weapon is stronger while the hero stands.</summary>
public struct StaticBonus : IBuffData
{
    [Sum] public float SpeedAdd;
    [Sum] public float DamageAdd;
    [Sum] public float RecoilAdd;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>What the weapon has gained meanwhile.</summary>
public struct StaticBonusState
{
    public float SpeedValue;
    public float DamageValue;
    public float RecoilValue;
}

sealed class StaticBonusBuffSystem : BuffSystem<StaticBonus>
{
    bool Stands => Battle.HeroStands();

    [None<StaticBonusState>]
    void Gain(Job j, in StaticBonus buff, ref EquipmentData weapon)
    {
        if (!Stands)
            return;
        var state = new StaticBonusState { SpeedValue = buff.SpeedAdd, DamageValue = buff.DamageAdd };
        if (j.Has<Recoil>(j.Self))
        {
            state.RecoilValue = j.Own<Recoil>().RepulseForce * buff.RecoilAdd;
            j.Own<Recoil>().RepulseForce += state.RecoilValue;
        }
        weapon.Atk.More(state.DamageValue);
        weapon.BulletSpeed.More(state.SpeedValue);
        j.Put(j.Self, state);
    }

    void Lose(Job j, in StaticBonusState state, ref EquipmentData weapon)
    {
        if (Stands && j.Has<StaticBonus>(j.Self))
            return;
        weapon.Atk.NoMore(state.DamageValue);
        weapon.BulletSpeed.NoMore(state.SpeedValue);
        if (j.Has<Recoil>(j.Self))
            j.Own<Recoil>().RepulseForce -= state.RecoilValue;
        j.Remove<StaticBonusState>(j.Self);
    }
}
