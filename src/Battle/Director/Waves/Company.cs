namespace Vornhald.Battle.Director;

/// <summary>
/// Boards want the same waves for everybody, and whoever fells them as they come would walk alone. So others come as fast as he
/// fells them, and leave nothing.
/// </summary>
sealed class Company(NightCourse night) : NightPart(night)
{
    /// <summary>How many creatures are always there, and the second from which on there is one more in each, until they are so many.</summary>
    const float Least = 160, Start = 10;
    /// <summary>Seconds until somebody comes for one who is missing, and how many come in a second where all are.</summary>
    const float Way = 0.5f, Most = 20;

    public async Task Keep(CancellationToken left)
    {
        float due = 0;
        while (Night is { IsForBoards: true, IsRunning: true })
        {
            await Wait.Frame(left);
            float missing = Math.Min(Least, Night.Time - Start) - Night.Creatures.Fighting.Count;
            due += Math.Clamp(missing / Way, 0, Most) * Battle.PassedInFrame;
            if (!Services.CenterControlComponent.FollowPlayer)
                due = 0;
            int come = (int)due; // a slow machine, or one in haste, has few frames
            if (come == 0)
                continue;
            due -= come;
            EnemyGroupConfig round = Night.Rounds.Waves.EnemyGroupConfigs[Night.Rounds.Round];
            if (Pick(round.EnemySubGroupConfigs.FindAll(IsAfterHim), static group => group.TotalCount) is { } crowd)
                Night.Groups.SendMore(round, crowd, come);
        }
    }

    /// <summary>Whether the group goes for him. Who only passes by goes with his round, and is no company.</summary>
    static bool IsAfterHim(EnemySubGroupConfig group) => group is { IsSteady: true, DeadInNextGroup: false };
}
