namespace Vornhald.UI;

/// <summary>The air that the hero has left, where a place limits it. While he has all of it, it keeps out of sight.</summary>
public sealed class OxygenSliderController : UIGroupBase
{
    const float Danger = 41, Follows = 0.1f, FullFor = 1, FadeIn = 0.1f, FadeOut = 0.2f;
    static readonly SkiaSharp.SKColor calm = new(0x8F, 0xD6, 0xC8), danger = new(0xFF, 0x6F, 0x59);

    [At("")] CanvasGroup m_Group;
    Image m_FillImage;
    Image m_EmergencyFillImage;
    RichText m_LabelRichText;

    float shown, full;
    bool isShown = true, isInDanger;

    public override void OnInit()
    {
        base.OnInit();
        SceneObject.Active = GameHost.Current.Stage.MapConfig is { IsPlayerLimit: true };
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (BattleContext.Current is not { } battle || !battle.World.TryGet(battle.Hero, out LimitData air))
            return;
        float most = GameHost.Current.Stage.MapConfig!.LimitMaxValue;
        shown += (air.Value - shown) * Follows;
        m_FillImage.FillAmount = shown / most;
        m_EmergencyFillImage.FillAmount = battle.World.TryGet(battle.Hero, out EmergencyOxygen supply) && supply.IsReady
            ? supply.Count / supply.TotalCount : 0;
        full = shown + 0.1f > most ? full + Time.Delta : 0;
        Show(full < FullFor);
        if (isInDanger == shown < Danger)
            return;
        isInDanger = !isInDanger;
        m_FillImage.Color = isInDanger ? danger : calm;
        m_LabelRichText.Text = Ls(isInDanger ? "Battle.AirShort" : "Battle.Air");
    }

    void Show(bool wanted)
    {
        if (wanted == isShown)
            return;
        isShown = wanted;
        m_Group.Fade(wanted ? 1 : 0, wanted ? FadeIn : FadeOut).Forget();
    }
}
