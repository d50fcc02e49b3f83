namespace Vornhald.UI;

/// <summary>
/// A calendar: the day that is due pays by itself. One that the hall has opened leaves along with its gift, so that one press
/// is enough.
/// </summary>
public abstract class CalendarUIForm : PageUIForm, ITakes<bool>
{
    const double Anticipation = 0.3, FirstLook = 1;

    protected static SignInData Calendar => Account.Instance.SignInData;

    protected abstract void Refresh();
    protected abstract bool IsDue { get; }
    protected abstract IReadOnlyList<RewardBaseConfig> PayToday();

    public override void OnOpen()
    {
        base.OnOpen();
        Refresh();
        SignIn(comesByItself: UserData is true).Forget();
    }

    async Task SignIn(bool comesByItself)
    {
        await Wait.Seconds(comesByItself ? FirstLook : Anticipation, Released);
        if (!IsDue)
            return;
        IReadOnlyList<RewardBaseConfig> gift = PayToday();
        Refresh();
        await RewardUIForm.Visit(gift, Released);
        if (!comesByItself)
            return;
        await Wait.Until(() => UIComponent.Current.Top == this, Released);
        await Close();
    }
}
