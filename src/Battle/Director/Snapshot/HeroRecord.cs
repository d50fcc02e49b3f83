namespace Vornhald.Battle.Director;

/// <summary>
/// How the hero stands, and what he has done, in a snapshot and out of it. What has a field of its own there is older than
/// <see cref="GoesOnAttribute"/>, and players' files know it so; whatever is new only bears that.
/// </summary>
static class HeroRecord
{
    /// <summary>Whether he is in a frenzy that will end, and so doesn't outlast the battle.</summary>
    static bool IsFrenzied(BattleContext battle) =>
        battle.World.Has<FanaticismStatus>(battle.Hero) && !battle.Services.EnemySpawn.LiquorData.FanaticismForever;

    public static void Write(BattleContext battle, BattleSnapshot snapshot)
    {
        (World world, Entity hero) = (battle.World, battle.Hero);
        snapshot.m_HeroPos = battle.Services.CenterControlComponent.PlayerPosProp;
        HPData life = world.Get<HPData>(hero);
        if (IsFrenzied(battle)) // one that never ends leaves his hit points alone
            life.ModifyMaxValue(ratio: true, -FanaticismStatus.Bonus); // for whoever goes home now
        (snapshot.m_Hp, snapshot.m_MaxHp) = (Math.Min(life.Hp.CurrentValue, life.Hp.MaxValue.Value), life.Hp.MaxValue.Value);
        snapshot.m_TmpHp = life.CurTmpHp;
        snapshot.m_LostAir = world.TryGet(hero, out LimitData air) ? battle.Services.Resources.LimitMaxValue - air.Value : 0;
        snapshot.m_SpareAir = world.TryGet(hero, out EmergencyOxygen supply) ? supply.Count : 0;
        snapshot.m_TotalHit = world.Get<DefenseData>(hero).TotalHit;
        MechanicsData rules = world.Get<MechanicsData>(hero);
        (snapshot.m_ReviveCount, snapshot.m_RefreshWeaponCount, snapshot.m_Rules) = (rules.ReviveCount, rules.RefreshWeaponCount, rules);
        if (world.TryGet(hero, out ParkourState run))
            (snapshot.m_RunTimer, snapshot.m_RunLead, snapshot.m_Hp) = (run.Timer, run.LeadDistance, run.IsCaught ? 0 : snapshot.m_Hp);
        FanaticismData frenzy = world.Get<FanaticismData>(hero);
        (snapshot.m_FanaticismStatusColdDown, snapshot.m_FanaticismStatusTotalTime) = (frenzy.ColdDownTimer, frenzy.FanaticismTotalTimer);
        (snapshot.m_Frenzy, snapshot.m_FrenzyHp) = IsFrenzied(battle)
            ? (world.Get<FanaticismStatus>(hero).Timer, world.Get<HPData>(hero).Hp.CurrentValue) : default;
        snapshot.m_Healing = [];
        foreach (RestoreHpEvent healing in world.Get<Buf<RestoreHpEvent>>(hero).Span)
        {
            if (healing.RestoreType == RestoreType.Continuous)
                snapshot.m_Healing.Add(new(healing.Value, healing.Timer));
        }
        snapshot.m_Shields = world.TryGet(hero, out FormerShields former) ? former.Hp : 0;
        if (world.TryGet(hero, out Buf<ShieldEvent> shields))
        {
            foreach (ShieldEvent layer in shields.Span)
                snapshot.m_Shields += layer.Hp;
        }
        snapshot.m_HeroValues = world.Has<Dead>(hero) ? null : UnitMemory.Of(world, hero); // who gets up again is whole
    }

    public static void WriteDeeds(BattleContext battle, NightDeeds deeds)
    {
        (World world, Entity hero) = (battle.World, battle.Hero);
        NightLedger kills = battle.Frame.Find<NightLedger>()!;
        (deeds.Kills, deeds.Deaths, deeds.KilledKinds) = (kills.KillEnemyCount, kills.DeadCount, new(kills.KillEnemyTypeDic));
        deeds.Damage = battle.Frame.Find<DamageSystem>()!.TotalDamage;
        (deeds.TotalExp, deeds.HasRecord, deeds.UsedProps) = (battle.Gains.TotalExp, battle.Gains.HasCd, battle.Frame.Find<Crates>()!.UsedPropList);
        deeds.Stake = battle.Get<EndlessDeals>().Stake;
        world.TryGet(hero, out DefenseData defense);
        (deeds.Hits, deeds.Defence) = (defense.Hits, defense.Defense);
        world.TryGet(hero, out MoveData way);
        (deeds.Way, deeds.LongestStop, deeds.HasRested) = (way.Way, way.MaxStopTime, way.AchievementFlag);
        world.TryGet(hero, out Player player);
        // The wages of a whole night aren't worth more because it ended in a frenzy.
        (deeds.CoinAddition, deeds.PrestigeAddition) = (player.CoinAddition.Value - (IsFrenzied(battle) ? FanaticismStatus.Bonus : 0),
            player.PrestigeAddition.Value);
        deeds.HpRecovery = world.Get<HPData>(hero).HpRecovery;
        bool isCaught = world.TryGet(hero, out ParkourState run) && run.IsCaught;
        Entity killer = isCaught ? world.Query<ParkourEnemy>().ToList().FirstOrDefault() : world.TryGet(hero, out Dead fall) ? fall.Killer : Entity.Null;
        deeds.HasDrowned = world.Has<Dead>(hero) && killer.IsNull && world.TryGet(hero, out LimitData air) && air.Value < 0;
        deeds.HasLetGo = world.Has<Dead>(hero) && killer.IsNull && !deeds.HasDrowned && battle.Night?.Undertow.HasHim == true;
        deeds.Foe = !isCaught && !world.Has<Dead>(hero) || deeds.HasDrowned || deeds.HasLetGo ? Guid.Empty
            : world.TryGet(killer, out Enemy foe) ? Content.Enemies.Values[foe.Index].Guid : deeds.Foe; // who may be gone by now
    }

