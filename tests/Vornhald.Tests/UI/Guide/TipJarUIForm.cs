#pragma warning disable CS8618, CS0649 // the layout fills the fields, as in src/Vornhald/UI
namespace Tests.UI.Guide;

/// <summary>The tips that the guests left over night.</summary>
public sealed class TipJarUIForm : BaseUIForm<int>
{
    RichText m_AmountRichText;
    Button m_LeaveButton;
    Button m_TakeButton;

    public override void OnInit()
    {
        base.OnInit();
        m_LeaveButton.Do(Close);
        m_TakeButton.Do(async () =>
        {
            // check, change, save, show: whatever can be quit half-way is saved before it is shown
            await Close();
        });
    }

    public override void OnOpen()
    {
        base.OnOpen();
        m_AmountRichText.Text = $"<sprite name=mug> {Given}";
    }
}
