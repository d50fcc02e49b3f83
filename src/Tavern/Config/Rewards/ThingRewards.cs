namespace Vornhald.Config;

/// <summary>Something that is counted, as most things of the storeroom are.</summary>
public abstract class StoreroomRewardConfig : CountedRewardConfig
{
    [AtLeast(1)] public int Count;

    protected override ref int Amount => ref Count;
}

public class MaterialRewardConfig : StoreroomRewardConfig
{
    [Needed] public Guid MaterialGuid;

    public MaterialRewardConfig() { }
    public MaterialRewardConfig(Guid materialGuid, int count) => (MaterialGuid, Count) = (materialGuid, count);

    MaterialBase? Material => Content.Materials.Find(MaterialGuid);
    public override void GetReward() => Account.MaterialPackData.AddMaterial(MaterialGuid, Count);
    public override PropRarity GetRarity() => Material?.PropRarity ?? PropRarity.None;
    public override LocalizedString GetItemTypeName() => "Script/Type.Material";
    public override string GetRewardKey() => MaterialGuid.ToString();
    protected override ItemLook Look => Material?.Look ?? default;
}

/// <summary>What drinks are mixed of. It lies among the other materials.</summary>
public sealed class LiquorMaterialRewardConfig : MaterialRewardConfig;

public sealed class PetExpItemRewardConfig : StoreroomRewardConfig
{
    public Guid PetExpGuid;

    MaterialBase? Material => Content.Materials.Find(PetExpGuid);
    public override void GetReward() => Account.MaterialPackData.AddMaterial(PetExpGuid, Count);
    public override PropRarity GetRarity() => Material?.PropRarity ?? PropRarity.None;
    public override LocalizedString GetItemTypeName() => "Script/Type.PetExpItem";
    public override string GetRewardKey() => PetExpGuid.ToString();
    protected override ItemLook Look => Material?.Look ?? default;
}

/// <summary>Something for the crates that fall from the sky.</summary>
public sealed class PropRewardConfig : StoreroomRewardConfig
{
    public Guid PropGuid;

    public PropRewardConfig() { }
    public PropRewardConfig(Guid guid, int count) => (PropGuid, Count) = (guid, count);

    PropBaseConfig? Prop => Content.Props.Find(PropGuid);
    public override void GetReward() => Account.PropData.AddProp(PropGuid, Count);
    public override PropRarity GetRarity() => Prop?.PropRarity ?? PropRarity.None;
    public override LocalizedString GetItemTypeName() => "Script/Type.Prop";
    public override string GetRewardKey() => PropGuid.ToString();
    protected override ItemLook Look => Prop is { } prop ? new(prop.IconReference, prop.Name, prop.Desc) : default;
}

public sealed class OrnamentRewardConfig : AccountRewardConfig
{
    /// <summary>The ornament.</summary>
    public Guid Guid;

    public OrnamentRewardConfig() { }
    public OrnamentRewardConfig(Guid ornamentGuid) => Guid = ornamentGuid;

    OrnamentConfig? Ornament => Content.Ornaments.Find(Guid);
    public override void GetReward() => Account.OrnamentData.AddOrnament(Guid);
    public override PropRarity GetRarity() => Ornament == null ? PropRarity.None : (PropRarity)Ornament.Rarity;
    public override LocalizedString GetItemTypeName() => "Config/BlindBox.Reward.Ornament";
    public override string GetRewardKey() => Guid.ToString();
    public override GachaRewardLevel GetGachaRewardLevel() => Ornament?.Rarity switch
    {
        OrnamentConfig.OrnamentRarity.Gold => GachaRewardLevel.Gold,
        OrnamentConfig.OrnamentRarity.Purple => GachaRewardLevel.Silver,
        _ => GachaRewardLevel.Gray,
    };
    protected override ItemLook Look => Ornament is { } ornament ? new(ornament.IconReference, ornament.Name, ornament.Desc) : default;
}

/// <summary>A record for the record player.</summary>
public sealed class PickUpRewardConfig : AccountRewardConfig
{
    public Guid CDGuid;

