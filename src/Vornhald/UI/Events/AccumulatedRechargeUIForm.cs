namespace Vornhald.UI;

/// <summary>Thanks for purchases. Whatever the points suffice for is given as soon as he comes here.</summary>
public sealed class AccumulatedRechargeUIForm : PageUIForm
{
    [At("Points/PointNum")] RichText m_PointNumRichText;
    [At("Points/WhatCounts")] Button m_WhatCountsButton;
    RichText m_EndTimeRichText;
    ScrollRect m_ScrollViewScrollRect;
    Button m_GotoStoreButton;
    AccumulatedRechargeDetail m_Detail;

    static AccumulatedRechargeData Thanks => Account.Instance.AccumulatedRechargeData;

    /// <summary>After a purchase, once he has seen what he bought.</summary>
    public static async Task OpenWhenDue()
    {
        if (!UIComponent.IsRunning || !Thanks.HasReward)
            return;
        await Wait.Until(static () => !UIComponent.Current.Has<RewardUIForm>());
        if (Thanks.HasReward)
            UIComponent.Current.Open<AccumulatedRechargeUIForm>();
    }

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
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

    public override void OnOpen(object? userData)
    {
        base.OnOpen(userData);
        m_PointNumRichText.Text = Thanks.CurrentPoint.InDigits();
        m_EndTimeRichText.Text = Festivals.TimeLeft(TrustedClock.Now + Database.Get<SupplyBoxDataBase>()!.GetRotateBoxRemainTime());
        if (Thanks.HasReward)
            Claim.Pay(Thanks.Settle());
        Cells.Fill<AccumulatedRechargeItem>(this, m_ScrollViewScrollRect.Content!, Database.Get<AccumulatedRechargeDatabase>()!.Values).Forget();
    }
}

public sealed class AccumulatedRechargeItem : UIGroupBase
{
    RichText m_NeedNumRichText;
    RichText m_NameRichText;
    RectTransform m_ContentRectTransform;
    RectTransform m_GetedRectTransform;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        if (userData is not AccumulatedRechargeConfig step)
            return;
        bool isReceived = Account.Instance.AccumulatedRechargeData.RechargeRewards.Contains(step.Guid);
        m_NeedNumRichText.Text = step.NeedNum.InDigits();
        m_NameRichText.Text = Text(step.Name);
        m_GetedRectTransform.Object.Active = isReceived;
        Cells.Fill<RewardItem>(this, m_ContentRectTransform, step.Rewards, cell =>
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

    protected override void OnOpen(object? userData)
    {
        base.OnOpen(userData);
        DaysSignInOverSeaDatabase week = Database.Get<DaysSignInOverSeaDatabase>()!;
        Cells.Fill<AccumulatedRechargeRankItem>(this, m_ScrollViewScrollRect.Content!, StoreOverSeaUIForm.Packs.Concat<StoreItemOverSeaBaseConfig>(Database.Get<StoreItemOverSeaCurrencyDataBase>()!.Values)
            .Select(static goods => (goods.StoreId, goods.AccumulatedRechargeNum)).Append((week.StoreId, week.AccumulatedRechargeNum)).Cast<object>()).Forget();
    }
}

public sealed class AccumulatedRechargeRankItem : UIGroupBase
{
    RichText m_NameRichText;
    RichText m_PriceRichText;
    RichText m_PointNumRichText;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        if (userData is not (string storeId, int points))
            return;
        m_NameRichText.Text = Purchases.NameOf(storeId);
        m_PriceRichText.Text = GameHost.Current.Purchases?.PriceOf(storeId) ?? "";
        m_PointNumRichText.Text = $"+{points}";
    }
}
