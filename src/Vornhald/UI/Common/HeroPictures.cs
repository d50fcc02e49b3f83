namespace Vornhald.UI;

/// <summary>Large pictures of heroes for the screens.</summary>
static class HeroPictures
{
    /// <summary>A look without a portrait of its own shows its figure.</summary>
    public static AssetRef Head(HeroConfig? hero, Guid skin)
    {
        HeroSkinConfig? look = hero?.FindSkin(skin) ?? hero?.HeroSkinConfigs.FirstOrDefault();
        return look?.CharacterHeadIcon is { IsValid: true } portrait ? portrait : Figure(hero, skin);
    }

    /// <summary>Sharp at about 400 units.</summary>
    public static AssetRef Figure(HeroConfig? hero, Guid skin) =>
        (hero?.FindSkin(skin) ?? hero?.HeroSkinConfigs.FirstOrDefault())?.SpriteReference is { IsValid: true } figure ? new AssetRef(figure + "@3") : default;
}
