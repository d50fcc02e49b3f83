using System.Reflection;

namespace Tests.Battle.Buffs;

public sealed class BuffContentTests
{
    /// <summary>
    /// The same part may be offered again, and its buffs then add up by the rules of their kinds. Some kinds begin anew
    /// instead; a part that has one of them would undo itself, and so rules itself out once it is held.
    /// </summary>
    [Fact]
    public void A_second_copy_of_a_part_takes_nothing_away()
    {
        var faults = new List<string>();
        foreach (PartConfig part in Content.Load<WeaponDatabase>().Values.SelectMany(weapon => weapon.OverseasPartConfigs.Concat(weapon.EndlessPartConfigs))
            .Where(static part => !part.MutexPartConfigs.Contains(part.Guid) && part is not EndlessPartConfig { MaxLimit: 1 }))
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

    /// <summary>However odd the mixture, the battle goes on, and nothing is lost in space.</summary>
    [Fact]
    public void Everybody_can_have_every_buff_at_once()
    {
        Content.Load<HeroDatabase>();
        using TestWorld test = CrowdedBattle.Create(workers: 2, enemies: 60, shots: 40, pickups: 10);
        Entity hero = test.Services.GetPlayerEntity;
        test.World.Add<Beginner>(hero); // nobody can kill him
        Entity[] units = [hero, .. test.World.Query<Enemy>().ToList()];
        List<Entity> weapons = test.World.Query<EquipmentData, EmissionPointData>().ToList();
        foreach (Type kind in typeof(BuffVariableBase).Assembly.GetTypes().Where(kind => kind.IsSubclassOf(typeof(BuffVariableBase)) && !kind.IsAbstract))
        {
            var buff = (BuffVariableBase)Activator.CreateInstance(kind)!;
            if (kind.GetField("Value") is { } field && field.GetValue(buff) is IBuffData value)
            {
                Fill(value);
                field.SetValue(buff, value);
            }
            foreach (Entity unit in units)
            {
                if (unit != hero || buff is not (ParabolaBuffVariable or MovingHpControlVariable)) // their end would be his
                    buff.AddBuff(test.World, unit);
            }
            foreach (Entity weapon in weapons)
            {
                buff.AddBuff(test.World, weapon);
                buff.AddBulletBuff(test.World, weapon);
                buff.AddAttackBuff(test.World, weapon);
            }
        }
        test.Tick(times: 120);
        Assert.Empty(test.Logged);
        Assert.All(test.World.Query<Translation>().ToList(), entity => Assert.True(float.IsFinite(test.Get<Translation>(entity).XY.LengthSquared())));
    }

    /// <summary>Every number is 1, and every choice yes.</summary>
    static object Fill(object value)
    {
        foreach (FieldInfo field in value.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
        {
            Type type = field.FieldType;
            if (type == typeof(Entity) || !type.IsValueType)
                continue;
            field.SetValue(value, type.IsEnum ? Enum.ToObject(type, 1) : type.IsPrimitive ? Convert.ChangeType(1, type) : Fill(field.GetValue(value)!));
        }
        return value;
    }

    static bool IsUnset(FieldInfo field, object buff) =>
        field.GetValue(buff) is not { } value || field.FieldType.IsValueType && value.Equals(Activator.CreateInstance(field.FieldType));
}
