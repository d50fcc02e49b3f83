namespace Vornhald.UI;

// What waits for the player in the hall: marks, drinks, and forms that open by themselves.
public sealed partial class HallUIForm
{
    RectTransform m_NewMailIconRectTransform;
    RectTransform m_EventRedTipsRectTransform;
    [At("ButtonPanel/Bottom/Entries/StoreArea/New")] RectTransform m_StoreNewRectTransform;
    [At("SecondButtonPanel/NoviceGuidanceArea/New")] RectTransform m_GuidanceNewRectTransform;
    RectTransform m_LiquorAreaRectTransform;
    float untilLook;

    static SignInData Calendars => Account.Instance.SignInData;

    /// <summary>The boxes take turns. What was collected for one doesn't count for the next.</summary>
    static void TurnBoxes()
    {
        Account account = Account.Instance;
        if (Database.Get<SupplyBoxDataBase>()?.GetRotateBoxRound() is not { } round || round == account.SupplyBoxData.RotateBoxRound)
            return;
        account.SupplyBoxData.ResetGuaranteeCount(round);
        account.AccumulatedRechargeData.CurrentPoint = 0;
        account.AccumulatedRechargeData.RechargeRewards.Clear();
    }

    void ShowDrinks() => Cells.Fill<LiquorItem>(this, m_LiquorAreaRectTransform, Bartender.Held).Forget();

    /// <summary>Post may come at any time.</summary>
    void ShowMarks()
    {
        if ((untilLook -= Time.UnscaledDelta) > 0)
            return;
        untilLook = 1;
        m_NewMailIconRectTransform.Object.Active = MailBoxUIForm.HasNews;
        m_EventRedTipsRectTransform.Object.Active = EventUIForm.HasNews;
        m_StoreNewRectTransform.Object.Active = Account.Instance.StoreOverSeaData.NeedShowStoreNewPoint();
        m_GuidanceNewRectTransform.Object.Active = NoviceGuidanceTaskUIForm.HasReward;
    }

    /// <summary>One after the other, each when the player has closed the one before. His first evening is his own.</summary>
    async Task TellNews()
    {
        if (Account.Instance.StatisticsData.GetStatisticsCount(AchievementDataType.Explore, "Times") == 0)
            return;
        if (Calendars.CanSignIn)
            await Tell<DaysSignInOverSeaUIForm>();
        if (Calendars.CanMonthlySignIn)
            await Tell<MonthlySignInUIForm>();
        if (NoviceGuidanceTaskUIForm.HasReward)
            await Tell<NoviceGuidanceTaskUIForm>();
        if (await NoticeBoardUIForm.CheckNew())
            await Tell<NoticeBoardUIForm>();
    }

    /// <summary>
    /// Until the hall can be seen again: a reward may lie above the form that gave it. One that can't be opened has said so,
    /// and keeps nobody waiting.
    /// </summary>
    async Task Tell<T>() where T : UIFormBase
    {
        try
        {
            await UIComponent.Current.OpenAsync<T>();
        }
        catch (InvalidOperationException)
        {
            return;
        }
        await Wait.Until(() => UIComponent.Current.Top == this, Released);
    }
}
