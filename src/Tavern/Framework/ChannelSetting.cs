namespace Vornhald.Framework;

/// <summary>What differs between the places where the game is sold. It stands in content/config/channel.json.</summary>
public sealed class ChannelSetting
{
    public string Channel = "desktop";
    /// <summary>The player may choose the language; else it is the one of this code.</summary>
    public bool Localization = true;
    public string LocCode = "en";
    /// <summary>The settings offer to redeem gift codes, and to delete the save.</summary>
    public bool CdKey, DeleteSave;
    /// <summary>Copies of the progress belong to a phone, not to this computer.</summary>
    public bool PhoneLogin;
    /// <summary>The hall's menu shows what else the makers recommend.</summary>
    public bool Recommendations;
    /// <summary>Where players write what they think of the game. Without it nobody is asked.</summary>
    public string ReviewPage = "";
    /// <summary>The server that tells what the newest version consists of.</summary>
    public string ModuleServer = "";
    /// <summary>Screens of the first edition that this one has, by the names of their classes.</summary>
    public List<string> FormerScreens = [];
    /// <summary>Days change by the computer's clock, and the debug windows are there.</summary>
    public bool BuildForTest;

    public static ChannelSetting Current => Edition ?? Database.Get<ChannelSetting>() ?? new ChannelSetting();

    /// <summary>Lets this thread's game be another edition, for tests.</summary>
    internal static ChannelSetting? Edition { get => edition; set => edition = value; }
    [ThreadStatic] static ChannelSetting? edition;

    /// <summary>Reads the switches before the rest of the content is there. What is wrong with them is told with the rest.</summary>
    public static ChannelSetting Load(string contentFolder)
    {
        string file = Path.Combine(contentFolder, "config", "channel.json");
        try
        {
            return File.Exists(file) ? GameContent.Reader.Read<ChannelSetting>(file) : new ChannelSetting();
        }
        catch (ConfigException)
        {
            return new ChannelSetting();
        }
    }
}
