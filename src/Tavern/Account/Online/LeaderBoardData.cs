using System.Diagnostics.CodeAnalysis;
using System.Text.Json;

namespace Vornhald.PlayerData;

/// <summary>What the boards show of the player.</summary>
[SavedAs("Vornhald.LeaderBoardData")]
public sealed partial class LeaderBoardData
{
    static readonly Guid firstCard = new("e294593a-b6f3-4779-9381-d7d8e19ae2d0");

    string? m_PlayerName;
    bool m_SelfConfigVisible = true;
    readonly List<MedalData> m_MedalDataList = [];
    readonly List<PlayerCardData> m_PlayerCardDataList = [new PlayerCardData { Guid = firstCard }];
    Guid m_SelectPlayerCard = firstCard;
    readonly Dictionary<string, LeaderBoardUploadData> m_SelfUploadDataDic = []; // always empty; older saves have it
    string? m_LastSawMapId;
    bool m_ClaimTodayReward;
    [NotSaved] LeaderBoardRule? m_CurrentLeaderBoardRule;
    [NotSaved] List<LeaderBoardTypeData>? m_CurrentLeaderBoardTypeDataList;
    [NotSaved] Dictionary<string, List<LeaderBoardItemData>>? m_LeaderBoardItemDataDic;

    public string? PlayerName { get => m_PlayerName; set => m_PlayerName = value; }
    /// <summary>Other players may see with what this one fights.</summary>
    public bool SelfConfigVisible { get => m_SelfConfigVisible; set => m_SelfConfigVisible = value; }
    public List<MedalData> MedalDataList => m_MedalDataList;
    public List<PlayerCardData> PlayerCardDataList => m_PlayerCardDataList;
    public Guid SelectPlayerCard { get => m_SelectPlayerCard; set => m_SelectPlayerCard = value; }
    public Dictionary<string, LeaderBoardUploadData> SelfUploadDataDic => m_SelfUploadDataDic;
    /// <summary>The place of the Watch that the player saw last.</summary>
    public string? LastSawMapId { get => m_LastSawMapId; set => m_LastSawMapId = value; }
    /// <summary>The rule of the present boards, as the game server told it last.</summary>
    public LeaderBoardRule? CurrentLeaderBoardRule { get => m_CurrentLeaderBoardRule; set => m_CurrentLeaderBoardRule = value; }
    public List<LeaderBoardTypeData> CurrentLeaderBoardTypeDataList
    {
        get => m_CurrentLeaderBoardTypeDataList ?? [];
        set => m_CurrentLeaderBoardTypeDataList = value;
    }
    public bool ClaimTodayReward { get => m_ClaimTodayReward; set => m_ClaimTodayReward = value; }

    /// <summary>The lists that came since the start, each with the best first.</summary>
    public Dictionary<string, List<LeaderBoardItemData>> LeaderBoardItemDataDic => m_LeaderBoardItemDataDic ??= [];

    /// <summary>Everybody has one card, and shows himself with it.</summary>
    internal void ResetCards()
    {
        m_PlayerCardDataList.Clear();
        m_PlayerCardDataList.Add(new PlayerCardData { Guid = firstCard });
        (m_SelectPlayerCard, m_SelfConfigVisible) = (firstCard, true);
    }

    /// <summary>A list that didn't come leaves the one before.</summary>
    public void AddLeaderBoardItemData(string name, List<LeaderBoardItemData>? entries)
    {
        if (entries != null)
            LeaderBoardItemDataDic[name] = entries;
    }

    /// <summary>What the player sent to a board last. It stays with the device, under the board's name, until another one sends his.</summary>
    public static bool TryGetSelfUploadData(string leaderBoardName, [NotNullWhen(true)] out LeaderBoardUploadData? record)
    {
        try
        {
            record = JsonSerializer.Deserialize<LeaderBoardUploadData>(Host.Current.Preferences.Get(leaderBoardName, "null"), SaveComponent.FieldsToo);
        }
        catch (JsonException)
        {
            record = null;
        }
        return record != null;
    }

    public static void AddSelfUploadData(string leaderBoardName, LeaderBoardUploadData record) =>
        Host.Current.Preferences.Set(leaderBoardName, JsonSerializer.Serialize(record, SaveComponent.FieldsToo));
}

[SavedAs("Vornhald.MedalData")]
public sealed class MedalData
{
    public Guid MedalGuid;
    public string ExtraInfo = "";
    public DateTime Time;
}

[SavedAs("Vornhald.PlayerCardData")]
public sealed class PlayerCardData
{
    public Guid Guid;
    /// <summary>A dot is on it until the player has chosen it once.</summary>
    public bool IsNew;
}

/// <summary>A score, as it is sent.</summary>
[SavedAs("Vornhald.LeaderBoardUploadData")]
public sealed class LeaderBoardUploadData
{
    public string? UserId, DeviceId, LeaderBoardName;
    public float Score;
    public string? Detail;
}
