namespace Vornhald.UI;

/// <summary>The heroes of the first edition: ranks grow with each night, and strangers come along for one.</summary>
[FirstEdition]
public sealed class HeroUIForm : HeroListUIForm
{
    RichText m_HonorLevelRichText;
    [At("HeroOverviewPanel/Honor/Fill")] Image m_HonorImage;
    Toggle m_OverviewButtonToggle;
    Toggle m_HonorButtonToggle;
    RectTransform m_HeroAreaRectTransform;
    [At("HeroArea/Figures/Hp")] StatRow m_Hp;
    [At("HeroArea/Figures/Defence")] StatRow m_Defence;
    [At("HeroArea/Figures/HpRecover")] StatRow m_HpRecover;
    [At("HeroArea/Figures/Speed")] StatRow m_Speed;
    [At("HeroArea/Figures/Lucky")] StatRow m_Lucky;
    [At("HeroArea/Figures/PickRange")] StatRow m_PickRange;
    ScrollRect m_HonorAreaScrollRect;

    public override void OnInit()
    {
        base.OnInit();
        m_OverviewButtonToggle.WhenChosen(ShowPage);
        m_HonorButtonToggle.WhenChosen(ShowPage);
        ShowPage();
    }

    void ShowPage()
    {
        m_HeroAreaRectTransform.Object.Active = m_OverviewButtonToggle.IsOn;
        m_HonorAreaScrollRect.Object.Active = m_HonorButtonToggle.IsOn;
    }

    protected override void Refresh()
    {
        base.Refresh();
        HeroConfig hero = ConfigOf(Selected);
        m_HonorLevelRichText.Text = Ls("Honor.Rank", Selected.Rank, Selected.RankProgress.Written("0.00"));
        m_HonorImage.FillAmount = Selected.RankProgress / 100;
        OverseasHeroProperty now = Content.Heroes.GetOverseasHeroProperty(Selected.Guid, Selected.Breakthroughs, Selected.HeroLevel);
        m_Hp.Show(now.Hp);
        m_Defence.Show(now.Defense);
        m_HpRecover.Show(hero.HpRecovery);
        m_Speed.Show(now.Speed);
        m_Lucky.Show(hero.Luck);
        m_PickRange.Show(hero.PickUpDis);
        HonorItem.Fill(this, m_HonorAreaScrollRect.Content!, Enumerable.Range(0, hero.LevelDetailDescs.Count + 1).Select(rank => (Selected, rank))).Forget();
    }

    public override void Meet(HeroConfig stranger)
    {
        bool wasHere = Account.Instance.AllowTrialHeroHashSet.Contains(stranger.Guid);
        Unlocking.Offer(Ls("HeroUI.HeroUnlock"), DialogThing.Of(stranger), stranger.LockStateConfig, price => UnLock(stranger, price))
            .SetADButton(wasHere ? Ls("TrialHero") : Videos.Label(AdPlaceId.TrialHero, Ls("FreeTrialHero")), () => Try(stranger).Forget(),
            showAdIcon: !wasHere);
    }

    void UnLock(HeroConfig hero, Price price)
    {
        HeroData heroes = Account.Instance.HeroData;
        if (!Deal.Run(price, [], () => heroes.AddHero(hero.Guid)))
            return;
        Sounds.Play("event:/UI/Button/Button-UnlockSuccess");
        Select(heroes.GetHeroItemData(hero.Guid)!);
        RefreshHeroItem().Forget();
        HeroUnLockUIForm.Open(hero);
    }

    /// <summary>Lends a hero for one night, which is paid for once. Until then he needn't be asked again.</summary>
    async Task Try(HeroConfig hero)
    {
        HashSet<Guid> guests = Account.Instance.AllowTrialHeroHashSet;
        if (!guests.Contains(hero.Guid) && !await Videos.Pay(AdPlaceId.TrialHero, new AssetGet("试用" + Text(hero.Name), "4", 1)))
            return;
        guests.Add(hero.Guid);
        TakeAlong(hero.Guid);
        await Close();
    }
}

/// <summary>A rank with what it brings, and the story that the hero tells from then on. The first one he tells to everybody.</summary>
public sealed class HonorItem : Cell<(HeroItemData, int)>
{
    RichText m_TitleRichText;
    RichText m_StoryRichText;

    public override void OnInit()
    {
        base.OnInit();
        (HeroItemData hero, int rank) = Given;
        HeroConfig config = Content.Heroes.Find(hero.Guid)!;
        LevelDetailDesc? step = rank == 0 ? null : config.LevelDetailDescs[rank - 1];
        m_TitleRichText.Text = step == null ? Text(config.AttributeText) : Ls("Honor.Brings", rank, Text(step.RewardDesc));
        m_StoryRichText.Text = hero.Rank < rank ? Ls("Honor.Later") : Text(step?.SecretStory ?? config.StoryText);
    }
}

/// <summary>Introduces a new hero. The player may take him along at once.</summary>
[FirstEdition]
public sealed class HeroUnLockUIForm : BaseUIForm<HeroConfig>
{
    Button m_AnywhereButton;
    Figure m_HeroIconFigure;
    [At("HeroNameIcon/Name")] RichText m_NameRichText;
    [At("Btn/Left")] Button m_LeftButton;
    [At("Btn/Right")] Button m_RightButton;

    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        m_AnywhereButton.Do(Close);
        m_RightButton.Do(Close);
        HeroConfig hero = Given;
        m_HeroIconFigure.Show(hero.HeroSkinConfigs[0].Poster);
        m_NameRichText.Text = Text(hero.Name);
        m_LeftButton.Do(() =>
        {
            UIComponent.Current.Get<HeroUIForm>()?.TakeAlong(hero.Guid);
            return Close();
        });
    }
}
