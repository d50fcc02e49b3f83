namespace Vornhald.Battle.Enemies;

/// <summary>A boss: its death wins the battle, and outliving the limit ends it, too.</summary>
public struct Boss { public float EndGameTime; }

/// <summary>A boss who is announced, but wins nothing by his death.</summary>
public struct SmallBoss;

/// <summary>A boss of an endless run, who has less time with every loop.</summary>
public struct EndlessBoss
{
    public float LoopReduceTime;
    public float EndGameMinTime;
}

/// <summary>A creature whose escape carries a story on.</summary>
public struct StoryEscapeEnemy { public int StoryStageIndex; }

public struct TentacleKindred;

/// <summary>A creature whose hit points and experience are set after it appears.</summary>
public struct DynamicEnemy;

/// <summary>The creature isn't counted among the killed.</summary>
public struct NoStatistics;
