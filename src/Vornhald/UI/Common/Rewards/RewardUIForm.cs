namespace Vornhald.UI;

/// <summary>
/// Tells what the player has just got: first and large who or what changes his nights, then the rest, one after another, with a line for
/// each kind that he has never had. It gives nothing itself. Opened with a reward, a list, or a list and whether it is the doubled part.
/// </summary>
public sealed class RewardUIForm : BaseUIForm, ITakes<RewardBaseConfig>, ITakes<IEnumerable<RewardBaseConfig>>, ITakes<(IEnumerable<RewardBaseConfig>, bool)>
{
    const double Interval = 0.2, Glance = 3, PerReward = 0.4, PerLine = 1.5;
    const int MostGreat = 2, MostExplained = 4, Few = 3;
    const float MostListHeight = 822, MostPanelHeight = 1480;

    [At("Panel/Head/Bg/Title")] RichText m_TitleRichText;
    Image m_AdsIconImage;
    Button m_MaskButton;
    RectTransform m_PanelRectTransform;
    RectTransform m_GreatRectTransform;
    RectTransform m_ContentRectTransform;
    RichText m_WordsRichText;
    ScrollRect m_RewardScrollViewScrollRect;
    CanvasGroup m_RewardScrollViewCanvasGroup;
    Lifetime? filling;
    int listed;

    /// <summary>Shows rewards, after whatever the form shows now.</summary>
    public static void Show(List<RewardBaseConfig> rewards)
    {
        if (UIComponent.Current.IsComing<RewardUIForm>())
            UIComponent.Current.Load<RewardUIForm>(shown => shown.Next.Enqueue(rewards));
        else
            RewardUIForm.Open(rewards);
    }

    /// <summary>Is pressed by a press anywhere.</summary>
    internal Button Onward => m_MaskButton;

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
        filling = new Lifetime(Released);
        List<(RewardBaseConfig Reward, int Count)> sum = Payout.Combine(rewards);
        Fill(UserData is RewardBaseConfig ? sum : [.. sum.SelectMany(WithWeapon)], filling.Token).Forget();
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

    async Task Fill(List<(RewardBaseConfig Reward, int Count)> rewards, CancellationToken closed)
    {
        RewardBaseConfig[] great = [.. rewards.Select(static one => one.Reward).Where(RewardUse.IsGreat).Take(MostGreat)];
        rewards.RemoveAll(one => great.Contains(one.Reward));
        MakeRoom(great.Length, rewards.Count);
        int lines = Explain(rewards);
        foreach (RewardBaseConfig reward in great)
        {
            await GreatRewardItem.Add(this, m_GreatRectTransform, reward, closed);
            await Wait.Seconds(2 * Interval, closed);
        }
        foreach ((RewardBaseConfig, int) reward in rewards)
        {
            await RewardUIFormItem.Add(this, m_ContentRectTransform, reward, closed);
            await Wait.Frame(closed);
            m_RewardScrollViewScrollRect.ScrollTo(m_RewardScrollViewScrollRect.Excess, 0.1f).Forget();
            await Wait.Seconds(Interval, closed);
        }
        if (great.Length == 0) // else it stays: whoever has looked away still learns who or what has come
            await CloseAfter(Glance + PerReward * rewards.Count + PerLine * lines, closed);
    }

    void MakeRoom(int great, int others)
    {
        Cells.Clear(m_GreatRectTransform);
        Cells.Clear(m_ContentRectTransform);
        listed = others;
        m_GreatRectTransform.Object.Active = great > 0;
        m_RewardScrollViewScrollRect.Object.Active = others > 0;
        m_ContentRectTransform.Scale = new Vector2(great == 0 && others <= Few ? 1.4f : 1);
        FitList();
    }

    /// <summary>The time stands still while he reads about one of them, so he comes back to the others.</summary>
    async Task CloseAfter(double seconds, CancellationToken closed)
    {
        for (; seconds > 0; seconds -= UIComponent.Current.Top == this ? Time.Delta : 0)
            await Wait.Frame(closed);
        m_MaskButton.Press();
    }

