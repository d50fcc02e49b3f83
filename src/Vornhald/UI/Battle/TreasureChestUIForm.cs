namespace Vornhald.UI;

/// <summary>
/// A chest that the hero has found: a new weapon while he has a hand free, else an evolution, or parts and coins. What is
/// inside is his before it is shown.
/// </summary>
public sealed class TreasureChestUIForm : BaseUIForm
{
    const int WeaponOffers = 3;

    /// <summary>How many parts a chest may hold, and what its coins are worth.</summary>
    static readonly Dictionary<Rarity, (int Items, int Coins)> contents = new()
    {
        [Rarity.Normal] = (1, 150), [Rarity.Rare] = (2, 250), [Rarity.Epic] = (3, 400),
    };

    Button m_ChestButton;
    RichText m_HintRichText;
    ChestFindUIGroup m_Find;
    NewWeaponDialogUIGroup m_NewWeaponDialog;
    Rarity rarity;

    protected override bool EnableVolume => true;
    protected override FormMotion Motion => new() { Release = true };

    static OuterSystem.PlayerControllerSystem Gains => BattleContext.Current!.Frame.Find<OuterSystem.PlayerControllerSystem>()!;
    static EnemySpawnComponent Director => GameHost.Current.Stage.Director;

    public override void OnInit(object? userData)
    {
        base.OnInit(null);
        rarity = userData is Rarity found ? found : Rarity.Normal;
        m_ChestButton.Do(OpenChest);
    }

    async Task OpenChest()
    {
        m_HintRichText.Object.Active = false;
        Sounds.Play("event:/UI/Effect/OpenChest");
        await Animator.Play("OpenChest");
        m_ChestButton.Object.Active = false;
        LiquorData drink = Director.LiquorData;
        if (drink.EmptyTreasureChestCount >= 1 && drink.IgnoreEmptyTreasureCount <= 0)
        {
            drink.EmptyTreasureChestCount--;
            await m_Find.Show("ui/icons/box", Ls("Chest.Empty"), "", Ls("Chest.EmptyDesc"));
        }
        else if (Gains.CanAddNewWeapon && Gains.GetNewWeaponList(WeaponOffers) is { Count: > 0 } weapons)
        {
            Gains.GetWeapon(await m_NewWeaponDialog.Choose(weapons));
        }
        else if (Gains.GetCanEvoWeaponList() is { Count: > 0 } ready)
        {
            await Evolve(ready[Random.Shared.Next(ready.Count)]);
        }
        else
        {
            await GiveParts();
        }
        drink.IgnoreEmptyTreasureCount--;
        Director.LiquorData = drink;
        await Close();
    }

    async Task Evolve(WeaponDetail weapon)
    {
        Gains.EvoWeapon(weapon);
        if (weapon.SuperEquipmentConfig is { } evolved)
            await m_Find.Show(evolved.IconReference, Ls("Chest.Evolution"), Text(evolved.Name), Text(evolved.Desc));
        await GiveCoins(1);
    }

    /// <summary>Each item is a part or, where none fits any more, some more coins.</summary>
    async Task GiveParts()
    {
        int items = contents[rarity].Items;
        for (; items > 0 && Gains.GetCanAddWeaponPartWeaponList() is { Count: > 0 } weapons; items--)
        {
            WeaponDetail weapon = weapons[Random.Shared.Next(weapons.Count)];
            if (Gains.GetWeaponParts(weapon, 1) is not [PartConfig config, ..])
                continue;
            var part = new WeaponPart(config);
            Gains.AddPartItem(weapon, part);
            await m_Find.Show(UpgradePartItem.Icon(part), Ls("Chest.Part", Text(weapon.WeaponConfig.Name)), Text(part.Name), Text(part.Desc));
        }
        await GiveCoins(items + 1);
    }

    async Task GiveCoins(int rolls)
    {
        int worth = Director.MapMode == MapMode.Easy ? contents[rarity].Coins / 2 : contents[rarity].Coins;
        int coins = 0;
        for (int i = 0; i < rolls; i++)
            coins += (int)(worth * (0.7f + Random.Shared.NextSingle() * 0.6f));
        float ratio = Director.LiquorData.ExtraTreasureChestCoinAdjustRatio;
        coins = (int)((Gains.GetCoinAddition() + 1) * coins * (ratio == 0 ? 1 : ratio));
        Gains.ModifyCoinWithOutAddition(coins).Forget();
        await m_Find.Show("battle/loot/coin", Ls("Chest.Coins"), coins.ToString("N0", UIComponent.Current.Texts.Culture), "");
    }
}

/// <summary>One thing out of a chest, until the player takes it.</summary>
public sealed class ChestFindUIGroup : UIGroupBase
{
    Image m_IconImage;
    RichText m_TitleRichText;
    RichText m_NameRichText;
    RichText m_DescRichText;
    Button m_TakeButton;
    [At("")] Animator m_Animator;
    TaskCompletionSource taken = new();

    public override void OnInit(object? userData)
    {
        base.OnInit(null);
        m_TakeButton.Click += () => taken.TrySetResult();
    }

    public async Task Show(AssetRef icon, string title, string name, string description)
    {
        Bind.Sprite(this, m_IconImage, icon, fadeSeconds: 0);
        (m_TitleRichText.Text, m_NameRichText.Text) = (title, name);
        m_DescRichText.Text = GameUtility.ReplaceHighlight(description);
        taken = new TaskCompletionSource();
        Open();
        Sounds.Play("event:/UI/Button/Button-ReceiveChest");
        m_Animator.Play("Come").Forget();
        await taken.Task;
        Close();
    }
}

/// <summary>New weapons, of which the player takes one.</summary>
public sealed class NewWeaponDialogUIGroup : UIGroupBase
{
    [At("Weapons")] RectTransform m_WeaponsRectTransform;

    public async Task<WeaponConfig> Choose(IReadOnlyList<WeaponConfig> weapons)
    {
        var chosen = new TaskCompletionSource<WeaponConfig>();
        Open();
        List<NewWeapon> cells = await Cells.Fill<NewWeapon>(this, m_WeaponsRectTransform, weapons);
        foreach ((NewWeapon cell, WeaponConfig weapon) in cells.Zip(weapons))
            cell.Button.Click += () => chosen.TrySetResult(weapon);
        WeaponConfig taken = await chosen.Task;
        Close();
        return taken;
    }
}

/// <summary>A card with a weapon.</summary>
public sealed class NewWeapon : UIGroupBase
{
    [At("")] Button m_Button;
    Image m_IconImage;
    RichText m_NameRichText;
    RichText m_DescRichText;

    public Button Button => m_Button;

    public override void OnInit(object? userData)
    {
        base.OnInit(null);
        if (userData is not WeaponConfig weapon)
            return;
        Bind.Sprite(this, m_IconImage, weapon.IconReference, fadeSeconds: 0);
        m_NameRichText.Text = Text(weapon.Name);
        m_DescRichText.Text = GameUtility.RemoveHighlight(Text(weapon.Desc));
    }
}
