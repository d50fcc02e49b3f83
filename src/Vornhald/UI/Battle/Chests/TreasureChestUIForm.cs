using SkiaSharp;

namespace Vornhald.UI;

/// <summary>
/// A chest that the hero has found: a new weapon while he has a hand free, else an evolution, or parts and coins. It opens by
/// itself, and as many lights come on as there are things inside.
/// </summary>
public sealed class TreasureChestUIForm : BaseUIForm, ITakes<Rarity>
{
    const int ManyMuted = 3;
    const double Shut = 0.4;

    static readonly Dictionary<Rarity, SKColor> shine = new()
    {
        [Rarity.Normal] = new(0xF5, 0xEA, 0xD3), [Rarity.Rare] = new(0xAE, 0x9B, 0xE3), [Rarity.Epic] = new(0xFF, 0xC2, 0x3D),
    };

    /// <summary>The middle ones come on first.</summary>
    static readonly int[] lightOrder = [2, 0, 3, 1];

    Button m_ChestButton;
    Button m_SkipButton;
    RichText m_HintRichText;
    [At("Lights/Light_{0}")] Image[] m_Lights;
    ChestFindUIGroup m_Find;
    EvoWeaponDialogUIGroup m_EvoWeaponDialog;
    NewWeaponDialogUIGroup m_NewWeaponDialog;
    RandomWeaponDialogUIGroup m_RandomWeaponDialog;

    Rarity inside;

    protected override bool EnableVolume => true;
    protected override FormMotion Motion => new() { Release = true };

    static HeroGains Gains => BattleContext.Current!.Gains;
    static EnemySpawnComponent Director => GameHost.Current.Stage.Director;

    public override void OnInit()
    {
        base.OnInit();
        m_SkipButton.Click += Animator.Skip;
        Rarity rarity = UserData is Rarity found ? found : Rarity.Normal;
        m_ChestButton.Do(() => OpenChest(rarity));
        if (!FirstNight.IsOn) // where somebody explains it
            m_ChestButton.PressAfter(Shut, Released).Forget();
    }

    /// <summary>Nothing in it has to be looked at.</summary>
    public static bool HoldsOnlyCoins => !FirstNight.IsOn && Director.LiquorData is not { EmptyTreasureChestCount: >= 1, IgnoreEmptyTreasureCount: <= 0 }
        && !Gains.IsWeaponDue && Gains.GetCanEvoWeaponList().Count == 0 && Gains.GetCanAddWeaponPartWeaponList().Count == 0;

    async Task OpenChest(Rarity rarity)
    {
        inside = Director.LiquorData.MuteWeaponCount >= ManyMuted && Gains.GetCanAddWeaponPartWeaponList().Count > 0 ? Rarity.Normal : rarity;
        (Rarity light, int lights, Func<Task> give) = Decide(rarity);
        for (int i = 0; i < m_Lights.Length; i++)
        {
            m_Lights[lightOrder[i]].Object.Active = i < lights;
            m_Lights[i].Color = shine[light];
        }
        m_HintRichText.Object.Active = false;
        m_SkipButton.Object.Active = true;
        Sounds.Play("event:/UI/Effect/OpenChest");
        Animator.Signal += _ => Sounds.Play($"event:/UI/Effect/LotteryImpact-Lv{(int)light + 1}"); // when the lights come out
        await Animator.Play("OpenChest");
        m_SkipButton.Object.Active = m_ChestButton.Object.Active = false;
        await give();
        Director.LiquorData = Director.LiquorData with { IgnoreEmptyTreasureCount = Director.LiquorData.IgnoreEmptyTreasureCount - 1 };
        await Close();
    }

    /// <summary>The light that falls out, how many lights, and what happens then.</summary>
    (Rarity Light, int Lights, Func<Task> Give) Decide(Rarity rarity)
    {
        LiquorData drinks = Director.LiquorData;
        if (drinks.EmptyTreasureChestCount >= 1 && drinks.IgnoreEmptyTreasureCount <= 0)
        {
            Director.LiquorData = drinks with { EmptyTreasureChestCount = drinks.EmptyTreasureChestCount - 1 };
            Director.LeaveInChest(null);
            return (rarity, 0, static () =>
            {
                RightTips.Tell(Ls("Chest.EmptyDesc"));
                return Task.CompletedTask;
            }
            );
        }
        if (Gains.IsWeaponDue)
        {
            List<WeaponOffer> weapons = WeaponOffer.Draw();
            return (Rarity.Normal, weapons.Count, () => GiveWeapon(weapons));
        }
        WeaponDetail[] ready = [.. Gains.GetCanEvoWeaponList().Where(static weapon => Gains.GetEvoWeapon(weapon).Config != null)];
        if (ready.Length == 0)
            return (rarity, Math.Min(Gains.GetRemainCanAddPartCount(), HeroGains.PartsInChest(inside)) + 1, GiveParts);
        WeaponDetail chosen = ready[Luck.Dice.Next(ready.Length)];
        return (Gains.GetEvoWeapon(chosen).Type == WeaponEvoType.Mixed ? Rarity.Rare : Rarity.Epic, 2, () => Evolve(chosen));
    }

