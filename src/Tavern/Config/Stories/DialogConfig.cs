namespace Vornhald.Config;

/// <summary>What a guest of the hall has to say on which occasion.</summary>
public sealed class DialogConfig : LocSerializedConfig
{
    /// <summary>The guest's name in the hall.</summary>
    public string Key = "";
    /// <summary>How he looks there, unless the player has dressed him.</summary>
    public AssetRef Figure;
    public ConfigRef<Flowchart> FirstDialog;
    public List<ConfigRef<Flowchart>> VictoryList = [], DefeatList = [], NewWeaponList = [], NewPartList = [], GetAchievementList = [], LogInList = [],
        ChatList = [];
    public List<ActivityDialogConfig> ActivityList = [];

    /// <summary>A hero of the player wears what was chosen for him, on his chair and when he speaks.</summary>
    public AssetRef Look
    {
        get
        {
            HeroConfig? hero = Content.Heroes.Values.Find(hero => hero.HeroSkinConfigs.Exists(skin => skin.Figure == Figure));
            return hero != null && Account.Instance.HeroData.GetHeroItemData(hero.Guid) is { } own ? hero.FindSkin(own.SkinGuid)?.Figure ?? Figure : Figure;
        }
    }

    public List<ConfigRef<Flowchart>> GetDialogList(DialogType type) => type switch
    {
        DialogType.Victory => VictoryList,
        DialogType.Defeat => DefeatList,
        DialogType.UnlockWeapon => NewWeaponList,
        DialogType.UnlockPart => NewPartList,
        DialogType.GetAchievement => GetAchievementList,
        DialogType.LogIn => LogInList,
        DialogType.Chat => ChatList,
        _ => [FirstDialog],
    };

    public List<ConfigRef<Flowchart>>? GetActivityDialogList(Guid activity) =>
        ActivityList.Find(entry => entry.ActivityGuid == activity) is { DialogList.Count: > 0 } entry ? entry.DialogList : null;
}

public sealed class ActivityDialogConfig
{
    public Guid ActivityGuid;
    public ConfigRef<Flowchart> FirstDialog;
    public List<ConfigRef<Flowchart>> DialogList = [];
}

public sealed partial class DialogDatabase : SerializedDatabase<DialogConfig>
{
    public DialogConfig? FindByKey(string key) => Source.Find(dialog => dialog.Key == key);
}
