namespace Vornhald.Battle.Movement;

/// <summary>Leaves out units that are held fast, or that something else carries along.</summary>
sealed class FreeToMoveAttribute() : NoneAttribute(
    typeof(Dead), typeof(Dizziness), typeof(Freeze), typeof(Imprison), typeof(DragEnemy), typeof(Parabola),
    typeof(StopMove), typeof(Dashing), typeof(Fall));
