namespace Vornhald.Battle.Enemies;

/// <summary>A kind of buff, in files by its name: "Freeze".</summary>
public readonly record struct BuffKind(ComponentType Type)
{
    static readonly Dictionary<string, ComponentType> kinds = typeof(BuffKind).Assembly.GetTypes()
        .Where(static type => type.IsValueType && typeof(IBuffData).IsAssignableFrom(type))
        .ToDictionary(static type => type.Name, ComponentTypes.Of);

    public static implicit operator BuffKind(string name) => kinds.TryGetValue(name, out ComponentType? kind) ? new BuffKind(kind)
        : throw new FormatException($"There is no buff \"{name}\".");
}

/// <summary>How often a creature is spared a kind of buff.</summary>
public record struct IgnoreBuffData(BuffKind IgnoreBuff, float Probability);

/// <summary>A list of immunities that several creatures share.</summary>
public sealed class IgnoreBuffListConfig
{
    public Guid Guid;
    public List<IgnoreBuffData> IgnoreBuffList = [];
}

/// <summary>Some buffs don't work on the creature.</summary>
public sealed class AddImmuneLogicVariable : UnitLogicVariableBase
{
    /// <summary>Buffs that it never gets.</summary>
    public List<BuffKind> BuffList = [];
    /// <summary>A list of <see cref="EnemyDatabase"/> whose buffs it never gets, either.</summary>
    public Guid IgnoreBuffListGuid;

    public IEnumerable<IgnoreBuffData> Immunities => BuffList.ConvertAll(static kind => new IgnoreBuffData(kind, 1))
        .Concat(Content.Enemies.IgnoreBuffListConfigs.Find(list => list.Guid == IgnoreBuffListGuid)?.IgnoreBuffList ?? []);

    public override void AddUnitLogic(World world, Entity entity)
    {
        world.Add<Buf<ImmuneBuffData>>(entity);
        foreach ((BuffKind kind, float probability) in Immunities)
            world.Get<Buf<ImmuneBuffData>>(entity).Add(new ImmuneBuffData(kind.Type, probability));
    }
}
