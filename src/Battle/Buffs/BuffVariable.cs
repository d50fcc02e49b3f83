namespace Vornhald.Battle.Buffs;

/// <summary>A configured buff, given to the hero, a weapon, its shots or whoever they hit.</summary>
public abstract class BuffVariableBase
{
    public abstract void AddBuff(World world, Entity entity);
    /// <summary>Does nothing for a buff that only changes something once.</summary>
    public virtual void RemoveBuff(World world, Entity entity) { }
    /// <summary>Gives it to each shot of the weapon from now on.</summary>
    public abstract void AddBulletBuff(World world, Entity weapon);
    /// <summary>Gives it to whoever a shot of the weapon hits from now on.</summary>
    public abstract void AddAttackBuff(World world, Entity weapon);
}

/// <summary>Gives one kind of buff. Who has it already gets the sum of both, see <see cref="StackAttribute"/>.</summary>
[KindOfEach("BuffVariable", "Variable")]
public class BuffVariable<T> : BuffVariableBase where T : struct, IBuffData
{
    static readonly ComponentType kind = ComponentTypes.Of(typeof(T));
    static readonly GiveBuff give = static (j, creator, weapon, bullet) =>
    {
        if (j.Has<T>(bullet) || !j.TryGet(creator, out T buff)) // what the shot was made with stays
            return;
        buff.Creator = weapon;
        j.Put(bullet, buff);
    };

    /// <summary>The buff as it begins.</summary>
    public T Value;
    public float Probability = 1;

    protected virtual T Add(T present, T added) => (T)StackAttribute.AddAll(present, added);

    public override void AddBuff(World world, Entity entity)
    {
        if (world.Random.Chance(Probability))
            world.Put(entity, world.TryGet(entity, out T present) ? Add(present, Value) : Value);
    }

    /// <summary>Takes only its own part away: something else may have given the rest.</summary>
    public override void RemoveBuff(World world, Entity entity)
    {
        if (world.TryGet(entity, out T present) && StackAttribute.TakeAway(present, Value) is T rest)
            world.Put(entity, rest);
        else
            world.Remove<T>(entity);
    }

    public override void AddBulletBuff(World world, Entity weapon) => Register<BulletBuffCreatorData>(world, weapon);
    public override void AddAttackBuff(World world, Entity weapon) => Register<AttackBuffCreatorData>(world, weapon);

    /// <summary>
    /// Adds itself to what the weapon gives already, but two matters of chance are two chances. The old creator stays for
    /// shots that are on their way.
    /// </summary>
    void Register<TEntry>(World world, Entity weapon) where TEntry : struct, IBuffCreatorData
    {
        T value = Value;
        float probability = Probability;
        ref var entries = ref world.Get<Buf<TEntry>>(weapon);
        for (int i = entries.Count - 1; i >= 0; i--)
        {
            if (entries[i].BuffType != kind || entries[i].Probability < 1 && Probability < 1)
                continue;
            value = Add(world.Get<T>(entries[i].Value), Value);
            probability = Math.Max(entries[i].Probability, Probability);
            entries.RemoveAt(i);
            break;
        }
        Entity creator = world.Create(new BuffCreator(), new Buf<ActingOnEntityBuffer>(), value);
        world.Get<Buf<TEntry>>(weapon).Add(new TEntry { Value = creator, BuffType = kind, Probability = probability, Give = give });
    }
}
