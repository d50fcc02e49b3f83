namespace Vornhald.PlayerData;

/// <summary>What the player has had of rewarded videos today and ever.</summary>
[SavedAs("Vornhald.AdsData")]
public sealed class AdsData
{
    bool m_HasSeeAds, m_HasClickAds;

    public bool HasSeeAds { get => m_HasSeeAds; set => m_HasSeeAds = value; }
    public bool HasClickAds { get => m_HasClickAds; set => m_HasClickAds = value; }
}

[SavedAs("Vornhald.PlayerData.CloudSaveData")]
public sealed class CloudSaveData
{
    bool m_EnableAutoUpload;

    public bool EnableAutoUpload { get => m_EnableAutoUpload; set => m_EnableAutoUpload = value; }
}

/// <summary>Which mails have paid their reward; the mails themselves are kept apart.</summary>
[SavedAs("Vornhald.PlayerData.MailData")]
public sealed class MailData
{
    readonly List<long> m_GotRewardIds = [];

    public List<long> GotRewardIds => m_GotRewardIds;
}

[SavedAs("Vornhald.PlayerData.GlobalEnhancementData+GlobalEnhancementType")]
public enum GlobalEnhancementType { PlayerEnhancementType, EquipmentEnhancementType, FunctionEnhancementType }

/// <summary>Levels of the lasting improvements, by their kind and Guid.</summary>
[SavedAs("Vornhald.PlayerData.GlobalEnhancementData")]
public sealed class GlobalEnhancementData
{
    readonly Dictionary<GlobalEnhancementType, Dictionary<Guid, int>> m_GlobalEnhancementDic = Enum.GetValues<GlobalEnhancementType>()
        .ToDictionary(static type => type, static _ => new Dictionary<Guid, int>());
    int m_ReviveCount;

    public int ReviveCount { get => m_ReviveCount; set => m_ReviveCount = value; }
    public int GetLevel(GlobalEnhancementType type, Guid guid) => m_GlobalEnhancementDic[type].GetValueOrDefault(guid);
    public int GetTotalLevel(GlobalEnhancementType type) => m_GlobalEnhancementDic[type].Values.Sum();
}
