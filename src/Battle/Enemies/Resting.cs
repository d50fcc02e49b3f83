namespace Vornhald.Battle.Enemies;

/// <summary>Leaves out whoever is frozen or stunned, and the skills of such a boss, until it is over.</summary>
sealed class AwakeAttribute() : NoneAttribute(Resting.Marks);

/// <summary>
/// Takes that back for one pass: for what others do to the frozen and stunned, for what isn't up to them, and for what becomes of them when
/// they fall.
/// </summary>
sealed class EvenAtRestAttribute() : EvenAttribute(typeof(Freeze), typeof(Dizziness));

static class Resting
{
    public static Type[] Marks { get; } = [typeof(Freeze), typeof(Dizziness), typeof(SkillWaits)];

    /// <summary>Whether a creature is frozen or stunned, or a skill is that of such a boss.</summary>
    public static bool IsResting(this Job j, Entity who) => j.Has<Freeze>(who) || j.Has<Dizziness>(who) || j.Has<SkillWaits>(who);
}
