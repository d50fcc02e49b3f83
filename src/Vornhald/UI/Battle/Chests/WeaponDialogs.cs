namespace Vornhald.UI;

/// <summary>New weapons, of which the player takes one. He may have others brought a few times.</summary>
public sealed class NewWeaponDialogUIGroup : UIGroupBase
{
    const int Refreshes = 3;

    [At("Weapons")] RectTransform m_WeaponsRectTransform;
    Button m_RefreshButton;
    [At("Refresh/Label")] RichText m_RefreshTextRichText;
    RichText m_TipRichText;

    readonly List<WeaponOffer> shown = [];
    int refreshesLeft = Refreshes, freeTotal;
    TaskCompletionSource<WeaponOffer> taken = new();

    public override void OnInit()
    {
        base.OnInit();
        m_RefreshButton.Do(async () =>
        {
            if (taken.Task.IsCompleted)
                return;
            if (FreeRefreshes > 0)
                FreeRefreshes--;
            else if (await RefreshTicket.Pay(AdPlaceId.SwitchWeapon, new AssetGet("刷新武器", "9", 1)))
                refreshesLeft--;
            else
                return;
            await Fill(WeaponOffer.Draw(shown));
            await Wait.Seconds(UiPointer.Glance, Released); // nobody pays for others before he has seen these
        });
    }

    /// <summary>Bought for each night; they are gone for all its chests.</summary>
    static ref int FreeRefreshes => ref BattleContext.Current!.World.Get<MechanicsData>(BattleContext.Current.Hero).RefreshWeaponCount;

    public async Task<WeaponOffer> Choose(List<WeaponOffer> weapons)
    {
        bool isBare = BattleContext.Current!.Gains.WeaponCount == 0;
        m_TipRichText.Text = weapons[0].IsCopy ? Ls("Bartend.CopyWeaponPickUpDesc")
            : isBare && GameHost.Current.Stage.Director.LiquorData.ReplaceDefaultWeapon ? Ls("Bartend.CopyWeaponDesc") : "";
        (taken, freeTotal) = (new TaskCompletionSource<WeaponOffer>(), FreeRefreshes);
        m_RefreshButton.Object.Active = false; // until the first ones have come: others would end their coming, and this choice with it
        Open();
        await Fill(weapons);
        WeaponOffer chosen = await taken.Task;
        Sounds.Play("event:/UI/Button/Button-Hold");
        Close();
        return chosen;
    }

    async Task Fill(List<WeaponOffer> weapons)
    {
        shown.AddRange(weapons);
        await NewWeapon.Fill(this, m_WeaponsRectTransform, weapons, cell => cell.Button.Click += () => taken.TrySetResult(cell.Offer));
        bool isFree = FreeRefreshes > 0;
        m_RefreshButton.Object.Active = RefreshTicket.IsOffered(FreeRefreshes, refreshesLeft) && WeaponOffer.HasMore && !FirstNight.IsOn;
        m_RefreshTextRichText.Text = RefreshTicket.Label("NewWeapon.Refresh", isFree ? FreeRefreshes : refreshesLeft, isFree ? freeTotal : Refreshes, isFree);
    }
}

/// <summary>A card with a weapon.</summary>
public sealed class NewWeapon : Cell<WeaponOffer>
{
    [At("")] Button m_Button;
    Image m_IconImage;
    RichText m_NameRichText;
    RichText m_DescRichText;
    [At("Damage/Words")] RichText m_DamageRichText;
    [At("Damage/Bar/Fill")] Image m_DamageImage;
    [At("Late/Bar/Fill")] Image m_LateImage;

    public Button Button => m_Button;
    public WeaponOffer Offer { get; private set; } = null!;

    public override void OnInit()
    {
        base.OnInit();
        Offer = Given;
        Bind.Sprite(this, m_IconImage, Offer.Icon, fadeSeconds: 0);
        m_NameRichText.Text = Text(Offer.Name);
        m_DescRichText.Text = TextMarks.RemoveHighlight(Text(Offer.Desc));
        List<WeaponConfig> all = Content.Weapons.Values;
        SceneObject.Find("Damage")!.Active = SceneObject.Find("Late")!.Active = !Offer.IsEvolved; // which nobody has measured
        m_DamageImage.FillAmount = Offer.Weapon.Damage / (float)all.Max(static weapon => weapon.Damage);
        m_LateImage.FillAmount = Offer.Weapon.Late / (float)all.Max(static weapon => weapon.Late);
        m_DamageRichText.Text = Ls("Chest.Damage", Offer.Weapon.Damage);
    }
}

/// <summary>The drink that lets chance choose: new weapons run past, slow down, and the one in the middle is it.</summary>
public sealed class RandomWeaponDialogUIGroup : UIGroupBase
{
    const int Steps = 18;
    const float FastStep = 0.06f, SlowStep = 0.4f, SlotWidth = 240, Read = 2.5f;

    RectTransform m_ReelRectTransform;
    [At("Strip/Reel/NewWeapon_{0}")] Image[] m_Slots;
    RichText m_NameRichText;
    RichText m_DescRichText;
    Button m_ConfirmButton;

    public async Task<WeaponOffer> Draw(List<WeaponOffer> weapons)
    {
        var taken = new TaskCompletionSource();
        m_NameRichText.Text = m_DescRichText.Text = "";
        m_ConfirmButton.Interactable = false;
        m_ConfirmButton.Click += () => taken.TrySetResult();
        Open();
        int first = Luck.Dice.Next(weapons.Count);
        WeaponOffer At(int step, int slot) => weapons[(first + step + slot) % weapons.Count];
        for (int step = 0; step <= Steps; step++)
        {
            for (int slot = 0; slot < m_Slots.Length; slot++)
                Bind.Sprite(this, m_Slots[slot], At(step, slot).Icon, fadeSeconds: 0);
            Sounds.Play(Sounds.Tab);
            m_ReelRectTransform.AnchoredPosition = m_ReelRectTransform.AnchoredPosition with { X = SlotWidth };
            await m_ReelRectTransform.Move(m_ReelRectTransform.AnchoredPosition with { X = 0 },
                FastStep + (SlowStep - FastStep) * step * step / (Steps * Steps), Ease.Linear);
        }
        WeaponOffer drawn = At(Steps, m_Slots.Length / 2);
        m_NameRichText.Text = Text(drawn.Name);
        m_DescRichText.Text = $"{TextMarks.RemoveHighlight(Text(drawn.Desc))}\n{Text(drawn.DataDesc, drawn.Data)}";
        Sounds.Play("event:/UI/Button/Button-ReceiveChest");
        m_ConfirmButton.Interactable = true;
        m_ConfirmButton.PressAfter(Read, Released).Forget();
        await taken.Task;
        Sounds.Play("event:/UI/Button/Button-Hold");
        Close();
        return drawn;
    }
}
