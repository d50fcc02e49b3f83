namespace Vornhald.UI;

/// <summary>How the night ended, and the way home.</summary>
public sealed class ResultUIForm : BaseUIForm
{
    RichText m_TitleRichText;
    Button m_ConfirmButton;

    protected override FormMotion Motion => new() { Release = true };

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_ConfirmButton.Do(async () =>
        {
            await Transition.Show();
            await GameHost.Current.LeaveBattle();
            await Transition.Hide();
        });
    }

    public override void OnOpen(object? userData)
    {
        base.OnOpen(userData);
        m_TitleRichText.Text = Ls(userData is BattleResult.Victory ? "ResultUI.Victory" : "ResultUI.Defeat");
    }
}
