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
    /// <summary>Days change by the computer's clock, and the debug windows are there.</summary>
    public bool BuildForTest;

    public static ChannelSetting Current => Database.Get<ChannelSetting>() ?? new ChannelSetting();

    /// <summary>Before the rest of the content is there. What is wrong with it is told with the rest.</summary>
    public static ChannelSetting Load(string contentFolder)
    {
        string file = Path.Combine(contentFolder, "config", "channel.json");
        try
        {
            return File.Exists(file) ? Catalogue.Reader([]).Read<ChannelSetting>(file) : new ChannelSetting();
        }
        catch (ConfigException)
        {
            return new ChannelSetting();
        }
    }
}
