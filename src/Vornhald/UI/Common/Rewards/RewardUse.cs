namespace Vornhald.UI;

/// <summary>What a reward is good for, in a line.</summary>
static class RewardUse
{
    /// <summary>Whoever has been out so often has found out what he has.</summary>
    const int Learns = 15;

    static HashSet<string> Explained => Account.Instance.Explained;

    /// <summary>Who and what changes the nights from now on is shown large.</summary>
    public static bool IsGreat(RewardBaseConfig reward) => reward is HeroRewardConfig or WeaponRewardConfig or PetRewardConfig or MapRewardConfig;

    public static string Of(RewardBaseConfig reward)
    {
        TextTables texts = UIComponent.Current.Texts;
        return reward is HeroRewardConfig one && Content.Heroes.Find(one.HeroGuid) is { AttributeText.IsEmpty: false } hero
            ? hero.AttributeText.Of(texts) // every sentence is something that he can do
            : TextMarks.Effect(reward is PetRewardConfig pet && Content.Pets.Find(pet.PetGuid) is { } config ? PetSkill.Tell(config, 1)
                : reward.GetItemDesc().Of(texts));
    }

    /// <summary>Whether nobody has told him yet what it does: of what comes only once, and of the first of what is counted.</summary>
    public static bool IsNew(RewardBaseConfig reward, int count) => !reward.GetItemDesc().IsEmpty && (!reward.CanAccumulate()
        || reward is StoreroomRewardConfig or DiamondRewardConfig or BindDiamondRewardConfig && !Explained.Contains(reward.GetRewardKey())
        && (Account.Instance.StatisticsData.Nights < Learns || !(RewardDetailPage.Owned(reward) > count)));

    public static string Line(RewardBaseConfig reward) =>
        Ls("Named", TextMarks.Highlighted(reward.GetFullName(UIComponent.Current.Texts)), Of(reward));

    public static void Told(RewardBaseConfig reward)
    {
        if (reward.CanAccumulate()) // anything else comes only once
            Explained.Add(reward.GetRewardKey());
    }
}
