using System.Collections;
using System.Reflection;

namespace Vornhald.Config;

public enum AttributeRarity { White, Blue, Purple, Gold }

/// <summary>A pet: how it moves, and the traits it may have. What it can do is up to its kind.</summary>
public abstract class PetBaseConfig : LocSerializedConfig
{
    [Needed] public AssetRef IconReference, PictureReference;
    /// <summary>Its drawing in a battle, and where it stands in it.</summary>
    [Needed] public AssetRef SpriteReference;
    public Vector2 Pivot = new(0.5f, 0);
    [Needed] public LocalizedString Desc;
    /// <summary>The text that tells where it can be won.</summary>
    [Needed] public LocalizedString GetWay;
    /// <summary>World units a second, and seconds of one walk, from the least to the most.</summary>
    public Vector2 SpeedRange, ColdDownRange;
    /// <summary>How far from the hero it goes, before it runs back.</summary>
    public float MaxRange;
    public List<ConfigRef<PetAttributeBaseConfig>> AttributeList = [];
    public Dictionary<AttributeRarity, int> AttributeWeightDic = [];
    /// <summary>What it takes to leave each level.</summary>
    public List<List<MaterialParam>> MaterialList = [];
    public bool NoActiveSkill, DelayedSkill, MoveWhenSkill;
    public LocalizedString SkillName;
    /// <summary>
    /// Numbers of the skill, by the pet's level; higher levels share the last. These name the lists below and what numbers look like:
    /// {Damage:0%}.
    /// </summary>
    [Needed] public List<LocalizedString> SkillDescList = [];
    public List<float> SkillColdDownTime = [], SkillTime = [];
    /// <summary>Particles where it uses its skill.</summary>
    public ParticleParam SkillEffectTemplate;

    /// <summary>Its place in the lists that go by level, in the battle that runs. One of somebody else is small.</summary>
    public int Level => (BattleContext.Running.Loadout.Pet(Guid)?.Level ?? 1) - 1;

    /// <summary>What its skill does at a level, with the numbers of that level.</summary>
    public string TellSkill(TextTables texts, int level)
    {
        var figures = new Dictionary<string, object>();
        foreach (FieldInfo field in GetType().GetFields())
        {
            if ((field.GetValue(this) is GhostWitchBuffValue value ? value.ValueList : field.GetValue(this)) is IList { Count: > 0 } byLevel)
                figures[field.Name] = byLevel[Math.Min(level, byLevel.Count) - 1]!;
        }
        return SkillDescList[Math.Min(level, SkillDescList.Count) - 1].Of(texts, figures);
    }

    /// <summary>Lets it use its skill: it's time, or something has asked for it.</summary>
    public void UseSkill(BattleContext battle, Entity pet)
    {
        if (Reach > 0 && !IsSomebodyNear(battle, pet))
            return; // it asks again in the next tick
        ref PetBehavior behavior = ref battle.World.Get<PetBehavior>(pet);
        if (DelayedSkill)
            behavior.NoActiveSkill = true; // until the skill says so
        else
            behavior.SwitchTo(PetBehaviorType.Attack);
        SkillInvoke(battle, pet);
        if (!DelayedSkill)
            CreateWitchTemplate(battle, pet);
    }

    /// <summary>How near a creature must be for the skill; 0 needs nobody.</summary>
    protected virtual float Reach => 0;

    bool IsSomebodyNear(BattleContext battle, Entity pet)
    {
        foreach (ref readonly QuadrantData unit in battle.Get<Quadrants>().Units.Near(battle.World.Get<Translation>(pet).XY, Reach))
        {
            if (battle.World.Has<Enemy>(unit.Entity))
                return true;
        }
        return false;
    }

    /// <summary>Does what the skill is.</summary>
    public virtual void SkillInvoke(BattleContext battle, Entity pet) { }
    /// <summary>Does what a pet with <see cref="NoActiveSkill"/> can, from the moment it joins the battle.</summary>
    public virtual void PassiveSkillInvoke(BattleContext battle, Entity pet) { }

