namespace Vornhald.UI;

/// <summary>
/// A calendar: the day that is due pays by itself. One that the hall has opened leaves along with its gift, so that one press
/// is enough.
/// </summary>
public abstract class CalendarUIForm : PageUIForm
{
    const double Anticipation = 0.3;

    protected static SignInData Calendar => Account.Instance.SignInData;

    protected abstract void Refresh();
    protected abstract bool IsDue { get; }
    protected abstract IReadOnlyList<RewardBaseConfig> PayToday();

    public override void OnOpen()
    {
        base.OnOpen();
        Refresh();
        SignIn().Forget();
    }

    async Task SignIn()
    {
        await Wait.Seconds(Anticipation, Released);
        if (!IsDue)
            return;
        Claim.Tell(PayToday());
        Refresh();
    }
}
