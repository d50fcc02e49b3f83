using System.Globalization;
using System.Text.Json;

namespace Vornhald.UI;

/// <summary>Somebody on a board, seen from near.</summary>
public sealed record PlayerRecord(LeaderBoardTypeData Board, LeaderBoardItemData Entry, int Rank, LeaderBoardItemDetailData Detail)
{
    sealed class Reply
    {
        public int status;
        public LeaderBoardItemDetailData? value;
    }

    /// <summary>Null for whatever isn't a record.</summary>
    public static LeaderBoardItemDetailData? Read(string? reply) => Read<Reply>(reply) is { status: 0, value: { } detail } ? detail : null;

    static T? Read<T>(string? json) where T : class
    {
        try
        {
            return string.IsNullOrEmpty(json) ? null : JsonSerializer.Deserialize<T>(json, SaveComponent.FieldsToo);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public LeaderBoardBattleConfig? Battle => Read<LeaderBoardBattleConfig>(Detail.Detail);
    public List<(Guid Medal, int Count)> Medals => Read<LeaderBoardMedalDetail>(Detail.MedalList)?.Values ?? [];
    public bool IsOwn => Entry.UserId == Account.Instance.UserId;
}

/// <summary>A player's card and, for whoever likes what he did, the hero and the weapons that did it.</summary>
public sealed class LeaderBoardPlayerDetailUIForm : BaseUIForm<PlayerRecord>
{
    PlayerCard m_PlayerCard;
    [At("Panel/Rank")] RichText m_RankRichText;
    [At("Panel/Score")] RichText m_ScoreRichText;
    [At("Panel/RecordTime")] RichText m_RecordTimeRichText;
    [At("Panel/Hero")] Image m_HeroImage;
    [At("Panel/Weapons")] RectTransform m_WeaponsRectTransform;
    [At("Panel/Pets")] RectTransform m_PetsRectTransform;
    [At("Panel/Hidden")] RichText m_HiddenRichText;
    [At("Panel/Like")] Button m_LikeButton;
    [At("Panel/LikeCount")] RichText m_LikeCountRichText;
    Button m_CloseButton;
    PlayerRecord record = null!;
    const float AtWeapons = -560, BelowPets = -812;

    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    string LikeKey => $"{record.Board.Name}_{record.Entry.UserId}";
    /// <summary>Whether the record comes from medals, not from a night.</summary>
    bool IsHonour => record.Board.Type == "honor";
    bool IsLiked => GameHost.Current.Preferences.Has(LikeKey);

    public override void OnInit()
    {
        base.OnInit();
        record = Given;
        m_CloseButton.Do(Close);
        m_LikeButton.Do(Like);
        m_PlayerCard.Show(record);
        m_RankRichText.Text = Ls("Watch.Rank", record.Rank);
        m_ScoreRichText.Text = IsHonour ? Ls("Watch.Honor", record.Entry.Score ?? "")
            : Ls("Named", record.Board.GetLocName(), Scores.ConvertToStandardScore(record.Board.Type, record.Entry.Score ?? ""));
        m_RecordTimeRichText.Text = !IsHonour && DateTime.TryParse(record.Detail.RecordTime, CultureInfo.InvariantCulture, out DateTime time)
            ? Ls("Watch.RecordTime", time.AsMoment()) : "";
        m_LikeCountRichText.Text = record.Detail.LikeCount();
        Refresh();
    }

    /// <summary>Shows the bag. Others' open for whoever likes the record; one's own is always open.</summary>
    void Refresh()
    {
        LeaderBoardBattleConfig? battle = IsHonour ? null : record.Battle;
        bool isOpen = battle != null && (record.IsOwn || record.Detail.ConfigVisible && IsLiked);
        m_LikeButton.Object.Active = !record.IsOwn && !IsLiked;
        bool isForHimself = isOpen && !record.Detail.ConfigVisible;
        m_HiddenRichText.Object.Active = battle != null && (!isOpen || isForHimself);
        m_HiddenRichText.Text = Ls(isForHimself ? "Watch.OnlyYou" : record.Detail.ConfigVisible ? "Watch.LikeFirst" : "Watch.Hidden");
        m_HiddenRichText.Rect.AnchoredPosition = m_HiddenRichText.Rect.AnchoredPosition with { Y = isForHimself ? BelowPets : AtWeapons };
        HeroConfig? hero = battle == null ? null : Content.Heroes.Find(battle.HeroGuid);
        Bind.Sprite(this, m_HeroImage, IsHonour ? new("battle/things/crown@3") : (hero?.FindSkin(battle!.HeroSkinGuid) ?? hero?.HeroSkinConfigs[0])?.Figure
            ?? default);
        IEnumerable<WeaponDetail> weapons = !isOpen ? [] : battle!.LeaderBoardWeaponDetails.Select(static weapon => weapon.ToWeapon()).OfType<WeaponDetail>();
        EquipmentItem.Fill(this, m_WeaponsRectTransform, weapons).Forget();
        SaveIcon.Fill(this, m_PetsRectTransform, !isOpen ? [] : battle!.LeaderBoardPetDetails
            .Select(static pet => (Content.Pets.Find(pet.PetGuid)?.IconReference ?? default))).Forget();
    }

    async Task Like()
    {
        Account.Instance.AddTaskProgress("LikeOtherPlayer", 1);
        Sounds.Play("event:/UI/Button/Button-Like");
        string? reply = await GameHost.Current.Server.Post("clickLikes",
            ("clickUserId", Account.Instance.UserId), ("likePlayerId", record.Entry.UserId ?? ""), ("leaderBoardName", record.Board.Name));
        if (reply == null)
        {
            if (SceneObject.IsAlive())
                await Dialogs.Tell(Ls("Tip"), Ls("Watch.NoAnswer"));
            return;
        }
        GameHost.Current.Preferences.Set(LikeKey, 1);
        if (!SceneObject.IsAlive())
            return;
        if (reply == "0" && long.TryParse(record.Detail.LikeCount(), out long likes) && long.TryParse(record.Detail.TotalLikeCount(), out long all))
        {
            m_LikeCountRichText.Text = $"{likes + 1}";
            m_PlayerCard.ShowLikes(all + 1);
        }
        Refresh();
    }
}
