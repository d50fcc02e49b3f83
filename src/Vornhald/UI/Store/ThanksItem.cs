namespace Vornhald.UI;

/// <summary>A number of points for purchases, and what the house gives for them.</summary>
public sealed class ThanksItem : Cell<AccumulatedRechargeConfig>
{
    RichText m_NameRichText;
    RichText m_PointsRichText;
    [At("Bar/Fill")] Image m_FillImage;
    RectTransform m_RewardsRectTransform;
    Image m_TakenImage;

    static AccumulatedRechargeData Points => Account.Instance.AccumulatedRechargeData;

    public override void OnInit()
    {
        base.OnInit();
        AccumulatedRechargeConfig thanks = Given;
        m_NameRichText.Text = Text(thanks.Name);
        m_PointsRichText.Text = Ls("Store.Points", Math.Min(Points.CurrentPoint, thanks.NeedNum), thanks.NeedNum);
        m_FillImage.FillAmount = Math.Min(1, (float)Points.CurrentPoint / thanks.NeedNum);
        RewardList.Show(this, m_RewardsRectTransform, thanks.Rewards).Forget();
        m_TakenImage.Object.Active = Points.RechargeRewards.Contains(thanks.Guid);
    }
}
