namespace Vornhald.Battle.Enemies;

/// <summary>
/// Visits the frozen and stunned, too. Else behaviours and minds leave them out until it is over: this is for what others do to them,
/// and for what isn't up to them.
/// </summary>
sealed class EvenAtRestAttribute() : EvenAttribute(typeof(Freeze), typeof(Dizziness));

static class Resting
{
    /// <summary>Whether a creature is frozen or stunned, or a skill is that of such a boss.</summary>
    public static bool IsResting(this Job j, Entity who) => j.Has<Freeze>(who) || j.Has<Dizziness>(who) || j.Has<SkillWaits>(who);
}
