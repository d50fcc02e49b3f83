namespace Vornhald.UI;

/// <summary>Covers the way into a battle: the place, a piece of advice, and how much is still to be loaded.</summary>
public sealed class LoadingMapUIForm : LoadingUIForm, ITakes<(MapConfig, HeroConfig)>
{
    const float Leisure = 0.2f, Hurry = 2;
    /// <summary>So many nights long a player reads what beginners need to know.</summary>
    const int BeginnerNights = 10;
    const int MostRaised = 4;

    RichText m_ProgressRichText;
    Image m_FillImage;
    RichText m_MapNameRichText;
    RichText m_TipTitleRichText;
    RichText m_TipContentRichText;
    Image m_MapIconImage;
    float shown, goal;
    /// <summary>How much of the bar fills in a second: slowly enough for the advice to be read.</summary>
    float pace = Leisure;

    public override void OnOpen()
    {
        base.OnOpen();
        if (UserData is not (MapConfig map, HeroConfig hero))
            return;
        Bind.Sprite(this, m_MapIconImage, map.IconReference);
        m_MapNameRichText.Text = Text(map.Name);
        TipDatabase house = Database.Get<TipDatabase>();
        var power = new TipConfig { Title = hero.Name, Content = hero.AttributeText };
        List<TipConfig> lessons = HallScene.Nights < BeginnerNights ? house.Beginner : [];
        TipConfig[] tips = [.. lessons, .. house.Universal, .. map.TipConfigs, .. hero.TipConfigs, power];
        // Who goes out for the first time needs to know one thing, and with a new hero another one.
        bool isFirst = HallScene.Nights == 0;
        bool isNewHero = Account.Instance.HeroData.GetHeroItemData(hero.Guid) is not { Rank: > 0 } and not { Fame: > 0 };
        TipConfig tip = isFirst ? house.Beginner[0] : isNewHero ? power : tips[Luck.Dice.Next(tips.Length)];
        // What he has paid for counts more than advice, and than a hero's power, which he has read when he got him.
        List<LocalizedString> learned = Account.Instance.HeroData.GetHeroItemData(hero.Guid)?.TakeLearned() ?? [];
        LocalizedString[] raised = isFirst ? [] : [.. learned.Concat(HeroFactory.HasHouseRules(map, GameHost.Current.Stage.Director.MapMode)
            ? Account.Instance.GlobalEnhancementData.TakeRaised() : []).Take(MostRaised)];
        if (raised.Length > 0)
            GameHost.Current.SaveAccount(); // or he would read it again if this night is interrupted
        m_TipTitleRichText.Text = raised.Length > 0 ? Ls("New from tonight|今晚起生效|今晚起生效") : Text(tip.Title);
        m_TipContentRichText.Text = raised.Length > 0 ? string.Join("\n", raised.Select(static gain => Text(gain).TrimEnd('.', '。')))
            : Text(tip.Content);
    }

    public override Task SetProgress(int progress)
    {
        goal = progress / 100f;
        return Tween.Run(m_ProgressRichText, nameof(SetProgress), shown, goal, Math.Abs(goal - shown) / pace, share =>
        {
            shown = share;
            m_ProgressRichText.Text = share.Written("P0");
            m_FillImage.FillAmount = share;
        });
    }

    /// <summary>Whoever has read it presses anything, and waits no longer than he must.</summary>
    public override void OnUpdate()
    {
        base.OnUpdate();
        InputState input = App.Current.Input;
        if (pace == Hurry || !input.Keys.Exists(static key => key is { IsDown: true, IsRepeat: false })
            && !input.Pointers.Exists(static pointer => pointer.Phase == PointerPhase.Down))
            return;
        pace = Hurry;
        SetProgress((int)MathF.Round(goal * 100)).Forget();
    }
}
