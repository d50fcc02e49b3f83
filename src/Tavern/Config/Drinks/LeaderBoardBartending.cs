namespace Vornhald.Config;

/// <summary>A drink that wild watches pour for everybody.</summary>
public abstract class BaseLeaderBoardBartendingConfig : BaseSerializedConfig
{
    /// <summary>The drink as it would stand in the account if the player had mixed it.</summary>
    public abstract BartendPossessEffectData ConvertToBartendPossessEffectData();
}

/// <summary>A drink mixed by a recipe.</summary>
public sealed class LeaderBoardBartendingFormulaConfig : BaseLeaderBoardBartendingConfig
{
    [Needed] public Guid FormulaGuid;

    public override BartendPossessEffectData ConvertToBartendPossessEffectData() => new() { Guid = FormulaGuid, isFormula = true };
}

/// <summary>A mixture that nobody has a recipe for.</summary>
public sealed class LeaderBoardBartendingEffectItemGroupConfig : BaseLeaderBoardBartendingConfig
{
    public string Comment = "";
    public List<BartendingEffectItemParam> EffectLevelList = [];

    public override BartendPossessEffectData ConvertToBartendPossessEffectData() => new()
    {
        LevelDic = (from library in Database.Get<BartendingEffectLibraryDatabase>().Values
                    from item in library.BartendingEffectItemDatas
                    join wanted in EffectLevelList on item.Guid equals wanted.Guid
                    let isGood = library.EffectLibraryType is not (EffectLibraryType.Negative or EffectLibraryType.LeaderBoardNegative)
                    select (item.Guid, KeyValuePair.Create(wanted.Index + 1, isGood))).ToDictionary(),
    };
}

/// <summary>An effect, and its level counted from 0.</summary>
public struct BartendingEffectItemParam
{
    public Guid Guid;
    public int Index;
}

public sealed class LeaderBoardBartendingDatabase : SerializedDatabase<BaseLeaderBoardBartendingConfig>;
