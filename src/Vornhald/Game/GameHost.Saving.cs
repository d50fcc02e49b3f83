namespace Vornhald.Game;

// The progress on the disk, and what the player hears when it doesn't get there.
public sealed partial class GameHost
{
    /// <summary>A night that ends is saved just before its result opens.</summary>
    const int AboveResults = 10_000;

    bool isForgotten, isWarned;
    UniversalDialogData? warning;

    /// <summary>The last save failed, so what came since then may be lost.</summary>
    public bool HasUnsaved { get; private set; }

    /// <summary>Every change that matters ends with this.</summary>
    public void SaveAccount()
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
            Warn(error);
        }
    }

    /// <summary>Once a night. He has heard it when he has pressed the button: whatever closes all screens may take the words away.</summary>
    void Warn(Exception error)
    {
        if (!isWarned && warning is not { IsOpen: true })
            warning = UniversalDialogData.Create(Ls("Warning"), Ls("Save.Failed", Faults.InWords(error))).SetOrderLayer(AboveResults).AddOkBtn(() => isWarned = true);
    }

    /// <summary>Nobody goes out without knowing that he may lose what he has.</summary>
    internal async Task SaveBeforeNight()
    {
        while (HasUnsaved && !isWarned)
        {
            SaveAccount();
            await Wait.Until(() => warning is not { IsOpen: true });
            await Wait.Frames(2); // until the answer is heard
        }
    }

    /// <summary>After a night. Also copies the progress, if the player has begun to.</summary>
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
