/*
 * Turns a level's list of drops into rewards, drawing a count for each drop. Experience items
 * become one reward that carries the count; ornaments and parts become as many single rewards,
 * picked from those of the drop's rarity.
 */
namespace Vornhald.Config;

/// <summary>What levels pay that are there for it.</summary>
public static class ResourceMapRewards
{
    public static List<RewardBaseConfig> GetResourceMapReward(this ResourceMapConfig level)
    {
        var rewards = new List<RewardBaseConfig>();
        foreach (ResourceMapDropConfig drop in level.ResourceDropConfigList)
        {
            int count = drop.CountAndWeight.Draw();
            if (drop.ResourceType == ResourceType.OverseasExpItem)
            {
                // The two rarities are different enums compared by number, so their members must
                // keep matching values.
                CharacterExpMaterial? book = Content.Materials.GetMaterials<CharacterExpMaterial>()
                    .Find(material => (int)material.PropRarity == (int)drop.PartRarity);
                if (book != null)
                    rewards.Add(new MaterialRewardConfig(book.Guid, count));
                continue;
            }
            RewardBaseConfig[] candidates = [.. drop.ResourceType == ResourceType.Ornament ? Ornaments(drop.PartRarity) : Parts(drop.PartRarity)];
            // Picks do not shrink the candidates, so a count of 3 can bring the same reward object
            // twice. Without candidates the drop pays nothing.
            for (int i = 0; i < count && candidates.Length > 0; i++)
                rewards.Add(candidates.PickOne());
        }
        return rewards;
    }

    static IEnumerable<RewardBaseConfig> Ornaments(PartRarity rarity) =>
        from ornament in Content.Ornaments.Values
        where !ornament.IsSpecial && (int)ornament.Rarity == (int)rarity
        select new OrnamentRewardConfig(ornament.Guid);

    /// <summary>
    /// Draws only on weapons in the account's list; one that the content does not know adds no
    /// parts.
    /// </summary>
    static IEnumerable<RewardBaseConfig> Parts(PartRarity rarity) =>
        from weapon in Account.Instance.WeaponData.WeaponList
        from part in Content.Weapons.Find(weapon.Guid)?.OverseasPartConfigs ?? []
        where !part.CantDrop && part.PartRarity == rarity
        select new OverseasPartRewardConfig(weapon.Guid, part.Guid);
}