    /// <summary>Some drinks leave the choice to chance.</summary>
    async Task GiveWeapon(List<WeaponOffer> weapons)
    {
        bool isCopy = weapons[0].IsCopy;
        WeaponOffer taken = Director.LiquorData.IsRandomSelect && !isCopy
            ? await m_RandomWeaponDialog.Draw(weapons) : await m_NewWeaponDialog.Choose(weapons);
        taken.Take();
        Director.LeaveInChest(null);
    }

    async Task Evolve(WeaponDetail weapon)
    {
        int coins = Unpack(inside); // also for those who close the game while they look at the weapon
        await m_EvoWeaponDialog.Show(weapon, Gains);
        Tell(coins);
    }

    async Task GiveParts()
    {
        int parts = HeroGains.PartsInChest(inside);
        for (; parts > 0 && Gains.GetCanAddWeaponPartWeaponList() is { Count: > 0 } weapons; parts--)
        {
            WeaponDetail weapon = weapons[Luck.Dice.Next(weapons.Count)];
            if (Gains.GetWeaponParts(weapon, 1) is not [PartConfig config, ..])
                continue;
            var part = new WeaponPart(config);
            if (await m_Find.Show(part, weapon))
                Gains.AddPartItem(weapon, part);
            if (parts > 1)
                Director.LeaveInChest((Rarity)(parts - 2)); // one that holds a part less
        }
        GiveCoins(inside);
    }

    public static void GiveCoins(Rarity rarity) => Tell(Unpack(rarity));

    /// <summary>Takes the coins. They come last, so the chest is empty then.</summary>
    static int Unpack(Rarity rarity)
    {
        Director.LeaveInChest(null);
        return Gains.UnpackCoins(rarity);
    }

    static void Tell(int coins) => RightTips.Tell(Ls("Chest.InIt", $"<sprite name=coin> {coins.InDigits()}"));
}

/// <summary>A part out of a chest, until the player takes or leaves it.</summary>
public sealed class ChestFindUIGroup : UIGroupBase
{
    [At("Card/Icon")] Image m_IconImage;
    /// <summary>The weapon that it goes on.</summary>
    [At("Card/Belong/Icon")] Image m_BelongIconImage;
    RichText m_TitleRichText;
    RichText m_NameRichText;
    RichText m_DescRichText;
    Button m_TakeButton;
    Button m_DiscardButton;
    [At("Card/SuperWeaponConflict")] SceneObject m_SuperWeaponConflict;
    [At("")] Animator m_Animator;
    TaskCompletionSource<bool> answer = new();

    public override void OnInit()
    {
        base.OnInit();
        m_TakeButton.Do(() => Answer(true));
        m_DiscardButton.Do(() => Answer(false));
    }

    /// <summary>The next part comes with the same buttons: nobody takes or leaves it before he has seen it.</summary>
    async Task Answer(bool isTaken)
    {
        answer.TrySetResult(isTaken);
        await Wait.Seconds(UiPointer.Glance, Released);
    }

    public async Task<bool> Show(WeaponPart part, WeaponDetail owner)
    {
        Bind.Sprite(this, m_BelongIconImage, owner.IconReference, fadeSeconds: 0);
        Bind.Sprite(this, m_IconImage, UpgradePartItem.Icon(part), fadeSeconds: 0);
        (m_TitleRichText.Text, m_NameRichText.Text) = (Ls("Chest.Part", Text(owner.Name)), Text(part.Name));
        m_DescRichText.Text = TextMarks.ReplaceHighlight($"{Text(part.Desc)}\n{EvolutionLabels.Of(owner)}");
        UpgradePartItem.ShowConflicts(m_SuperWeaponConflict, part.PartConfig);
        UpgradePartItem.ShowLoss(m_SuperWeaponConflict, owner, EvolutionLabels.Loss(owner, part.PartConfig));
        answer = new TaskCompletionSource<bool>();
        Open();
        Sounds.Play("event:/UI/Button/Button-ReceiveChest");
        m_Animator.Play("Come").Forget();
        await answer.Task;
        Close();
        return answer.Task.Result;
    }
}