    /// <summary>Among others, a hero brings his own weapon along, unless the player knows it.</summary>
    static IEnumerable<(RewardBaseConfig Reward, int Count)> WithWeapon((RewardBaseConfig Reward, int Count) one) =>
        one.Reward is HeroRewardConfig hero && Content.Heroes.Find(hero.HeroGuid) is { } config
        && Account.Instance.WeaponData.GetWeaponItemData(config.WeaponParam.Guid)?.IsNew != false
        ? [one, (new WeaponRewardConfig { WeaponGuid = config.WeaponParam.Guid }, 0)] : [one];

    /// <summary>
    /// Tells what the new ones are for, the rarest first, as far as there is room. Others of which there are more have their turn when they
    /// come again.
    /// </summary>
    int Explain(List<(RewardBaseConfig Reward, int Count)> rewards)
    {
        int lines = 0;
        string words = "";
        foreach ((RewardBaseConfig reward, _) in rewards.Where(static one => RewardUse.IsNew(one.Reward, one.Count))
            .OrderByDescending(static one => one.Reward.GetRarity()).Take(MostExplained))
        {
            m_WordsRichText.Object.Active = true;
            m_WordsRichText.Text = words + (lines > 0 ? "\n" : "") + RewardUse.Line(reward);
            if (lines > 0 && m_PanelRectTransform.PreferredSize(m_PanelRectTransform.Size.X).Y > MostPanelHeight)
                break;
            RewardUse.Told(reward);
            words = m_WordsRichText.Text;
            lines++;
        }
        m_WordsRichText.Text = words;
        m_WordsRichText.Object.Active = lines > 0;
        return lines;
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        FitList();
    }

    /// <summary>The list is as high as all that will be in it, so that nothing moves while they come.</summary>
    void FitList()
    {
        LayoutGroup grid = m_ContentRectTransform.Object.Get<LayoutGroup>()!;
        int rows = (listed + grid.Columns - 1) / grid.Columns;
        float height = rows * (grid.CellSize.Y + grid.Spacing.Y) - grid.Spacing.Y + grid.Padding.Top + grid.Padding.Bottom;
        RectTransform list = m_RewardScrollViewScrollRect.Rect;
        list.SizeDelta = list.SizeDelta with { Y = Math.Min(MostListHeight, height * m_ContentRectTransform.Scale.Y) };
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
        m_RewardItem.LeadOn(((RewardUIForm)Parent).Onward);
        m_RewardItem.SceneObject.Active = false;
        m_Animator.Play("Come").Forget();
        await Wait.Seconds(Delay, Released);
        m_RewardItem.SceneObject.Active = true;
        if (count > 1 || reward.CanAccumulate())
            m_RewardItem.ShowRewardCount(count);
    }
}

/// <summary>Who or what changes the nights from now on, with what it does.</summary>
public sealed class GreatRewardItem : Cell<RewardBaseConfig>
{
    [At("")] Animator m_Animator;
    Button m_PictureButton;
    [At("Picture/Icon")] Image m_IconImage;
    RichText m_NameRichText;
    RichText m_EffectRichText;

    public override void OnInit()
    {
        base.OnInit();
        RewardBaseConfig reward = Given;
        Bind.Sprite(this, m_IconImage, reward.GetItemIcon());
        m_NameRichText.Text = reward.GetFullName(UIComponent.Current.Texts);
        m_EffectRichText.Text = RewardUse.Of(reward);
        RewardItem.LeadOn(m_PictureButton, reward, ((RewardUIForm)Parent).Onward);
        m_Animator.Play("Come").Forget();
        if (reward is WeaponRewardConfig weapon)
            Account.Instance.WeaponData.GetWeaponItemData(weapon.WeaponGuid)?.IsNewOff(); // the workshop needn't present it again
    }
}
