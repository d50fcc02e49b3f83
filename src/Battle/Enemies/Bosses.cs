namespace Vornhald.Battle.Enemies;

/// <summary>Its death wins the battle; outliving the limit ends it too.</summary>
public struct Boss { public float EndGameTime; }

/// <summary>Announced like a boss; wins nothing by its death.</summary>
public struct SmallBoss;

/// <summary>In an endless run the time for a boss shrinks with every loop.</summary>
public struct EndlessBoss
{
    public float LoopReduceTime;
    public float EndGameMinTime;
}

/// <summary>Its escape carries a story on.</summary>
public struct StoryEscapeEnemy { public int StoryStageIndex; }

public struct TentacleKindred;

/// <summary>Its hit points and experience are set after it appears.</summary>
public struct DynamicEnemy;

/// <summary>Not counted among the killed.</summary>
public struct NoStatistics;
