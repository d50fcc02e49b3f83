namespace Vornhald.Game;

// A battle that never came to its end, because the game ended first.
public sealed partial class BattleStage
{
    /// <summary>Null when the last battle came to its end.</summary>
    public BattleSnapshot? FindInterrupted()
    {
        LoadResult<BattleSnapshot> saved = game.Save.BinaryLoad<BattleSnapshot>(BattleSnapshot.FileName);
        if (saved.State == LoadState.Unreadable)
            Save(new BattleSnapshot()); // it is kept under another name, and isn't asked for again
        if (saved.Value is not { m_IsValid: true } snapshot)
            return null;
        BattleSnapshot.UpgradeBattleSnapshotDataLogic(snapshot, saved.SubVersion);
        return snapshot.m_IsValid && !Account.Instance.HasSettled(snapshot.m_StartDateTime) ? snapshot : null;
    }

    /// <summary>The game still has all that the battle needs.</summary>
    public static bool CanResume(BattleSnapshot snapshot) => snapshot.IsComplete && Database.Get<MapDatabase>()?.Find(snapshot.m_MapGuid) != null
        && Database.Get<HeroDatabase>()?.Find(snapshot.m_HeroGuid) != null;

    /// <summary>
    /// The player doesn't go on: he keeps his coins, and it isn't offered again. Coins and the word that they are paid are
    /// saved together, so whenever the game ends he gets them once.
    /// </summary>
    public List<RewardBaseConfig> GiveUp(BattleSnapshot snapshot)
    {
        Account account = Account.Instance;
        var rewards = new List<RewardBaseConfig>();
        account.BartendingData.PossessBartendPossessEffectiveDataList.Clear();
        if (!account.IsCompleteBeginnerTutorial)
            account.IsCompleteBeginnerTutorial = true;
        else
        {
            rewards.AddRange(BattleIncome.GiveFirstBox());
            account.IsCompletePlayIndependently = true;
        }
        if (snapshot.m_Coin >= 1)
        {
            var coins = new CoinRewardConfig((int)snapshot.m_Coin);
            coins.GetReward();
            rewards.Add(coins);
        }
        BoardScores.Of(snapshot)?.Send().Forget();
        account.Settle(snapshot.m_StartDateTime);
        game.SaveAccount();
        snapshot.m_IsValid = false;
        Save(snapshot);
        return rewards;
    }

    void IBattleLoader.SaveSnapshot(BattleSnapshot snapshot) => Save(snapshot);

    /// <summary>
    /// A battle goes on without, and tries again after the next round. One that is over stays as it was until the account
    /// says so: else its coins would be lost with it.
    /// </summary>
    void Save(BattleSnapshot snapshot)
    {
        if (!snapshot.m_IsValid && game.HasUnsaved)
            return;
        try
        {
            game.Save.BinarySave(BattleSnapshot.FileName, snapshot);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The battle can't be saved: {error.Message}");
        }
    }
}
