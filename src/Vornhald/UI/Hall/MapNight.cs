namespace Vornhald.UI;

/// <summary>A night at a place and a tide, as the player may find it on the map.</summary>
sealed record MapNight(MapConfig Map, MapMode Mode)
{
    static readonly MapMode[] tides = [MapMode.Easy, MapMode.Normal, MapMode.Nightmare];

    readonly MapItemData? record = Account.Instance.MapData.GetMapItemData(Map.Guid);

    public string ModeName => UIComponent.Current.Texts.Get("EnumLabel", $"MapMode.{Mode}");
    public bool Exists => record != null && Map.GetEnemyGroupConfigAsset(Mode) != null;
    public bool IsOpen => record?.UnlockMode.HasFlag(Mode) == true;
    public bool IsWon => record?.HasWon(Mode) == true;
    public int BestSeconds => record?.BestSeconds(Mode) ?? 0;
    /// <summary>What the hero earns there beyond an ordinary night, in shares.</summary>
    public float MoreCoins => Map.GetEnemyGroupConfigAsset(Mode)?.GameLevelMechanicsEntry.CoinAddtionRatio ?? 0;
    /// <summary>The first tide here that is open and hasn't been won.</summary>
    public bool IsNext => IsOpen && !IsWon && Array.Find(tides, tide => !record!.HasWon(tide)) == Mode;
}
