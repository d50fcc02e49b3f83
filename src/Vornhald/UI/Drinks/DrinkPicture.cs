namespace Vornhald.UI;

/// <summary>A drink as it looks. A mixture is composed of what it does, like its name.</summary>
public sealed class DrinkPicture : UIGroupBase
{
    Image m_GlassImage;
    [At("Rim_{0}")] Image[] m_Rims;

    /// <summary>The third slice lies below the first, however large the picture is.</summary>
    public override void OnInit()
    {
        base.OnInit();
        (m_Rims[2].Rect.AnchorMin, m_Rims[2].Rect.AnchorMax) = (new Vector2(0, -0.56f), new Vector2(1, 0.44f));
    }

    public void Show(BartendPossessEffectData? drink)
    {
        BartendingEffectItemData[] effects = [.. drink?.EffectLevelDic.Keys ?? Enumerable.Empty<BartendingEffectItemData>()];
        Bind.Sprite(this, m_GlassImage, effects.LastOrDefault()?.IconNounReference ?? drink?.IconReference ?? default, fadeSeconds: 0);
        for (int i = 0; i < m_Rims.Length; i++)
        {
            m_Rims[i].Object.Active = i < effects.Length - 1;
            if (i < effects.Length - 1)
                Bind.Sprite(this, m_Rims[i], effects[i].IconAdjReference, fadeSeconds: 0);
        }
    }
}
