namespace Vornhald.Config;

/// <summary>A material that does something when it is used.</summary>
public abstract class ExpendableMaterial : MaterialBase
{
    /// <summary>Each is opened for itself. A letter may have brought two billion, and the rest waits.</summary>
    public const int MostAtOnce = 1000;

    /// <summary>Several can be used at once.</summary>
    public bool CanUseComplex;

    /// <summary>Whether there is anybody or anything to use it for.</summary>
    public virtual bool HasUse => true;

    public sealed override RepositoryItemType GetRepositoryItemType() => RepositoryItemType.Expendable;

    /// <summary>Whoever gives what it is for calls this before he saves, so that nobody has both, whenever the game ends.</summary>
    public void UseUp(int count) => Account.MaterialPackData.RemoveMaterial(Guid, count);

    protected static Account Account => Account.Instance;
}

/// <summary>Something with things in it and nothing to choose: the storeroom unpacks it as soon as the player comes in.</summary>
public abstract class CrateMaterial : ExpendableMaterial
{
    /// <summary>What is in so many of them.</summary>
    internal abstract List<RewardBaseConfig> Draw(int count);
    internal virtual void Opened(int count) { }

    public void Use(int count) => Claim.Pay(Draw(count), () =>
    {
        UseUp(count);
        Opened(count);
    });
}

/// <summary>Everything that is in it.</summary>
public class RewardExpendableMaterial : CrateMaterial
{
    public List<RewardBaseConfig> RewardBaseConfigList = [];

    internal override List<RewardBaseConfig> Draw(int count) => [.. Enumerable.Repeat(RewardBaseConfigList, count).SelectMany(Payout.ToFixedList)];
}

/// <summary>Comes in place of a weapon part that the player has already.</summary>
public sealed class PartVoucherMaterial : RewardExpendableMaterial;

/// <summary>A material of a box, and how many of it may be inside.</summary>
public sealed class MaterialRewardCountByWeight
{
    public Guid MaterialGuid;
    public List<CountAndWeight> CountAndWeight = [];
}

/// <summary>A box that victories on one map give.</summary>
public sealed class MaterialBoxMaterial : CrateMaterial
{
    /// <summary>How many victories can give on one day.</summary>
    public int MaxCount;
    public MapMode MapMode;
    public Guid MapGuid;
    public List<MaterialRewardCountByWeight> MaterialRewardCountByWeightList = [];
    public RandomOrnamentRewardConfig RandomOrnamentRewardConfig = new();
    public RandomPropRewardConfig RandomPropRewardConfig = new();
    public List<CountAndWeight> RandomOrnamentCountAndWeight = [], RandomPropCountAndWeight = [];

    internal override void Opened(int count) => Account.AddTaskProgress("OpenMaterialBox", count);

    internal override List<RewardBaseConfig> Draw(int boxes)
    {
        var rewards = new List<RewardBaseConfig>();
        for (int i = 0; i < boxes; i++)
        {
            foreach (MaterialRewardCountByWeight material in MaterialRewardCountByWeightList)
            {
                if (material.CountAndWeight.Draw() is > 0 and var count)
                    rewards.Add(new MaterialRewardConfig(material.MaterialGuid, count));
            }
            DrawSome(RandomOrnamentRewardConfig, RandomOrnamentCountAndWeight);
            DrawSome(RandomPropRewardConfig, RandomPropCountAndWeight);
        }
        return rewards;

        void DrawSome(RewardBaseConfig random, List<CountAndWeight> counts)
        {
            for (int left = counts.Draw(); left > 0; left--)
            {
                if (Payout.ToFixed(random) is { } drawn)
                    rewards.Add(drawn);
            }
        }
    }
}

/// <summary>Brings one of several heroes or pets, as the player likes.</summary>
public sealed class OptionalHeroPetMaterial : ExpendableMaterial
{
    public List<RewardBaseConfig> OptionalRewards = [];
    public bool IsHero;
}

/// <summary>Changes a trait of a pet.</summary>
public sealed class FragmentsExpendableMaterial : ExpendableMaterial
{
    /// <summary>The player chooses the new trait among the golden ones. Otherwise chance does, among those of one rarity.</summary>
    public bool Custom;
    public AttributeRarity AttributeRarity;

    public override bool HasUse => Pets.Any();

    /// <summary>All who have something to change.</summary>
    public IEnumerable<PetItemData> Pets => Account.PetData.PetItemList.Where(pet => pet.AttributesList.Count > 0
        && Content.Pets.Find(pet.Guid) is { } config && TraitsFor(config).Length > 0);

    /// <summary>What a trait of this pet may become.</summary>
    public PetAttributeBaseConfig[] TraitsFor(PetBaseConfig pet) => [.. pet.AttributeList.Select(static trait => trait.Value)
        .OfType<PetAttributeBaseConfig>().Where(trait => trait.Rarity == (Custom ? AttributeRarity.Gold : AttributeRarity))];
}

/// <summary>A drink for the next battle.</summary>
public sealed class CannedCocktailExpendableMaterial : ExpendableMaterial
{
    /// <summary>A known recipe, instead of a mixture left to chance.</summary>
    public bool IsHighLevel;

    /// <summary>Draws a recipe, another one than that of the drink at hand if a few tries find one.</summary>
    public BartendingFormula? PickFormula()
    {
        List<BartendingFormula> recipes = Content.Recipes.Values;
        BartendPossessEffectData? held = Account.BartendingData.PossessBartendPossessEffectiveDataList.FirstOrDefault();
        BartendingFormula? picked = null;
        for (int tries = 0; tries < recipes.Count && (picked == null || picked.Guid == held?.Guid); tries++)
            picked = recipes.PickOne();
        return picked;
    }
}
