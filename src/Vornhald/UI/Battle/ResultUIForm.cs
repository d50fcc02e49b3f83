namespace Vornhald.UI;

/// <summary>How the night ended, what it brought, and the way home.</summary>
public sealed class ResultUIForm : BaseUIForm
{
    RichText m_TitleRichText;
    Image m_HeroImage;
    [At("Panel/Facts/Time/Value")] RichText m_TimeRichText;
    [At("Panel/Facts/Kill/Value")] RichText m_KillRichText;
    [At("Panel/Facts/Level/Value")] RichText m_LevelRichText;
    [At("Panel/Rewards")] RectTransform m_RewardsRectTransform;
    [At("Panel/Weapons/Row_{0}")] ResultWeaponRow[] m_Rows;
    RichText m_NoteRichText;
    Button m_AgainButton;
    Button m_ConfirmButton;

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
        Bind.Sprite(this, m_HeroImage, hero?.FindSkin(Account.Instance.CurrentHeroSkinGuid)?.Figure ?? default, fadeSeconds: 0);
        if (userData is not BattleSettlement settlement)
            return;
        m_TitleRichText.Text = Ls(settlement.Result switch
        {
            BattleResult.Victory => "Result.Victory",
            BattleResult.Defeat => "Result.Defeat",
            BattleResult.EndlessTaskOver => "Result.TaskOver",
            _ => "Result.Timeout",
        });
        Sounds.Play(settlement.IsVictory ? "event:/PlayerEffect/Battle-Vectory" : "event:/PlayerEffect/Battle-Defeat");
        m_TimeRichText.Text = BattleInfoUIForm.BattleTime((int)settlement.Seconds);
        m_KillRichText.Text = settlement.Kills.ToString("N0", UIComponent.Current.Texts.Culture);
        m_LevelRichText.Text = settlement.Level.ToString(UIComponent.Current.Texts.Culture);
        m_NoteRichText.Text = settlement.IsFirstVictory ? Ls("Result.FirstVictory")
            : settlement.Experience == 0 && !settlement.IsExperienceCut ? ""
            : Ls(settlement.IsExperienceCut ? "Result.ExperienceFull" : "Result.Experience", hero == null ? "" : Text(hero.Name), settlement.Experience);
        Cells.Fill<RewardItem>(this, m_RewardsRectTransform, settlement.Rewards).Forget();
        int most = Math.Max(1, settlement.Weapons.Max(static weapon => weapon.Kills));
        for (int i = 0; i < m_Rows.Length; i++)
        {
            m_Rows[i].SceneObject.Active = i < settlement.Weapons.Count;
            if (i < settlement.Weapons.Count)
                m_Rows[i].Show(settlement.Weapons[i].Weapon, settlement.Weapons[i].Kills, most);
        }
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
        m_FillImage.FillAmount = kills / (float)most;
    }
}
