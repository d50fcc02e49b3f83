namespace Vornhald.UI;

/// <summary>A night at a place and a tide, as the player may find it on the map.</summary>
public sealed record MapNight(MapConfig Map, MapMode Mode)
{
    static readonly MapMode[] tides = [MapMode.Easy, MapMode.Normal, MapMode.Nightmare];

    readonly MapItemData? record = Account.Instance.FindPlace(Map.Guid);

    public string ModeName => UIComponent.Current.Texts.Get("EnumLabel", $"MapMode.{Mode}");
    public bool Exists => record != null && Map.GetEnemyGroupConfigAsset(Mode) != null;
    public bool IsOpen => record?.UnlockMode.HasFlag(Mode) == true;
    public bool IsWon => record?.HasWon(Mode) == true;
    public int BestSeconds => record?.BestSeconds(Mode) ?? 0;
    /// <summary>What the hero earns there beyond an ordinary night, in shares.</summary>
    public float MoreCoins => Map.GetEnemyGroupConfigAsset(Mode)?.GameLevelMechanicsEntry.CoinAddtionRatio ?? 0;
    /// <summary>The first tide here that is open and hasn't been won.</summary>
    public bool IsNext => IsOpen && !IsWon && Array.Find(tides, tide => !record!.HasWon(tide)) == Mode;

    /// <summary>Of all nights that are open and haven't been won, the first one at the lowest tide. None when all are won.</summary>
    public static MapNight? FindLowest(IEnumerable<MapConfig> maps) => tides.SelectMany(tide => maps.Select(map => new MapNight(map, tide)))
        .FirstOrDefault(static night => night is { Exists: true, IsNext: true });

    /// <summary>What makes it open.</summary>
    public string WayThere => Ls(Mode == MapMode.Normal ? "Map.Closed.Normal" : "Map.Closed");

    /// <summary>What it is like, and what the first victory pays.</summary>
    public string Words => IsWon || Map.CompletionReward.GetValueOrDefault(Mode) is not { } reward ? Ls($"Map.Mode.{Mode}")
        : reward is MapRewardConfig ? Ls("Map.FirstWinOpens", Ls($"Map.Mode.{Mode}"), reward.GetFullName(UIComponent.Current.Texts).WithinSentence())
        : Ls("Map.FirstWinPays", Ls($"Map.Mode.{Mode}"), GiftLine.Named(reward, reward.GetCount()));

    /// <summary>The hero goes out, unless he thinks better of it.</summary>
    /// <param name="leave">Closes whatever the night was chosen on.</param>
    public async Task Enter(Func<Task> leave)
    {
        if (Account.Instance.ActivityData.FindNight(Map.Guid) is { IsOn: false })
        {
            RightTips.ShowTips(Ls("Festival.NightOver"));
            return;
        }
        Sounds.Play("event:/UI/Effect/EnterGame");
        await TimeLimitedReinforcementUIForm.Offer(async () =>
        {
            await leave();
            Report(Map, Mode);
            if (GameHost.Current.Hall is { } hall)
                await hall.Walker.DragIn();
            await Transition.Show();
            await GameHost.Current.EnterBattle(Map, Mode);
            await Transition.Hide();
            if (Mode == MapMode.Endless && !Account.Instance.HasEnterEndlessMode)
            {
                Account.Instance.HasEnterEndlessMode = true;
                RightTips.Tell(Ls("FirstEnterEndlessTip"));
            }
        }, Mode, Map);
    }

    public static void Report(MapConfig map, MapMode mode) => GameHost.Current.Analytics.Track("dungeon_start",
        ("dungeon_mode", $"{mode}"), ("dungeon_id", map.Name.Key),
        ("hero_name", Account.Instance.CurrentHero?.Name.Key),
        ("strengthen", GameHost.Current.Stage.Director.SelectTimeLimitedReinforcementConfig?.Name.Key ?? ""));
}
