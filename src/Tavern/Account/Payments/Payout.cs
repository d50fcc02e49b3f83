namespace Vornhald.PlayerData;

/// <summary>Rewards on their way to the account. <see cref="Claim"/> and <see cref="Deal"/> also save and show them.</summary>
public static class Payout
{
    /// <summary>Rewards that are left to chance are drawn now, and gifts grow no more; others stay as they are. None when nothing can be drawn.</summary>
    public static RewardBaseConfig? ToFixed(RewardBaseConfig? reward) => reward switch
    {
        RandomRewardBaseConfig random => random.GetRandomReward(),
        UnKnowBoxRewardConfig => ToFixed(Weighted.Pick(
            Database.Get<StoreItemOverSeaCommonPropDataBase>().UnKnowBoxWeightList, static entry => entry.Weight)?.Reward),
        CoinRewardConfig { Grows: true } gift => new CoinRewardConfig(gift.GetCount()),
        _ => reward,
    };

    public static List<RewardBaseConfig> ToFixedList(IEnumerable<RewardBaseConfig> rewards) =>
        [.. rewards.Select(ToFixed).OfType<RewardBaseConfig>()];

    /// <summary>
    /// Gives the rewards to the account, and tells what was really given: what the player has already is exchanged. It
    /// doesn't save.
    /// </summary>
    public static List<RewardBaseConfig> Give(IEnumerable<RewardBaseConfig> rewards)
    {
        var granted = new List<RewardBaseConfig>();
        foreach (RewardBaseConfig reward in ToFixedList(rewards))
        {
            RewardBaseConfig given = InsteadOfOwned(reward) ?? reward;
            if (given.GetCount() < 0)
                continue; // a letter may say so, but nobody pays for his own gift
            given.GetReward();
            granted.Add(given);
        }
        return granted;
    }

    /// <summary>How many lessons a hero can use: one for each talent that he hasn't learnt, less those that wait for him.</summary>
    public static int LessonsOfUse(HeroConfig hero) => Math.Max(0, hero.OverseasHeroProficiencyConfigList.Count
        - (Account.Instance.HeroData.GetHeroItemData(hero.Guid)?.Talents ?? 0)
        - Account.Instance.MaterialPackData.GetMaterialCount(hero.HeroProficiencyUpgradeMaterial));

    static RewardBaseConfig? InsteadOfOwned(RewardBaseConfig reward)
    {
        Account account = Account.Instance;
        switch (reward)
        {
            case HeroRewardConfig hero when account.HeroData.GetHeroItemData(hero.HeroGuid) != null
                && Content.Heroes.Find(hero.HeroGuid) is { } config:
                return LessonsOfUse(config) > 0
                    ? new MaterialRewardConfig(config.HeroProficiencyUpgradeMaterial, 1) : Database.Get<SupplyBoxDataBase>().OverflowHeroReward;
            case HeroExpRewardConfig fame when account.HeroData.GetHeroItemData(fame.HeroGuid) == null:
                return new HeroExpRewardConfig { HeroGuid = account.CurrentHeroGuidWithUnlock, Exp = fame.Exp };
            case PetRewardConfig pet when account.PetData.GetPetItemData(pet.PetGuid) != null:
                return Content.Pets.OwnPetReward.FirstOrDefault();
            case PlayerCardRewardConfig card when account.LeaderBoardData.PlayerCardDataList.Exists(owned => owned.Guid == card.CardGuid):
                return Database.Get<BlindBoxDataBase>().OwnCardReward.FirstOrDefault();
            case OverseasPartRewardConfig part
                when account.WeaponData.GetWeaponItemData(part.WeaponGuid)?.PartItemList.Any(owned => owned.Guid == part.PartGuid) == true:
            case SuperWeaponRewardBaseConfig form
                when account.WeaponData.GetWeaponItemData(form.WeaponGuid)?.SuperWeaponDic.ContainsKey(form.BlessType) == true:
            case BlessRewardConfig colour when account.WeaponData.BlessList.Contains(colour.RewardType):
            case FormulaRewardConfig recipe when account.BartendingData.BartendingFormulaItemDatas.Contains(recipe.FormulaConfig):
                return Database.Get<SupplyBoxDataBase>().OwnPartReward;
            default:
                return null;
        }
    }

    /// <summary>A full purse holds no more of it.</summary>
    public static bool HasRoom(RewardBaseConfig reward)
    {
        Account account = Account.Instance;
        LongVariable? purse = reward switch
        {
            CoinRewardConfig => account.Coin,
            DiamondRewardConfig => account.Diamond,
            BindDiamondRewardConfig => account.BindDiamond,
            RefreshTicketRewardConfig => account.RefreshTicket,
            RebornTicketRewardConfig => account.RebornTicket,
            DoubleCoinTicketRewardConfig => account.DoubleCoinTicket,
            _ => null,
        };
        return purse == null || purse.Value < purse.MaxValue;
    }

    /// <summary>Tells what was given, so that it is looked at.</summary>
    public static void Show(List<RewardBaseConfig> rewards)
    {
        if (rewards.Count > 0)
            SendUIMessage(TavernNews.Given, rewards);
    }

    /// <summary>The same things become one reward.</summary>
    public static IEnumerable<RewardBaseConfig> Gather(IReadOnlyList<RewardBaseConfig> rewards) => Combine(rewards).Select(static entry =>
    {
        entry.Reward.AddCount(entry.Count - entry.Reward.GetCount());
        return entry.Reward;
    });

    /// <summary>The same things become one entry with their sum, in the order in which they first came.</summary>
    public static List<(RewardBaseConfig Reward, int Count)> Combine(IReadOnlyList<RewardBaseConfig> rewards)
    {
        var combined = new List<(RewardBaseConfig Reward, int Count)>();
        foreach (RewardBaseConfig reward in rewards)
        {
            int known = reward.CanAccumulate() ? combined.FindIndex(entry => entry.Reward.GetRewardKey() == reward.GetRewardKey()) : -1;
            if (known < 0)
                combined.Add((reward, reward.GetCount()));
            else
                combined[known] = (combined[known].Reward, (int)Math.Min(int.MaxValue, (long)combined[known].Count + reward.GetCount()));
        }
        return combined;
    }
}
