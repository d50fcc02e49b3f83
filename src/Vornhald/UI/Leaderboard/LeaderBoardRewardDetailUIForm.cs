namespace Vornhald.UI;

/// <summary>What each place of a board brings when it closes.</summary>
public sealed class LeaderBoardRewardDetailUIForm : BaseUIForm
{
    [At("Panel/List")] ScrollRect m_ListScrollRect;
    Button m_CloseButton;

    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    /// <summary>From the best band to the last.</summary>
    internal static async Task<List<LeaderBoardRankReward>> Bands(LeaderBoardTypeData board)
    {
        string? reply = await GameHost.Current.Server.Get(board.MapMode == MapMode.Endless ? "getEndlessLeaderBoardReward" : "getLeaderBoardReward");
        return reply == null || ServiceJson.Read<Dictionary<string, LeaderBoardRankReward>>(reply) is not { } bands ? [] : [.. bands.Values.OrderBy(static band => band.Start)];
    }

    public override async void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_CloseButton.Do(Close);
        var (board, place) = ((LeaderBoardTypeData, int))userData!;
        foreach (LeaderBoardRankReward band in await Bands(board))
        {
            RectTransform list = m_ListScrollRect.Content!;
            await (band.Start switch
            {
                1 => Cells.Add<RankRewardDetailItem1>(this, list, (band, place)), 2 => Cells.Add<RankRewardDetailItem2>(this, list, (band, place)),
                3 => Cells.Add<RankRewardDetailItem3>(this, list, (band, place)), _ => (Task)Cells.Add<RankRewardDetailItem4>(this, list, (band, place)),
            });
        }
    }
}

/// <summary>A band of places; the player's own is marked.</summary>
public abstract class RankRewardDetailItem : UIGroupBase
{
    RichText m_RankRichText;
    RectTransform m_RewardContentRectTransform;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        var (band, place) = ((LeaderBoardRankReward, int))userData!;
        m_RankRichText.Text = band.Start == band.End ? $"{band.Start}" : $"{band.Start}-{band.End}";
        if (band.Start <= place && place <= band.End)
            m_RankRichText.Color = Palette.Mustard;
        Cells.Fill<RewardItem>(this, m_RewardContentRectTransform, band.RewardConfigs(), static cell => cell.HideName()).Forget();
    }
}

public sealed class RankRewardDetailItem1 : RankRewardDetailItem;
public sealed class RankRewardDetailItem2 : RankRewardDetailItem;
public sealed class RankRewardDetailItem3 : RankRewardDetailItem;
public sealed class RankRewardDetailItem4 : RankRewardDetailItem;
