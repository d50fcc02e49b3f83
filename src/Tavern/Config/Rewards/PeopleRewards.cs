namespace Vornhald.Config;

public sealed class HeroRewardConfig : AccountRewardConfig
{
    static readonly Guid onlyAgain = new("8f37d716-4145-45d1-8d3f-d213d71c6007");

    public Guid HeroGuid;

    HeroConfig? Hero => Content.Heroes.Find(HeroGuid);
    public override void GetReward() => Account.HeroData.AddHero(HeroGuid);
    public override LocalizedString GetItemTypeName() => "Script/Type.Hero";
    public override string GetRewardKey() => HeroGuid.ToString();
    public override PropRarity GetRarity() => PropRarity.Gold;
    public override GachaRewardLevel GetGachaRewardLevel() => Hero?.isRainbow == true ? GachaRewardLevel.Rainbow : GachaRewardLevel.Gold;
    protected override ItemLook Look => Hero is { } hero ? new(hero.HeroSkinConfigs.FirstOrDefault()?.Portrait ?? default, hero.Name, hero.StoryText) : default;
    /// <summary>One hero comes out of boxes only once the player has won him elsewhere.</summary>
    public override bool CanGetByBlindBox() => HeroGuid != onlyAgain || Account.HeroData.GetHeroItemData(HeroGuid) != null;
}

public sealed class HeroSkinRewardConfig : AccountRewardConfig
{
    public Guid HeroGuid, HeroSkinGuid;

    public HeroSkinRewardConfig() { }
    public HeroSkinRewardConfig(Guid heroGuid, Guid skinGuid) => (HeroGuid, HeroSkinGuid) = (heroGuid, skinGuid);

    HeroSkinConfig? Skin => Content.Heroes.Find(HeroGuid)?.FindSkin(HeroSkinGuid);
    public override void GetReward() => Account.HeroData.UnlockSkin(HeroGuid, HeroSkinGuid);
    public override string GetRewardKey() => HeroSkinGuid.ToString();
    protected override ItemLook Look => Skin is { } skin ? new(skin.Portrait, skin.SkinName, skin.Desc) : default;
}

/// <summary>Experience for a hero whom the player has.</summary>
public sealed class HeroExpRewardConfig : CountedRewardConfig
{
    public Guid HeroGuid;
    public int Exp;

    protected override ref int Amount => ref Exp;
    public override void Double() { }
    public override void GetReward() => Account.HeroData.GetHeroItemData(HeroGuid)?.AddFame(Exp);
    public override string GetRewardKey() => "Exp" + HeroGuid;
    protected override ItemLook Look => new(new HeroRewardConfig { HeroGuid = HeroGuid }.GetItemIcon(), "Script/HeroExp", "Script/HeroExpDesc");
}

public sealed class PetRewardConfig : AccountRewardConfig
{
    public Guid PetGuid;

    PetBaseConfig? Pet => Content.Pets.Find(PetGuid);
    public override void GetReward() => Account.PetData.AddPet(PetGuid);
    public override LocalizedString GetItemTypeName() => "Script/Type.Pet";
    public override string GetRewardKey() => PetGuid.ToString();
    public override PropRarity GetRarity() => PropRarity.Gold;
    public override GachaRewardLevel GetGachaRewardLevel() => GachaRewardLevel.Gold;
    protected override ItemLook Look => Pet is { } pet ? new(pet.IconReference, pet.Name, pet.Desc) : default;
}

/// <summary>More lives in every battle.</summary>
public sealed class ReviveRewardConfig : AccountRewardConfig
{
    public int Value;
    public AssetRef ReviveRewardIcon;
    public LocalizedString Name;

    public override void GetReward() => Account.GlobalEnhancementData.AddReviveCount(Value);
    protected override ItemLook Look => new(ReviveRewardIcon, Name);
}

public sealed class PlayerCardRewardConfig : AccountRewardConfig
{
    public Guid CardGuid;
    public PropRarity Rarity;

    PlayerCardConfig? Card => Database.Get<PlayerCardDatabase>().Find(CardGuid);
    public override void GetReward()
    {
        if (!Account.LeaderBoardData.PlayerCardDataList.Exists(card => card.Guid == CardGuid))
            Account.LeaderBoardData.PlayerCardDataList.Add(new PlayerCardData { Guid = CardGuid, IsNew = true });
    }
    public override PropRarity GetRarity() => Rarity;
    public override LocalizedString GetItemTypeName() => "Script/Type.PlayerCard";
    public override string GetRewardKey() => CardGuid.ToString();
    protected override ItemLook Look => Card is { } card ? new(card.PlayerCardIcon, card.Name, card.Desc) : default;
}

public sealed class MedalRewardConfig : AccountRewardConfig
{
    public Guid MedalGuid;
    public string ExtraInfo = "";
    public DateTime Time;

    MedalConfig? Medal => Database.Get<MedalDatabase>().Find(MedalGuid);

    public override void GetReward()
    {
        Account.AddTaskProgress("Rank", 1);
        Account.LeaderBoardData.MedalDataList.Add(new MedalData { MedalGuid = MedalGuid, ExtraInfo = ExtraInfo, Time = Time });
    }

    public override string GetRewardKey() => MedalGuid.ToString();
    protected override ItemLook Look => Medal is { } medal ? new(medal.IconReference, medal.Name, medal.Desc) : default;
}
