namespace Vornhald.Battle.Enemies;

/// <summary>A behaviour as configured: put on the template of a creature, or on a skill.</summary>
public abstract class UnitLogicVariableBase
{
    /// <summary>The modes of a battle in which it counts. Endless runs must be named.</summary>
    public MapMode SupportMode = MapMode.All;
    /// <summary>In an endless run it comes only in the loops of <see cref="UseLoop"/>.</summary>
    public bool PartLoopUse;
    /// <summary>First and last loop; -1 as last is for ever.</summary>
    public Int2 UseLoop;

    /// <summary>The behaviour's component; null for what is no behaviour of its own.</summary>
    public virtual ComponentType? ComponentType => null;
    /// <summary>Particles that must be loaded for it.</summary>
    public virtual IEnumerable<int> ParticleIds => [];
    /// <summary>Creatures that it can bring.</summary>
    public virtual IEnumerable<EnemyParam> EnemyParams => [];

    public abstract void AddUnitLogic(World world, Entity entity);
}

/// <summary>Gives one kind of behaviour.</summary>
[KindOfEach("LogicVariable", "Variable")]
public class UnitLogicVariable<T> : UnitLogicVariableBase where T : struct, IUnitLogic
{
    public T Value;

    public override ComponentType ComponentType => ComponentTypes.Of(typeof(T));

    public override void AddUnitLogic(World world, Entity entity)
    {
        world.Put(entity, Value);
        if (!PartLoopUse || !BattleContext.Running.Services.EnemySpawn.IsEndless)
            return;
        world.Add<Buf<EndlessUnitLogicData>>(entity);
        world.Get<Buf<EndlessUnitLogicData>>(entity).Add(new(ComponentType, UseLoop));
    }
}

/// <summary>Particles that a creature carries from its birth.</summary>
public sealed class AppearanceLogicVariable : UnitLogicVariableBase
{
    public List<ParticleParam> ParticleParams = [];
    public bool FollowWithNoRotate;

    public override IEnumerable<int> ParticleIds => ParticleParams.Select(static particle => particle.Id);

    public override void AddUnitLogic(World world, Entity entity)
    {
        world.Add<Buf<AppearanceParticle>>(entity);
        foreach (var particle in ParticleParams)
            world.Get<Buf<AppearanceParticle>>(entity)
                .Add(new() { ParticleParam = particle, FollowWithNoRotate = FollowWithNoRotate });
    }
}

/// <summary>The creature turns with its direction.</summary>
public sealed class SyncRotationLogicVariable : UnitLogicVariableBase
{
    public override void AddUnitLogic(World world, Entity entity) => world.Add<SyncRotation>(entity);
}

/// <summary>A hero within its reach catches these from the creature, again and again.</summary>
public sealed class AddBuffToPlayerLogicVariable : UnitLogicVariableBase
{
    public AddBuffToPlayer Value;
    public List<BuffVariableBase> AttackBuff = [];

    public override void AddUnitLogic(World world, Entity entity)
    {
        world.Put(entity, Value);
        world.Add<Buf<AttackBuffCreatorData>>(entity);
        AttackBuff.ForEach(buff => buff.AddAttackBuff(world, entity));
    }
}
