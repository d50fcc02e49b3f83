namespace Vornhald.Battle.Movement;

/// <summary>Leaves out units that are held fast, or that something else carries along.</summary>
sealed class FreeToMoveAttribute() : NoneAttribute([typeof(Dead), .. CarriedAlongAttribute.All]);

/// <summary>Only units that are held fast, or that something else carries along.</summary>
sealed class CarriedAlongAttribute() : AnyAttribute(All)
{
    public static Type[] All { get; } =
        [typeof(DragEnemy), typeof(Parabola), typeof(StopMove), typeof(Dashing), typeof(Fall), .. HoldsAttribute.All];
}
