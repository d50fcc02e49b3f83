namespace Vornhald.UI;

// What testers change in a running battle: weapons, waves, supplies, curses, fate, and its rules.
static partial class DebugActions
{
    const int Plenty = 999;

    static string Name(LocalizedString text) => text.Of(UIComponent.Current.Texts);

    static IEnumerable<DebugAction> InBattle(BattleContext battle) =>
        [.. Rules(battle), .. Views, .. Weapons(battle.Gains), .. Waves(), .. Supplies(battle), .. Fates(battle)];

    static DebugAction Switch(string label, Func<bool> isOn, Action<bool> set) => new("Rules of this battle", label, () => set(!isOn()), isOn);

    static IEnumerable<DebugAction> Rules(BattleContext battle) =>
    [
        Switch("Nothing hurts", () => battle.World.Has<LockHp>(battle.Hero), on =>
        {
            if (on)
                battle.World.Put(battle.Hero, new LockHp { Time = MathUtility.Infinity });
            else
                battle.World.Remove<LockHp>(battle.Hero);
        }),
        Switch("No experience", () => battle.Gains.ExpRatio == 0, on => battle.Gains.ExpRatio = on ? 0 : 1),
        Switch("Chests stay where they are", () => Hands(battle).DontClaimTreasure, on => Hands(battle).DontClaimTreasure = on),
        Switch("Refreshes and revivals without end", () => battle.World.Get<MechanicsData>(battle.Hero).FreshCount >= Plenty, on =>
        {
            ref MechanicsData rules = ref battle.World.Get<MechanicsData>(battle.Hero);
            rules.FreshCount = rules.ReviveCount = rules.MaxReviveCount = on ? Plenty : 1;
            EndlessBossStoreUIForm.EnableInfiniteRefresh = on;
        }),
        Switch("Outlines of bodies", () => ColliderOutlines.Shown, static on => ColliderOutlines.Shown = on),
    ];

    static ClaimSystem Hands(BattleContext battle) => battle.Frame.Find<ClaimSystem>()!;

    static IEnumerable<DebugAction> Views =>
        Choices("How far one sees", [12, 24, 36, 60], static () => (int)Game.Stage.Camera.Size, static size => Game.Stage.Camera.Size = size);

    /// <summary>Each changes what can be done next, so the window is filled anew.</summary>
    static DebugAction Arm(string group, string label, Action run) => new(group, label, () =>
    {
        run();
        UIComponent.Current.Get<DataDebugWindow>()?.Fill();
    });

    static IEnumerable<DebugAction> Weapons(HeroGains gains)
    {
        foreach (WeaponDetail held in gains.WeaponDictionary.ToArray())
        {
            string name = $"{held.Index + 1}. {Name(held.WeaponConfig.Name)}";
            yield return Arm(name, "Take it away", () => gains.LoseWeapon(held));
            foreach (WeaponEvoType form in Enum.GetValues<WeaponEvoType>())
            {
                if (held.WeaponConfig.GetSuperEquipmentConfig(form) is { } evolved)
                    yield return new(name, $"{form}: {Name(evolved.Name)}", () => gains.EvoWeapon(held, form, evolved));
            }
            foreach (PartConfig part in gains.PartsOf(held.WeaponConfig))
                yield return new(name, Name(part.Name), () => gains.AddPartItem(held, new WeaponPart(part)));
        }
        foreach (WeaponConfig weapon in Content.Weapons.Values)
            yield return Arm("One more weapon", Name(weapon.Name), () => gains.GetWeapon(weapon));
    }

    static IEnumerable<DebugAction> Waves()
    {
        EnemySpawnComponent director = Game.Stage.Director;
        if (Game.Stage.MapConfig?.GetEnemyGroupConfigAsset(director.MapMode, director.EndlessLoopRound) is not { } waves)
            return [];
        return waves.EnemyGroupConfigs.Concat<BaseEnemyGroupConfig>(waves.AsyncEnemyGroupConfigs).Select((wave, i) =>
            new DebugAction("Waves", wave.Comment is { Length: > 0 } comment ? comment : $"Wave {i + 1}",
                () => director.Send(wave)));
    }

    static IEnumerable<DebugAction> Supplies(BattleContext battle) => Content.Props.Values.Select(prop =>
        new DebugAction("Supplies", Name(prop.Name), () =>
        {
            Vector2 place = battle.World.Get<Translation>(battle.Hero).XY;
            battle.Events.Raise(new OnClaimAirDropPropsEvent(new AirDropData(prop.Guid, AirDropFrom.Activity), new Vector3(place, 0)));
        }));

    static IEnumerable<DebugAction> Fates(BattleContext battle)
    {
        foreach (CurseEntryConfig curse in Database.Get<CurseDataBase>().Values)
            yield return new("Curses", Name(curse.Desc), () => battle.Get<EndlessFate>().Lay(battle, [curse]));
        yield return new("Curses", "Lift them all", Game.Stage.Director.LiftCurses);
        foreach (FateCardEntryConfig card in Database.Get<FateCardDatabase>().Values.SelectMany(static group => group.All))
            yield return new("Fate cards", Name(card.Desc), () => battle.Get<EndlessFate>().TakeCards(battle, [card]));
        yield return new("Fate cards", "Put them back", () => battle.Get<EndlessFate>().DropCards(battle));
    }
}
