namespace Vornhald.PlayerData;

// Which lessons the player has taken.
public sealed partial class Account
{
    public bool HasLearnt(LessonKind lesson) => Taken(lesson);
    public void Learn(LessonKind lesson) => Taken(lesson) = true;

    /// <summary>Begins the lessons of somebody who has never been here. All others count as taught.</summary>
    public void BeginLessons()
    {
        foreach (LessonKind lesson in Enum.GetValues<LessonKind>())
            Taken(lesson) = false;
    }

    ref bool Taken(LessonKind lesson)
    {
        switch (lesson)
        {
            case LessonKind.FirstNight: return ref m_IsCompleteBeginnerTutorial;
            case LessonKind.Map: return ref m_IsCompleteFirstMeetBarInside;
            case LessonKind.HouseRules: return ref m_IsCompleteGlobalEnhancementTutorial;
            case LessonKind.Workshop: return ref m_IsCompleteWeaponManageTutorial;
            case LessonKind.Heroes: return ref m_IsCompleteHeroManageTutorial;
            case LessonKind.Tasks: return ref m_IsCompleteDailyTaskTutorial;
            case LessonKind.Crates: return ref m_IsCompleteSupplyBoxTutorial;
            case LessonKind.Supplies: return ref m_IsCompleteAirDropTutorial;
            case LessonKind.Storeroom: return ref m_IsCompleteMaterialBoxTutorial;
            case LessonKind.Pets: return ref m_IsCompletePetTutorial;
            default: throw new ArgumentOutOfRangeException(nameof(lesson), lesson, "Nobody keeps whether this lesson was taken.");
        }
    }
}
