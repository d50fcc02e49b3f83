namespace Vornhald.Game;

// A second copy of the progress, which the account services keep.
public sealed partial class GameHost
{
    /// <summary>How the services call this game.</summary>
    public const string GameId = "Vornhald";
    /// <summary>The copy that they are known to have, the one that was fetched last, and the one that is on its way to them.</summary>
    public const string CopiedFile = "AccountCloudSave", FetchedFile = "AccountCloudSaveTemp", SentFile = "AccountCloudSaveSent";
    const string CopyFolderKey = "CopyFolder", UploadKey = "EnableAutoUpload";

    /// <summary>Where the built-in services keep copies. A folder that the player synchronises joins his computers.</summary>
    public string CopyFolder
    {
        get => Preferences.Get(CopyFolderKey, Private("Copies"));
        set => Preferences.Set(CopyFolderKey, value);
    }

    /// <summary>Whose copies the services keep: this computer's, or those of a phone that was named.</summary>
    public string ClientId
    {
        get => Preferences.Get("ClientId", DeviceId);
        set
        {
            Preferences.Set("ClientId", value);
            IsCopied = false; // there may be a copy of another progress, and nothing takes its place unasked
        }
    }

    /// <summary>The progress has a copy, which is renewed after every night.</summary>
    public bool IsCopied { get => Preferences.Get(UploadKey, 0) != 0; private set => Preferences.Set(UploadKey, value ? 1 : 0); }

    /// <summary>Also copies the progress, if the player has begun to.</summary>
    public void AutoCheckSaveAndUpload()
    {
        SaveAccount();
        if (IsCopied)
            UploadSave().Forget();
    }

    /// <summary>From now on it goes on by itself.</summary>
    public async Task<bool> UploadSave(ICloudSave? saveCb = null)
    {
        IsCopied = true;
        SaveAccount();
        Save.Copy(AccountFile, SentFile); // the progress goes on meanwhile
        if (!await AccountServices.CloudSaveUploadWithSign(ClientId, GameId, Save.FileOf(SentFile), saveCb, DeviceId))
            return false;
        Save.Copy(SentFile, CopiedFile);
        return true;
    }

    /// <summary>The copy takes the place of the progress here, which is set aside. Whoever was playing begins at the title.</summary>
    public async Task UseCopy()
    {
        Save.SetAside(AccountFile);
        if (Save.Exists(BattleSnapshot.FileName))
        {
            // The night that it was in the middle of goes with it.
            Save.SetAside(BattleSnapshot.FileName);
            Save.BinarySave(BattleSnapshot.FileName, new BattleSnapshot());
        }
        Save.Copy(FetchedFile, AccountFile);
        Save.Copy(FetchedFile, CopiedFile);
        IsCopied = true;
        AccountServices.ResetLoadInterval(ClientId, "").Forget();
        if (!Account.HasInstance)
            return;
        Account.LoadSave(null); // nothing may save what was played before over it
        Forms.CloseAll();
        Forms.ReleaseAll();
        UnloadHall();
        PlayMusic("event:/BGM/Title");
        await Forms.OpenAsync<TitleUIForm>();
    }
}
