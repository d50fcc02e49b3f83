namespace Vornhald.Battle.Buffs;

/// <summary>The last shots of a volley are larger and stronger.</summary>
public struct LastAttack : IBuffData
{
    [Sum] public float SizeAdd;
    [Sum] public float AtkAdd;
    /// <summary>Whether only the shot in the middle gains, where all fly at once.</summary>
    [Sum] public bool OnlyOne;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class LastAttackBuffSystem : BuffSystem<LastAttack>
{
    void Strengthen(Job j, in LastAttack buff, in Buf<NewGenerateEquipmentLogicData> bullets)
    {
        foreach (ref readonly NewGenerateEquipmentLogicData made in bullets.Span)
        {
            if (!made.GenerateJob.IsLastAttack || !j.TryGet(made.Value, out EquipmentData shot))
                continue;
            shot.Atk.More(buff.AtkAdd);
            shot.BulletSize.More(buff.SizeAdd);
            j.Set(made.Value, shot);
            if (j.TryGet(made.Value, out NonUniformScale scale))
                j.Set(made.Value, new NonUniformScale(scale.X * (1 + buff.SizeAdd), scale.Y * (1 + buff.SizeAdd)));
            if (buff.OnlyOne)
                break;
        }
    }
}
