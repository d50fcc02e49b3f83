namespace Vornhald.UI;

/// <summary>How the night ended, what it brought, and the way home.</summary>
public sealed class ResultUIForm : BaseUIForm
{
    const int DoublesPerDay = 5, Jokes = 6;
    const float CountSeconds = 0.7f, RewardDelay = 0.08f, Fallen = 84, Lower = 76;

    RichText m_TitleRichText;
    Image m_TitleContentImage;
    [At("TitleContent")] SpriteList m_Ribbons;
    RichText m_PlaceRichText;
    RichText m_JokeRichText;
    Image m_RaysImage;
    Figure m_HeroFigure;
    [At("Panel/Facts/Time/Value")] RichText m_TimeRichText;
    [At("Panel/Facts/Kill/Value")] RichText m_KillRichText;
    [At("Panel/Facts/Level/Value")] RichText m_LevelRichText;
    [At("Panel/Rewards")] RectTransform m_RewardsRectTransform;
    [At("Panel/Weapons/Row_{0}")] ResultWeaponRow[] m_Rows;
    RichText m_NoteRichText;
    RichText m_NothingRichText;
    Button m_AdsButton;
    [At("Panel/Ads/Label")] RichText m_DoubleRichText;
    Button m_AgainButton;
    Button m_ConfirmButton;

    BattleSettlement? settlement;

    protected override FormMotion Motion => new() { Release = true };

    /// <summary>Settles the battle. From here there is no way back into it.</summary>
    public static void Show(BattleResult result)
    {
        BattleSettlement settlement = BattleSettlement.Book(result);
        GameHost.Current.Stage.Director.BattleFinish();
        UIComponent.Current.Open<ResultUIForm>(userData: settlement);
    }

    public override void OnInit(object? userData)
    {
        base.OnInit(null);
        m_AdsButton.Do(() => settlement!.LostStake > 0 ? AskForStake() : Double());
        m_ConfirmButton.Do(static () => Leave(GameHost.Current.LeaveBattle));
        m_AgainButton.Do(static () =>
        {
            BattleStage stage = GameHost.Current.Stage;
            (MapConfig map, MapMode mode) = (stage.MapConfig!, stage.Director.MapMode);
            return Leave(async () =>
            {
                await stage.Leave();
                await GameHost.Current.EnterBattle(map, mode);
            });
        });
    }

    static async Task Leave(Func<Task> where)
    {
        await Transition.Show();
        await where();
        await Transition.Hide();
    }

    public override void OnOpen(object? userData)
    {
        base.OnOpen(userData);
        HeroConfig? hero = Database.Get<HeroDatabase>()!.Find(Account.Instance.CurrentHeroGuidWithUnlock);
        m_HeroFigure.Show(hero?.FindSkin(Account.Instance.CurrentHeroSkinGuid)?.Figure ?? default);
        settlement = userData as BattleSettlement;
        if (settlement == null)
            return;
        ShowOutcome(settlement);
        ShowFacts(settlement);
        m_NoteRichText.Text = settlement.IsFirstVictory ? Ls("Result.FirstVictory")
            : settlement.Experience == 0 && !settlement.IsExperienceCut ? ""
            : Ls(settlement.IsExperienceCut ? "Result.ExperienceFull" : "Result.Experience", hero == null ? "" : Text(hero.Name), settlement.Experience);
        ShowRewards();
        ShowDoubling();
    }

    void ShowOutcome(BattleSettlement night)
    {
        m_TitleRichText.Text = Ls(night.Result switch
        {
            BattleResult.Victory => "Result.Victory",
            BattleResult.Defeat => "Result.Defeat",
            BattleResult.EndlessTaskOver => "Result.TaskOver",
            _ => "Result.Timeout",
        });
        BattleStage stage = GameHost.Current.Stage;
        m_PlaceRichText.Text = $"{Text(stage.MapConfig!.Name)} - {UIComponent.Current.Texts.Get("EnumLabel", $"MapMode.{stage.Director.MapMode}")}";
        m_JokeRichText.Text = Ls($"{(night.IsVictory ? "Result.Toast" : "Result.Excuse")}.{Random.Shared.Next(1, Jokes + 1)}");
        Sounds.Play(night.IsVictory ? "event:/PlayerEffect/Battle-Vectory" : "event:/PlayerEffect/Battle-Defeat");
        m_TitleContentImage.Sprite = m_Ribbons.Sprites[night.IsVictory ? 1 : 0];
        m_TitleRichText.Color = night.IsVictory ? new SkiaSharp.SKColor(0x0B, 0x21, 0x29) : new SkiaSharp.SKColor(0xF5, 0xEA, 0xD3);
        m_RaysImage.Grey = night.IsVictory ? 0 : 1;
        if (night.Result == BattleResult.Defeat)
        {
            m_HeroFigure.Rect.Rotation = Fallen; // still asleep on the table
            m_HeroFigure.Rect.AnchoredPosition -= new Vector2(0, Lower);
        }
        m_HeroFigure.Loop(night.IsVictory ? "cheer" : "idle", night.IsVictory ? 0.9f : 3);
    }

