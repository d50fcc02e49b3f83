namespace Vornhald.Battle.Director;

/// <summary>Something the hero gained, which a resumed battle gives him again.</summary>
public interface IBattleSnapshotEvent
{
    Task Invoke(BattleSnapshot battleSnapshot);
}
