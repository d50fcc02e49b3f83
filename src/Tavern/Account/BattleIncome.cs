namespace Vornhald.PlayerData;

/// <summary>A battle that is over, as far as the account pays for it.</summary>
/// <param name="Killed">By the creature's place in the database; -1 are the elites.</param>
public sealed record BattleReport(MapConfig Map, MapMode Mode, bool IsVictory, float Seconds, IReadOnlyDictionary<int, int> Killed)
{
    public DateTime Begun { get; init; } = TrustedClock.Now;
    public int Elites => Killed.GetValueOrDefault(-1);
    public int Ordinary => Killed.Where(static kind => kind.Key >= 0).Sum(static kind => kind.Value);
}

/// <summary>What a battle teaches the hero and what it brings home besides coins. All of it is booked at once.</summary>
public static class BattleIncome
{
    const float LongestBattle = 900, LongestEasyBattle = 540;

    static Account Account => Account.Instance;

    /// <param name="addition">Of the hero, in shares.</param>
    /// <returns>What he learned, and whether he could have learned more had the day not been full.</returns>
    public static (int Experience, bool IsCut) TeachHero(HeroItemData hero, BattleReport battle, float addition)
    {
        HeroDatabase heroes = Content.Heroes;
        int worth = battle.IsVictory ? heroes.ExpNum : (int)(heroes.ExpNum * 0.5f * Progress(battle));
        float mode = heroes.MapModeExpRatioList.Find(entry => entry.MapMode == battle.Mode).Ratio;
        float map = heroes.GetExpRatio(battle.Map);
        int earned = (int)((1 + addition) * map * mode * worth);
        int allowed = Account.HeroData.CalculateLimitedExp(earned);
        int learned = hero.AddHeroExp(allowed);
        Account.HeroData.RecordHeroExpGained(learned);
        return (learned, allowed != earned);
    }

    static float Progress(BattleReport battle) => battle.Mode switch
    {
        MapMode.Easy => Math.Clamp(battle.Seconds / LongestEasyBattle, 0, 1),
        _ => Math.Clamp(battle.Seconds / LongestBattle, 0, 1),
    };

    /// <summary>Boxes of materials. Victories bring new kinds of them; each day has only so many of a kind.</summary>
    public static List<RewardBaseConfig> GiveBoxes(BattleReport battle)
    {
        MapDatabase maps = Content.Maps;
        List<MaterialBoxMaterial> boxes = [.. Content.Materials.GetMaterials<MaterialBoxMaterial>().OrderBy(static box => box.PropRarity)];
        MaterialPackData pack = Account.MaterialPackData;
        if (battle.IsVictory)
        {
            foreach (MaterialBoxMaterial box in boxes.Where(box => box.MapMode == battle.Mode && box.MapGuid == battle.Map.Guid))
                pack.UnlockBox(box.Guid);
        }
        boxes.RemoveAll(box => !Drops(battle.Mode, box.PropRarity));
        float increase = maps.RatioIncreaseByMapMode.Find(entry => entry.MapMode == battle.Mode).Ratio;
        var won = new Dictionary<Guid, int>();

        void Give(MaterialBoxMaterial box, int count)
        {
            count = Math.Min(count, pack.CanGetBoxCount(box.Guid));
            if (count <= 0)
                return;
            pack.RecordBox(box.Guid, count);
            won.Append(box.Guid, count);
        }

        void Roll(List<RarityRatio> chances)
        {
            foreach (MaterialBoxMaterial box in boxes)
                Give(box, Luck.Dice.NextDouble() < Of(chances, box) * (1 + increase) ? 1 : 0);
        }

        if (battle.IsVictory)
            Roll(maps.BossBoxDropProbability);
        for (int i = 0; i < battle.Elites; i++)
            Roll(maps.EliteBoxDropProbability);
        foreach ((int kind, int count) in battle.Killed)
        {
            foreach (MaterialBoxMaterial box in boxes)
                Give(box, (int)(Of(maps.EnemyBoxDropRatio, box) * (1 + increase * (kind < 0 ? 0 : count))));
        }
        return [.. boxes.Where(box => won.ContainsKey(box.Guid)).Select(box => Granted(new MaterialRewardConfig(box.Guid, won[box.Guid])))];
    }

    /// <summary>Whoever has been out alone for the first time finds one of the commonest in any case.</summary>
    public static IEnumerable<RewardBaseConfig> GiveFirstBox() => Account.IsCompletePlayIndependently ? []
        : Content.Materials.GetMaterials<MaterialBoxMaterial>().OrderBy(static box => box.PropRarity).Take(1)
            .Select(static box => Granted(new MaterialRewardConfig(box.Guid, 1))).ToArray();

    static float Of(List<RarityRatio> ratios, MaterialBoxMaterial box) => ratios.Find(entry => entry.Rarity == box.PropRarity).Ratio;

    static bool Drops(MapMode mode, PropRarity rarity) => mode switch
    {
        MapMode.Nightmare => true,
        MapMode.Normal => rarity != PropRarity.Gold,
        MapMode.Easy => rarity is not (PropRarity.Purple or PropRarity.Gold),
        _ => false,
    };

    static RewardBaseConfig Granted(RewardBaseConfig reward)
    {
        reward.GetReward();
        return reward;
    }

    /// <summary>Coins of the festivals that were giving some when he set out. A clock that nobody vouches for could make any festival last.</summary>
    /// <param name="found">Picked up in the battle; every festival counts them.</param>
    public static List<RewardBaseConfig> GiveFestivalCoins(BattleReport battle, int found)
    {
        var rewards = new List<RewardBaseConfig>();
        if (!TrustedClock.IsSynchronised)
            return rewards;
        foreach (StoreActivityItemData festival in Account.ActivityData.ActivityItemDatas.OfType<StoreActivityItemData>())
        {
            // One that has closed while he was out pays all the same: the hall changes its coins for ordinary ones.
            if (!festival.Enable && festival.StartTime > battle.Begun || festival.DropEndTime <= battle.Begun
                || festival.GetStoreActivityConfig() is not { } config)
            {
                continue;
            }
            int coins = Math.Max(found, 0) + config.ActivityBaseDropConfigList.Sum(drop => drop switch
            {
                ActivityCoinDropConfig creatures => creatures.ActivityDropEnemyDropDatas.Sum(data => Worth(data, battle)),
                ActivityCoinMapDropConfig map when battle.IsVictory && map.MapGuid == battle.Map.Guid => map.Count,
                _ => 0,
            });
            coins = Math.Min(coins, Math.Min(festival.GetActivityCoinGetInBattleLimit(), festival.RemainGetCoinLimit));
            if (coins <= 0)
                continue;
            festival.AddActivityCoin(isUseAds: false, coins);
            rewards.Add(new ActivityLimitMaterialRewardConfig(festival) { Count = coins });
        }
        return rewards;
    }

    static int Worth(ActivityDropEnemyDropData data, BattleReport battle) => (int)(data.Prob * data.Count * data.ActivityDropEnemyType switch
    {
        ActivityDropEnemyType.Normal => battle.Ordinary,
        ActivityDropEnemyType.Elite => battle.Elites,
        _ => battle.IsVictory ? 1 : 0,
    });
}