    CdBaseConfig? Record => Database.Get<CDDatabase>().Find(CDGuid);
    public override void GetReward() => Account.CdData.AddCdItem(CDGuid);
    public override string GetRewardKey() => CDGuid.ToString();
    protected override ItemLook Look => Record is { } record ? new(record.IconReference, record.Name, record.Desc) : default;
}

public sealed class CollectionRewardConfig : AccountRewardConfig
{
    public Guid CollectionGuid;

    CollectionConfig? Item => Database.Get<CollectionDatabase>().Find(CollectionGuid);
    public override void GetReward() => Account.CollectionData.AddCollectionData(CollectionGuid);
    public override string GetRewardKey() => CollectionGuid.ToString();
    protected override ItemLook Look => Item is { } item ? new(item.Icon, item.Name, item.Desc) : default;
}

/// <summary>The way to a map, or to one of its modes.</summary>
public sealed class MapRewardConfig : AccountRewardConfig
{
    public Guid MapGuid;
    public MapMode MapMode = MapMode.Easy;

    MapConfig? Map => Content.Maps.Find(MapGuid);

    public override void GetReward()
    {
        Account.MapData.AddMap(MapGuid);
        Account.MapData.GetMapItemData(MapGuid)!.UnlockMapMode(MapMode);
    }

    public override LocalizedString GetItemTypeName() => "Script/Type.Map";
    public override string GetRewardKey() => MapGuid.ToString();
    protected override ItemLook Look => Map is { } map ? new(map.IconReference, map.Name, map.MapDetailedDesc) : default;
}

/// <summary>A recipe for the bar.</summary>
public sealed class FormulaRewardConfig : AccountRewardConfig
{
    /// <summary>The recipe.</summary>
    public Guid FormulaConfig;

    BartendingFormula? Formula => Content.Recipes.Find(FormulaConfig);

    public override void GetReward()
    {
        Account.BartendingData.BartendingFormulaItemDatas.Add(FormulaConfig);
        Account.AddTaskProgress("Formula", 1);
    }

    public override string GetRewardKey() => FormulaConfig.ToString();
    protected override ItemLook Look => Formula is { } formula ? new(formula.IconReference, formula.Name, formula.Desc) : default;
}

public sealed class BlindBoxTicketRewardConfig : AccountRewardConfig
{
    public Guid BlindBoxGuid;
    public int Count;

    BlindBoxConfig? Box => Database.Get<BlindBoxDataBase>().Find(BlindBoxGuid) as BlindBoxConfig;
    public override void GetReward() => Account.StoreData.AddBlindBoxTicket(BlindBoxGuid, Count);
    public override int GetCount() => Count;
    public override void Double() => Count *= 2;
    protected override ItemLook Look => Box is { } box ? new(box.TicketIconReference, box.TicketName, box.Desc) : default;
}

/// <summary>The coins of a festival, which last as long as it does.</summary>
public sealed class ActivityLimitMaterialRewardConfig : StoreroomRewardConfig
{
    /// <summary>The key of the festival, the same for the servers that announce it and for content.</summary>
    public string Key = "";
    public Guid StoreGuid;

    public ActivityLimitMaterialRewardConfig() { }
    public ActivityLimitMaterialRewardConfig(StoreActivityItemData activity) => (Key, StoreGuid) = (activity.Key, activity.Guid);

    StoreActivityConfig? Activity => Database.Get<ActivityDatabase>().Find(StoreGuid) as StoreActivityConfig;
    public override void GetReward() => (Account.ActivityData.FindActivityItemData(Key) as StoreActivityItemData)?.AddActivityCoin(true, Count);
    public override string GetRewardKey() => Key;
    protected override ItemLook Look => Activity is { } activity ? new(activity.IconReference, activity.CoinName, activity.Desc) : default;
}

/// <summary>A surprise: always exchanged for a reward that is drawn before anything is given.</summary>
public sealed class UnKnowBoxRewardConfig : AccountRewardConfig
{
    static UnknownBoxDatabase? Boxes => Database.Get<UnknownBoxDatabase>();

    public override void GetReward() { }
    protected override ItemLook Look => Boxes is { } boxes ? new(boxes.UnknownBoxIconReference, boxes.UnknownBoxName, boxes.UnknownBoxDesc) : default;
}
