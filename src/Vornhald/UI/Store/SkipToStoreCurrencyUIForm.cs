namespace Vornhald.UI;

/// <summary>What lacks, and where it is sold.</summary>
public sealed class SkipToStoreCurrencyUIForm : BaseUIForm<Price>
{
    RichText m_NumRichText;
    RichText m_CurrencyTypeRichText;
    Button m_ExitButton;
    Button m_ConfirmButton;

    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    /// <summary>Eyes are sold; all else has to be earned.</summary>
    public static void Tell(Price lacks)
    {
        if (lacks.Currency is CurrencyType.Diamond or CurrencyType.BindDiamond && BattleContext.Current == null)
            SkipToStoreCurrencyUIForm.Open(lacks);
        else
            RightTips.ShowCurrencyNotEnough(lacks);
    }

    public override void OnInit()
    {
        base.OnInit();
        Price lacks = Given;
        m_NumRichText.Text = lacks.Text;
        m_CurrencyTypeRichText.Text = Currencies.GetCurrencyName(lacks.Currency);
        m_ExitButton.Do(Close);
        m_ConfirmButton.Do(async () =>
        {
            await Close();
            if (UIComponent.Current.Get<StoreOverSeaUIForm>() is { } shop)
                shop.ShowMoney(lacks.Currency);
            else
                StoreOverSeaUIForm.Open(lacks.Currency);
        });
    }
}
