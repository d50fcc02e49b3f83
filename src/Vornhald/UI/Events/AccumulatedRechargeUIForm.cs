namespace Vornhald.UI;

/// <summary>Thanks for purchases. Whatever the points suffice for is given at once.</summary>
public sealed class AccumulatedRechargeUIForm : PageUIForm
{
    [At("Points/PointNum")] RichText m_PointNumRichText;
    [At("Points/WhatCounts")] Button m_WhatCountsButton;
    RichText m_EndTimeRichText;
    ScrollRect m_ScrollViewScrollRect;
    Button m_GotoStoreButton;
    AccumulatedRechargeDetail m_Detail;

    static AccumulatedRechargeData Thanks => Account.Instance.AccumulatedRechargeData;

    /// <summary>Takes what is due, after a purchase or wherever the points are seen.</summary>
    public static void Take()
    {
        if (Thanks.HasReward)
            Claim.Take(Thanks.Settle());
    }

    public override void OnInit()
    {
        base.OnInit();
        m_WhatCountsButton.Click += () => m_Detail.Open();
        m_GotoStoreButton.Do(async () =>
        {
            await Close();
            if (UIComponent.Current.Get<EventUIForm>() is { } events && UIComponent.Current.Has<EventUIForm>())
                await events.Close();
            if (!UIComponent.Current.Has<StoreOverSeaUIForm>())
                UIComponent.Current.Open<StoreOverSeaUIForm>();
        });
    }

    public override void OnOpen()
    {
        base.OnOpen();
        m_PointNumRichText.Text = Thanks.CurrentPoint.InDigits();
        m_EndTimeRichText.Text = Festivals.TimeLeft(TrustedClock.Now + Database.Get<SupplyBoxDataBase>().GetRotateBoxRemainTime());
        Take();
        AccumulatedRechargeItem.Fill(this, m_ScrollViewScrollRect.Content!, Database.Get<AccumulatedRechargeDatabase>().Values).Forget();
    }
}

public sealed class AccumulatedRechargeItem : Cell<AccumulatedRechargeConfig>
{
    RichText m_NeedNumRichText;
    RichText m_NameRichText;
    RectTransform m_ContentRectTransform;
    RectTransform m_GetedRectTransform;

    public override void OnInit()
    {
        base.OnInit();
        AccumulatedRechargeConfig step = Given;
        bool isReceived = Account.Instance.AccumulatedRechargeData.RechargeRewards.Contains(step.Guid);
        m_NeedNumRichText.Text = step.NeedNum.InDigits();
        m_NameRichText.Text = Text(step.Name);
        m_GetedRectTransform.Object.Active = isReceived;
        RewardItem.Fill(this, m_ContentRectTransform, step.Rewards, cell =>
        {
            cell.HideName();
            if (isReceived)
                cell.MaskReward();
        }).Forget();
    }
}

/// <summary>What each purchase counts.</summary>
public sealed class AccumulatedRechargeDetail : WindowUIGroup
{
    [At("Window/ScrollView")] ScrollRect m_ScrollViewScrollRect;

    protected override void OnOpen()
    {
        base.OnOpen();
        DaysSignInOverSeaDatabase week = Database.Get<DaysSignInOverSeaDatabase>();
        AccumulatedRechargeRankItem.Fill(this, m_ScrollViewScrollRect.Content!,
            StoreOverSeaUIForm.Packs.Concat<StoreItemOverSeaBaseConfig>(Database.Get<StoreItemOverSeaCurrencyDataBase>().Values)
            .Select(static goods => (goods.StoreId, goods.AccumulatedRechargeNum)).Append((week.StoreId, week.AccumulatedRechargeNum))).Forget();
    }
}

public sealed class AccumulatedRechargeRankItem : Cell<(string, int)>
{
    RichText m_NameRichText;
    RichText m_PriceRichText;
    RichText m_PointNumRichText;

    public override void OnInit()
    {
        base.OnInit();
        (string storeId, int points) = Given;
        m_NameRichText.Text = Purchases.NameOf(storeId);
        m_PriceRichText.Text = GameHost.Current.Purchases?.PriceOf(storeId) ?? "";
        m_PointNumRichText.Text = $"+{points}";
    }
}
