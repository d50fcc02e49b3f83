namespace Vornhald.Battle.Director;

/// <summary>
/// The crowd: all but <see cref="GreatOnes"/> and those who only pass by. It stands around the hero again when an interrupted night
/// goes on, or whoever is surrounded would close the game.
/// </summary>
sealed class CommonOnes(NightCourse night) : NightPart(night)
{
    /// <summary>Seconds in which nobody hurts whoever comes back: his hands have to find the keys.</summary>
    const float Grace = 2;
    /// <summary>Place, way, the share of the hit points, and the experience that it leaves.</summary>
    const int Numbers = 6;
    /// <summary>Stands for coins, a chest and the like, which are drawn anew.</summary>
    const float Purse = -1;

    /// <summary>What those had who have just come back. They get it a moment later, and the night may be written down before that.</summary>
    readonly Dictionary<Entity, (float Hp, float Worth)> back = [];

    public List<CrowdOfKind> Record()
    {
        var crowds = new Dictionary<(int Kind, int Variant), List<float>>();
        foreach (Entity creature in Night.Map is ParkourMapConfig ? [] : Night.Creatures.Fighting.ToList())
        {
            Enemy enemy = World.Get<Enemy>(creature);
            if (GreatOnes.IsGreat(World, creature, enemy) || Night.Groups.PassingBy.Contains(creature) || !World.TryGet(creature, out HPData hp)
                || !World.TryGet(creature, out LifeData life) || !MathUtility.IsInfinity(life.MaxLife)) // some live for moments only
                continue;
            Vector2 place = World.Get<Translation>(creature).XY;
            Vector2 way = World.Has<UpdateDir>(creature) || !World.TryGet(creature, out DirectionData direction) ? default : direction.Value;
            if (!crowds.TryGetValue((enemy.Index, enemy.Variant), out List<float>? numbers))
                crowds[(enemy.Index, enemy.Variant)] = numbers = [];
            (float share, float worth) = back.TryGetValue(creature, out var own) ? own : (hp.Hp.FillAmount, WorthOf(creature));
            numbers.AddRange([place.X, place.Y, way.X, way.Y, share, worth]);
        }
        return [.. crowds.Select(static crowd => new CrowdOfKind
        {
            m_Variant = Content.Enemies.Values[crowd.Key.Kind].Variants.ElementAt(crowd.Key.Variant).Guid, m_Numbers = [.. crowd.Value],
        })];
    }

    float WorthOf(Entity creature) => World.Has<DropComplete>(creature) ? 0 : World.TryGet(creature, out ExpDrop gem) ? gem.Count
        : World.Has<ActivityCoinDrop>(creature) || World.Has<TreasureChestDrop>(creature)
        || World.Has<CoinDrop>(creature) && !Night.Drinks.Rules.EnemyDropCoin.CanDrop ? Purse : 0;

    public void Return(List<CrowdOfKind> crowds)
    {
        foreach (CrowdOfKind crowd in crowds)
        {
            if (Night.Creatures.FindTemplate(crowd.m_Variant).IsNull)
                continue;
            for (int i = 0; i + Numbers <= crowd.m_Numbers.Length; i += Numbers)
            {
                ReadOnlySpan<float> own = crowd.m_Numbers.AsSpan(i, Numbers);
                Entity creature = Send(crowd.m_Variant, new(own[0], own[1]), new(own[2], own[3]), hasPurse: own[5] == Purse);
                back[creature] = (own[4], own[5]);
            }
        }
        if (back.Count == 0)
            return;
        LockHp.Protect(World, Hero, Grace);
        Battle.Start(async left =>
        {
            await Wait.Frames(2, left); // in an endless run they grow first
            foreach ((Entity creature, (float hp, float worth)) in back.Where(one => Night.Creatures.Fights(one.Key)))
            {
                World.Get<HPData>(creature).Hp.CurrentValue = hp * World.Get<HPData>(creature).Hp.MaxValue.Value;
                if (worth > 0)
                    World.Put(creature, new ExpDrop { Count = worth });
            }
            back.Clear();
        });
    }

    Entity Send(Guid variant, Vector2 place, Vector2 way, bool hasPurse)
    {
        var toHero = new LockPlayEnemySpawnDir { UpdatePlayerPos = true };
        Entity creature = hasPurse ? Night.Creatures.GenerateEnemy(variant, place, toHero, ratio: 1)
            : World.Spawn(Night.Creatures.FindTemplate(variant));
        World.Put(creature, new Translation(place, place.Y * Constant.YRatio));
        if (way == default)
            toHero.SetDir(World, creature, default, ref World.Random);
        else
        {
            World.Remove<UpdateDir>(creature);
            World.Put(creature, new DirectionData { Value = way });
        }
        return creature;
    }
}
