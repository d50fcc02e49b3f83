namespace Vornhald.UI;

/// <summary>A place as one would find it tonight: who is host there, who comes most often, and the hero among them, all alive.</summary>
public sealed class MapPreview : UIGroupBase
{
    Image m_GroundImage;
    Figure m_BossFigure;
    Figure m_HeroFigure;
    [At("Guest_{0}")] Figure[] m_GuestFigure;
    [At("Thing_{0}")] Image[] m_Things;

    MapConfig? shown;

    /// <summary>Nothing moves where nobody looks.</summary>
    public void Show(MapConfig? map)
    {
        SceneObject.Active = map != null;
        if (map == null || map == shown || map.GetEnemyGroupConfigAsset(MapMode.Easy) is not { } waves)
            return;
        shown = map;
        BattleMap place = BattleMap.Read(App.Current.Options.ContentFolder, map.Scene);
        Bind.Sprite(this, m_GroundImage, place.Ground);
        AssetRef[] things = [.. place.Tiles.Values.Where(static tile => tile.IsBlocked).SelectMany(static tile => tile.Sprites).Distinct()];
        for (int i = 0; i < m_Things.Length; i++)
            Bind.Sprite(this, m_Things[i], things.Length == 0 ? default : things[i % things.Length]);
        EnemyParam host = waves.EnemyGroupConfigs[^1].EnemyParams.First();
        m_BossFigure.Show(Drawing(host.Guid));
        Guid[] guests = [.. waves.EnemyGroupConfigs.SelectMany(static round => round.EnemyParams).Where(guest => guest.Guid != host.Guid)
            .CountBy(static guest => guest.Guid).OrderByDescending(static kind => kind.Value).Select(static kind => kind.Key)];
        for (int i = 0; i < m_GuestFigure.Length; i++)
            m_GuestFigure[i].Show(Drawing(guests.ElementAtOrDefault(i)));
        m_HeroFigure.Show(Account.Instance.CurrentHeroSkin?.Figure ?? default);
    }

    static AssetRef Drawing(Guid kind) => Content.Enemies.Find(kind) is { } creature ? creature.Drawing : default;
}
