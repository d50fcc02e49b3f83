namespace Vornhald.UI;

/// <summary>The form that dims what lies below another one.</summary>
public sealed class MaskUIForm : UIFormBase
{
    Image m_BackgroundImage;

    public MaskUIForm() => Lock = true;
}
