namespace Vornhald.Config;

/// <summary>The content that is asked for most. Any other is found by <see cref="Database.Get{T}()"/>.</summary>
public static class Content
{
    public static HeroDatabase Heroes => Database.Get<HeroDatabase>();
    public static MapDatabase Maps => Database.Get<MapDatabase>();
    public static WeaponDatabase Weapons => Database.Get<WeaponDatabase>();
    public static MaterialBaseDatabase Materials => Database.Get<MaterialBaseDatabase>();
    public static PetsDatabase Pets => Database.Get<PetsDatabase>();
    public static PropsDatabase Props => Database.Get<PropsDatabase>();
    public static EnemyDatabase Enemies => Database.Get<EnemyDatabase>();
    public static OrnamentDatabase Ornaments => Database.Get<OrnamentDatabase>();
    public static BartendingFormulaDatabase Recipes => Database.Get<BartendingFormulaDatabase>();
    public static GlobalEnhancementOverSeaSkillTree HouseRules => Database.Get<GlobalEnhancementOverSeaSkillTree>();
    public static StoryDatabase Stories => Database.Get<StoryDatabase>();
}
