namespace Vornhald.Battle.Progression;

public enum LevelUpType { Default, Beginner, EndlessProp }

/// <summary>
/// What the hero has gained in this battle: experience, coins, weapons with their parts, blessings. It does nothing by
/// itself; the director, the screens and handlers of events call it on the main thread. The weapons in his hands are kept
/// here, and each other side of it in a <see cref="GainsPart"/>.
/// </summary>
public sealed partial class HeroGains : BattleSystem, IPlayerControlSystem
{
    /// <summary>The dice for what is offered, seeded anew for each battle, so that one seed gives one battle.</summary>
    internal Random Dice { get; private set; } = new();

    Experience experience = null!;
    Purse purse = null!;
    Offers offers = null!;
    Evolution evolution = null!;
    internal FullLevelChoice FullLevel { get; private set; } = null!;
    internal Blessings Blessings { get; private set; } = null!;
    internal Resonance Resonance { get; private set; } = null!;
    internal WeaponBonuses Bonuses { get; private set; } = null!;

    protected override void OnCreate()
    {
        Dice = new Random((int)World.Random.NextUInt());
        (experience, purse, offers, evolution) = (new(this, Battle), new(this, Battle), new(this, Battle), new(this, Battle));
        (FullLevel, Blessings, Resonance, Bonuses) = (new(this, Battle), new(this, Battle), new(this, Battle), new(this, Battle));
        Battle.PlayerControlSystem = this;
    }

    Entity Hero => Battle.Hero;
    bool IsEndless => Services.EnemySpawn.IsEndless;

    public Action? OnExpChanged { get; set; }
    public Action? OnCoinChanged { get; set; }
    /// <summary>A weapon was taken, changed or has evolved.</summary>
    public Action? OnItemChanged { get; set; }

    public int TreasureChestCount { get; set; }
    /// <summary>A record was picked up.</summary>
    public bool HasCd { get; set; }
    public int ActivityCoin { get; set; }

    /// <summary>New weapons to choose from at once.</summary>
    public const int LevelUpSelectWeaponCount = 3;
    /// <summary>What a weapon has room for on an ordinary night, and has to carry before it evolves.</summary>
    public const int WeaponPartCount = 6, WeaponBlessCount = 3;
    const int Unlimited = 99999;

    /// <summary>How many weapons he may have, how many parts on each, and how many blessings.</summary>
    public int MaxWeaponCount { get; set; } = 4;
    public int MaxWeaponPartCount { get; set; } = WeaponPartCount;
    public int MaxWeaponBlessCount { get; set; } = WeaponBlessCount;

    /// <summary>The number of weapons if the limit were lowered by the value.</summary>
    public int GetMaxWeaponCount(int value) => MaxWeaponCount - value;
    public int GetMaxWeaponBlessCount(int value) => MaxWeaponBlessCount - value;
    /// <summary>The number of parts if the limit were raised by the value.</summary>
    public int GetMaxWeaponPartCount(int value) => IsEndless ? Unlimited : MaxWeaponPartCount + value;

    internal int FreePartSlots(WeaponDetail weapon) => GetMaxWeaponPartCount(0) - weapon.WeaponParts.Count;
    internal int FreeBlessSlots(WeaponDetail weapon) => GetMaxWeaponBlessCount(0) - weapon.BlessParts.Count;

    /// <summary>His weapons in the order in which he took them; he came with the first.</summary>
    public List<WeaponDetail> WeaponDictionary { get; } = [];
    public int WeaponCount => WeaponDictionary.Count;
    public bool CanAddNewWeapon => WeaponCount < GetMaxWeaponCount(0);
    /// <summary>Whether the next chest holds a weapon: he has a hand free, and one that he doesn't carry, or a drink that doubles his own.</summary>
    public bool IsWeaponDue => CanAddNewWeapon && (Services.EnemySpawn.LiquorData.GetSameWeapon && WeaponCount > 0 || offers.NewWeapons.Any());
    /// <summary>The weapon he came with; null for a hero who has left it at home.</summary>
    public Entity DefaultWeaponEntity => GetWeaponDetail(isMainWeapon: true)?.WeaponEntity ?? Entity.Null;
    /// <summary>Finds the weapon he came with, or any.</summary>
    public WeaponDetail? GetWeaponDetail(bool isMainWeapon) =>
        WeaponCount == 0 ? null : WeaponDictionary[isMainWeapon ? 0 : Dice.Next(WeaponCount)];

