namespace Vornhald.PlayerData;

/// <summary>What rewarded videos still offer today.</summary>
[SavedAs("Vornhald.AdsData")]
public sealed class AdsData
{
    public const int MaxFreeUpgradeGlobalEnhancementCount = 8, MaxUnlockWeaponPartCount = 5, MaxExchangeTicketCount = 20;

    bool m_HasSeeAds;
    int m_FreeUpgradeGlobalEnhancementCount = MaxFreeUpgradeGlobalEnhancementCount, m_UnlockWeaponPartCount = MaxUnlockWeaponPartCount,
        m_ExchangeTicketCount = MaxExchangeTicketCount;
    DateTime m_LastOpenAdvertBlindBoxTime;
    readonly Dictionary<Guid, int> m_RightAdTipCounterDic = [];

    public bool HasSeeAds { get => m_HasSeeAds; set => m_HasSeeAds = value; }
    public int FreeUpgradeGlobalEnhancementCount { get => m_FreeUpgradeGlobalEnhancementCount; set => m_FreeUpgradeGlobalEnhancementCount = value; }
    public int UnlockWeaponPartCount { get => m_UnlockWeaponPartCount; set => m_UnlockWeaponPartCount = value; }
    public int ExchangeTicketCount { get => m_ExchangeTicketCount; set => m_ExchangeTicketCount = value; }
    public DateTime LastOpenAdvertBlindBoxTime { get => m_LastOpenAdvertBlindBoxTime; set => m_LastOpenAdvertBlindBoxTime = value; }
    /// <summary>Offers at the edge of the hall that were taken today.</summary>
    public Dictionary<Guid, int> RightAdTipCounterDic => m_RightAdTipCounterDic;

    public void ResetAdsCount()
    {
        (m_ExchangeTicketCount, m_FreeUpgradeGlobalEnhancementCount, m_UnlockWeaponPartCount) =
            (MaxExchangeTicketCount, MaxFreeUpgradeGlobalEnhancementCount, MaxUnlockWeaponPartCount);
        m_RightAdTipCounterDic.Clear();
    }

    public void AddRightAdTipCount(Guid offer) => m_RightAdTipCounterDic.Append(offer, 1);
}

[SavedAs("Vornhald.PlayerData.CloudSaveData")]
public sealed class CloudSaveData
{
    bool m_EnableAutoUpload;

    public bool EnableAutoUpload { get => m_EnableAutoUpload; set => m_EnableAutoUpload = value; }
}
