namespace Vornhald.Battle.Progression;

// In this part, what the hero has gained goes into the snapshot of the battle, and comes back out of it.
[SavedAs("Vornhald.OuterSystem.PlayerControllerSystem")]
public sealed partial class HeroGains : IBattleSnapshotReceive
{
    BattleSnapshot? Recording => Battle.Night?.Diary.Recording;

    /// <summary>A new level has offered him something, of which he has taken nothing yet.</summary>
    internal bool IsChoosing => Recording is { } snapshot && experience.IsChoosing(snapshot);

    public void RecordBattleSnapshot(BattleSnapshot snapshot)
    {
        EndlessFate fate = Battle.Get<EndlessFate>();
        EndlessDeals deals = Battle.Get<EndlessDeals>();
        var (chance, colors, wards, wardedCurses) = fate.Protection;
        List<LevelUpType> choices = experience.OpenChoices(snapshot);
        float handTaken = fate.Cards.Count == 0 ? 0 : snapshot.m_Time - EndlessFate.HandLasts + fate.CardTime;
        foreach (object value in (object[])
        [
            Exp, Coin, Level, fate.IgnoreBlessList, fate.Curses.ConvertAll(static curse => curse.Guid), fate.DepriveBlessList, chance, colors,
            deals.HasSignHuntingContract, deals.SignedHuntingContractCount, deals.Stake,
            new HashSet<Guid>(), wards, wardedCurses, new List<Guid>(), // a talisman works as soon as it is bought
            fate.Cards.ConvertAll(static card => card.Guid), handTaken, deals.Bought, fate.CarryProtective, TotalExp, HasCd, deals.Improvements,
            Blessings.Asleep, fate.ChangedSlots,
            World.Get<MechanicsData>(Hero).AdsReviveCount,
            choices.Count, choices.Count(static choice => choice != LevelUpType.EndlessProp), EnableFullLevelUpSmartChoice, deals.Won,
        ])
            snapshot.Record(this, value);
        foreach (WeaponDetail weapon in WeaponDictionary)
        {
            if (World.TryGet(weapon.WeaponEntity, out KillData kills)) // whoever is caught on a run drops them
                snapshot.SyncWeaponDetail(weapon.Index, kills.KillCount, World.Get<WeaponTime>(weapon.WeaponEntity).Timer);
        }
    }

    public void ReceiveBattleSnapshot(BattleSnapshot snapshot)
    {
        EndlessFate fate = Battle.Get<EndlessFate>();
        EndlessDeals deals = Battle.Get<EndlessDeals>();
        var (chance, colors, wards, wardedCurses) = fate.Protection;
        (experience.Exp, purse.Coin, experience.Level) = (Take(Exp), Take(Coin), Take(Level));
        Take(fate.IgnoreBlessList); // what curses do comes with them
        List<Guid> curses = Take<List<Guid>>([]);
        Take(fate.DepriveBlessList);
        (chance, colors) = (Take(chance), Take(colors));
        (deals.HasSignHuntingContract, deals.SignedHuntingContractCount, deals.Stake) =
            (Take(deals.HasSignHuntingContract), Take(deals.SignedHuntingContractCount), Take(deals.Stake));
        Take<HashSet<Guid>>([]);
        fate.Protection = (chance, colors, Take(wards), Take(wardedCurses));
        Take<List<Guid>>([]);
        List<Guid> hand = Take<List<Guid>>([]);
        float handTaken = Take(0f);
        deals.Bought = Take(deals.Bought);
        fate.CarryProtective = Take(fate.CarryProtective);
        (experience.TotalExp, HasCd) = (Take(TotalExp), Take(HasCd));
        fate.ReturnCurses(Battle, curses); // some decide what he gets with his weapons
        TakeAgain(snapshot);
        deals.Improvements = Take(deals.Improvements);
        foreach (Guid bought in deals.Improvements)
            Database.Get<AttributeImprovementPropDatabase>().Find(bought)?.Improve(Battle);
        WakeBlessings(butFor: Take(0)); // those that he had before the curse
        fate.ReturnCards(Battle, hand, EndlessFate.HandLasts - snapshot.m_Time + handTaken, Take<Dictionary<Guid, int>>([]));
        World.Get<MechanicsData>(Hero).AdsReviveCount = Take(World.Get<MechanicsData>(Hero).AdsReviveCount);
        int choices = Take(0), reached = Take(0);
        experience.ChooseLater(Enumerable.Range(0, choices).Select(i => i < reached ? LevelUpType.Default : LevelUpType.EndlessProp));
        (EnableFullLevelUpSmartChoice, deals.Won) = (Take(EnableFullLevelUpSmartChoice), Take(deals.Won));
        OnExpChanged?.Invoke();
        OnCoinChanged?.Invoke();

        T Take<T>(T now) => snapshot.Receive(this, now);
    }

    void TakeAgain(BattleSnapshot snapshot)
    {
        foreach (IBattleSnapshotEvent gain in snapshot.m_BattleSnapshotEvents)
        {
            gain.Invoke(snapshot, this);
            Battle.Settle(); // some things count on what was there before them
        }
        foreach (BattleSnapshotWeaponDetail slot in snapshot.m_BattleWeaponDetails)
        {
            if (WeaponDictionary.Of(slot.m_Index, slot.m_WeaponGuid) is not { } weapon)
                continue;
            World.Get<KillData>(weapon.WeaponEntity).KillCount = slot.m_KillCount;
            World.Get<WeaponTime>(weapon.WeaponEntity).Timer = slot.m_WeaponTime; // or its kills by the second would be beyond belief
        }
    }
}
