using SkiaSharp;

namespace Vornhald.UI;

/// <summary>How an achievement shows what it is worth: a cup in the colour of its level, and another mark for secrets.</summary>
public static class AchievementBadge
{
    /// <summary>Easy ones, middling, hard, secrets.</summary>
    static readonly (SKColor Color, AssetRef Icon)[] looks =
    [
        (new(0xE1, 0xD9, 0xC5), "ui/icons/trophy"), (new(0xFF, 0xC2, 0x3D), "ui/icons/trophy"),
        (new(0xFF, 0x6F, 0x59), "ui/icons/trophy"), (new(0xB4, 0x9C, 0xF0), "ui/icons/luck"),
    ];

    public static int KindOf(AchievementConfig achievement) => achievement.Type == AchievementDataType.Hide ? looks.Length - 1 : (int)achievement.Level;

    public static SKColor Show(UIBase owner, Image badge, int kind)
    {
        Bind.Sprite(owner, badge, looks[kind].Icon, fadeSeconds: 0);
        return badge.Color = looks[kind].Color;
    }
}
