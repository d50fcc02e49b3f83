namespace Vornhald.Battle.Combat;

/// <summary>Ends units whose time is up; nobody is credited with it.</summary>
sealed class LifeSystem : BattleSystem
{
    void LifeLogic(Job j, ref LifeData life)
    {
        life.Timer += Clock.Delta;
        if (!MathUtility.IsInfinity(life.MaxLife) && life.MaxLife <= life.Timer)
            j.Add<Dead>(j.Self);
    }
}
