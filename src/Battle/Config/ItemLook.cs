namespace Vornhald.Config;

/// <summary>How something is shown that can be won or bought.</summary>
public readonly record struct ItemLook(AssetRef Icon, LocalizedString Name, LocalizedString Desc = default);
