namespace Vornhald.Battle.Entities;

/// <summary>Whoever is held stands, however much the player steers, and nothing blames him for it.</summary>
static class HeroSteps
{
    static readonly ComponentType[] holding = [ComponentTypes.Of(typeof(StillState)), .. HoldsAttribute.All.Select(ComponentTypes.Of)];

    public static bool HeroStands(this BattleContext battle) => battle.Services.Control.JoyStickValue == Vector2.Zero || battle.IsHeroHeld();

    public static bool IsHeroHeld(this BattleContext battle)
    {
        foreach (ComponentType status in holding)
        {
            if (battle.World.Has(battle.Hero, status))
                return true;
        }
        return false;
    }
}