    /// <summary>The hero takes a weapon, the only way there is in a battle.</summary>
    public WeaponDetail GetWeapon(WeaponConfig weaponConfig, bool isDefault = false)
    {
        Entity weapon = weaponConfig.WeaponLogicVariable!.CreateWeapon(World, Hero);
        int slot = Enumerable.Range(0, WeaponCount + 1).First(free => !WeaponDictionary.Exists(held => held.Index == free));
        var detail = new WeaponDetail(weapon, weaponConfig, slot, isDefault);
        WeaponDictionary.Add(detail);
        Recording?.AddWeapon(detail.WeaponGuid, isDefault, detail.Index);
        Bonuses.Give(detail);
        OnItemChanged?.Invoke();
        if (WeaponCount > 1 && World.Has<Light>(Hero))
        {
            ref Light light = ref World.Get<Light>(Hero);
            light.Radius += 1;
            light.Intensity += 0.1f;
        }
        return detail;
    }

    /// <summary>Takes a weapon from him at once, with all that was built on it.</summary>
    public void LoseWeapon(WeaponDetail weapon)
    {
        World.Put(weapon.WeaponEntity, new Destroy());
        WeaponDictionary.Remove(weapon);
        Recording?.RemoveWeapon(weapon.Index);
        OnItemChanged?.Invoke();
    }

    /// <summary>The player's choice takes effect.</summary>
    public void AddPartItem(WeaponDetail weapon, PartBase part)
    {
        if (part is WeaponPart weaponPart)
        {
            weapon.WeaponParts.Add(weaponPart);
            Recording?.AddPart(weapon.Index, weapon.WeaponGuid, weaponPart);
            part.Enable(Battle, weapon, Hero);
        }
        else if (part is BlessPart bless)
        {
            AddAttributeEntry(bless.AttributeEntryConfig);
            weapon.BlessParts.Add(bless);
            Recording?.AddBless(weapon.Index, weapon.WeaponGuid, bless);
            Blessings.Enable(weapon, bless);
        }
        Resonance.Resonate(weapon);
        if (part is WeaponPart)
        {
            Resonance.RefreshWeaponShapeBuff(weapon.WeaponEntity, 1);
            RenewShots(weapon);
        }
        OnItemChanged?.Invoke();
    }

    // Experience and levels.
    public float ExpRatio { get => experience.ExpRatio; set => experience.ExpRatio = value; }
    public float Exp => experience.Exp;
    public float TotalExp => experience.TotalExp;
    public int Level => experience.Level;
    public List<int>? ExpNeedArray { get => experience.ExpNeedArray; set => experience.ExpNeedArray = value; }
    public Func<LevelUpType, CancellationToken, Task>? ChooseLevelUp { get => experience.ChooseLevelUp; set => experience.ChooseLevelUp = value; }
    /// <summary>Offers him a choice as for a new level, once the battle goes on.</summary>
    internal void AddBoughtChoice() => experience.ChooseLater([LevelUpType.EndlessProp]);
    public int LevelUpNeed(int level) => experience.LevelUpNeed(level);
    public Task ModifyExp(float count, CancellationToken cancellation = default) => experience.ModifyExp(count, cancellation);
    public void GainExp(float count) => experience.Gain(count);
    internal Task Rise(CancellationToken cancellation) => experience.Rise(cancellation);
    /// <summary>Takes a reward in place of a part. Whoever closes the game now has it, and isn't asked again.</summary>
    public void TakeHelp(FullLevelItemConfig reward)
    {
        experience.EndChoice();
        FullLevel.Take(reward);
    }
    /// <summary>What he may take then.</summary>
    public IEnumerable<FullLevelItemConfig> HelpToChooseFrom => FullLevel.Offers;
    public int HelpTaken => FullLevel.Taken;
    /// <summary>In a frenzy a famous hero has so many more cards to choose from, and better help.</summary>
    public int Influence => World.Has<FanaticismStatus>(Hero) ? Math.Clamp(Battle.Loadout.Rank, 0, 2) : 0;
    public bool EnableFullLevelUpSmartChoice { get => FullLevel.IsChosenByGame; set => FullLevel.IsChosenByGame = value; }

