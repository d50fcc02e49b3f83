namespace Vornhald.Battle.Combat;

/// <summary>A stat that upgrades can change without knowing whether it counts or measures.</summary>
public interface INumeric
{
    void ModifyBasicValue(float value);
    void ModifyRatio(float value);
    void ModifyBasicScale(float value);
}
