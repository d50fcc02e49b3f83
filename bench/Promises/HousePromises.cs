namespace Bench.Promises;

/// <summary>The rules of the house, each at its first level and at its last.</summary>
static class HousePromises
{
    public static IEnumerable<Promise> Rules() =>
        from rule in Database.Get<GlobalEnhancementOverSeaSkillTree>().LevelConfig.SelectMany(static row => row.Skills).Select(static skill => skill.Value!)
        from level in new[] { 1, rule.MaxLevel - 1 }.Distinct()
        let text = rule.GetLevelDesc(level)
        select new Evening().With(text.Key, PromiseBook.Say(text), account =>
        {
            for (int i = 0; i < level; i++)
                account.GlobalEnhancementData.UpgradeLevel(rule.Guid);
        });
}
