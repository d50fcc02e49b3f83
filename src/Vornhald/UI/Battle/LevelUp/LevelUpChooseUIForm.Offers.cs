namespace Vornhald.UI;

// What is offered, and what taking it does.
public sealed partial class LevelUpChooseUIForm
{
    const int Offers = 4, FewestOffers = 3, FavouriteWeight = 2, MostBeginnerItems = 8;

    readonly List<WeaponDetail> weapons = [];
    int shownWeapon;

    static int ItemsOn(WeaponDetail weapon) => weapon.WeaponParts.Count + weapon.BlessParts.Count;

    /// <summary>Orders the weapons by chance, but the one on which most is built is likelier to come first.</summary>
    void OrderWeapons()
    {
        shownWeapon = 0;
        weapons.Clear();
        weapons.AddRange(Gains.WeaponDictionary.Where(Gains.CanAddPart));
        Luck.Dice.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(weapons));
        if (weapons.Count < Gains.WeaponCount || Director.IsEndless || weapons.Count == 0)
            return;
        WeaponDetail favourite = weapons.MaxBy(ItemsOn)!;
        WeaponDetail first = Weighted.Pick(weapons, weapon => weapon == favourite ? FavouriteWeight : 1)!;
        weapons.Remove(first);
        weapons.Insert(0, first);
    }

    /// <summary>Ends when the cards are there to be seen.</summary>
    async Task GenerateLevelUpReward()
    {
        Cells.Clear(m_ContentRectTransform);
        SetBackgroundRaycastTarget(true);
        ShowRefreshButton(isOffered: weapons.Count > 0);
        m_SmartChoiceButton.Object.Active = weapons.Count == 0 && !Director.LiquorData.IsRandomSelect;
        m_ContentCanvasGroup.Alpha = 0;
        await (weapons.Count > 0 ? ShowParts(WeaponToShow()) : ShowFullLevelRewards());
        await m_ContentCanvasGroup.Fade(1, 0.2f);
    }

    /// <summary>Beginners are led to build on one weapon until it has enough.</summary>
    WeaponDetail WeaponToShow()
    {
        WeaponDetail next = weapons[shownWeapon % weapons.Count];
        return levelUpType == LevelUpType.Beginner && Gains.WeaponCount > 1
            ? weapons.Where(static weapon => ItemsOn(weapon) is > 0 and <= MostBeginnerItems).MaxBy(ItemsOn) ?? next
            : next;
    }

    /// <summary>A weapon that carries dozens of parts may have use for a single kind only, which would be no choice.</summary>
    Task ShowParts(WeaponDetail weapon)
    {
        LevelUpOffer[] parts = [.. Gains.GetWeaponPartSelectList(weapon, Offers + Gains.Influence).Select(part => new LevelUpOffer(part, null, async () =>
        {
            Gains.AddPartItem(weapon, part);
            await Close();
            BattleContext.Running.Services.EnemySpawn.PlayLevelUpEffect();
        }))];
        return Show(weapon, [.. parts, .. levelUpType == LevelUpType.Beginner ? [] : Help().Take(FewestOffers - parts.Length)]);
    }

    Task ShowFullLevelRewards() => Show(null, Help());

    /// <summary>What is offered where weapons have no room left.</summary>
    IEnumerable<LevelUpOffer> Help() => Gains.HelpToChooseFrom.Select(reward => new LevelUpOffer(null, reward, async () =>
    {
        Gains.TakeHelp(reward);
        await Close();
        if (!reward.HasWave)
            BattleContext.Running.Services.EnemySpawn.PlayLevelUpEffect();
    }));

    /// <summary>The first pick counts; until the form is gone nothing else can be pressed.</summary>
    Task Show(WeaponDetail? weapon, IEnumerable<LevelUpOffer> found)
    {
        LevelUpOffer[] offers = [.. found];
        if (offers.Length == 0)
        {
            Close().Forget(); // a battle must never wait for a choice that nobody can make
            return Task.CompletedTask;
        }
        return SelectPartItem.Fill(this, m_ContentRectTransform, [new PartOffers(weapon, offers, offer =>
        {
            SetBackgroundRaycastTarget(false);
            offer.Take().Forget();
        })]);
    }
}
