namespace Vornhald.Game;

/// <summary>A second copy of the progress, which the account services keep.</summary>
public sealed class ProgressCopies(GameHost game)
{
    /// <summary>The copy that they are known to have, the one that was fetched last, and the one that is on its way to them.</summary>
    public const string CopiedFile = "AccountCloudSave", FetchedFile = "AccountCloudSaveTemp", SentFile = "AccountCloudSaveSent";
    const string CopyFolderKey = "CopyFolder", UploadKey = "EnableAutoUpload", KnownKey = "KnownCopies", BehindKey = "CopyIsBehind",
        TakenKey = "CopyBeingTaken";
    const int MostKnown = 20;

    /// <summary>Where the built-in services keep copies. A folder that the player synchronises joins his computers.</summary>
    public string CopyFolder
    {
        get => Preferences.Get(CopyFolderKey, game.Private("Copies"));
        set => Preferences.Set(CopyFolderKey, value);
    }

    /// <summary>Whose copies the services keep: this computer's, or those of a phone that was named.</summary>
    public string ClientId
    {
        get => Preferences.Get("ClientId", game.DeviceId);
        set
        {
            Preferences.Set("ClientId", value);
            CopyOwner = ""; // there may be a copy of another progress, and nothing takes its place unasked
        }
    }

    /// <summary>The progress has a copy, which is renewed after every night.</summary>
    public bool IsCopied => Account.HasInstance && CopyOwner is { Length: > 0 } owner && owner == Account.Instance.UserId;

    /// <summary>Whose copy is renewed, by his own id. Whoever begins anew here leaves that of the one before him alone.</summary>
    string CopyOwner
    {
        get
        {
            if (Preferences.Get(UploadKey, 0) != 0) // as older games noted it
                CopyOwner = OwnerOf(CopiedFile);
            return Preferences.Get(UploadKey, "");
        }
        set => Preferences.Set(UploadKey, value);
    }

    Preferences Preferences => game.Preferences;
    SaveComponent Save => game.Save;

    string OwnerOf(string file) => Save.BinaryLoad<Account>(file).Value?.UserId ?? "";

    /// <summary>The last night isn't in it.</summary>
    public bool IsBehind
    {
        get => Preferences.Get(BehindKey, 0) != 0;
        private set => Preferences.Set(BehindKey, value ? 1 : 0);
    }

    bool isTold;

    /// <summary>True when it is as new as the progress. That it can't be reached is told once.</summary>
    internal async Task<bool> RenewCopy()
    {
        IsBehind = true; // the game may end on the way
        bool? isElsewhere = await IsCopyElsewhere();
        bool isRenewed = isElsewhere == false && await UploadSave();
        IsBehind = !isRenewed && isElsewhere != true; // else the tavern asks which of the two counts
        if (IsBehind && !isTold)
            RightTips.ShowTips(Ls("CloudSave.NotRenewed"));
        isTold = IsBehind;
        return isRenewed;
    }

    /// <summary>
    /// Another computer has gone on, or somebody else's progress lies there: then nothing takes its place unasked. Null when
    /// nobody answers.
    /// </summary>
    public async Task<bool?> IsCopyElsewhere()
    {
        var newest = new Newest();
        if (!await game.AccountServices.CloudSaveDownloadWithSign(ClientId, GameHost.GameId, newest, game.DeviceId))
            return newest.Fault == CloudCode.NoSave ? false : null;
        if (newest.Save.Length == 0)
            return false;
        try
        {
            Save.Write(FetchedFile, newest.Save);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The copy can't be looked at: {error.Message}");
            return null;
        }
        return Account.HasInstance && Save.BinaryLoad<Account>(FetchedFile).Value is { } copy && !IsOwn(copy, Account.Instance);
    }

    /// <summary>
    /// The copy that was fetched last is of this progress, and was made or taken here: what is played here goes on from it. When
    /// it was made says nothing, for two computers may have two clocks.
    /// </summary>
    public bool IsOwn(Account copy, Account here) => copy.UserId == here.UserId
        && (new[] { CopiedFile, SentFile, GameHost.AccountFile }.Any(known => Save.AreEqual(FetchedFile, known)) || Known.Contains(Save.MarkOf(FetchedFile)));

