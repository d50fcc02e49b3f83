namespace Vornhald.Battle.Combat;

/// <summary>Kills fill the gauge of the hero, idling and hits drain it; full, it drives him on for a while.</summary>
sealed class FanaticismSystem : DamageStep
{
    /// <summary>Kills count while a combo is at least this fresh.</summary>
    const float FreshCombo = 0.7f;
    const float Full = 0.999f;

    [All<Player>, None<FanaticismStatus, BanFanaticism>]
    void FanaticismLogic(Job j, ref FanaticismData gauge, ref Player player, ref HPData hp, in Buf<DamageEvent> hits)
    {
        if (gauge.ColdDownTimer > 0)
        {
            gauge.ColdDownTimer -= Dt;
            return;
        }
        int kills = Battle.Get<Kills>().Count;
        gauge.ComboTimer = kills > 0 ? gauge.MaxComboTimer : gauge.ComboTimer - Dt;
        bool isFull = gauge.Value >= Full; // a thing has filled it: nothing drains it before it counts
        if (isFull)
            gauge.Value = 1;
        else if (gauge.ComboTimer < 0)
            gauge.Value -= gauge.PerSecondDecreaseValue * Dt;
        else if (gauge.ComboTimer >= FreshCombo)
            gauge.Value += gauge.PerKillIncreaseValue * kills;
        if (!isFull && IsHurt(hits.Span))
            gauge.Value -= gauge.PerDamageFrameDecreaseValue;
        gauge.Value = Math.Clamp(gauge.Value, 0, 1);
        if (gauge.Value < Full)
            return;

        j.Put(j.Self, new FanaticismStatus(gauge.FanaticismStatusDuration + gauge.PropAddTime));
        (gauge.PropAddTime, gauge.Value, gauge.ColdDownTimer) = (0, 0, gauge.MaxColdDownTime);
        FanaticismStatus.Strengthen(ref player, ref hp, 1);
        Events.Raise(j, new FanaticismAction(true));
    }

    void FanaticismStatusLogic(
        Job j, ref FanaticismData gauge, ref FanaticismStatus mode, ref Player player, ref HPData hp)
    {
        mode.Timer -= Dt;
        gauge.FanaticismTotalTimer += Dt;
        mode.BeginsAnew = Services.EnemySpawn.LiquorData.FanaticismForever && gauge.FanaticismTotalTimer % gauge.FanaticismStatusDuration < Dt;
        if (mode.Timer > 0)
            return;
        j.Remove<FanaticismStatus>(j.Self);
        FanaticismStatus.Strengthen(ref player, ref hp, -1);
        Events.Raise(j, new FanaticismAction(false));
    }

    static bool IsHurt(ReadOnlySpan<DamageEvent> hits)
    {
        foreach (ref readonly var hit in hits)
            if (hit.Damage > 0)
                return true;
        return false;
    }
}
