namespace Vornhald.Battle.Director;

// What the hero drank before he went out.
public sealed partial class EnemySpawnComponent
{
    /// <summary>In the order in which he had them.</summary>
    public List<BartendPossessEffectData> BartendPossessEffectDatas { get; private set; } = [];

    /// <summary>Endless battles begin sober, ranked ones with what everybody has.</summary>
    void TakeDrinks(BattleSnapshot? snapshot) => BartendPossessEffectDatas =
        snapshot != null ? [.. snapshot.m_LiquorPossessEffectData] : MapModeIsStandardOrWildOrEndless ? [.. Ranked?.Drinks ?? []]
        : [.. Snapshot!.m_Loadout!.Drinks];

    /// <summary>Some have a say before the hero is there: his own weapon may come evolved.</summary>
    void PreInvokeStartEntries(Guid hero)
    {
        foreach (StartConfigEntry entry in BartendPossessEffectDatas.SelectMany(static drink => drink.BartendingFormula?.AdditionalFeatures ?? [])
            .OfType<StartConfigEntry>())
            entry.Invoke(this);
        if (!LiquorData.InitEvoRandomSuperWeapon)
            return;
        Guid weapon = Database.Get<HeroDatabase>()!.Find(hero)!.WeaponParam.Guid;
        EvolvedWeapon[] valid = [.. LiquorReferenceData.ValidSuperEquipmentConfigs.Where(evolved => evolved.Weapon == weapon)];
        LiquorData = LiquorData with { WeaponEvoType = valid.Length == 0 ? WeaponEvoType.Mixed : dice.GetItems(valid, 1)[0].Evolution };
    }

    /// <summary>Chests at the start of the battle: some anywhere, some around the hero.</summary>
    void ExecuteExtraTreasureChestSpawnEffect()
    {
        const float Beside = 5;
        for (int i = 0; i < LiquorData.TreachestCount; i++)
            GenerateTreasureChest(PlaceNearHero(new OutOfScreenRectangularRingShape(), View + new Vector2(Unseen)), (Rarity)dice.Next(Enum.GetValues<Rarity>().Length));
        for (int i = 0; i < LiquorData.TreachestAroundCount; i++)
            GenerateTreasureChest(PlayerPos + Beside * (i switch { 0 => Vector2.UnitX, 1 => -Vector2.UnitY, _ => -Vector2.UnitX }), Rarity.Normal);
    }

    void ExecuteExtraRandomPetCreateEffect()
    {
        PetFactory.CreateRandom(Battle, LiquorData.RandomSpawnPetCount, PlayerPos);
        LiquorData = LiquorData with { RandomSpawnPetCount = 0 };
    }

    public void ExecuteHeroLiquorEffect(BattleContext battle, Entity hero) =>
        BartendPossessEffectDatas.ForEach(drink => Strengthen(drink, battle, hero));
    public void ExecuteWeaponLiquorEffect(World world, Entity weapon) => BartendPossessEffectDatas.ForEach(drink => Sharpen(drink, world, weapon));

    /// <summary>In the middle of a battle.</summary>
    public void Drink(BartendPossessEffectData drink)
    {
        BartendPossessEffectDatas.Add(drink);
        Strengthen(drink, Battle, Hero);
        ChangeEnemies();
        foreach (WeaponDetail weapon in Gains.WeaponDictionary)
        {
            Sharpen(drink, World, weapon.WeaponEntity);
            Gains.RenewShots(weapon);
        }
    }

    /// <summary>Changes the rules of a whole night don't, so nobody sells such drinks on the way.</summary>
    public static bool WearsOff(BartendPossessEffectData drink) => EntriesOf(drink).All(static entry => entry.Opposite != null);

    /// <summary>What he drank for a loop of an endless run wears off with it.</summary>
    void SoberUp()
    {
        foreach (BartendPossessEffectData drink in BartendPossessEffectDatas)
        {
            foreach (StatEntry entry in EntriesOf(drink))
                entry.Opposite?.Invoke(Battle, Hero);
            foreach (WeaponDetail weapon in Gains.WeaponDictionary)
            {
                foreach (StatModifer modifier in ModifiersOf(drink))
                    World.Get<EquipmentData>(weapon.WeaponEntity).Modify(modifier.Opposite);
            }
        }
        BartendPossessEffectDatas = [];
        Gains.WeaponDictionary.ForEach(Gains.RenewShots);
    }

    static void Strengthen(BartendPossessEffectData drink, BattleContext battle, Entity hero)
    {
        foreach (StatEntry entry in EntriesOf(drink))
            entry.Invoke(battle, hero);
    }

    static IEnumerable<StatEntry> EntriesOf(BartendPossessEffectData drink) =>
        drink.BartendingFormula?.AdditionalFeatures ?? LevelsOf(drink).SelectMany(static level => level.LiquorStatEntries);

    static void Sharpen(BartendPossessEffectData drink, World world, Entity weapon)
    {
        foreach (StatModifer modifier in ModifiersOf(drink))
            world.Get<EquipmentData>(weapon).Modify(modifier);
    }

    static IEnumerable<StatModifer> ModifiersOf(BartendPossessEffectData drink) =>
        drink.BartendingFormula?.AdditionalModiferFeatures ?? LevelsOf(drink).SelectMany(static level => level.LiquorStatModifiers);

    static IEnumerable<BartendingEffectItemStat> LevelsOf(BartendPossessEffectData drink) =>
        from effect in drink.EffectLevelDic
        where effect.Value.Level >= 1 && effect.Value.Level <= effect.Key.LiquorStatEntries.Count
        select effect.Key.LiquorStatEntries[effect.Value.Level - 1];
}
