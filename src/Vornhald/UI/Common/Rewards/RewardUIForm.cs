namespace Vornhald.UI;

/// <summary>
/// Tells what the player has just got: a list of rewards that come up one after another. It gives nothing itself. Opened
/// with a reward, a list, or a list and whether it is the doubled part.
/// </summary>
public sealed class RewardUIForm : BaseUIForm, ITakes<RewardBaseConfig>, ITakes<IEnumerable<RewardBaseConfig>>, ITakes<(IEnumerable<RewardBaseConfig>, bool)>
{
    const double Interval = 0.2, Glance = 2.5, PerReward = 0.4;

    [At("Panel/Bg/Title")] RichText m_TitleRichText;
    Image m_AdsIconImage;
    Button m_MaskButton;
    RectTransform m_ContentRectTransform;
    ScrollRect m_RewardScrollViewScrollRect;
    CanvasGroup m_RewardScrollViewCanvasGroup;
    Lifetime? filling;

    /// <summary>Shows rewards, after whatever the form shows now.</summary>
    public static void Show(List<RewardBaseConfig> rewards)
    {
        if (UIComponent.Current.IsComing<RewardUIForm>())
            UIComponent.Current.Load<RewardUIForm>(shown => shown.Next.Enqueue(rewards));
        else
            RewardUIForm.Open(rewards);
    }

    /// <summary>Gifts that came while this one was shown.</summary>
    internal Queue<List<RewardBaseConfig>> Next { get; } = [];

    /// <summary>Happens after the form has gone.</summary>
    public new event Action<RewardUIForm>? OnClose;

    protected override FormMotion Motion => new() { OpenSound = "event:/UI/Button/Button-ReceiveChest", LetsThrough = false };

    public override void OnInit()
    {
        base.OnInit();
        m_MaskButton.Click += () => Close().Forget();
        m_RewardScrollViewScrollRect.Object.GetOrAdd<PointerListener>().Click += _ => m_MaskButton.Press();
    }

    public override void OnOpen()
    {
        base.OnOpen();
        SetTitle("RewardUI.GetReward");
        m_AdsIconImage.Object.Active = false;
        List<RewardBaseConfig> rewards = UserData switch
        {
            RewardBaseConfig one => [one],
            IEnumerable<RewardBaseConfig> list => [.. list],
            (IEnumerable<RewardBaseConfig> list, bool isDouble) => SetDouble([.. list], isDouble),
            _ => [],
        };
        filling?.End(); // of an opening that others closed
        filling = new Lifetime();
        Fill(Payout.Combine(rewards), withWeapons: UserData is not RewardBaseConfig, filling.Token).Forget();
    }

    List<RewardBaseConfig> SetDouble(List<RewardBaseConfig> rewards, bool isDouble)
    {
        if (isDouble)
        {
            SetTitle("RewardUI.Double");
            m_AdsIconImage.Object.Active = Videos.AreShown;
        }
        return rewards;
    }

    /// <summary>Gives the form another title, for rewards of another kind.</summary>
    public void SetTitle(string key) => m_TitleRichText.Text = Ls(key);

    async Task Fill(List<(RewardBaseConfig Reward, int Count)> rewards, bool withWeapons, CancellationToken closed)
    {
        const int Few = 3;
        Cells.Clear(m_ContentRectTransform);
        m_ContentRectTransform.Scale = new Vector2(rewards.Count <= Few ? 1.4f : 1);
        foreach ((RewardBaseConfig reward, int count) in rewards)
        {
            await Add(reward, count);
            // Among others, a hero brings his own weapon along.
            if (withWeapons && reward is HeroRewardConfig hero && Content.Heroes.Find(hero.HeroGuid) is { } config)
                await Add(new WeaponRewardConfig { WeaponGuid = config.WeaponParam.Guid }, 0);
            await Wait.Frame(closed);
            m_RewardScrollViewScrollRect.ScrollTo(m_RewardScrollViewScrollRect.Excess, 0.1f).Forget();
            await Wait.Seconds(Interval, closed);
        }
        for (double left = Glance + PerReward * rewards.Count; left > 0; left -= UIComponent.Current.Top == this ? Time.Delta : 0)
            await Wait.Frame(closed); // whoever reads about one of them comes back to the others
        m_MaskButton.Press();

        async Task Add(RewardBaseConfig reward, int count)
        {
            RewardUIFormItem cell = await RewardUIFormItem.Add(this, m_ContentRectTransform, (reward, count));
            if (closed.IsCancellationRequested)
                UIGroups.ReleaseInstance(cell.SceneObject); // it would stand among those of the next gift
            closed.ThrowIfCancellationRequested();
        }
    }

    protected override void OnClosed()
    {
        filling?.End();
        OnClose?.Invoke(this);
        if (Next.TryDequeue(out List<RewardBaseConfig>? next))
            RewardUIForm.Open(next);
    }
}

/// <summary>A reward of the list: first a light, then the thing itself.</summary>
public sealed class RewardUIFormItem : Cell<(RewardBaseConfig, int)>
{
    const double Delay = 0.3;

    RewardItem m_RewardItem;
    [At("")] Animator m_Animator;

    public override async void OnInit()
    {
        base.OnInit();
        (RewardBaseConfig reward, int count) = Given;
        m_RewardItem.ShowReward(reward);
        m_RewardItem.StandAside();
        m_RewardItem.SceneObject.Active = false;
        m_Animator.Play("Come").Forget();
        await Wait.Seconds(Delay, Released);
        m_RewardItem.SceneObject.Active = true;
        if (count > 0)
            m_RewardItem.ShowRewardCount(count);
    }
}
