namespace Vornhald.UI;

/// <summary>
/// Whoever has lost the last night, or goes out for a place on a board, gets some help along for a while. It lies in the boat;
/// only where videos are shown he is asked whether it is worth one to him.
/// </summary>
public sealed class TimeLimitedReinforcementUIForm : BaseUIForm<Func<Task>>
{
    Button m_CloseButton;
    ToggleGroup m_ContentToggleGroup;
    RectTransform m_RowsRectTransform;
    Button m_ShowRewardButton;
    Button m_EnterButton;

    TimeLimitedReinforcementConfig? selected;
    bool hasLeft;

    protected override FormMotion Motion => new() { Release = true, LetsThrough = false };

    /// <summary>Whether help is offered: not on a run, where nothing strikes him and nothing is learnt.</summary>
    static bool IsOffered(MapConfig? map, MapMode mode) => map is not ParkourMapConfig && Account.Instance.IsCompletePlayIndependently
        && (mode is MapMode.Standard or MapMode.Wild || Account.Instance.LastBattleResult != BattleResult.Victory);

    /// <summary>Goes into the battle, with or without help. Closing the offer goes nowhere. On a board all begin alike, winners and losers.</summary>
    public static async Task Offer(Func<Task> enter, MapMode mode, MapConfig? map = null)
    {
        if (!IsOffered(map, mode) || Database.Get<TimeLimitedReinforcementDatabase>().Values.Find(kind => kind.SupportMode.HasFlag(mode)) is not { } help)
        {
            await enter();
            return;
        }
        if (Videos.AreShown)
        {
            TimeLimitedReinforcementUIForm.Open(enter);
            return;
        }
        GameHost.Current.Stage.Director.SelectTimeLimitedReinforcementConfig = help;
        await enter();
        RightTips.Tell(Ls("Reinforcement.InBoat", Text(help.Name)));
    }

    public override void OnInit()
    {
        base.OnInit();
        Func<Task> enter = Given;
        m_CloseButton.Do(Close);
        m_EnterButton.Do(() => Leave(enter, null));
        m_ShowRewardButton.Do(async () =>
        {
            if (selected == null || !await Videos.Watch(AdPlaceId.TimeLimitedReinforcement, new AssetGet($"限时强化{selected.Name.Key}", "8", 1)))
                return;
            await Leave(enter, selected);
        });
        Reports.AdExposed(AdPlaceId.TimeLimitedReinforcement);
        ReinforcementItem.Fill(this, m_RowsRectTransform, Database.Get<TimeLimitedReinforcementDatabase>().Values).Forget();
    }

    /// <summary>Leads into the night once. A video may still end when he has gone without it.</summary>
    async Task Leave(Func<Task> enter, TimeLimitedReinforcementConfig? help)
    {
        if (hasLeft)
            return;
        hasLeft = true;
        if (help != null)
            GameHost.Current.Stage.Director.SelectTimeLimitedReinforcementConfig = help;
        await Close();
        await enter();
    }

    /// <summary>The first one is chosen unless the player says otherwise.</summary>
    internal void Join(Toggle toggle, TimeLimitedReinforcementConfig config)
    {
        toggle.Group = m_ContentToggleGroup;
        toggle.ValueChanged += on => selected = on ? config : selected;
        toggle.IsOn = selected == null;
    }
}

/// <summary>One kind of help.</summary>
public sealed class ReinforcementItem : Cell<TimeLimitedReinforcementConfig>
{
    [At("")] Toggle m_ReinforcementItemToggle;
    Image m_IconImage;
    RichText m_LabelRichText;

    public override void OnInit()
    {
        base.OnInit();
        TimeLimitedReinforcementConfig config = Given;
        m_LabelRichText.Text = Text(config.Name);
        Bind.Sprite(this, m_IconImage, config.IconReference);
        ((TimeLimitedReinforcementUIForm)Parent).Join(m_ReinforcementItemToggle, config);
    }
}
