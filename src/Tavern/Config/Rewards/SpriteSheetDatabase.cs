namespace Vornhald.Config;

/// <summary>Pictures that rewards and screens share.</summary>
public sealed class SpriteSheetDatabase
{
    public AssetRef CoinIconSprite, DiamondSprite, BindDiamondIconSprite, RebornTicketIconSprite, RefreshTicketIconSprite,
        DoubleCoinTicketIconSprite, RandomMaterialIconSprite, RandomPropIconSprite, RandomOrnamentIconSprite;
}
