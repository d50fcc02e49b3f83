namespace Vornhald.Game;

// A battle that never came to its end, because the game ended first.
public sealed partial class BattleStage
{
    /// <summary>Whether the file of the last night was damaged, and the one before it, too.</summary>
    public bool HasLostNight { get; private set; }

    /// <summary>Null when the last battle came to its end and has been counted.</summary>
    public BattleSnapshot? FindInterrupted()
    {
        LoadResult<BattleSnapshot> saved = game.Save.BinaryLoad<BattleSnapshot>(BattleSnapshot.FileName);
        HasLostNight = false;
        if (saved.State != LoadState.Loaded)
        {
            bool isGone = saved.State == LoadState.Missing;
            saved = game.Save.LoadBackup<BattleSnapshot>(BattleSnapshot.FileName);
            HasLostNight = !isGone && saved.Value == null;
            if (!isGone || saved.Value != null)
                Save(saved.Value ?? new BattleSnapshot()); // the other is kept under another name, and isn't asked for again
        }
        BattleSnapshot? night = saved.Value is { m_IsValid: true } found && IsOwn(found) && !Account.Instance.HasSettled(found.m_StartDateTime) ? found : null;
        if (night != null)
            BattleSnapshot.UpgradeBattleSnapshotDataLogic(night, saved.SubVersion);
        else
            Account.Instance.ReturnTickets(night: null);
        return night;
    }

    /// <summary>Whoever begins anew doesn't inherit the night of the one before him.</summary>
    static bool IsOwn(BattleSnapshot night) => night.m_Loadout is not { Player: { Length: > 0 } player } || player == Account.Instance.UserId;

    /// <summary>The game still has all that the battle needs.</summary>
    public static bool CanResume(BattleSnapshot snapshot) => snapshot.IsComplete && Content.Maps.Find(snapshot.m_MapGuid) != null
        && Content.Heroes.Find(snapshot.m_HeroGuid) != null;

    /// <summary>The night has been counted, and the account is saved.</summary>
    internal void GiveUpBook(BattleSnapshot night)
    {
        night.m_IsValid = false;
        if (night.m_Number > 0)
            Save(night);
    }

    /// <summary>The account is an older one, which may not have what the last night brought: then that is counted once more.</summary>
    internal void TakeBackBook()
    {
        if (game.Save.BinaryLoad<BattleSnapshot>(BattleSnapshot.FileName).Value is not { m_IsValid: false, m_Number: > 0 } night
            || Account.Instance.HasSettled(night.m_StartDateTime))
            return;
        night.m_IsValid = true;
        Save(night);
    }

    /// <summary>Forgets the interrupted night, since another progress takes the place of the one that it belonged to.</summary>
    internal void ForgetNight()
    {
        if (game.Save.Exists(BattleSnapshot.FileName))
            Save(new BattleSnapshot());
    }

    const float TimeToRead = 8;
    /// <summary>The night can't be saved, and the player has been told.</summary>
    bool isUnsaved;

    void IBattleLoader.SaveSnapshot(BattleSnapshot snapshot, bool isRoutine) => Save(snapshot, isRoutine);

    void Save(BattleSnapshot snapshot, bool isRoutine = false) => Write(snapshot, isRoutine).Forget();

    /// <summary>
    /// A battle goes on without, and tries again later. The account always comes first: the night before this one stays in the
    /// file until the account has what it brought, else its coins would be lost with it.
    /// </summary>
    async Task Write(BattleSnapshot snapshot, bool isRoutine)
    {
        if (game.HasUnsaved)
            game.SaveAccount();
        if (game.HasUnsaved)
            return;
        try
        {
            if (isRoutine)
                await game.Save.SaveBeside(BattleSnapshot.FileName, snapshot);
            else
                game.Save.BinarySave(BattleSnapshot.FileName, snapshot);
            isUnsaved = false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The battle can't be saved: {error.Message}");
            if (!isUnsaved && snapshot is { m_IsValid: true, m_IsOver: false }) // else it is counted now, and the progress is next
                RightTips.ShowTips(Ls("Save.Failed", Faults.InWords(error)), TimeToRead);
            isUnsaved = true;
        }
    }
}