    /// <summary>The marks of those that were made or taken here. A storage may lose the last ones, and bring an older one again.</summary>
    string[] Known => Preferences.Get(KnownKey, "").Split(' ');

    void Remember(string file) => Preferences.Set(KnownKey, string.Join(' ', Known.Append(Save.MarkOf(file)).TakeLast(MostKnown)));

    sealed class Newest : ICloudLoad
    {
        public byte[] Save { get; private set; } = [];
        public long Fault { get; private set; }
        void ICloudLoad.OnDownloadStart() { }
        void ICloudLoad.OnDownloadSuccess(byte[] downLoadedData) => Save = downLoadedData;
        void ICloudLoad.OnDownloadFailed(long code) => Fault = code;
    }

    /// <summary>Copies the progress, which goes on by itself from now on.</summary>
    public async Task<bool> UploadSave(ICloudSave? saveCb = null)
    {
        game.SaveAccount();
        try
        {
            Save.Copy(GameHost.AccountFile, SentFile); // the progress goes on meanwhile
            Remember(SentFile);
            IsBehind = true; // until it has arrived
            CopyOwner = Account.HasInstance ? Account.Instance.UserId : OwnerOf(SentFile);
            if (!await game.AccountServices.CloudSaveUploadWithSign(ClientId, GameHost.GameId, Save.FileOf(SentFile), saveCb, game.DeviceId))
                return false;
            Save.Copy(SentFile, CopiedFile);
            IsBehind = false;
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The progress can't be copied: {error.Message}");
            saveCb?.OnUploadFailed(CloudCode.NoFile);
            return false;
        }
    }

    /// <summary>The copy takes the place of the progress here, which is set aside. Whoever was playing begins at the title.</summary>
    public async Task UseCopy()
    {
        bool wasPlaying = Account.HasInstance;
        if (wasPlaying)
        {
            game.Forms.CloseAll(); // some save as they close: that is still the progress that was played
            game.Forms.ReleaseAll();
            game.UnloadHall();
            Account.LoadSave(null);
        }
        string? fault = null;
        try
        {
            TakeCopy();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The copy can't take the place of the progress: {error.Message}");
            fault = Faults.InWords(error);
        }
        if (wasPlaying)
        {
            game.PlayMusic("event:/BGM/Title");
            await game.Forms.OpenAsync<TitleUIForm>();
        }
        if (fault != null)
            await Dialogs.Tell(Ls("Warning"), Ls("CloudSave.NotTaken", fault));
    }

    /// <summary>The night that the progress was in the middle of goes with it. Where no progress is left, the night still waits for him.</summary>
    void TakeCopy()
    {
        bool isReplaced = Save.BinaryLoad<Account>(GameHost.AccountFile).Value != null;
        Save.SetAside(GameHost.AccountFile);
        if (isReplaced)
        {
            Save.SetAside(BattleSnapshot.FileName);
            Preferences.Set(TakenKey, Save.MarkOf(FetchedFile));
        }
        Save.Copy(FetchedFile, GameHost.AccountFile);
        if (isReplaced)
            FinishTaking();
        else
            MakeOwn();
        game.AccountServices.ResetLoadInterval(ClientId, "").Forget();
    }

    /// <summary>
    /// The night is given up only when the copy has found room. Asked again before anybody plays, as the game may have ended
    /// between the two.
    /// </summary>
    internal void FinishTaking()
    {
        if (Preferences.Get(TakenKey, "") is not { Length: > 0 } taken)
            return;
        if (Save.Exists(GameHost.AccountFile) && Save.MarkOf(GameHost.AccountFile) == taken)
        {
            game.Stage.ForgetNight();
            MakeOwn();
        }
        Preferences.Set(TakenKey, "");
    }

    void MakeOwn()
    {
        Remember(GameHost.AccountFile);
        CopyOwner = OwnerOf(GameHost.AccountFile);
        IsBehind = false;
    }
}
