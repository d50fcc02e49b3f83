namespace Vornhald.UI;

/// <summary>A drink that the player holds, has had or will get. Pressing it tells what it does.</summary>
public sealed class LiquorItem : UIGroupBase, ITakes<BartendPossessEffectData>
{
    [At("")] Button m_Button;
    [At("Icon")] DrinkPicture m_Picture;

    public override void OnInit()
    {
        base.OnInit();
        if (UserData is BartendPossessEffectData drink)
            Show(drink);
    }

    public void Show(BartendPossessEffectData drink)
    {
        m_Picture.Show(drink);
        m_Button.ClearClicks();
        m_Button.Click += () => BartendingLiquorUIForm.Open(drink);
    }
}
