using System.Collections;
using System.Reflection;
using Tests.Battle.Director;

namespace Tests.Battle.Buffs;

/// <summary>
/// Something that can come upon a hero at night: a card of fate, a curse, a drink, a thing out of a crate, a status, or what he has
/// learnt. Whatever the content brings is here from its first day.
/// </summary>
sealed record HeroEffect(string Name, Action<HeadlessBattle> Begin)
{
    const float StatusSeconds = 1.5f;

    /// <summary>Ends it; none for what ends by itself.</summary>
    public Action<HeadlessBattle>? Stop { get; init; }
    /// <summary>The name that it shares with its like, all of which end together.</summary>
    public string Kind { get; init; } = "";
    /// <summary>Whether it lasts a second or two, or until it is stopped.</summary>
    public bool IsShort { get; init; }
    /// <summary>Whether the hero has it all night, so that it can only stand beside others that end.</summary>
    public bool IsForGood { get; init; }

    public static IEnumerable<HeroEffect> All() => [.. Fate(), .. Drinks(), .. Crates(), .. Statuses(), .. Learnt()];

    static IEnumerable<HeroEffect> Fate() =>
    [
        .. Database.Get<FateCardDatabase>().Values.SelectMany(static group => group.All).Select(static card =>
            new HeroEffect(card.Desc.Key, battle => battle.Battle.Get<EndlessFate>().TakeCards(battle.Battle, [card]))
        {
            Stop = static battle => battle.Battle.Get<EndlessFate>().DropCards(battle.Battle), Kind = "hand",
            IsShort = !card.FateCardEntries.Exists(static entry => entry is LockHpEntry),
        }),
        .. NightThing.Curses(static _ => "").Select(static curse => new HeroEffect(curse.Name, curse.Use)
        {
            Stop = static battle => battle.Battle.Get<EndlessFate>().LiftCurses(battle.Battle), Kind = "curses", IsShort = true,
        }),
    ];

    /// <summary>The drinks that wear off on the way.</summary>
    static IEnumerable<HeroEffect> Drinks() =>
        from drink in Database.Get<BartendingFormulaDatabase>().Values
        where drink.AdditionalFeatures.TrueForAll(static entry => entry.Opposite != null) && drink.AdditionalFeatures.Count > 0
        select new HeroEffect(drink.Name.Key[..^".Name".Length], battle => drink.AdditionalFeatures.ForEach(entry => entry.Invoke(battle.Battle, battle.Hero)))
        {
            Kind = "drinks", Stop = battle => drink.AdditionalFeatures.ForEach(entry => entry.Opposite!.Invoke(battle.Battle, battle.Hero)), IsShort = true,
        };

    /// <summary>What else comes out of them stays for good, and some is only for runs.</summary>
    static IEnumerable<HeroEffect> Crates() => Database.Get<PropsDatabase>().Values
        .Where(static prop => prop is LastingPropConfig and not RunnerWeaponPropConfig or FanaticismPropConfig && !prop.EnemyParams.Any())
        .Select(static prop => new HeroEffect(prop.Name.Key[..^".Name".Length], battle => prop.Invoke(battle.Battle, default)));

    /// <summary>Soon over. Who caused them is gone by then.</summary>
    static IEnumerable<HeroEffect> Statuses() => AllStatuses().Select(static status => new HeroEffect(status.GetType().Name, battle =>
    {
        (status.Time, status.Creator) = (StatusSeconds, battle.World.Create(new Translation(), new SelfDestroy(StatusSeconds / 2)));
        Give(battle.World, battle.Hero, status);
    })
    { IsShort = true });

    /// <summary>One of each kind, as content gives them to anybody.</summary>
    public static IEnumerable<IBuffData> AllStatuses()
    {
        ILookup<Type, IBuffData> written = Written().ToLookup(static buff => buff.Value.GetType(), static buff => buff.Value);
        return from system in StatusSystems
               let kind = system.BaseType!.GetGenericArguments()[0]
               where kind != typeof(LinearSpeedChange) // only shots have it
               orderby kind.Name
               select written[kind].FirstOrDefault() ?? (IBuffData)Activator.CreateInstance(kind)!;
    }

    public static Type[] StatusSystems { get; } = [.. typeof(IBuffData).Assembly.GetTypes().Where(static type =>
        type is { IsAbstract: false, BaseType: { IsGenericType: true } family } && family.Name is "StatusSystem`2" or "WoundSystem`2")];

    /// <summary>What heroes, their weapons, ornaments and blessings, and the place give them, one of each kind.</summary>
    static IEnumerable<IBuffData> Talents() =>
        from buff in Written()
        where buff.Field is "PlayerBuff" or "HeroBuffs" or "Value"
        group buff.Value by buff.Value.GetType() into kind
        orderby kind.Key.Name
        select kind.First();

    static IEnumerable<HeroEffect> Learnt() =>
        Talents().Select(static buff => new HeroEffect(buff.GetType().Name, battle => Give(battle.World, battle.Hero, buff)) { IsForGood = true });

    /// <summary>The same for a while, as a drink may give it.</summary>
    public static IEnumerable<HeroEffect> LearntForAWhile() =>
        from buff in Talents()
        where buff is IHeroBuff
        select new HeroEffect(buff.GetType().Name, battle =>
        {
            buff.Time = StatusSeconds;
            Give(battle.World, battle.Hero, buff);
        })
        { IsShort = true };

    public static void Give(World world, Entity unit, IBuffData value)
    {
        var buff = (BuffVariableBase)Activator.CreateInstance(typeof(BuffVariable<>).MakeGenericType(value.GetType()))!;
        buff.GetType().GetField("Value")!.SetValue(buff, value);
        buff.AddBuff(world, unit);
    }

    /// <summary>All buffs that stand in the content, each with the field that holds it.</summary>
    static List<(string Field, IBuffData Value)> Written()
    {
        var found = new List<(string, IBuffData)>();
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        foreach (object asset in Database.All)
            Look("", asset);
        return found;

        void Look(string field, object? value)
        {
            if (value is BuffVariableBase && value.GetType().GetField("Value")?.GetValue(value) is IBuffData buff)
            {
                found.Add((field, buff));
            }
            else if (value is IEnumerable list and not string)
            {
                foreach (object? item in list)
                    Look(field, item);
            }
            else if (value?.GetType() is { IsValueType: false } type && GameContent.Assemblies.Contains(type.Assembly) && seen.Add(value))
            {
                foreach (FieldInfo inner in type.GetFields(BindingFlags.Instance | BindingFlags.Public))
                    Look(inner.Name, inner.GetValue(value));
            }
        }
    }
}
