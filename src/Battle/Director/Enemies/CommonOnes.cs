using System.Runtime.InteropServices;

namespace Vornhald.Battle.Director;

/// <summary>
/// The crowd: all but <see cref="GreatOnes"/> and those who only pass by. It stands around the hero again when an interrupted night
/// goes on, or whoever is surrounded would close the game.
/// </summary>
sealed class CommonOnes(NightCourse night) : NightPart(night)
{
    /// <summary>Seconds in which nobody hurts whoever comes back: his hands have to find the keys.</summary>
    const float Grace = 2;

    /// <summary>Those who have just come back. They get what they had a moment later, and the night may be written down before that.</summary>
    readonly Dictionary<Entity, CommonOne> back = [];

    public List<CrowdOfKind> Record()
    {
        var crowds = new Dictionary<(int Kind, int Variant), List<CommonOne>>();
        foreach (Entity creature in Night.Map is ParkourMapConfig ? [] : Night.Creatures.Fighting.ToList())
        {
            Enemy enemy = World.Get<Enemy>(creature);
            if (GreatOnes.IsGreat(World, creature, enemy) || Night.Groups.PassingBy.Contains(creature) || !World.TryGet(creature, out HPData hp)
                || !World.TryGet(creature, out LifeData life) || !MathUtility.IsInfinity(life.MaxLife)) // some live for moments only
                continue;
            Vector2 way = World.Has<UpdateDir>(creature) || !World.TryGet(creature, out DirectionData direction) ? default : direction.Value;
            if (!crowds.TryGetValue((enemy.Index, enemy.Variant), out List<CommonOne>? crowd))
                crowds[(enemy.Index, enemy.Variant)] = crowd = [];
            var one = new CommonOne(World.Get<Translation>(creature).XY, way, hp.Hp.FillAmount, WorthOf(creature));
            crowd.Add(back.TryGetValue(creature, out CommonOne former) ? one with { Hp = former.Hp, Worth = former.Worth } : one);
        }
        return [.. crowds.Select(static crowd => new CrowdOfKind
        {
            m_Variant = Content.Enemies.Values[crowd.Key.Kind].Variants.ElementAt(crowd.Key.Variant).Guid,
            m_Numbers = MemoryMarshal.Cast<CommonOne, float>(CollectionsMarshal.AsSpan(crowd.Value)).ToArray(),
        })];
    }

    float WorthOf(Entity creature) => World.Has<DropComplete>(creature) ? 0 : World.TryGet(creature, out ExpDrop gem) ? gem.Count
        : World.Has<ActivityCoinDrop>(creature) || World.Has<TreasureChestDrop>(creature)
        || World.Has<CoinDrop>(creature) && !Night.Drinks.Rules.EnemyDropCoin.CanDrop ? CommonOne.Purse : 0;

    public void Return(List<CrowdOfKind> crowds)
    {
        foreach (CrowdOfKind crowd in crowds)
        {
            if (Night.Creatures.FindTemplate(crowd.m_Variant).IsNull)
                continue;
            foreach (CommonOne one in crowd.Ones)
                back[Send(crowd.m_Variant, one)] = one;
        }
        if (back.Count == 0)
            return;
        LockHp.Protect(World, Hero, Grace);
        Battle.Start(async left =>
        {
            await Wait.Frames(2, left); // in an endless run they grow first
            foreach ((Entity creature, CommonOne one) in back.Where(entry => Night.Creatures.Fights(entry.Key)))
            {
                ref Value hp = ref World.Get<HPData>(creature).Hp;
                hp.CurrentValue = one.Hp * hp.MaxValue.Value;
                if (World.Has<DropCoinWhenHurt>(creature))
                    World.Get<DropCoinWhenHurt>(creature).CurrentHp = hp.CurrentValue; // he has spilled for these wounds
                if (one.Worth > 0)
                    World.Put(creature, new ExpDrop { Count = one.Worth });
            }
            back.Clear();
        });
    }

    Entity Send(Guid variant, CommonOne one)
    {
        var toHero = new LockPlayEnemySpawnDir { UpdatePlayerPos = true };
        Entity creature = one.Worth == CommonOne.Purse ? Night.Creatures.GenerateEnemy(variant, one.Place, toHero, ratio: 1)
            : World.Spawn(Night.Creatures.FindTemplate(variant));
        World.Put(creature, new Translation(one.Place, one.Place.Y * Constant.YRatio));
        if (one.Way == default)
            toHero.SetDir(World, creature, default, ref World.Random);
        else
        {
            World.Remove<UpdateDir>(creature);
            World.Put(creature, new DirectionData { Value = one.Way });
        }
        return creature;
    }
}
