namespace Vornhald.Services;

// What the game server tells about boards, and what it is told. Names are those of the wire.

public sealed record LeaderBoardSeason(string Name, DateTime StartTime, DateTime EndTime);

/// <summary>What the places from the first to the last of a band bring.</summary>
public sealed record LeaderBoardRankReward(int Start, int End, string? RewardJson)
{
    public List<RewardBaseConfig> RewardConfigs() => RewardText.Read(RewardJson);
}

/// <summary>An entry of a board, seen from near.</summary>
public sealed class LeaderBoardItemDetailData
{
    public string? Detail, PlayerCard, Like, RecordTime, TotalLike, HonorRank, HonorPoint, MedalList;
    public bool ConfigVisible;

    public string LikeCount() => string.IsNullOrEmpty(Like) ? "0" : Like;
    public string TotalLikeCount() => string.IsNullOrEmpty(TotalLike) ? "0" : TotalLike;
}

/// <summary>The hero, the weapons and whatever else somebody fought with.</summary>
public sealed class LeaderBoardBattleConfig
{
    public Guid HeroGuid, HeroSkinGuid;
    public List<LeaderBoardWeaponDetail> LeaderBoardWeaponDetails = [];
    public List<RoundData> RoundDataList = [];
    public List<LeaderBoardPetDetail> LeaderBoardPetDetails = [];
}

public sealed class LeaderBoardWeaponDetail
{
    public Guid WeaponGuid;
    public List<Guid> PartGuids = [];
    public List<PartType> BlessPartTypes = [];
    public WeaponEvoType WeaponEvoType;

    public LeaderBoardWeaponDetail() { }
    public LeaderBoardWeaponDetail(WeaponDetail weapon)
    {
        (WeaponGuid, WeaponEvoType) = (weapon.WeaponGuid, weapon.WeaponEvoType);
        PartGuids = weapon.WeaponParts.ConvertAll(static part => part.PartConfig.Guid);
        BlessPartTypes = weapon.BlessParts.ConvertAll(static bless => bless.Type);
    }

    /// <summary>The weapon, to be looked at. Null when this game doesn't know it; parts that it doesn't know are left out.</summary>
    public WeaponDetail? ToWeapon()
    {
        if (Content.Weapons.Find(WeaponGuid) is not { } config || !Enum.IsDefined(WeaponEvoType))
            return null;
        var weapon = new WeaponDetail(default, config, 0, isDefault: false)
        {
            WeaponEvoType = WeaponEvoType,
            SuperEquipmentConfig = config.GetSuperEquipmentConfig(WeaponEvoType)
        };
        weapon.WeaponParts.AddRange(PartGuids.Select(weapon.Part).OfType<PartConfig>().Select(static part => new WeaponPart(part)));
        weapon.BlessParts.AddRange(BlessPartTypes.Where(Enum.IsDefined).Select(static colour => new BlessPart(colour, new AttributeEntryConfig())));
        return weapon;
    }
}

public sealed class LeaderBoardPetDetail
{
    public Guid PetGuid;
    public List<Guid> AttrGuids = [];
}

/// <summary>Medals and how many of each.</summary>
public sealed class LeaderBoardMedalDetail
{
    public List<(Guid, int)> Values = [];
}