    void ShowFacts(BattleSettlement night)
    {
        Count(m_TimeRichText, (int)night.Seconds, BattleInfoUIForm.BattleTime);
        Count(m_KillRichText, night.Kills, static count => count.ToString("N0", UIComponent.Current.Texts.Culture));
        Count(m_LevelRichText, night.Level, static level => level.ToString(UIComponent.Current.Texts.Culture));
        int most = Math.Max(1, night.Weapons.Max(static weapon => weapon.Kills));
        for (int i = 0; i < m_Rows.Length; i++)
        {
            m_Rows[i].SceneObject.Active = i < night.Weapons.Count;
            if (i < night.Weapons.Count)
                m_Rows[i].Show(night.Weapons[i].Weapon, night.Weapons[i].Kills, most);
        }
    }

    static void Count(RichText label, int goal, Func<int, string> write) =>
        Tween.Run(label, nameof(Count), 0, goal, CountSeconds, value => label.Text = write((int)MathF.Round(value))).Forget();

    /// <summary>They come up one after the other.</summary>
    void ShowRewards()
    {
        const int Few = 4;
        int place = 0;
        m_NothingRichText.Object.Active = settlement!.Rewards.Count == 0;
        float size = settlement!.Rewards.Count <= Few ? 1.35f : 1;
        m_RewardsRectTransform.Object.Get<LayoutGroup>()!.Spacing = new Vector2(size > 1 ? 78 : 16, 20);
        Cells.Fill<RewardItem>(this, m_RewardsRectTransform, settlement.Rewards, cell =>
        {
            cell.HideName();
            cell.Transform.Scale = Vector2.Zero;
            cell.Transform.Zoom(size, 0.3f, Ease.BackOut, delay: 0.3f + RewardDelay * place++).Forget();
        }).Forget();
    }

    /// <summary>A few times a day the night pays twice. Endless ones have paid enough.</summary>
    void ShowDoubling()
    {
        int left = Account.Instance.DoubleCoinCount;
        m_AdsButton.Object.Active = settlement!.CanDouble || settlement.LostStake > 0;
        if (settlement.LostStake > 0)
        {
            m_DoubleRichText.Text = $"<sprite name=play> {Ls("ResultUI.ReturnContract")}";
            return;
        }
        m_AdsButton.Interactable = left > 0;
        if (settlement.CanDouble && left > 0)
            Main.AdExposed(AdPlaceId.ResultDoubleCoin);
        string price = Account.Instance.DoubleCoinTicket.Value > 0 ? "ticket" : "play";
        m_DoubleRichText.Text = $"<sprite name={price}> {Ls("ResultUI.DoubleCoin")} {left}/{DoublesPerDay}";
    }

    /// <summary>The bet of an endless run is lost with it, unless somebody asks nicely.</summary>
    async Task AskForStake()
    {
        if (!await Main.WatchVideo(AdPlaceId.ContractReturn))
            return;
        Claim.Pay([new CoinRewardConfig(settlement!.LostStake)], settlement.ForgetStake);
        ShowDoubling();
    }

    async Task Double()
    {
        if (Account.Instance.DoubleCoinTicket.Value > 0)
            Account.Instance.DoubleCoinTicket.Modify(-1);
        else if (!await Main.WatchVideo(AdPlaceId.ResultDoubleCoin, new AssetGet("金币", "7", settlement!.Coins)))
            return;
        List<RewardBaseConfig> again = settlement!.Double();
        UIComponent.Current.Open<RewardUIForm>(userData: ((IEnumerable<RewardBaseConfig>)again, true));
        ShowRewards();
        ShowDoubling();
    }
}

/// <summary>A weapon and how many fell to it.</summary>
public sealed class ResultWeaponRow : UIGroupBase
{
    Image m_IconImage;
    RichText m_CountRichText;
    Image m_FillImage;

    public void Show(WeaponDetail weapon, int kills, int most)
    {
        Bind.Sprite(this, m_IconImage, weapon.IconReference, fadeSeconds: 0);
        m_CountRichText.Text = kills.ToString("N0", UIComponent.Current.Texts.Culture);
        m_FillImage.FillAmount = 0;
        m_FillImage.Fill(kills / (float)most, 0.7f).Forget();
    }
}
