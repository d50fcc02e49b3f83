namespace Vornhald.UI;

/// <summary>Points from the edge of the screen to something worth fetching, and tells how far it is.</summary>
public sealed class ItemIndicator : Cell<Entity>
{
    const float Side = 166, Bottom = 110, WordsAside = 76, Apart = 150; // words of one would lie under the next
    /// <summary>
    /// The room of instruments: how far they reach from the lower corners, how much air they leave above the middle, and how steeply
    /// pointers may come down beside them.
    /// </summary>
    const float AtLeft = 900, AtRight = 434, AboveInstruments = 370, AboveAir = 450, Slope = 300;
    /// <summary>
    /// How far pointers stay below the upper edge: under the bar, under what covers the view there, and under the first boss. Each
    /// further boss covers as much more.
    /// </summary>
    const float Bar = 250, Top = 354, BelowBoss = 460, BossBar = 110, BossWidth = 840;
    /// <summary>The seconds of a breath of the pointer, and how much it grows and glows with it.</summary>
    const float BreathSeconds = 1.6f, Growth = 0.14f, Faintest = 0.2f, Brightest = 0.6f;

    Image m_GlowImage;
    Image m_IconImage;
    RectTransform m_ArrowRectTransform;
    RichText m_DistanceRichText;
    [At("")] CanvasGroup m_ItemIndicatorCanvasGroup;

    Entity item;
    Shown shownDistance;
    float farness;
    /// <summary>Whether the chest holds a weapon for a hand that is still free.</summary>
    bool isMissed;
    (bool, float) Rank => (!isMissed, farness);

    public override void OnInit()
    {
        base.OnInit();
        item = Given;
        m_ItemIndicatorCanvasGroup.Alpha = 0;
        Bind.Sprite(this, m_IconImage, Picture(BattleContext.Current!.World));
    }

    AssetRef Picture(World world) => world.Has<AirDrop>(item) ? "battle/loot/crate@2"
        : world.TryGet(item, out BoxOpenProp box) ? Content.Props.Find(box.EffectData.Guid)?.IconReference ?? default
        : world.Has<Magnet>(item) ? "battle/loot/magnet@2"
        : world.Has<GetHurtByEnemyCollision>(item) ? "battle/enemies/icecart@2"
        : GameHost.Current.Stage.MapConfig is { TreasureChestIndicatorIcon: { IsValid: true } chest } ? chest
        : "battle/loot/chest@2";

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (BattleContext.Current is not { } battle)
            return;
        if (!battle.World.TryGet(item, out LocalToWorld place))
        {
            UIGroups.ReleaseInstance(SceneObject);
            return;
        }
        isMissed = battle.World.Has<TreasureChest>(item) && battle.Gains.IsWeaponDue;
        Vector2 target = place.Position + Vector2.UnitY, canvas = new(UiRoot.Shown.Width, UiRoot.Shown.Height);
        Vector2 seen = canvas / 2 + (target - battle.Services.CenterControlComponent.Position) * UiRoot.CanvasSize / battle.Services.CameraControl.View;
        bool isInSight = seen.X > 0 && seen.X < canvas.X && seen.Y > 0 && seen.Y < canvas.Y - Bar;
        if (isInSight)
        {
            m_ItemIndicatorCanvasGroup.Alpha = 0;
            return;
        }
        float x = Math.Clamp(seen.X, Side, canvas.X - Side);
        Transform.AnchoredPosition = new Vector2(x, Math.Clamp(seen.Y, Lowest(x, canvas.X), canvas.Y - Highest(x, canvas.X)));
        Vector2 way = seen - canvas / 2;
        m_ArrowRectTransform.Rotation = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
        m_DistanceRichText.Rect.AnchoredPosition = new Vector2(0, way.Y < 0 ? WordsAside : -WordsAside); // where the arrow isn't
        farness = Vector2.Distance(battle.Services.CenterControlComponent.PlayerPosProp, target);
        if (shownDistance.Changes((int)farness))
            m_DistanceRichText.Text = Ls("Battle.Distance", (int)farness);
        m_ItemIndicatorCanvasGroup.Alpha = IsBehindNearer() ? 0 : 1;
        Breathe();
    }

    void Breathe()
    {
        float breath = isMissed ? (1 - MathF.Cos(MathF.Tau * (float)(Time.Now / BreathSeconds % 1))) / 2 : 0;
        Transform.Scale = new(1 + Growth * breath);
        m_GlowImage.Object.Active = isMissed;
        m_GlowImage.Alpha = float.Lerp(Faintest, Brightest, breath);
    }

    /// <summary>
    /// Whether a nearer one would lie on this pointer. Only the nearest could be read then, or the one that the player misses most.
    /// </summary>
    bool IsBehindNearer()
    {
        foreach (UIGroupBase other in Parent!.Spawned)
        {
            if (other is ItemIndicator { m_ItemIndicatorCanvasGroup.Alpha: > 0 } nearer && nearer.Rank.CompareTo(Rank) < 0
                && Vector2.Distance(nearer.Transform.AnchoredPosition, Transform.AnchoredPosition) < Apart)
                return true;
        }
        return false;
    }

    /// <summary>A narrow window has its instruments all along the lower edge, a wide one only in its corners.</summary>
    float Lowest(float x, float width)
    {
        float besides = (width - Parent.Transform.Size.X) / 2; // where the window is wider than the instruments
        float free = Math.Min(Outside(x, besides, besides + AtLeft), Outside(x, width - besides - AtRight, width - besides));
        float air = GameHost.Current.Stage.MapConfig is { IsPlayerLimit: true } ? Outside(x, width / 2 - Side, width / 2 + Side) : 1;
        return Math.Max(float.Lerp(AboveInstruments, Bottom, free), float.Lerp(AboveAir, Bottom, air));
    }

    /// <summary>How high a pointer may go, measured from the upper edge: below the bosses, or beside them.</summary>
    float Highest(float x, float width)
    {
        // However many there are in a night without end, something is left between them and the instruments.
        float below = Math.Clamp(BelowBoss + BossBar * (((BattleInfoUIForm)Parent).Bosses - 1), Top, UiRoot.CanvasSize.Y / 2);
        return float.Lerp(below, Top, Outside(x, (width - BossWidth) / 2, (width + BossWidth) / 2));
    }

    /// <summary>1 from some way beside a stretch on, 0 within it.</summary>
    static float Outside(float x, float from, float to) => Math.Clamp(Math.Max(from - x, x - to) / Slope, 0, 1);
}
