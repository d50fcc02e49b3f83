namespace Vornhald.UI;

/// <summary>What each place of a board brings when it closes.</summary>
public sealed class LeaderBoardRewardDetailUIForm : BaseUIForm<(LeaderBoardTypeData, int)>
{
    [At("Panel/List")] ScrollRect m_ListScrollRect;
    Button m_CloseButton;

    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    /// <summary>The rewards of a board, from the best band to the last.</summary>
    internal static async Task<List<LeaderBoardRankReward>> Bands(LeaderBoardTypeData board)
    {
        string? reply = await GameHost.Current.Server.Get(board.MapMode == MapMode.Endless ? "getEndlessLeaderBoardReward" : "getLeaderBoardReward");
        return reply == null || ServiceJson.Read<Dictionary<string, LeaderBoardRankReward>>(reply) is not { } bands
            ? [] : [.. bands.Values.OrderBy(static band => band.Start)];
    }

    public override void OnInit()
    {
        base.OnInit();
        m_CloseButton.Do(Close);
        ShowBands().Forget();
    }

    async Task ShowBands()
    {
        (LeaderBoardTypeData board, int place) = Given;
        List<LeaderBoardRankReward> bands = await Bands(board);
        if (!SceneObject.IsAlive())
            return;
        if (bands.Count == 0)
            RightTips.ShowTips(Ls("Watch.NoAnswer"));
        foreach (LeaderBoardRankReward band in bands)
        {
            RectTransform list = m_ListScrollRect.Content!;
            await (band.Start switch
            {
                1 => RankRewardDetailItem1.Add(this, list, (band, place)),
                2 => RankRewardDetailItem2.Add(this, list, (band, place)),
                3 => RankRewardDetailItem3.Add(this, list, (band, place)),
                _ => (Task)RankRewardDetailItem4.Add(this, list, (band, place)),
            });
        }
    }
}

/// <summary>A band of places; the player's own is marked.</summary>
public abstract class RankRewardDetailItem : Cell<(LeaderBoardRankReward, int)>
{
    RichText m_RankRichText;
    RectTransform m_RewardContentRectTransform;

    public override void OnInit()
    {
        base.OnInit();
        (LeaderBoardRankReward band, int place) = Given;
        m_RankRichText.Text = band.Start == band.End ? $"{band.Start}" : $"{band.Start}-{band.End}";
        if (band.Start <= place && place <= band.End)
            m_RankRichText.Color = Palette.Mustard;
        RewardItem.Fill(this, m_RewardContentRectTransform, band.RewardConfigs(), static cell => cell.HideName()).Forget();
    }
}

public sealed class RankRewardDetailItem1 : RankRewardDetailItem;
public sealed class RankRewardDetailItem2 : RankRewardDetailItem;
public sealed class RankRewardDetailItem3 : RankRewardDetailItem;
public sealed class RankRewardDetailItem4 : RankRewardDetailItem;
