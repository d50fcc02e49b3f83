using Vornhald.PlayerData;

namespace Tests.Battle.Director;

public sealed class SnapshotTests : IDisposable
{
    readonly TestApp app = new();

    [Fact]
    public void An_interrupted_battle_goes_on_as_it_was()
    {
        Content.Load<MapDatabase>();
        Account.Instance.IsCompleteBeginnerTutorial = true;
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>()!.Values[0]) { Steer = ScriptedPlayer.Fight };
        TimeLimitedReinforcementConfig help = Content.Load<TimeLimitedReinforcementDatabase>().Values[1];
        battle.Director.SelectTimeLimitedReinforcementConfig = help;
        battle.Enter(MapMode.Easy);
        battle.Play(30); // into the second round
        battle.Gains.GetWeapon(battle.Gains.GetNewWeaponList(1)[0]);
        foreach (WeaponDetail weapon in battle.Gains.WeaponDictionary)
        {
            foreach (PartBase part in battle.Gains.GetWeaponPartSelectList(weapon, 3))
                battle.Gains.AddPartItem(weapon, part);
        }
        battle.Gains.ModifyCoinWithOutAddition(EndlessDeals.LeastStake);
        battle.Battle.Get<EndlessDeals>().Sign(battle.Gains);
        battle.Gains.ModifyCoin(70);
        battle.Gains.MaxWeaponCount = 3;
        battle.Battle.Frame.Find<Vornhald.OuterSystem.LevelStatisticsSystem>()!.DeadCount = 2;
        PetFactory.CreateRandom(battle.Battle, 2, default);
        AirDropData prop = new(Database.Get<PropsDatabase>()!.Values[0].Guid, AirDropFrom.Default);
        Crates(battle).Drop(new AirDrop { AirDropData = prop }, new Vector2(30, 0));
        Assert.Equal(1, battle.Director.Round);
        battle.Director.SaveBattleSnapshot();
        string before = Describe(battle);
        new SaveComponent(app.Folder).BinarySave(BattleSnapshot.FileName, battle.Saved!);
        battle.Leave(); // the game ends

        BattleSnapshot saved = new SaveComponent(app.Folder).BinaryLoad<BattleSnapshot>(BattleSnapshot.FileName).Value!;
        Assert.True(saved.m_IsValid);
        battle.Resume(saved);
        Assert.Equal(before, Describe(battle));
        Assert.Equal([prop], Crates(battle).CreatePropList);
        Assert.Equal(2, battle.World.Query<Pet>().Count);
        Assert.Equal(help, battle.Director.SelectTimeLimitedReinforcementConfig);
        battle.Play(0.2f);
        Assert.Equal(2, battle.Director.Round); // the one that would have come next

        battle.Director.BattleFinish();
        Assert.False(battle.Saved!.m_IsValid);
        Assert.Empty(app.Logged);
    }

    static Vornhald.OuterSystem.AirDropSystem Crates(HeadlessBattle battle) =>
        battle.Battle.Frame.Find<Vornhald.OuterSystem.AirDropSystem>()!;

    static string Describe(HeadlessBattle battle)
    {
        HPData hp = battle.World.Get<HPData>(battle.Hero);
        return $"{battle.Director.Time:0.0} s, level {battle.Gains.Level}, {battle.Gains.Exp} and {battle.Gains.Coin} coins, "
            + $"{battle.Battle.Get<EndlessDeals>().Stake} at stake, room for {battle.Gains.MaxWeaponCount} weapons, "
            + $"fallen {battle.Battle.Frame.Find<Vornhald.OuterSystem.LevelStatisticsSystem>()!.DeadCount} times, "
            + $"{hp.Hp.CurrentValue:0.0} of {hp.Hp.MaxValue.Value:0.0}: " + string.Join("; ", battle.Gains.WeaponDictionary.Select(weapon =>
                $"{weapon.WeaponConfig.Name} {battle.World.Get<KillData>(weapon.WeaponEntity).KillCount} kills "
                + string.Join(' ', weapon.WeaponParts.Concat<PartBase>(weapon.BlessParts).Select(static part => part.Name))
                + $" {battle.World.Get<EquipmentData>(weapon.WeaponEntity).ColdDown.Value:0.00}"));
    }

    public void Dispose()
    {
        Account.Instance.IsCompleteBeginnerTutorial = false; // other tests share the account
        BattleContext.Current?.Dispose();
        app.Dispose();
    }
}
