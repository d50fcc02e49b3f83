#pragma warning disable CS8618, CS0649 // the layout fills the fields, as in src/Vornhald/UI
using Vornhald.PlayerData;

namespace Tests.UI.Guide;

/// <summary>The tips that the guests left over night.</summary>
public sealed class TipJarUIForm : BaseUIForm
{
    const int Tips = 25;

    RichText m_AmountRichText;
    Button m_LeaveButton;
    Button m_TakeButton;

    public override void OnInit()
    {
        base.OnInit();
        InEachLanguage(() => m_AmountRichText.Text = Ls("{0} {0|coin|coins}|{0}枚金币|{0}枚金幣", Tips));
        m_LeaveButton.Do(Close);
        m_TakeButton.Do(async () =>
        {
            Claim.Take([new CoinRewardConfig(Tips)]); // given and saved before it is shown: the player may quit at any time
            await Close();
        });
    }
}
