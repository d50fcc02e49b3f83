namespace Vornhald.UI;

/// <summary>Points from the edge of the screen to something worth fetching, and tells how far it is.</summary>
public sealed class ItemIndicator : Cell<Entity>
{
    const float Side = 166, Bottom = 496, Top = 431, WordsAside = 76;
    /// <summary>What covers the view above.</summary>
    const float Bar = 250;
    /// <summary>The second boss, and each further one, covers so much more.</summary>
    const float BossBar = 110;

    Image m_IconImage;
    RectTransform m_ArrowRectTransform;
    RichText m_DistanceRichText;
    [At("")] CanvasGroup m_ItemIndicatorCanvasGroup;

    Entity item;
    Shown shownDistance;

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
        : world.Has<GetHurtByEnemyCollision>(item) ? "ui/icons/shop"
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
        Vector2 target = place.Position + Vector2.UnitY, canvas = new(UiRoot.Shown.Width, UiRoot.Shown.Height);
        Vector2 seen = canvas / 2 + (target - battle.Services.CenterControlComponent.Position) * UiRoot.CanvasSize / battle.Services.CameraControl.View;
        bool isInSight = seen.X > 0 && seen.X < canvas.X && seen.Y > 0 && seen.Y < canvas.Y - Bar;
        m_ItemIndicatorCanvasGroup.Alpha = isInSight ? 0 : 1;
        if (isInSight)
            return;
        float top = Top + BossBar * Math.Max(0, ((BattleInfoUIForm)Parent).Bosses - 1);
        Transform.AnchoredPosition = Vector2.Clamp(seen, new Vector2(Side, Bottom), canvas - new Vector2(Side, top));
        Vector2 way = seen - canvas / 2;
        m_ArrowRectTransform.Rotation = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
        m_DistanceRichText.Rect.AnchoredPosition = new Vector2(0, way.Y < 0 ? WordsAside : -WordsAside); // where the arrow isn't
        int distance = (int)Vector2.Distance(battle.Services.CenterControlComponent.PlayerPosProp, target);
        if (shownDistance.Changes(distance))
            m_DistanceRichText.Text = Ls("Battle.Distance", distance);
    }
}
