namespace Vornhald.UI;

// Figures for those who write the waves; only test builds show them.
public sealed partial class BattleInfoUIForm
{
    const float FiguresEvery = 0.5f;

    [At("Debug/Figures")] RichText m_FiguresRichText;
    float figuresDue;

    void ShowFigures()
    {
        if (!m_DebugButton.Object.Active || (figuresDue -= Time.UnscaledDelta) > 0)
            return;
        figuresDue = FiguresEvery;
        m_FiguresRichText.Text = FormattableString.Invariant($"""
            Creatures {Director.EnemyCount}
            Wave {Director.Round}, {Director.EnemyPerHpThisRound} hp/s
            Damage {Director.TotalDamage:F0}
            Held back {Director.EnemyRefreshBlockingTimeRatio:F3}, {Director.BlockingTime:F3} s
            """);
    }
}