    /// <summary>Shows that the witch helps.</summary>
    public static void CreateWitchTemplate(BattleContext battle, Entity pet)
    {
        const float Shows = 2;
        if (battle.Get<StagePets>().GhostWitchBuffRatio != 0 && Content.Pets is { WitchSkillTemplate.IsValid: true } pets)
            battle.Particles.Create(new(pets.WitchSkillTemplate) { Parent = pet, LifeTime = Shows });
    }

    protected Entity ShowSkill(BattleContext battle, Vector2 place, float scale, float seconds) => SkillEffectTemplate.IsValid
        ? battle.Particles.Create(new(SkillEffectTemplate) { Position = new(place, 0), Scale = new(scale), LifeTime = seconds }) : Entity.Null;

    /// <summary>Shows the skill above the pet.</summary>
    protected Entity ShowSkill(BattleContext battle, Entity pet, float seconds) => SkillEffectTemplate.IsValid
        ? battle.Particles.CreateSign(SkillEffectTemplate, pet, 2, seconds) : Entity.Null;

    /// <summary>Shows what the pet thinks of it, as a picture above its head.</summary>
    protected static void Say(BattleContext battle, Entity pet, SpriteSheetParticleValue sign, float seconds) =>
        battle.Particles.CreateSign(sign, pet, 2.6f, seconds);

    public int Weight(PetAttributeBaseConfig? attribute) =>
        attribute == null ? 0 : AttributeWeightDic.GetValueOrDefault(attribute.Rarity);
}

/// <summary>A trait of a pet.</summary>
public sealed class PetAttributeBaseConfig : LocSerializedConfig
{
    [Needed] public AssetRef IconReference;
    [Needed] public LocalizedString Desc;
    public AttributeRarity Rarity;
    public List<StatEntry> StatEntryList = [];
    public List<StatModifer> StatModiferList = [];
    public List<PetEntry> PetEntryList = [];

    /// <summary>Finds the traits that a pet has learned.</summary>
    public static IEnumerable<PetAttributeBaseConfig> Of(IEnumerable<Guid>? traits) =>
        (traits ?? []).Select(static trait => Database.Get<PetAttributesDatabase>().Find(trait)).OfType<PetAttributeBaseConfig>();

    /// <summary>Improves a weapon of the hero.</summary>
    public void Improve(World world, Entity weapon)
    {
        foreach (StatModifer modifier in StatModiferList)
            world.Get<EquipmentData>(weapon).Modify(modifier);
    }
}

/// <summary>A number by the level of a pet. The witch makes it greater.</summary>
public sealed class GhostWitchBuffValue
{
    public List<float> ValueList = [];

    public float Value(int level) => ValueList[level] * (1 + (BattleContext.Current?.Get<StagePets>().GhostWitchBuffRatio ?? 0));
}

public sealed class PetsDatabase : SerializedDatabase<PetBaseConfig>
{
    /// <summary>Experience that it takes to leave level 1, 2 and so on. After the last of them a pet is grown up.</summary>
    [Needed] public List<int> LevelUpExp = [0, 0, 0];
    /// <summary>What another trait costs, in coins.</summary>
    public int ResetPrice;
    /// <summary>Particles at a pet whose skill the witch has made stronger.</summary>
    public ParticleParam WitchSkillTemplate;
    /// <summary>Rewards in place of a pet that the player has already.</summary>
    public List<RewardBaseConfig> OwnPetReward = [];

    public int MaxLevel => LevelUpExp.Count + 1;
    public int GetMaxExp(int level) => LevelUpExp[Math.Clamp(level, 1, LevelUpExp.Count) - 1];
}

public sealed partial class PetAttributesDatabase : SerializedDatabase<PetAttributeBaseConfig>;

public sealed class PetExpItemConfig : LocSerializedConfig
{
    public AssetRef IconReference;
    public LocalizedString Desc;
    public PropRarity Rarity;
    public float Exp;
}

public sealed class PetExpItemsDatabase : SerializedDatabase<PetExpItemConfig>;
