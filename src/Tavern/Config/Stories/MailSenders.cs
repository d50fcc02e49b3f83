namespace Vornhald.Config;

public sealed class MailSenderConfig : LocSerializedConfig
{
    /// <summary>The key by which mails name their sender.</summary>
    public string KeyName = "";
    public AssetRef IconReference;
}

public sealed class MailSenderDatabase : SerializedDatabase<MailSenderConfig>
{
    public MailSenderConfig? FindByKey(string keyName) => Source.Find(sender => sender.KeyName == keyName);
}
