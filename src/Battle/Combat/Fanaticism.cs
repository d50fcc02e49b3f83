namespace Vornhald.Battle.Combat;

/// <summary>The gauge that kills fill; full, it starts the fanatic mode.</summary>
public struct FanaticismData
{
    /// <summary>0 to 1.</summary>
    [GoesOn] public float Value;
    [GoesOn] public float ComboTimer;
    public float ColdDownTimer;
    /// <summary>Length of a combo: every tick with a kill restarts it.</summary>
    public float MaxComboTimer;
    public float PerSecondDecreaseValue;
    public float PerKillIncreaseValue;
    public float PerDamageFrameDecreaseValue;
    public float MaxColdDownTime;
    public float FanaticismStatusDuration;
    public float FanaticismTotalTimer;
    /// <summary>Seconds that a pickup adds to the next mode.</summary>
    [GoesOn] public float PropAddTime;
}

/// <summary>The hero is in a frenzy.</summary>
public struct FanaticismStatus(float timer)
{
    /// <summary>How much it adds to his attack, his hit points and his coins.</summary>
    public const float Bonus = 0.5f;

    public float Timer = timer;
    /// <summary>
    /// One that lasts all night counts as many, one after the other: this is the tick between two of them. Else what comes once in each
    /// would come once in a night, or never.
    /// </summary>
    public bool BeginsAnew;

    /// <summary>Gives the hero what a frenzy adds, or takes it back by -1.</summary>
    internal static void Strengthen(ref Player player, ref HPData hp, int sign)
    {
        player.CoinAddition.ModifyBasicValue(sign * Bonus);
        player.AtkAddition.ModifyRatio(sign * Bonus);
        hp.ModifyMaxValue(ratio: true, sign * Bonus);
    }
}

/// <summary>The gauge neither fills nor drains.</summary>
public struct BanFanaticism;
