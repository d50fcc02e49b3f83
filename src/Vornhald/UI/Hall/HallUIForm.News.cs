namespace Vornhald.UI;

// What waits for the player in the hall: marks, drinks, and forms that open by themselves.
public sealed partial class HallUIForm
{
    RectTransform m_NewMailIconRectTransform;
    RectTransform m_EventRedTipsRectTransform;
    [At("ButtonPanel/Bottom/Entries/StoreArea/New")] RectTransform m_StoreNewRectTransform;
    [At("ButtonPanel/Bottom/Entries/SupplyBoxArea/New")] RectTransform m_CrateNewRectTransform;
    [At("ButtonPanel/Bottom/Entries/RepositoryArea/New")] RectTransform m_StoreroomNewRectTransform;
    [At("SecondButtonPanel/NoviceGuidanceArea/New")] RectTransform m_GuidanceNewRectTransform;
    [At("SecondButtonPanel/FirstWeekArea/New")] RectTransform m_FirstWeekNewRectTransform;
    [At("SecondButtonPanel/PassArea/New")] RectTransform m_SeasonNewRectTransform;
    RectTransform m_LiquorAreaRectTransform;
    const double Arrival = 1.5;
    /// <summary>The most marks at once. Whoever leaves things lying should not be shouted at by every button.</summary>
    const int MostMarks = 3;
    float untilLook = NewAfter;
    /// <summary>Once until the game is started again: the copy stays as it is meanwhile.</summary>
    [ThreadStatic] static bool isAskedForCopy;

    void ShowDrinks() => LiquorItem.Fill(this, m_LiquorAreaRectTransform, Bartender.Held).Forget();

    /// <summary>Among what isn't new tonight, that which a new player needs most comes first, what comes back every day last.</summary>
    IEnumerable<(RectTransform Mark, Func<bool> Waits)> Marks =>
    [
        (m_GuidanceNewRectTransform, static () => NoviceGuidanceTaskUIForm.HasReward), (m_FirstWeekNewRectTransform, static () => NoviceTaskUIForm.HasReward),
        (m_StoreroomNewRectTransform, static () => RepositoryUIForm.HasNews),
        (m_CrateNewRectTransform, static () => SupplyBoxes.HasNews), (m_NewMailIconRectTransform, static () => MailBoxUIForm.HasNews),
        (m_SeasonNewRectTransform, static () => PassOverSeaUIForm.HasNews), (m_EventRedTipsRectTransform, static () => EventUIForm.HasNews),
        (m_StoreNewRectTransform, Account.Instance.StoreOverSeaData.NeedShowStoreNewPoint),
    ];

    /// <summary>Post may come at any time.</summary>
    void ShowMarks()
    {
        if ((untilLook -= Time.UnscaledDelta) > 0)
            return;
        untilLook = 1;
        if (UIComponent.Current.Top == this)
            OpenDoors();
        int shown = 0;
        foreach ((RectTransform mark, Func<bool> waits) in Marks.OrderByDescending(static one => HasOpened(one.Mark)))
        {
            mark.Object.Active = shown < MostMarks && mark.Object.Parent!.ActiveInTree && (HasOpened(mark) || waits());
            shown += mark.Object.Active ? 1 : 0;
        }

        static bool HasOpened(RectTransform mark) => mark.Object.Parent!.GetAll<Door>().Any(static door => Openings.IsNew(door.Screen));
    }

    sealed record Gift(IReadOnlyList<RewardBaseConfig> Rewards, string Words);

    /// <summary>
    /// What today and past festivals have for him is his as soon as he comes in, however soon he leaves again. He sees his tavern
    /// first; then a line tells of it. His first evening is his own.
    /// </summary>
    static Gift[] TakeGifts()
    {
        if (HallScene.Nights == 0)
            return [];
        List<RewardBaseConfig> left = Account.Instance.ActivityData.SettleEnded(TrustedClock.Now);
        return
        [
            new(left.Count > 0 ? Claim.Pay(left, popup: false) : [], "Claim.Taken"),
            new(DaysSignInOverSeaUIForm.IsDueToday ? DaysSignInOverSeaUIForm.PayDay()
                : MonthlySignInUIForm.Due is { Count: > 0 } due ? Claim.Pay(due, MonthlySignInUIForm.Sign, popup: false) : [], "SignIn.Taken"),
        ];
    }

    /// <summary>Whoever has left the window open since yesterday has come today, too.</summary>
    void BeginDay()
    {
        ShowSeason();
        if (!IsGreeting) // else he is about to get it
            Tell(TakeGifts());
    }

    static void Tell(IEnumerable<Gift> gifts)
    {
        foreach (Gift gift in gifts)
            Claim.Tell(gift.Rewards, gift.Words);
    }

    /// <summary>Opens what is new in the house, and nothing else, by itself.</summary>
    async Task TellNews()
    {
        bool hasOtherCopy = GameHost.Current.Copies.IsCopied && !isAskedForCopy && await GameHost.Current.Copies.IsCopyElsewhere() == true;
        if (!SceneObject.IsAlive() || UIComponent.Current.Top != this)
            return;
        if (hasOtherCopy)
        {
            isAskedForCopy = true;
            if (await Dialogs.Ask(Ls("Tip"), Ls("CloudSave.Elsewhere"), Ls("CloudSave.Compare")))
                await UIComponent.Current.OpenAsync<CloudSaveUIForm>();
            return;
        }
        if (Account.Instance.TellOfLeftovers())
            RightTips.Tell(Ls("Orders.Left"));
        if (UIComponent.Current.Top == this && await NoticeBoardUIForm.CheckNew() && UIComponent.Current.Top == this)
            await UIComponent.Current.OpenAsync<NoticeBoardUIForm>();
        else if (UIComponent.Current.Top == this && CommentUIForm.IsDue(TrustedClock.Now))
            await UIComponent.Current.OpenAsync<CommentUIForm>();
        else if (UIComponent.Current.Top == this && Videos.AreShown && ProductRecommendOverseaUIForm.IsDue) // an edition that lives on such things
            await UIComponent.Current.OpenAsync<ProductRecommendOverseaUIForm>();
    }
}