    // Coins.
    public float Coin => purse.Coin;
    public int CoinLimit => purse.CoinLimit;
    public float GetCoinAddition() => purse.Addition();
    public void ModifyCoin(int count) => purse.Find(count);
    public void ModifyCoinWithOutAddition(int count) => purse.Pay(count);
    public int UnpackCoins(Rarity rarity) => purse.Unpack(rarity);

    // What he may choose from.
    /// <summary>How many parts a chest may hold.</summary>
    public static int PartsInChest(Rarity rarity) => 1 + (int)rarity;
    public const int MostCopies = Offers.MostCopies;
    public List<WeaponConfig> GetNewWeaponList(int count) => offers.GetNewWeaponList(count);
    public IEnumerable<PartConfig> PartsOf(WeaponConfig weapon) => offers.PartsOf(weapon);
    public List<PartConfig> GetWeaponParts(WeaponDetail weapon, int count) => offers.GetWeaponParts(weapon, count);
    public List<PartBase> GetWeaponPartSelectList(WeaponDetail weapon, int maxPartCount) => offers.GetWeaponPartSelectList(weapon, maxPartCount);
    public BlessPart? DrawBlessing(PartType color) => offers.DrawBlessing(color);
    public bool CanAddPart(WeaponDetail weapon) => offers.CanAddPart(weapon);
    /// <summary>What a part would do to a number that players know from the weapon; null when there is none.</summary>
    public (StatType Stat, float Before, float After)? Preview(WeaponDetail weapon, PartConfig part) => offers.Preview(weapon, part);
    public List<WeaponDetail> GetCanAddWeaponPartWeaponList() => WeaponDictionary.FindAll(offers.CanAddWeaponPart);
    public int GetRemainCanAddPartCount() => WeaponDictionary.Sum(FreePartSlots);

    // Blessings.
    public bool HasPrependAttributeEntry(List<ConfigRef<AttributeEntryConfig>> needed) => Blessings.HasAll(needed);
    public bool AttributeEntryMaxLimit(AttributeEntryConfig entry) => Blessings.HasRoomFor(entry);
    public void AddAttributeEntry(AttributeEntryConfig entry) => Blessings.Add(entry);
    internal void WakeBlessings(int butFor = 0) => Blessings.Wake(butFor);

    // What weapons become.
    public EvolutionGoal? GetEvolutionGoal(WeaponDetail weapon, PartBase? card = null) => evolution.GetEvolutionGoal(weapon, card);
    public List<WeaponDetail> GetCanEvoWeaponList() => evolution.GetCanEvoWeaponList();
    public (WeaponEvoType Type, SuperEquipmentConfig? Config) GetEvoWeapon(WeaponDetail weapon) => evolution.GetEvoWeapon(weapon);
    public void EvoWeapon(WeaponDetail weapon) => evolution.EvoWeapon(weapon);
    public void EvoWeapon(WeaponDetail weapon, WeaponEvoType type) => evolution.EvoWeapon(weapon, type);
    public void EvoWeapon(WeaponDetail weapon, WeaponEvoType type, SuperEquipmentConfig config) => evolution.EvoWeapon(weapon, type, config);
    internal void RenewShots(WeaponDetail weapon) => evolution.RenewShots(weapon);
    internal void StrengthenSlot(int slot, List<StatModifer> changes) => Bonuses.StrengthenSlot(slot, changes);
    internal void Boost(StatModifer change) => Bonuses.Boost(change);
    internal void EndBoost(StatModifer change) => Bonuses.EndBoost(change);
}
