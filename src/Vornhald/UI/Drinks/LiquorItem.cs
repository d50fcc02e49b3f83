namespace Vornhald.UI;

/// <summary>A drink that the player holds or has had. Pressing it tells what it does.</summary>
public sealed class LiquorItem : UIGroupBase
{
    [At("")] Button m_Button;
    [At("Icon")] DrinkPicture m_Picture;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        var drink = (BartendPossessEffectData)userData!;
        m_Picture.Show(drink);
        m_Button.Click += () => UIComponent.Current.Open<BartendingLiquorUIForm>(userData: drink);
    }
}
