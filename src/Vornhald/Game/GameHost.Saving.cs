namespace Vornhald.Game;

// The progress on the disk, and what the player hears when it doesn't get there.
public sealed partial class GameHost
{
    const int AboveAll = 10_000;
    /// <summary>A night that ends is saved just before its result opens, which shall be seen behind the words.</summary>
    const double ResultComes = 1;
    const float SecondsBetweenTries = 10;

    bool isForgotten, isWarned;
    Task warning = Task.CompletedTask;

    /// <summary>The last save failed, so what came since then may be lost.</summary>
    public bool HasUnsaved { get; private set; }

    public override void SaveAccount()
    {
        if (!Account.HasInstance || isForgotten || Account.Instance.UserId == "") // nobody has begun that one
        {
            HasUnsaved = false;
            return;
        }
        Account.Instance.LastSaveTime = TrustedClock.Now;
        try
        {
            Save.BinarySave(AccountFile, Account.Instance);
            HasUnsaved = isWarned = false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The progress can't be saved: {error.Message}");
            HasUnsaved = true; // the next save tries again
            if (!isWarned && warning.IsCompleted)
                (warning = Warn(Faults.InWords(error))).Forget();
        }
    }

    /// <summary>Whoever has made room is as safe as before, though he changes nothing more.</summary>
    void TryAgain()
    {
        if (HasUnsaved)
            SaveAccount();
    }

    /// <summary>
    /// Once a night. He has heard it when he has pressed the button: whatever closes all screens takes the words away, and then the
    /// next save tells him.
    /// </summary>
    async Task Warn(string fault)
    {
        await Wait.RealSeconds(ResultComes);
        UniversalDialogData words = UniversalDialogData.Create(Ls("Warning"), Ls("Save.Failed", fault)).SetOrderLayer(AboveAll)
            .AddOkBtn(() => isWarned = HasUnsaved);
        await Wait.Until(() => !words.IsOpen);
        await Wait.Frames(2); // until his answer counts
    }

    /// <summary>
    /// Whoever closes the window at night keeps what he was taught and told at home before it. Nobody goes out without knowing that
    /// he may lose what he has.
    /// </summary>
    internal async Task SaveBeforeNight()
    {
        SaveAccount();
        while (HasUnsaved && !isWarned)
        {
            SaveAccount();
            await warning;
        }
    }

    /// <summary>Saves after a night, and copies the progress if the player has begun to.</summary>
    public void AutoCheckSaveAndUpload()
    {
        isWarned = false;
        SaveAccount();
        if (Copies.IsCopied)
            Copies.RenewCopy().Forget();
    }

    /// <summary>Deletes all progress. What is still in memory must not come back, so nothing is saved until the next start.</summary>
    /// <exception cref="IOException">Somebody holds a file of it: then all is as it was.</exception>
    public void DeleteSave()
    {
        string gone = Save.DirPath + ".deleted";
        if (Directory.Exists(gone))
            Directory.Delete(gone, recursive: true); // of an earlier time, when somebody held it
        if (Directory.Exists(Save.DirPath))
            Directory.Move(Save.DirPath, gone);
        isForgotten = true;
        try
        {
            Directory.Delete(gone, recursive: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{gone} can't be deleted: {error.Message}"); // nobody looks for anything there
        }
    }
}
