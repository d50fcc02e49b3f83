/*
 * Names three grades, numbered upwards from Normal, 0, to Epic, 2.
 */
namespace Vornhald.Config;

public enum Rarity
{
    Normal,
    Rare,
    Epic,
}
