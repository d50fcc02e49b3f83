namespace Vornhald.Battle.Director;

/// <summary>What the hero drank before he went out, and on his way.</summary>
sealed class DrinksOfNight(NightCourse night) : NightPart(night)
{
    /// <summary>The drinks he had, in their order.</summary>
    public List<BartendPossessEffectData> Taken { get; private set; } = [];
    public LiquorData Rules { get; set; }
    public LiquorReferenceData Hooks { get; } = new();

    /// <summary>Endless battles begin sober, ranked ones with what everybody has.</summary>
    public void Take(BattleSnapshot? snapshot, RankedNight? ranked) => Taken =
        snapshot != null ? [.. snapshot.m_LiquorPossessEffectData] : Night.IsForBoards ? [.. ranked?.Drinks ?? []]
        : [.. Night.Diary.Snapshot!.m_Loadout!.Drinks];

    /// <summary>Lets those drinks have their say that change something before the hero is there: his own weapon may come evolved.</summary>
    public void PreInvokeStartEntries(Guid hero)
    {
        LiquorData rules = Rules;
        foreach (StartConfigEntry entry in Taken.SelectMany(static drink => drink.BartendingFormula?.AdditionalFeatures ?? []).OfType<StartConfigEntry>())
            entry.Invoke(ref rules, Hooks);
        Rules = rules;
        if (!Rules.InitEvoRandomSuperWeapon)
            return;
        Guid weapon = Content.Heroes.Find(hero)!.WeaponParam.Guid;
        EvolvedWeapon[] valid = [.. Hooks.ValidSuperEquipmentConfigs.Where(evolved => evolved.Weapon == weapon)];
        Rules = Rules with { WeaponEvoType = valid.Length == 0 ? WeaponEvoType.Mixed : Dice.GetItems(valid, 1)[0].Evolution };
    }

    /// <summary>Chests at the start of the battle: some anywhere, some around the hero.</summary>
    public void ExecuteExtraTreasureChestSpawnEffect()
    {
        float beside = World.Has<StillState>(Hero) ? 0.5f : 5; // who can't walk must reach them where he sits
        for (int i = 0; i < Rules.ChestCount; i++)
            Night.Pickups.GenerateTreasureChest(Night.Places.OutOfViewOfHero(), (Rarity)Dice.Next(Enum.GetValues<Rarity>().Length));
        for (int i = 0; i < Rules.ChestAroundCount; i++)
            Night.Pickups.GenerateTreasureChest(PlayerPos + beside * (i switch { 0 => Vector2.UnitX, 1 => -Vector2.UnitY, _ => -Vector2.UnitX }),
                Rarity.Normal);
    }

    public void ExecuteExtraRandomPetCreateEffect()
    {
        PetFactory.CreateRandom(Battle, Rules.RandomSpawnPetCount, PlayerPos);
        Rules = Rules with { RandomSpawnPetCount = 0 };
    }

    public void Strengthen(BattleContext battle, Entity hero) => Taken.ForEach(drink => Strengthen(drink, battle, hero));
    public void Sharpen(World world, Entity weapon) => Taken.ForEach(drink => Sharpen(drink, world, weapon));

    /// <summary>Has a drink in the middle of a battle.</summary>
    public void Drink(BartendPossessEffectData drink)
    {
        Taken.Add(drink);
        Strengthen(drink, Battle, Hero);
        Night.Creatures.Change();
        foreach (WeaponDetail weapon in Gains.WeaponDictionary)
        {
            Sharpen(drink, World, weapon.WeaponEntity);
            Gains.RenewShots(weapon);
        }
    }

    /// <summary>Ends all drinks: what he drank for a loop of an endless run wears off with it.</summary>
    public void SoberUp()
    {
        foreach (BartendPossessEffectData drink in Taken)
        {
            foreach (StatEntry entry in drink.Entries)
                entry.Opposite?.Invoke(Battle, Hero);
            foreach (WeaponDetail weapon in Gains.WeaponDictionary)
            {
                foreach (StatModifer modifier in drink.Modifiers)
                    World.Get<EquipmentData>(weapon.WeaponEntity).Modify(modifier.Opposite);
            }
        }
        Taken = [];
        Gains.WeaponDictionary.ForEach(Gains.RenewShots);
    }

    /// <summary>Creatures that they may bring.</summary>
    public IEnumerable<EnemyParam> EnemyParams => Taken.SelectMany(static drink => drink.Entries).SelectMany(static entry => entry.EnemyParams);

    static void Strengthen(BartendPossessEffectData drink, BattleContext battle, Entity hero)
    {
        foreach (StatEntry entry in drink.Entries)
            entry.Invoke(battle, hero);
    }

    static void Sharpen(BartendPossessEffectData drink, World world, Entity weapon)
    {
        foreach (StatModifer modifier in drink.Modifiers)
            world.Get<EquipmentData>(weapon).Modify(modifier);
    }
}