    public static void Read(BattleContext battle, BattleSnapshot snapshot)
    {
        (World world, Entity hero) = (battle.World, battle.Hero);
        HeroFactory.PutAt(battle, hero, snapshot.m_HeroPos);
        NightDeeds deeds = snapshot.m_Deeds;
        world.Get<MoveData>(hero) = new MoveData
        {
            LastPos = new Vector3(snapshot.m_HeroPos, 0), // he hasn't walked here
            Way = deeds.Way, TotalMoveX = deeds.Way, MaxStopTime = deeds.LongestStop, AchievementFlag = deeds.HasRested,
            HasWalked = deeds.Way > 0, // older nights don't tell it apart
        };
        ref HPData life = ref world.Get<HPData>(hero);
        if (snapshot.m_MaxHp > 0)
            life.Hp.MaxValue.BasicValue *= snapshot.m_MaxHp / life.Hp.MaxValue.Value; // soup and pets have raised it, too
        (life.Hp.CurrentValue, life.CurTmpHp) = (snapshot.m_Hp > 0 ? snapshot.m_Hp : 1, snapshot.m_TmpHp);
        if (snapshot.m_LostAir != 0) // a bubble gives more than he can hold by himself
        {
            // Whoever was drowning has a second to get out first.
            world.Put(hero, new LimitData { Value = Math.Max(0, battle.Services.Resources.LimitMaxValue - snapshot.m_LostAir), Timer = 1 });
            if (world.Has<EmergencyOxygen>(hero))
                (world.Get<EmergencyOxygen>(hero).Count, world.Get<EmergencyOxygen>(hero).IsReady) = (snapshot.m_SpareAir, snapshot.m_SpareAir > 0);
        }
        if (world.Has<KillToGetTempHp>(hero))
            world.Get<KillToGetTempHp>(hero).Timer = 0; // else what he has learnt would end the loan at once
        (world.Get<DefenseData>(hero).TotalHit, world.Get<DefenseData>(hero).Hits) = (snapshot.m_TotalHit, deeds.Hits);
        if (world.TryGet(hero, out StillState seat) && seat.Time > 0) // he has sat through some of it already
            world.Get<StillState>(hero).Time = Math.Max(0, seat.Time - snapshot.m_Time);
        ref MechanicsData rules = ref world.Get<MechanicsData>(hero);
        (rules.ReviveCount, rules.RefreshWeaponCount) = (snapshot.m_ReviveCount, snapshot.m_RefreshWeaponCount);
        if (snapshot.m_Rules.MaxAdsReviveCount > 0) // else it is older than they are; help may last longer than its time
            (rules.EnemyAtkAddRatio, rules.LentReviveCount) = (snapshot.m_Rules.EnemyAtkAddRatio, snapshot.m_Rules.LentReviveCount);
        if (world.Has<ParkourState>(hero) && snapshot.m_RunTimer > 0)
            (world.Get<ParkourState>(hero).Timer, world.Get<ParkourState>(hero).LeadDistance) = (snapshot.m_RunTimer, snapshot.m_RunLead);
        ref FanaticismData frenzy = ref world.Get<FanaticismData>(hero);
        (frenzy.ColdDownTimer, frenzy.FanaticismTotalTimer) = (snapshot.m_FanaticismStatusColdDown, snapshot.m_FanaticismStatusTotalTime);
        if (snapshot.m_Frenzy > 0 && !world.Has<FanaticismStatus>(hero))
        {
            FanaticismStatus.Strengthen(ref world.Get<Player>(hero), ref world.Get<HPData>(hero), 1);
            world.Get<HPData>(hero).Hp.CurrentValue = Math.Max(1, snapshot.m_FrenzyHp);
            world.Put(hero, new FanaticismStatus(snapshot.m_Frenzy));
            battle.Events.Raise(new FanaticismAction(true));
        }
        foreach (Vector2 healing in snapshot.m_Healing)
            world.Get<Buf<RestoreHpEvent>>(hero).Add(new(healing.X, RestoreType.Continuous, healing.Y));
        if (snapshot.m_Shields > 0)
            world.Put(hero, new FormerShields(snapshot.m_Shields));
        UnitMemory.Return(world, hero, snapshot.m_HeroValues);
    }
}
