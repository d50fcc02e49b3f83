namespace Vornhald.Battle.Buffs;

/// <summary>Changes something for good, instead of giving a buff.</summary>
public abstract class DirectVariable : BuffVariableBase
{
    public override void AddBulletBuff(World world, Entity weapon) { }
    public override void AddAttackBuff(World world, Entity weapon) { }
}

/// <summary>Gives the weapon another pattern of shots.</summary>
public sealed class EmissionDataVariable : DirectVariable
{
    public List<EmissionData> EmissionDataList = [];

    public override void AddBuff(World world, Entity entity)
    {
        if (!world.Has<Buf<EmissionData>>(entity))
            return;
        ref var steps = ref world.Get<Buf<EmissionData>>(entity);
        steps.Clear();
        foreach (EmissionData step in EmissionDataList)
            steps.Add(step);
    }
}

/// <summary>The weapon's hits push to another side.</summary>
public sealed class ModifyRepulseTypeBuffVariable : DirectVariable
{
    public RepulseType RepulseType;

    public override void AddBuff(World world, Entity entity)
    {
        if (world.Has<EquipmentData>(entity))
            world.Get<EquipmentData>(entity).RepulseType = RepulseType;
    }
}
