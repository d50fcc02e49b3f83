using System.Reflection;

namespace Tests.Battle.Buffs;

public sealed class BuffContentTests
{
    /// <summary>
    /// The same part may be offered again, and its buffs then add up by the rules of their kinds. Some kinds begin anew
    /// instead; a part that has one of them would undo itself.
    /// </summary>
    [Fact]
    public void A_second_copy_of_a_part_takes_nothing_away()
    {
        var faults = new List<string>();
        foreach (PartConfig part in Content.Load<WeaponDatabase>().Values.SelectMany(weapon => weapon.OverseasPartConfigs.Concat(weapon.EndlessPartConfigs))
            .Where(static part => !part.IsUnique))
        {
            foreach (BuffVariableBase buff in (BuffVariableBase[])[.. part.EquipmentBuff, .. part.BulletBuff, .. part.AttackBuff])
            {
                if (buff.GetType().GetField("Value")?.GetValue(buff) is not IBuffData value)
                    continue;
                object twice = StackAttribute.AddAll(value, value);
                faults.AddRange(value.GetType().GetFields()
                    .Where(field => !IsUnset(field, value) && IsUnset(field, twice))
                    .Select(field => $"{part.Guid} {buff.GetType().Name}.{field.Name}"));
            }
        }
        Assert.Empty(faults);
    }

    static bool IsUnset(FieldInfo field, object buff) =>
        field.GetValue(buff) is not { } value || field.FieldType.IsValueType && value.Equals(Activator.CreateInstance(field.FieldType));
}
