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
                faults.AddRange(Lost(buff, buff).Select(field => $"{part.Guid} {field}"));
            }
        }
        Assert.Empty(faults);
    }

    /// <summary>His own gifts, what he wears, what blesses or curses him and where he goes may bring the same kind.</summary>
    [Fact]
    public void What_a_hero_gets_from_two_sides_is_more_and_not_nothing()
    {
        List<HeroConfig> heroes = Content.Load<HeroDatabase>().Values;
        List<WeaponConfig> weapons = Database.Get<WeaponDatabase>().Values;
        BuffVariableBase[][] sides =
        [
            [.. heroes.SelectMany(static hero => hero.LevelDetailDescs.SelectMany(static more => In(more.AdditionalFeatures))
                .Concat(In(hero.AdditionalFeatures)))],
            [.. weapons.SelectMany(Forms).SelectMany(static form => form.PlayerBuff)],
            [.. Database.Get<OrnamentDatabase>().Values.SelectMany(static ornament => In(ornament.AdditionalFeatures))],
            [.. Database.All.OfType<SerializedDatabase<AttributeEntryConfig>>().SelectMany(static blessings => blessings.Values)
                .SelectMany(static blessing => In(blessing.StatEntries))],
            [.. Database.Get<CurseDataBase>().Values.SelectMany(static curse => curse.CurseEntries).OfType<AddBuffToPlayerCurse>()
                .SelectMany(static curse => curse.PlayerBuff)],
            [.. Database.Get<MapDatabase>().Values.SelectMany(static map => map.HeroBuffs)],
        ];
        Assert.Empty(from side in sides
                     from others in sides
                     where side != others
                     from one in side
                     from other in others
                     from lost in Lost(one, other)
                     select lost);
        // The weapon that he comes with may bring the same kind, too, whatever it becomes.
        Assert.Empty(from hero in heroes
                     from form in Forms(weapons.First(weapon => weapon.Guid == hero.WeaponParam.Guid))
                     from one in form.BulletBuff
                     from other in hero.BulletBuff
                     from lost in Lost(one, other)
                     select lost);
    }

    static IEnumerable<BuffVariableBase> In(IEnumerable<StatEntry> entries) =>
        entries.Select(static entry => entry.GetType().GetField("Value")?.GetValue(entry)).OfType<BuffVariableBase>();

    static IEnumerable<SuperEquipmentConfig> Forms(WeaponConfig weapon) =>
        Enum.GetValues<WeaponEvoType>().Select(weapon.GetSuperEquipmentConfig).OfType<SuperEquipmentConfig>();

    /// <summary>The numbers that are set in one of two buffs, and lost once they are one.</summary>
    static IEnumerable<string> Lost(BuffVariableBase present, BuffVariableBase added)
    {
        if (present.GetType() != added.GetType() || present.GetType().GetField("Value") is not { } field || field.GetValue(present) is not IBuffData one)
            return [];
        object other = field.GetValue(added)!, sum = StackAttribute.AddAll(one, other);
        return one.GetType().GetFields().Where(field => !(IsUnset(field, one) && IsUnset(field, other)) && IsUnset(field, sum))
            .Select(field => $"{one.GetType().Name}.{field.Name}");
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
        foreach (Type kind in GameContent.Reader.Kinds.Where(static kind => kind.IsSubclassOf(typeof(BuffVariableBase))))
        {
            var buff = (BuffVariableBase)Activator.CreateInstance(kind)!;
            if (kind.GetField("Value") is { } field && field.GetValue(buff) is IBuffData value)
            {
                Fill(value);
                field.SetValue(buff, value);
            }
            foreach (Entity unit in units)
            {
                if (unit != hero || buff is not (BuffVariable<Parabola> or BuffVariable<MovingHpControl>)) // their end would be his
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

    /// <summary>Fills a buff: every number is 1, and every choice yes.</summary>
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
