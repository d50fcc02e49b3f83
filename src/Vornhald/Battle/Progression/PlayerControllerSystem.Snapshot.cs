/*
 * Saves the hero's progress and rebuilds it. Record stores weapons as configuration ids,
 * evolution, kills and the ids of their parts and blessings, not as entities. Receive obtains each
 * weapon anew and replays its items through AddPartItem, so their effects arise as they did when
 * chosen. Levels and coins are set only after the weapons.
 */
namespace Vornhald.OuterSystem;

// What the hero has gained goes into the snapshot of the battle, and comes back out of it.
public sealed partial class PlayerControllerSystem
{
    public void Record(BattleSnapshot snapshot)
    {
        (snapshot.m_Level, snapshot.m_Exp, snapshot.m_TotalExp, snapshot.m_Coin) = (Level, Exp, TotalExp, Coin);
        (snapshot.m_ActivityCoin, snapshot.m_TreasureChestCount, snapshot.m_HasCd) = (ActivityCoin, TreasureChestCount, HasCd);
        snapshot.m_MaxWeaponCount = MaxWeaponCount;
        Battle.Get<EndlessFate>().Record(snapshot);
        Battle.Get<EndlessDeals>().Record(snapshot);
        snapshot.m_BattleWeaponDetails = weapons.ConvertAll(weapon => new BattleSnapshotWeaponDetail
        {
            m_IsDefault = weapon.IsDefault, m_WeaponGuid = weapon.WeaponGuid, m_WeaponEvoType = weapon.WeaponEvoType,
            m_KillCount = World.Get<KillData>(weapon.WeaponEntity).KillCount,
            m_Parts = weapon.WeaponParts.ConvertAll(static part => part.PartConfig.Guid),
            m_Blessings = weapon.BlessParts.ConvertAll(static bless => (bless.Type, bless.AttributeEntryConfig.Guid)),
        });
    }

    /// <summary>The hero has nothing yet but the weapon he came with. What doesn't exist any more is left out.</summary>
    public void Receive(BattleSnapshot snapshot)
    {
        // Curses come before the weapons, since AddPartItem asks EndlessFate about each blessing's
        // colour. Cards come after them, since a card that changes a weapon can only pick one
        // already held.
        Battle.Get<EndlessFate>().ReceiveCurses(Battle, snapshot);
        foreach (BattleSnapshotWeaponDetail saved in snapshot.m_BattleWeaponDetails)
        {
            // The default weapon is matched with the one he holds, not obtained again. An id the
            // database doesn't know gives null and is skipped.
            WeaponDetail? weapon = saved.m_IsDefault ? weapons.Find(static held => held.IsDefault)
                : Database.Get<WeaponDatabase>()?.Find(saved.m_WeaponGuid) is { } config ? GetWeapon(config) : null;
            if (weapon != null)
                Receive(weapon, saved);
        }
        (Level, Exp, TotalExp, Coin) = (snapshot.m_Level, snapshot.m_Exp, snapshot.m_TotalExp, snapshot.m_Coin);
        (ActivityCoin, TreasureChestCount, HasCd) = (snapshot.m_ActivityCoin, snapshot.m_TreasureChestCount, snapshot.m_HasCd);
        // Zero or less keeps the present limit.
        if (snapshot.m_MaxWeaponCount > 0)
            MaxWeaponCount = snapshot.m_MaxWeaponCount;
        Battle.Get<EndlessDeals>().Receive(snapshot);
        Battle.Get<EndlessFate>().ReceiveCards(Battle, snapshot);
        // Raised last, so listeners see the restored state.
        OnExpChanged?.Invoke();
        OnCoinChanged?.Invoke();
    }

    void Receive(WeaponDetail weapon, BattleSnapshotWeaponDetail saved)
    {
        foreach (PartBase item in saved.ItemsOn(weapon.WeaponConfig))
            AddPartItem(weapon, item);
        // Evolves only after the items are on, and only if the weapon has a form for the saved
        // type.
        if (weapon.WeaponConfig.WeaponLogicVariable!.GetSuperEquipmentConfig(saved.m_WeaponEvoType) is { } evolved)
            EvoWeapon(weapon, saved.m_WeaponEvoType, evolved);
        World.Get<KillData>(weapon.WeaponEntity).KillCount = saved.m_KillCount;
    }
}
